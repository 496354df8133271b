// From light to the colours of a screen, with what lies over the whole picture.
#include "tone"
in vec2 place;
uniform sampler2D picture;
uniform sampler2D glare;
uniform sampler2D rays;
uniform sampler2D blurred;
// Strength of glare, rays, blur and greyscale.
uniform vec4 effects;
uniform sampler2D open;
uniform float nooks = 0.0;
uniform float black = 0.0;
out vec4 result;

void main()
{
    vec4 drawn = texture(picture, place);
#if QUALITY > 1
    // Each look falls between four pixels: the mean of sixteen.
    vec2 step = vec2(1.5, -0.5);
    vec2 pixel = 1.0 / vec2(textureSize(open, 0));
    float sum = texture(open, place + step.xx * pixel).r + texture(open, place + step.xy * pixel).r
        + texture(open, place + step.yx * pixel).r + texture(open, place + step.yy * pixel).r;
    drawn.rgb *= mix(1.0, sum / 4.0, nooks);
#endif
    vec3 color = mix(drawn.rgb, texture(blurred, place).rgb, effects.z);
    color += texture(glare, place).rgb * effects.x + texture(rays, place).rgb * effects.y;
#if QUALITY > 0
    color = toScreen(color);
#endif
    color = mix(color, vec3(dot(color, vec3(0.2126, 0.7152, 0.0722))), effects.w);
    result = vec4(color * (1.0 - black), drawn.a);
}
