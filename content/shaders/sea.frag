#include "frame"
#include "air"
#include "light"
#include "clouds"
#include "tone"
#include "waves"
centroid in vec3 worldOffset;
centroid in vec2 restOffset;
#define worldPoint (camera.xyz + worldOffset)
#define restPoint (camera.xz + restOffset)
centroid in float crest;

uniform vec4 deepColor;
uniform vec4 shallowColor;
// Whether waves move the surface, foam and shadows are on; the wind's speed.
uniform vec4 state;
// Where the wind blows to.
uniform vec2 wind;
uniform sampler2DArray waveSlope;
uniform sampler2D skyMirror;
uniform sampler2D mirrored;
uniform mat4 mirrorView;
uniform sampler2D behind;
uniform sampler2D behindDepth;
uniform sampler2D wakeMap;
// The middle of the map of wakes, and the reach of its near and its far half.
uniform vec4 wakeArea;

out vec4 result;

#ifdef SHORE
#include "shore"
#endif

// Foam, slope and smoothed water that ships leave.
vec4 wakeAt(vec2 point)
{
    vec2 from = point - wakeArea.xy;
    vec2 reach = abs(from);
    float far = max(reach.x, reach.y);
    if (far >= wakeArea.w) return vec4(0.0);
    vec2 place = from / (far < wakeArea.z * 0.99 ? wakeArea.z : wakeArea.w) * 0.498 + 0.5;
    return texture(wakeMap, vec2(place.x, place.y * 0.5 + (far < wakeArea.z * 0.99 ? 0.0 : 0.5)));
}

// How much of the water the foam covers: thin nets first, which close as the foam grows. Streaks lie across the wind.
float foamCover(float amount, float streaks, vec2 point)
{
    vec2 inWind = vec2(dot(point, vec2(wind.y, -wind.x)) * (1.0 - 0.55 * streaks), dot(point, wind)) * (1.7 - 0.7 * streaks);
    vec4 net = texture(noise, inWind * 0.085);
#if QUALITY == 0
    float pattern = net.b * 0.5 + net.a * 0.5;
#else
    float pattern = net.b * 0.55 + texture(noise, inWind.yx * 0.33).b * 0.45;
#endif
    float from = 0.94 - amount * 0.82;
    // Even the thickest foam keeps a grain, or it would look like paint.
    return smoothstep(from, from + 0.5, pattern) * (0.5 + 0.25 * amount + 0.25 * net.a) * min(amount * 40.0, 1.0);
}

// Ships and land as the water shows them, blurred along the line of sight by the waves.
vec4 mirroredScene(vec3 normal)
{
    vec4 at = mirrorView * vec4(worldPoint.x, 0.0, worldPoint.z, 1.0);
    vec2 tilt = vec2(dot(normal.xz, normalize(rayRight.xz)), -dot(normal.xz, normalize(rayForward.xz)));
    vec2 place = at.xy / at.w * 0.5 + 0.5 + tilt * vec2(0.05, 0.2);
#if QUALITY == 0
    vec4 seen = texture(mirrored, place);
    return vec4(fromScreen(seen.rgb), seen.a);
#else
    // Ripples too small to be seen draw lamps out into streaks.
    vec4 sum = vec4(0.0);
    for (int i = -2; i <= 2; i++) sum += texture(mirrored, place + vec2(0.0, float(i) * 0.004));
    return sum / 5.0;
#endif
}

float depthInFront(vec2 place)
{
    float near = rayRight.w, far = rayUp.w;
    return 2.0 * near * far / (far + near - (texture(behindDepth, place).r * 2.0 - 1.0) * (far - near));
}

// What lies under water, the bluer the deeper.
vec3 throughWater(vec3 body, vec3 normal, float distance)
{
    float here = dot(worldPoint - camera.xyz, rayForward.xyz);
    vec2 place = gl_FragCoord.xy * screen.zw;
    vec2 bent = place + normal.xz * clamp(depthInFront(place) - here, 0.0, 1.5) * 0.5 / distance;
    float depth = depthInFront(bent);
    vec3 ray = rayForward.xyz + rayRight.xyz * (bent.x * 2.0 - 1.0) + rayUp.xyz * (bent.y * 2.0 - 1.0);
    if (depth < here || camera.y + ray.y * depth > worldPoint.y)
    {
        bent = place;
        depth = depthInFront(place);
    }
    // Past the far plane, and where a hull covers part of the pixel, there is nothing behind.
    float water = depth - here;
    if (water < 0.0 || water > 40.0) return body;
    return mix(body, texture(behind, bent).rgb * 0.85, exp(-water * vec3(2.1, 0.85, 0.7)));
}

#ifdef UNDERWATER
// Straight up the sky shines in; at flatter angles the surface mirrors the deep.
vec3 fromBelow(vec3 ray, vec3 normal)
{
    vec3 up = refract(ray, -normal, 1.33);
    if (dot(up, up) < 0.5) return water.rgb * (1.45 + clamp(dot(normal.xz, ray.xz) * 5.5, -0.55, 1.6));
    float out1 = clamp(dot(up, normal), 0.0, 1.0);
    vec3 sunDisc = lightColor.rgb * pow(max(dot(up, lightDirection.xyz), 0.0), 260.0) * 6.0;
    return mix(water.rgb, textureLod(skyMirror, domePlace(up), 1.0).rgb + sunDisc, 1.0 - pow(1.0 - out1, 5.0)) * vec3(0.55, 0.9, 0.95);
}
#endif

void main()
{
    vec3 fromEye = worldPoint - camera.xyz;
    // Where only the rim of a pixel is sea, at the horizon, its middle is past infinity: the point lies behind the eye.
    if (dot(fromEye, rayForward.xyz) < 0.0) fromEye = -fromEye;
    float distance = length(fromEye);
    vec3 eye = -fromEye / distance;

    // Where the wind grips the water more, it is rougher: that also hides that the waves repeat.
    float gust = texture(noise, restPoint * 0.0021 + camera.w * 0.0006).r;
    vec4 wake = wakeAt(worldPoint.xz);
    float rough = (0.45 + gust * 1.1) * (1.0 - min(wake.w, 0.7));
    vec2 slope = vec2(0.0);
    float spread = 0.0004 + 0.00012 * state.w;
    float breaking = 0.0;
    for (int band = 0; band < 4; band++)
    {
        vec4 wave = texture(waveSlope, placeInBand(band, restPoint));
        float strength = band < 2 ? 1.0 : rough;
        slope += fromBand(band, wave.xy) * strength;
        spread += max(wave.w - dot(wave.xy, wave.xy), 0.0) * strength * strength * 0.5;
        breaking += wave.z * (band < 2 ? 0.8 : 0.12);
    }
#if QUALITY > 1
    // Close to the eye the shortest of them would be a blur: they come once more, smaller and aslant.
    const mat2 aslant = mat2(0.96, -0.28, 0.28, 0.96);
    vec2 ripples = fromBand(3, texture(waveSlope, placeInBand(3, aslant * restPoint * 4.7)).xy);
    slope += ripples * aslant * (rough * 0.8 * smoothstep(16.0, 4.0, distance));
#endif
    slope += wake.yz;
    vec3 normal = normalize(vec3(-slope.x, 1.0, -slope.y));
#ifdef UNDERWATER
    if (!gl_FrontFacing)
    {
        result = vec4(finished(throughAir(fromBelow(-eye, normal), fromEye)), 1.0);
        return;
    }
#endif
    float facing = clamp(dot(normal, eye), 0.02, 1.0);

    // A rough surface mirrors less at flat angles, and shows more of the higher sky.
    float sigma = sqrt(spread);
    float mirrors = 0.02 + 0.98 * pow(1.0 - facing, 5.0 * exp(-2.69 * sigma)) / (1.0 + 22.7 * pow(sigma, 1.5));
    vec3 mirrored = reflect(-eye, normal);
    mirrored.y = abs(mirrored.y) + sigma * 0.6;
    mirrored = normalize(mirrored);
    // The small waves smear the sky, most of all near the horizon, where its picture is finest.
    vec3 sky = textureLod(skyMirror, domePlace(mirrored), log2(1.0 + 150.0 * sigma * inversesqrt(mirrored.y))).rgb;

#ifdef MIRRORS
    vec4 scene = mirroredScene(normal);
    sky = sky * (1.0 - min(scene.a, 1.0)) + scene.rgb;
#endif

    float lit = state.z > 0.5 ? sunReaches(worldPoint) : 1.0;
#if QUALITY > 0
    lit *= underClouds(worldPoint);
#endif

#ifdef SHORE
    vec3 shore = shoreAt(worldPoint.xz);
    lit *= shore.b;
    wake.x = max(wake.x, surf(shore.g, gust));
#endif

    // Glitter: the part of the small waves that mirror the sun into the eye.
    vec3 halfway = normalize(eye + lightDirection.xyz);
    vec3 across = halfway / max(dot(halfway, normal), 0.01) - normal;
    // The moon's path is soft, not a field of spots.
    float scatter = spread + 0.004 * sun.w;
    float glitter = exp(-0.5 * dot(across, across) / scatter) / (6.2832 * scatter);
    float edge = 0.02 + 0.98 * pow(1.0 - clamp(dot(eye, halfway), 0.0, 1.0), 5.0);
    vec3 shine = lightColor.rgb * (lit * lit * edge * glitter / (4.0 * max(facing, 0.08)));
    // The moon is made far brighter than it is, so that one can see by it; its glitter must not be.
    shine *= 1.0 - vec3(0.9, 0.86, 0.78) * sun.w;
#if QUALITY == 0
    // Without glare to spread it, glitter that is brighter than white is only a flat blotch.
    shine /= 1.0 + shine.g * (0.7 + 2.0 * sun.w);
#else
    // Brighter than this it would only be white without form.
    shine /= 1.0 + shine.g * 0.22;
#endif

    // Light that went into the water and came back, more of it through thin crests against the sun.
    float through = pow(max(dot(eye, -normalize(vec3(lightDirection.x, -0.1, lightDirection.z))), 0.0), 3.0) * max(crest * 3.0 + 0.25, 0.0);
    vec3 sunlight = lightColor.rgb * (max(lightDirection.y, 0.0) * mix(0.25, 1.0, lit));
    vec3 body = deepColor.rgb * (sunlight * 0.55 + ambientUp.rgb * 0.6) + shallowColor.rgb * lightColor.rgb * through * 0.05 * lit;

    // Seen from the air the sea has hardly a sky to mirror: the marks of the wind, and slopes towards the sun, keep it alive.
    float above = smoothstep(0.55, 0.95, eye.y);
    body *= 1.0 + above * (gust * 1.8 + clamp(dot(slope, -lightDirection.xz) * 5.0, -0.5, 0.8));

#ifdef SHORE
    body = overSeabed(body, shore, sunlight + ambientUp.rgb, slope);
#endif

    // Churned water is full of air: it is lighter even where no foam lies on it.
    body += shallowColor.rgb * (sunlight + ambientUp.rgb) * min(wake.w * 0.5 + wake.x, 1.0) * 0.10;

#if QUALITY > 1 && defined(CLEAR)
    body = throughWater(body, normal, distance);
#endif

    float crests = state.y * min(breaking * rough * 1.3, 1.0) * smoothstep(-0.05, 0.10, crest);
    float foam = foamCover(min(max(wake.x, crests * 0.72), 1.0), step(wake.x, crests), restPoint);
    body += shallowColor.rgb * sunlight * crests * 0.1;
    // Thin foam lets the water through; thick foam has hollows in shadow.
    vec3 white = lightColor.rgb * (max(dot(normal, lightDirection.xyz), 0.0) * mix(0.25, 1.0, lit) * 0.21) + ambientUp.rgb * 0.26;
    vec3 light = mix(mix(body, sky, mirrors) + shine, white * (0.5 + 0.5 * foam), foam * 0.92);
    result = vec4(finished(throughAir(light, fromEye)), 1.0);
}
