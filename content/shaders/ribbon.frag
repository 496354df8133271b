#include "frame"
#include "air"
#include "tone"
in vec3 worldPoint;
in vec4 tone;
in float aside;

uniform vec4 tint = vec4(1.0);
// Light of its own, in times its colour: above 1 it dazzles.
uniform float glow = 1.0;
// 0 has hard edges, 1 fades out from the middle.
uniform float soft = 0.0;

out vec4 result;

void main()
{
    vec4 color = tone * tint;
    float alpha = color.a * mix(1.0, 1.0 - aside * aside, soft);
    result = vec4(finished(throughAir(pow(color.rgb, vec3(2.2)) * glow, worldPoint - camera.xyz)), alpha);
}
