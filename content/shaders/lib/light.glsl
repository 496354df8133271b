uniform sampler2DShadow shadowMap;

float sunReaches(vec3 point)
{
    vec3 p = (shadowMatrix * vec4(point, 1.0)).xyz;
    vec2 edge = abs(p.xy - 0.5);
    float outside = smoothstep(0.42, 0.5, max(edge.x, edge.y));
    if (outside >= 1.0) return 1.0;
#if QUALITY < 2
    float lit = texture(shadowMap, p);
#else
    float lit = 0.0;
    vec2 texel = 1.0 / vec2(textureSize(shadowMap, 0));
    for (int x = -1; x <= 1; x++)
        for (int y = -1; y <= 1; y++) lit += texture(shadowMap, vec3(p.xy + vec2(x, y) * texel * 1.3, p.z));
    lit /= 9.0;
#endif
    return mix(1.0 - lightDirection.w * (1.0 - lit), 1.0, outside);
}

#if defined(UNDERWATER) && QUALITY > 1
#include "noise"

// The net of bright lines that waves throw on what lies under them.
float waterLines(vec3 point)
{
    vec2 place = point.xz * 0.11 + lightDirection.xz * point.y * 0.1;
    float a = texture(noise, place + camera.w * 0.012).b, b = texture(noise, place * 1.31 - camera.w * 0.010).b;
    return mix(1.0, 0.55 + 3.2 * pow(a * b, 3.0), clamp(-point.y, 0.0, 1.0) * rayForward.w);
}
#endif

vec3 pointLight(vec3 point, vec3 normal)
{
    vec3 sum = vec3(0.0);
    int count = int(air.w);
    for (int i = 0; i < count; i++)
    {
        vec3 way = pointLights[i * 2].xyz - point;
        float near = clamp(1.0 - dot(way, way) / (pointLights[i * 2].w * pointLights[i * 2].w), 0.0, 1.0);
        sum += pointLights[i * 2 + 1].rgb * (near * near * max(dot(normalize(way), normal) * 0.8 + 0.2, 0.0));
    }
    return sum;
}
