// A blast wave: air that condenses in torn veils as the pressure falls behind the front, thickest over the water.
#include "frame"
#include "tone"
#include "noise"
in vec3 worldPoint;
in vec2 texturePoint;

// 1 at the blast, 0 when the wave has run out.
uniform float _BumpAmt = 1.0;

out vec4 result;

void main()
{
    float radius = length(texturePoint);
    vec2 outwards = texturePoint / max(radius, 0.01);
    // Drawn out along the way that the wave runs.
    float veils = texture(noise, outwards * 0.31 + radius * 0.07).g * 0.6 + texture(noise, texturePoint * 0.23).a * 0.4;
    float front = smoothstep(0.35, 0.85, radius) * (1.0 - smoothstep(0.8, 1.0, radius));
    float alpha = front * smoothstep(0.35, 0.75, veils) * exp(-abs(texturePoint.y) * 2.2) * _BumpAmt * _BumpAmt;
    vec3 light = (lightColor.rgb * 0.5 + ambientUp.rgb) * 0.3183;
    result = vec4(finished(light), alpha * 0.6 * clamp(worldPoint.y * 0.7, 0.0, 1.0));
}
