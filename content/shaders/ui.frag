in vec3 place;
in vec4 tint;
uniform sampler2DArray atlas;
uniform sampler2D picture;
out vec4 result;

// The atlas and what cameras draw hold colours multiplied by their alpha, other pictures don't.
// A software renderer takes both ways of a branch, so each kind has a program of its own.
void main()
{
#ifdef PICTURE
    vec4 color = texture(picture, place.xy);
    result = (place.z < -1.5 ? color : vec4(color.rgb * color.a, color.a)) * tint;
#else
    result = texture(atlas, place) * tint;
#endif
}
