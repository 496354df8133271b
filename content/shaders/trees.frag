// Cuts a broadleaf tree, a conifer or a palm out of its triangle. The foot is at 0,0 and the top at about 0,1.
#include "noise"
#include "tone"
in vec2 place;
flat in vec2 own;
flat in vec3 shaded;
flat in vec3 sunlit;
flat in vec3 toSun;

out vec4 result;

void main()
{
    // Clumps of leaves, other ones on each tree. Far away they blur into one crown.
    vec4 leaf = texture(noise, place * vec2(0.21, 0.17) + own.x * vec2(3.7, 5.3));
    float clumps = leaf.g * 0.65 + leaf.a * 0.35 - 0.5, pixel = fwidth(place.y);
    vec2 bulge;
    bool inside, trunk = false;
    if (own.y < 0.25)
    {
        // Some are broad, others tall.
        float slim = fract(own.x * 7.0);
        bulge = (place - vec2(0.0, 0.36 + 0.08 * slim)) / mix(vec2(0.48, 0.42), vec2(0.38, 0.50), slim);
        inside = dot(bulge, bulge) < 0.85 + clumps;
    }
    else if (own.y < 0.75)
    {
        // Boughs hang in tiers, higher on one side than on the other. A tip thinner than a pixel would break up into dots.
        float tier = fract(place.y * 8.0 + abs(place.x) * 6.0 + clumps * 1.2 + step(0.0, place.x) * 0.4 + own.x * 5.0);
        float blunt = min(pixel * 8.0, 0.5);
        tier = clamp(tier, blunt, 1.0 - blunt);
        float width = (1.08 - place.y) * (0.35 - 0.16 * tier);
        bulge = vec2(place.x / max(width, 0.01), place.y - 0.5) * 0.8;
        inside = abs(place.x) < width * (1.0 + clumps * 0.8);
        clumps += 0.1 - 0.2 * tier;
    }
    else
    {
        // Fronds spread from the top of a bent trunk and droop.
        vec2 crown = place - vec2((own.x - 0.5) * 0.3 * place.y * place.y, 0.8);
        crown.y += crown.x * crown.x * 1.3;
        bulge = crown / 0.4;
        vec2 way = normalize(bulge);
        float frond = abs(fract(way.x * 1.9 * sign(way.y) + own.x) - 0.5) * 2.0;
        trunk = length(bulge * vec2(1.0, 1.5)) >= 0.25 + 0.85 * frond;
        inside = !trunk || (abs(crown.x) < 0.025 && crown.y < 0.0);
        bulge *= 0.5;
    }
    if (!inside) discard;
    vec3 normal = vec3(bulge, sqrt(max(1.0 - dot(bulge, bulge), 0.0)));
    float lit = clamp(dot(normal, toSun) * 0.45 + 0.25 + 0.25 * bulge.y + clumps * 1.1, 0.0, 1.0);
    vec3 light = mix(shaded, sunlit, lit);
    if (trunk) light = mix(shaded.g, sunlit.g, 0.45) * vec3(0.95, 0.8, 0.62);
    result = vec4(finished(light), 1.0);
}
