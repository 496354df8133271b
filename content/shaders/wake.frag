// What a ship leaves behind: a band of churned water, and two arms of waves that run away from the bow.
in vec2 point;
in vec2 ahead;
in vec4 trace;
in vec2 hull;
#include "noise"

// Foam, slope along x and z, smoothed water.
out vec4 result;

void main()
{
    float aside = trace.x, fromBow = trace.y + hull.x * 0.5, fromStern = trace.y - hull.x * 0.42;
    float fresh = 1.0 - trace.z, speed = clamp(abs(trace.w) / 3.0, 0.0, 1.0);
    float streaks = texture(noise, point * 0.045).g;

    float width = hull.y * (0.42 + 0.012 * max(fromStern, 0.0));
    float churned = (1.0 - smoothstep(width * 0.35, width, abs(aside))) * smoothstep(-0.5, 1.5, fromStern);
    float edges = smoothstep(0.5, 0.95, abs(aside) / width);
    float foam = churned * speed * (exp(-fromStern * 0.035) * 0.75 + fresh * 0.45) * (0.75 + 0.35 * edges) * (0.65 + streaks * 0.7);

    // The arms spread by a fixed angle, whatever the speed; their crests stand across them like feathers.
    vec4 uneven = texture(noise, point * 0.021);
    float arm = hull.y * 0.4 + fromBow * 0.34 + (uneven.r - 0.5) * 1.5;
    float fromArm = (abs(aside) - arm) / (0.5 + fromBow * 0.085);
    float feather = (fromBow * 0.82 + abs(aside) * 0.57 + uneven.g * 1.2) / (0.7 + 1.7 * speed) * 6.2832;
    float strength = exp(-fromArm * fromArm) * speed * fresh * smoothstep(0.0, 1.5, fromBow) / (1.0 + fromBow * 0.022);
    vec2 run = normalize(ahead * 0.82 - vec2(ahead.y, -ahead.x) * sign(aside) * 0.57);
    vec2 slope = -run * cos(feather) * strength * (0.12 + 0.18 * uneven.b);
    float nearBow = exp(-fromBow * 0.11);
    foam += strength * (nearBow * 1.3 + smoothstep(0.2, 1.0, sin(feather)) * exp(-fromBow * 0.05) * 0.35) * (0.3 + streaks);

    result = vec4(foam * smoothstep(0.0, 0.4, fresh), slope, churned * fresh * speed * 0.7);
}
