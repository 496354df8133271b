// Hills: meadows in the vertex colour, woods as dense as its alpha says, and rock where it is steep.
#include "frame"
#include "air"
#include "clouds"
#include "tone"
in vec3 worldPoint;
centroid in vec3 worldNormal;
// The first part says how much of the sky the hills around leave to a place.
in vec2 texturePoint;
centroid in vec4 vertexColor;

out vec4 result;

void main()
{
    vec3 n = normalize(worldNormal);
    vec2 place = worldPoint.xz + worldPoint.y * vec2(0.45, 0.3);
    vec4 large = texture(noise, place * 0.0065), fine = texture(noise, place * 0.034);
    float wood = smoothstep(0.42, 0.58, vertexColor.a + (large.g - 0.5) * 0.26 + (fine.a - 0.5) * 0.3) * step(0.02, vertexColor.a);
    float rock = 1.0 - smoothstep(0.60, 0.72, n.y - worldPoint.y * 0.0016 + (large.a - 0.5) * 0.16 + (fine.g - 0.5) * 0.07 + wood * 0.06);

    vec3 meadow = vertexColor.rgb * vertexColor.rgb * (0.72 + 0.3 * large.r + 0.16 * fine.a);
    vec3 leaves = mix(vec3(0.016, 0.036, 0.014), vec3(0.040, 0.062, 0.018), large.r) * (0.35 + 1.25 * fine.a);
    vec3 stone = vec3(0.19, 0.17, 0.145) * (0.55 + 0.5 * large.a + 0.3 * fine.a);
    vec3 albedo = mix(mix(meadow, leaves, wood), stone, rock);

    n = normalize(n + vec3(large.g - 0.5, 0.0, large.a - 0.5) * (0.16 + 0.5 * rock));
    float sunlit = max(dot(n, lightDirection.xyz), 0.0);
#if QUALITY > 0
    sunlit *= underClouds(worldPoint);
#endif
    vec3 light = albedo * 0.3183 * (lightColor.rgb * sunlit + mix(ambientSide.rgb, ambientUp.rgb, n.y) * texturePoint.x);
    result = vec4(finished(throughAir(light, worldPoint - camera.xyz)), 1.0);
}
