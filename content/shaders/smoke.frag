// Puffs of smoke, spray or fire: round at first, torn apart as they age.
#include "frame"
#include "air"
#include "tone"
in vec3 worldPoint;
in vec2 place;
in vec4 tone;
in float seed;
in float age;

uniform vec4 tint = vec4(1.0);
// Light of its own, in times its colour.
uniform float glow = 0.0;
// How ragged its edge is: 0 for a soft ball.
uniform float torn = 1.0;
uniform sampler2D picture;
#include "noise"

out vec4 result;

void main()
{
    vec2 out1 = place * 2.0 - 1.0;
    float away = dot(out1, out1);
    vec4 grain = texture(noise, place * 0.22 + seed * vec2(0.137, 0.291));
    float body = 1.0 - away - torn * (1.0 - grain.r * 0.6 - grain.g * 0.4) * (0.45 + age * 0.9);
    vec4 own = texture(picture, place);
    float alpha = tone.a * tint.a * own.a * smoothstep(0.0, 0.55, body);
    if (alpha < 0.004) discard;

    // Lit like a ball, with light shining through from behind.
    vec3 color = pow(tone.rgb * tint.rgb * own.rgb, vec3(2.2));
    vec3 toEye = normalize(camera.xyz - worldPoint);
    vec3 normal = normalize(normalize(rayRight.xyz) * out1.x - normalize(rayUp.xyz) * out1.y + toEye * sqrt(max(1.0 - away, 0.05)));
    float sunlit = clamp(dot(normal, lightDirection.xyz) * 0.5 + 0.5, 0.0, 1.0) + 0.5 * pow(max(-dot(toEye, lightDirection.xyz), 0.0), 6.0);
    vec3 light = color * (lightColor.rgb * sunlit * (0.6 + 0.4 * grain.g) + ambientUp.rgb) * 0.3183;
    light = mix(light, color * max(glow, 0.0001), min(glow, 1.0));
    result = vec4(finished(throughAir(light, worldPoint - camera.xyz)), alpha);
}
