// Cuts a broadleaf tree, a conifer or a palm out of its triangle. The foot is at 0,0 and the top at about 0,1.
#include "tone"
in vec2 place;
flat in vec2 own;
flat in vec3 shaded;
flat in vec3 sunlit;
flat in vec3 toSun;

out vec4 result;

void main()
{
    vec2 p = place + 0.03 * sin(place.yx * vec2(23.0, 19.0) + own.x * 40.0);
    vec2 bulge;
    bool inside;
    if (own.y < 0.25)
    {
        bulge = (p - vec2(0.0, 0.36)) / vec2(0.48, 0.42);
        inside = dot(bulge, bulge) < 1.0;
    }
    else if (own.y < 0.75)
    {
        float width = (1.15 - place.y) * (0.32 - 0.1 * fract(place.y * 5.0));
        bulge = vec2(place.x / max(width, 0.01), place.y - 0.5) * 0.8;
        inside = abs(place.x) < width;
    }
    else
    {
        // Fronds spread from the top of a bent trunk and droop.
        vec2 crown = place - vec2((own.x - 0.5) * 0.3 * place.y * place.y, 0.8);
        crown.y += crown.x * crown.x * 1.3;
        bulge = crown / 0.4;
        vec2 way = normalize(bulge);
        float frond = abs(fract(way.x * 1.9 * sign(way.y) + own.x) - 0.5) * 2.0;
        inside = (length(bulge * vec2(1.0, 1.5)) < 0.25 + 0.85 * frond) || (abs(crown.x) < 0.025 && crown.y < 0.0);
        bulge *= 0.5;
    }
    if (!inside) discard;
    vec3 normal = vec3(bulge, sqrt(max(1.0 - dot(bulge, bulge), 0.0)));
    float lit = clamp(dot(normal, toSun) * 0.45 + 0.25 + 0.25 * bulge.y + (p.x - place.x + p.y - place.y) * 2.0, 0.0, 1.0);
    result = vec4(finished(mix(shaded, sunlit, lit)), 1.0);
}
