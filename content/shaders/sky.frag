#include "frame"
#include "air"
#include "clouds"
#include "tone"
in vec3 ray;
out vec4 result;

#if QUALITY == 1
// Drawn before, at half the size.
uniform sampler2D cloudPicture;
#endif

#ifdef NIGHT
// A few thousand stars, each in a cell of its own, that twinkle.
float stars(vec3 direction)
{
    vec3 cells = direction * 130.0;
    vec3 cell = floor(cells);
    vec3 random = fract(sin(vec3(dot(cell, vec3(12.99, 78.23, 37.72)), dot(cell, vec3(39.35, 11.14, 83.16)), dot(cell, vec3(73.16, 52.24, 9.15)))) * 43758.5453);
    float size = random.x * random.x * random.x;
    float spot = 1.0 - smoothstep(0.0, 0.30, length(fract(cells) - 0.5 - (random - 0.5) * 0.4));
    return step(0.93, random.y) * size * spot * (0.8 + 0.2 * sin(camera.w * 3.0 + random.z * 40.0));
}
#endif

void main()
{
    vec3 direction = normalize(ray);
    vec3 light = skyLight(direction);
#ifdef NIGHT
    light += vec3(0.85, 0.9, 1.0) * stars(direction) * clamp(direction.y * 6.0, 0.0, 1.0) * 0.9;
    float moon = dot(direction, lightDirection.xyz);
    light += lightColor.rgb * (smoothstep(0.99984, 0.99990, moon) * 9.0 + pow(max(moon, 0.0), 900.0) * 0.35);
#else
    float toSun = dot(direction, sun.xyz);
    light += lightColor.rgb * (smoothstep(0.99988, 0.99994, toSun) * 60.0 + pow(max(toSun, 0.0), 1600.0) * 2.5);
#endif
#if QUALITY == 1
    vec3 seen = withClouds(light, texture(cloudPicture, gl_FragCoord.xy * screen.zw));
#else
    vec3 seen = withClouds(light, cloudsAt(direction));
#endif
    // Where the camera cuts into a wave, there is water behind it.
#ifdef UNDERWATER
    seen = mix(seen, throughAir(seen, direction * 1000.0), max(water.w, 1.0 - smoothstep(-0.005, 0.0, direction.y)));
#else
    seen = mix(seen, water.rgb, clamp(-direction.y * 12.0, 0.0, 1.0) * step(1e-6, water.b));
#endif
#if QUALITY > 0
    // The picture keeps light in coarse steps, the blue ones twice as high. Without noise they would show as bands.
    seen *= 1.0 + (fract(dot(gl_FragCoord.xy, vec2(0.7549, 0.5698))) - 0.5) * vec3(0.012, 0.012, 0.024);
#endif
    result = vec4(finished(seen), 1.0);
}
