// From light to the colours of a screen, with what lies over the whole picture.
#include "tone"
in vec2 place;
uniform sampler2D picture;
uniform sampler2D glare;
uniform sampler2D rays;
uniform sampler2D blurred;
// Strength of glare, rays, blur and greyscale.
uniform vec4 effects;
uniform float black = 0.0;
out vec4 result;

void main()
{
    vec4 drawn = texture(picture, place);
    vec3 color = mix(drawn.rgb, texture(blurred, place).rgb, effects.z);
    color += texture(glare, place).rgb * effects.x + texture(rays, place).rgb * effects.y;
#if QUALITY > 0
    color = toScreen(color);
#endif
    color = mix(color, vec3(dot(color, vec3(0.2126, 0.7152, 0.0722))), effects.w);
    result = vec4(color * (1.0 - black), drawn.a);
}
