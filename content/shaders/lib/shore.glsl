// Shallows and surf, from a picture of the coast that Shore.cs explains. Needs frame.
uniform sampler2D shoreMap;
// The picture's corner, and one over its size.
uniform vec4 shoreArea;
uniform vec4 seabedColor;

vec3 shoreAt(vec2 point)
{
    return textureLod(shoreMap, (point - shoreArea.xy) * shoreArea.zw, 0.0).rgb;
}

// Lines of breakers that run towards the shore, and the wash along it.
float surf(float near, float gust)
{
    float behind = fract(camera.w * 0.11 + gust * 2.5 - near * 6.5);
    float breaker = min(behind * 9.0, 1.0) * (1.0 - behind) * (1.0 - behind);
    return breaker * smoothstep(0.52, 0.9, near) * (0.55 + 0.4 * gust) + smoothstep(0.9, 0.99, near) * 0.6;
}

// Light that comes back from the seabed: first its blue, and in the last shallows all of the sand.
vec3 overSeabed(vec3 body, vec3 shore, vec3 light, vec2 slope)
{
    float shallow = shore.r * clamp(shore.r + slope.x * 0.25, 0.0, 1.0);
    vec3 bed = seabedColor.rgb * seabedColor.rgb;
    bed = mix(bed * vec3(0.3, 0.65, 1.0), bed + bed.g * vec3(0.4, 0.15, 0.0) * shore.g * shore.g, shallow);
    // From high above the water mirrors little, and only this shading shows its waves.
    return body * clamp(1.0 - dot(slope, lightDirection.xz) * 2.5, 0.5, 1.5) + bed * light * (shallow * 0.13);
}
