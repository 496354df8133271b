// Houses and what stands on a quay. Walls whose vertex colour has a full alpha have windows, in storeys of 3 m from sea level.
#include "frame"
#include "air"
#include "tone"
in vec3 worldPoint;
centroid in vec3 worldNormal;
in vec2 texturePoint;
centroid in vec4 vertexColor;

// How bright lamps and windows burn, and up to which height the lamps of the streets reach.
uniform float lamps = 0.0;
uniform float lampReach = 1000.0;
// The part of the sun's light that sea and slopes throw back, into the shade too.
uniform float reflected = 0.0;

out vec4 result;

const vec3 lampColor = vec3(1.0, 0.52, 0.18);

float chance(vec2 cell)
{
    return fract(sin(dot(cell, vec2(12.99, 78.23))) * 43758.5453);
}

void main()
{
    vec3 n = normalize(worldNormal);
    vec3 albedo = pow(vertexColor.rgb, vec3(2.2));

    // From afar the windows melt into their mean, or they would flicker.
    vec2 cell = texturePoint * (8.0 / 3.0);
    vec2 pixel = fwidth(cell) + 1e-4;
    vec2 at = abs(fract(cell) - 0.5);
    vec2 inside = clamp((vec2(0.19, 0.25) - at) / pixel + 0.5, 0.0, 1.0);
    float far = smoothstep(0.35, 0.9, max(pixel.x, pixel.y));
    float walls = step(0.9, vertexColor.a) * step(abs(n.y), 0.2);
    float window = mix(inside.x * inside.y, 0.19, far) * walls;
#if QUALITY > 1
    // Near the eye they have shutters and bars, and roofs their rows of tiles.
    float near = 1.0 - smoothstep(0.04, 0.12, max(pixel.x, pixel.y));
    float shutters = clamp((0.31 - at.x) / pixel.x + 0.5, 0.0, 1.0) * (1.0 - inside.x) * inside.y * walls * near;
    albedo *= mix(vec3(1.0), vec3(0.3, 0.46, 0.42), shutters);
    vec2 bars = clamp((vec2(0.016) - abs(at - vec2(0.0, 0.08))) / pixel + 0.5, 0.0, 1.0);
    window *= 1.0 - 0.75 * max(bars.x, bars.y) * near;
    float rows = abs(fract(cell.y * 5.0) - 0.5) * 2.0;
    albedo *= 1.0 - 0.4 * rows * rows * near * step(0.3, n.y) * step(n.y, 0.9) * step(vertexColor.a, 0.9);
#endif
    albedo = mix(albedo, vec3(0.02, 0.028, 0.04), window * 0.85);

    vec3 side = ambientSide.rgb + ambientGlow.rgb * dot(n.xz, vec2(ambientSide.w, ambientGlow.w));
    vec3 ambient = mix(side * (0.7 + 0.25 * n.y), ambientUp.rgb, max(n.y, 0.0) * 0.8);
    vec3 light = albedo * 0.3183 * (lightColor.rgb * (max(dot(n, lightDirection.xyz), 0.0) + reflected) + ambient);
    if (lamps > 0.0)
    {
        float pools = 0.65 + 0.35 * sin(worldPoint.z * 1.1424 + worldPoint.x * 0.3);
        light += albedo * lampColor * (lamps * pools * exp2(-worldPoint.y / lampReach) * (1.0 - 0.6 * n.y));
        float room = chance(floor(cell));
        light += mix(lampColor, vec3(1.0, 0.8, 0.5), fract(room * 7.0)) * (window * step(0.74, room) * 2.2);
    }
    result = vec4(finished(throughAir(light, worldPoint - camera.xyz)), 1.0);
}
