// Foam where the water meets a hull: a thin line at rest, with way on a white wave at the bow and a boil at the stern.
in vec2 point;
in vec2 ahead;
in vec4 trace;
in vec2 hull;
#include "noise"

out vec4 result;

void main()
{
    float along = -trace.y / (hull.x * 0.5);
    // Full amidships, pointed at the bow, rounded at the stern.
    float shape = along > 0.0 ? 1.0 - pow(along, 2.6) : 1.0 - 0.45 * pow(-along, 5.0);
    float side = hull.y * 0.5 * max(shape, 0.0);
    float past = max(abs(along) - 1.0, 0.0) * hull.x * 0.5;
    float away = length(vec2(max(abs(trace.x) - side, 0.0), past));
    float speed = clamp(abs(trace.w) / 3.0, 0.0, 1.0);
    float grain = texture(noise, point * 0.11).g;

    float line = exp(-away * away * 22.0) * (0.35 + grain * 0.5);
    float reach = 0.25 + 0.85 * speed * (1.0 - 0.6 * abs(along - 0.55));
    float wash = exp(-away / reach * 1.6) * speed * smoothstep(-1.15, 0.9, along) * (0.4 + grain * 0.9);
    result = vec4(line + wash, 0.0, 0.0, 0.0);
}
