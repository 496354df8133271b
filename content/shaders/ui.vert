layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in float page;
layout(location = 3) in vec4 color;
uniform vec2 window = vec2(1.0);
out vec3 place;
out vec4 tint;

void main()
{
    place = vec3(uv, page);
    tint = color;
    gl_Position = vec4(position.x / window.x * 2.0 - 1.0, 1.0 - position.y / window.y * 2.0, 0.0, 1.0);
}
