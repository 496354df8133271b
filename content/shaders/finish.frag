#include "tone"
in vec2 place;
uniform sampler2D picture;
out vec4 result;

void main()
{
    vec4 light = texture(picture, place);
#if QUALITY == 0
    result = light;
#else
    result = vec4(toScreen(light.rgb), light.a);
#endif
}
