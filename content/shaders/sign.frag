// Writing in its own colour, whatever the light.
#include "tone"
in vec2 place;
uniform vec4 tint = vec4(1.0);
uniform sampler2D picture;
out vec4 result;

void main()
{
    result = vec4(finished(pow(tint.rgb, vec3(2.2))), texture(picture, place).a * tint.a);
}
