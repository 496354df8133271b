// Painted steel, planks and the rest of a ship, told apart by the alpha of the vertex colour: 1 steel that takes the pattern,
// 0.75 other steel, 0.5 planks, 0.25 smooth, 0.15 glass, 0 wires.
#include "frame"
#include "air"
#include "light"
#include "surface"
#include "tone"
in vec3 worldPoint;
centroid in vec3 worldNormal;
in vec2 skinPoint;
in vec2 patternPoint;
centroid in vec4 vertexColor;

uniform vec4 tint = vec4(1.0);
// How much of the pattern covers the paint.
uniform float patternCover = 0.0;
uniform float wear = 1.0;
// How black the planks are burnt; the pattern has the soot of painted steel.
uniform float charring = 0.0;
// Plates, planks, rust and stains: one channel each, half is neutral.
uniform sampler2D picture;
uniform sampler2D pattern;

out vec4 result;

void main()
{
    float steel = step(0.6, vertexColor.a), painted = step(0.9, vertexColor.a), planks = step(0.4, vertexColor.a) - steel;
    vec3 color = vertexColor.rgb * tint.rgb * (1.0 - charring * planks);
#if QUALITY > 0
    vec4 own = texture(pattern, patternPoint);
    color = mix(color, own.rgb, own.a * patternCover * painted);
    float stains = texture(picture, skinPoint * 0.13).a;
#else
    if (patternCover > 0.0)
    {
        vec4 own = texture(pattern, patternPoint);
        color = mix(color, own.rgb, own.a * patternCover * painted);
    }
    float stains = 0.5;
#endif
    vec4 skin = texture(picture, skinPoint);
    float grain = 2.0 * mix(0.5, skin.r, steel) + 2.0 * planks * (skin.g - 0.5);
    vec3 albedo = pow(max(color * grain, 0.0), vec3(2.2)) * mix(1.0, 0.78 + 0.44 * stains, wear);
    float upright = 1.0 - abs(normalize(worldNormal).y);
    albedo = mix(albedo, vec3(0.15, 0.058, 0.024), clamp(skin.b * stains * 2.0, 0.0, 0.65) * painted * upright * wear);

    // As high as the waves reach, here more and there less, the side is wet: darker, and it mirrors where it stands upright.
    float wet = clamp(1.0 + 1.4 * (stains - 0.25) - worldPoint.y * 7.0, 0.0, 1.0);
    albedo *= 1.0 - 0.35 * wet * max(upright, painted);
    wet *= upright;
    // Low on the side, the dark water takes the place of the sky.
    albedo *= 1.0 - 0.3 * upright * exp2(-max(worldPoint.y, 0.0) * 2.4);
    float roughness = mix(mix(0.85, 0.58, steel), 0.3, wet);
    vec3 toEye = camera.xyz - worldPoint;
    vec3 light = surfaceLight(albedo, roughness, 0.0, worldPoint, worldNormal, normalize(toEye));
    // The eye sees more of a ship in the shade than a picture would.
    light += albedo * mix(ambientSide.rgb, vec3(dot(ambientSide.rgb, vec3(0.2126, 0.7152, 0.0722))), 0.75) * 0.2;
    float glass = step(abs(vertexColor.a - 0.15), 0.02);
    light += vec3(1.0, 0.55, 0.2) * (glass * sun.w * (0.25 + 1.5 * step(0.45, fract(floor(skinPoint.x * 2.5) * 0.618))));
    result = vec4(finished(throughAir(light, -toEye)), 1.0);
}
