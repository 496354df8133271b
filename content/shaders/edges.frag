// Smooths the stairs of edges in a finished picture: where light and dark meet, it takes the mean along the line between them.
in vec2 place;
uniform sampler2D picture;
uniform vec2 pixel;
out vec4 result;

void main()
{
    // Each look falls between four pixels.
    vec4 a = texture(picture, place - pixel * 0.5), b = texture(picture, place + pixel * vec2(0.5, -0.5));
    vec4 c = texture(picture, place + pixel * vec2(-0.5, 0.5)), d = texture(picture, place + pixel * 0.5);
    vec2 along = vec2(c.g + d.g - a.g - b.g, a.g + c.g - b.g - d.g);
    vec2 size = abs(along);
    along = clamp(along / (min(size.x, size.y) + 0.06), -2.0, 2.0) * pixel * 0.4;
    result = (texture(picture, place - along) + texture(picture, place + along)) * 0.5;
}
