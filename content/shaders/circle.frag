// The rim of a capture circle. The texture point holds the way around from the north, and the strength of the glow.
#include "frame"
#include "tone"
in vec2 texturePoint;
in vec3 worldPoint;

uniform vec4 tint = vec4(1.0);
// The colour of the side that is taking it, and in the alpha how far it has come.
uniform vec4 taker = vec4(0.0);
uniform float nearbyStrength = 0.25;

out vec4 result;

void main()
{
    // Far away it is as high as a pixel, and the line in it would fall between them.
    float height = mix(clamp(texturePoint.y, 0.0, 1.0), 0.82, smoothstep(0.25, 0.7, fwidth(texturePoint.y)));
    bool taken = texturePoint.x < taker.a;
    vec3 color = taken ? taker.rgb : tint.rgb;
    float dashes = taken ? 1.0 : 0.55 + 0.45 * step(0.35, fract(texturePoint.x * 48.0 - camera.w * 0.15));
    // Only the line is dashed: seen from a deck, dashes as high as the curtain would be a row of blocks.
    float glow = height * height * (taken ? 0.4 : 0.24);
    float strength = glow + smoothstep(0.75, 0.85, height) * 0.4 * dashes;
    // Where it is seen along its face it would pile up to a solid bar, which ends as if cut off.
    vec3 sight = worldPoint - camera.xyz;
    vec3 face = normalize(cross(dFdx(worldPoint), dFdy(worldPoint)));
    strength *= smoothstep(0.0, 0.4, abs(dot(face, normalize(sight))));
    // Close by that of a wide circle would be a broad band across the own ship.
    strength *= mix(nearbyStrength, 1.0, smoothstep(30.0, 160.0, length(sight)));
    result = vec4(finished(color * color * 1.3), strength);
}
