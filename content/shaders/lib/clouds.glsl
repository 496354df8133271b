// A layer of clouds, lit by sun and sky. Needs frame and air.
#include "noise"

float cloudCover(vec2 place)
{
    vec4 large = texture(noise, place * 0.043);
    vec4 small = texture(noise, place * 0.19 + large.rg * 0.03);
    return large.r * 0.62 + small.r * 0.25 + small.g * 0.13;
}

// Their height above the water, in units.
const float cloudHeight = 500.0;

vec2 cloudDrift()
{
    return camera.w * vec2(0.0021, 0.0012);
}

// What the clouds leave of the sun at a point on the water.
float underClouds(vec3 point)
{
    vec2 place = point.xz / cloudHeight + lightDirection.xz / (lightDirection.y + 0.11) + cloudDrift();
    return 1.0 - 0.62 * smoothstep(1.0 - air.y, 1.3 - air.y, cloudCover(place));
}

vec3 withClouds(vec3 sky, vec3 direction)
{
    if (direction.y < 0.005 || air.y <= 0.0) return sky;
    vec2 place = direction.xz / (direction.y + 0.11) + camera.xz / cloudHeight + cloudDrift();
    float edge = 1.0 - air.y;
    float cover = cloudCover(place);
    float body = smoothstep(edge, edge + 0.3, cover);
    if (body <= 0.0) return sky;

    // Thicker towards the sun means less light comes through from there.
    vec2 toSun = lightDirection.xz / (lightDirection.y + 0.35);
    float before = smoothstep(edge, edge + 0.42, cloudCover(place + toSun * 0.16));
    float near = max(dot(direction, lightDirection.xyz), 0.0);
    float rim = pow(near, 12.0) * (1.0 - body) * 2.2;
    vec3 lit = lightColor.rgb * (0.30 * exp(-2.2 * before) + rim * 0.35 + 0.02);
    vec3 cloud = lit + ambientUp.rgb * (0.30 - 0.10 * body);
    float far = exp(-direction.y * 14.0);
    return mix(sky, mix(cloud, sky, far * 0.85), body * 0.93);
}
