// A layer of clouds, lit by sun and sky. Needs frame and air.
#include "noise"

vec4 largeClouds(vec2 place)
{
    return texture(noise, place * 0.043);
}

float cloudCover(vec2 place, vec4 large)
{
    vec4 small = texture(noise, place * 0.19 + large.rg * 0.03);
    return large.r * 0.62 + small.r * 0.25 + small.g * 0.13;
}

float cloudCover(vec2 place)
{
    return cloudCover(place, largeClouds(place));
}

// Their height above the water, in units.
const float cloudHeight = 500.0;

vec2 cloudDrift()
{
    return (camera.w + ambientUp.w) * vec2(0.0021, 0.0012);
}

// What the clouds leave of the sun at a point on the water.
float underClouds(vec3 point)
{
    vec2 place = point.xz / cloudHeight + lightDirection.xz / (lightDirection.y + 0.11) + cloudDrift();
    return 1.0 - 0.62 * smoothstep(1.0 - air.y, 1.3 - air.y, cloudCover(place));
}

// Their light in a direction, and how much of the sky they hide there.
vec4 cloudsAt(vec3 direction)
{
    if (direction.y < 0.005 || air.y <= 0.0) return vec4(0.0);
    vec2 way = direction.xz / (direction.y + 0.11), place = way + camera.xz / cloudHeight + cloudDrift();
    float edge = 1.0 - air.y;
    vec4 large = largeClouds(place);
    float cover = cloudCover(place, large);
    if (cover < edge - 0.35) return vec4(0.0);
    float height = 0.4;
#if QUALITY > 0
    // Heaps stand on a flat base: what is higher lies farther along the ray, and there is less of it. Near the horizon, where a
    // step would lead past whole heaps, they are flatter.
    float far = length(way), rise = 0.5 / max(far, 2.5), heaped = 1.0 - smoothstep(2.0, 6.0, far), sum = 0.0;
    cover = height = 0.0;
    for (int i = 0; i < 4; i++)
    {
        float layer = float(i) / 3.0;
        vec2 at = place + way * rise * layer;
        vec4 heap = texture(noise, at * 0.47);
        float here = cloudCover(at, large) + ((heap.r - 0.5) * 0.22 + (heap.g - 0.5) * 0.10) * heaped - 0.2 * layer * layer;
        cover = max(cover, here);
        float weight = exp2(here * 60.0);
        sum += weight;
        height += weight * layer;
    }
    height /= sum;
    place += way * rise * height;
#endif
    // Their rims are torn, as finely across as upwards. The tears must pass over the sky about as fast as the clouds do.
    vec2 turned = direction.xz / (direction.y + 1.0) + (camera.xz / cloudHeight + cloudDrift()) * 0.3;
    vec4 coarse = texture(noise, turned * 1.9);
    float torn = (coarse.r - 0.5) * 0.10 + (coarse.g - 0.5) * 0.07;
#if QUALITY > 0
    torn += (texture(noise, turned * 5.3).g - 0.5) * 0.05;
#endif
    float body = smoothstep(edge + 0.05, edge + 0.21, cover + torn);
    if (body <= 0.0) return vec4(0.0);

    // Thicker towards the sun means less light comes through from there.
    vec2 toSun = lightDirection.xz / (lightDirection.y + 0.35);
    float before = smoothstep(edge, edge + 0.42, cloudCover(place + toSun * 0.16) - torn * 1.5);
    float near = max(dot(direction, lightDirection.xyz), 0.0);
    float rim = pow(near, 12.0) * (1.0 - body) * 2.2;
    vec3 lit = lightColor.rgb * ((0.22 + 0.2 * height) * exp(-2.2 * before) + rim * 0.35 + 0.02);
    // The moon is made far brighter than it is; clouds would shine by it.
    lit *= 1.0 - vec3(0.8, 0.76, 0.68) * sun.w;
    vec3 cloud = lit + ambientUp.rgb * (0.28 - 0.10 * body + 0.08 * height);
    float hidden = body * (1.0 - exp(-direction.y * 14.0) * 0.85) * smoothstep(0.005, 0.05, direction.y);
    return vec4(cloud * hidden, hidden);
}

vec3 withClouds(vec3 sky, vec4 clouds)
{
    return sky * (1.0 - clouds.a) + clouds.rgb;
}
