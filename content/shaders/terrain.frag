// The land of a sea map. Colour, relief and shadows are baked into two pictures; noise adds crags and tree tops.
#include "frame"
#include "air"
#include "clouds"
#include "tone"
in vec3 worldPoint;
in vec3 haze;
in vec3 clear;

// The ground's colour. Alpha: above a quarter the density of the woods, below it lava.
uniform sampler2D cover;
// The normal's x and z, the part of the sun that arrives, and the part of the sky.
uniform sampler2D shape;
// The pictures' corner, and one over their size.
uniform vec4 area;
// Alpha: how strongly its layers show.
uniform vec4 rock;
uniform vec4 leaves;
uniform float steep = 0.68;

out vec4 result;

void main()
{
    vec2 place = (worldPoint.xz - area.xy) * area.zw;
    vec4 ground = texture(cover, place), form = texture(shape, place);
    vec3 n = vec3(form.x * 2.0 - 1.0, 0.0, form.y * 2.0 - 1.0);
    n.y = sqrt(max(1.0 - dot(n.xz, n.xz), 0.0));

    // Leaning with the height keeps the noise from running down cliffs in long streaks.
    vec2 slanted = worldPoint.xz + worldPoint.y * vec2(0.5, 0.35);
    vec4 large = texture(noise, slanted * 0.007);
#if QUALITY == 0
    vec4 fine = large.abgr;
#else
    vec4 fine = texture(noise, slanted * 0.031);
#endif
    float bare = 1.0 - smoothstep(steep - 0.05, steep + 0.05, n.y + (large.a - 0.5) * 0.16 + (fine.g - 0.5) * 0.08);
    float wood = smoothstep(0.56, 0.68, ground.a + (large.a - 0.5) * 0.16);

    float pixel = length(fwidth(worldPoint)) * 0.4;
    vec3 stone = rock.rgb * rock.rgb;
    vec3 bump = vec3(large.g + fine.g - 1.0, 0.0, large.a + fine.r - 1.0) * (0.05 + 0.12 * wood);
    vec2 face = (abs(n.x) > abs(n.z) ? worldPoint.zy : worldPoint.xy) * vec2(1.0, 0.7);
    if (bare > 0.0)
    {
        // Rock is patterned from the side that it faces: crags, dark cracks between them, and layers.
        float blur = log2(pixel * 512.0 * 0.011);
        vec4 crag = textureLod(noise, face * 0.011, blur), grit = vec4(0.5);
        if (pixel < 0.3) grit = mix(textureLod(noise, face * 0.055 + crag.rg * 0.012, blur + 2.3), grit, pixel / 0.3);
        crag.a = crag.a * 0.55 + grit.a * 0.45;
        crag.g = crag.g * 0.65 + grit.g * 0.35;
        float layers = sin(worldPoint.y * 0.9 + large.r * 2.5) * 0.6 + sin(worldPoint.y * 2.3 + crag.g * 2.0) * 0.4;
        stone *= (0.34 + 0.26 * crag.r + 0.3 * crag.a + 0.2 * rock.a * layers) * (1.05 - 0.4 * smoothstep(0.7, 1.0, grit.b) * crag.r);
        bump += vec3(crag.g - 0.5, crag.a - 0.5, crag.r - crag.a) * 0.8 * bare;
    }
    vec3 soil = ground.rgb * ground.rgb * (0.4 + 0.18 * large.g + 0.14 * large.a + 0.12 * fine.a);
    vec3 crowns = leaves.rgb * leaves.rgb * (0.3 + 0.4 * large.a + 0.35 * fine.a);
    vec3 albedo = mix(mix(soil, crowns, wood), stone, bare);
    // The sea darkens what it washes over.
    albedo *= 0.55 + 0.45 * smoothstep(0.1, 0.45 + bare * 1.2, worldPoint.y);

#if QUALITY > 0
    // Tufts, stones and cracks, for a ship close to the shore and for the telescope.
    vec4 grain = textureLod(noise, (n.y > 0.7 ? worldPoint.xz : face) * 0.17, log2(pixel * 512.0 * 0.17));
    // Snow and ice are smooth.
    float rugged = 1.0 - smoothstep(0.12, 0.4, albedo.g);
    float rough = (grain.a - 0.5) * 0.5 + (grain.g - 0.5) * 0.4 - bare * (0.45 * smoothstep(0.55, 0.95, grain.b) - 0.12);
    albedo *= 1.0 + rough * mix(0.3, 1.0, rugged);
    bump += vec3(grain.g - 0.5, 0.0, grain.a - 0.5) * (0.15 + 0.25 * rugged);
#endif
    n = normalize(n + bump);
    float sunlit = max(dot(n, lightDirection.xyz), 0.0) * form.z;
#if QUALITY > 0
    sunlit *= underClouds(worldPoint);
#endif
    // Sunlit sea and slopes throw some warm light into the shade.
    sunlit += 0.1 * form.w * clamp(0.6 + bump.y * 2.0 + bump.x, 0.0, 1.5);
    vec3 light = albedo * 0.3183 * (lightColor.rgb * sunlit + mix(ambientSide.rgb, ambientUp.rgb, n.y) * form.w * 1.25);
    float lava = max(0.23 - ground.a, 0.0) * 4.35 * (0.55 + 0.6 * large.a);
    light += vec3(4.0, 0.25 + 0.6 * lava, 0.03) * lava * lava;
    result = vec4(finished(light * clear + haze), 1.0);
}
