// A tree is a triangle that faces the camera. It is so small that light and haze are worked out here, once for each corner.
#include "frame"
#include "air"
#include "clouds"
layout(location = 0) in vec3 foot;
// The corner, in heights of the tree, and that height.
layout(location = 1) in vec3 corner;
// A number of its own, its kind, the part of the sun that arrives, and the part of the sky.
layout(location = 3) in vec4 tree;

uniform vec4 leaves;
// Towards this distance trees shrink into the ground's own woods.
uniform float range = 500.0;
// Closer than this they would hide the ship behind them from a camera near the shore.
const float clearance = 9.0;

out vec2 place;
flat out vec2 own;
flat out vec3 shaded;
flat out vec3 sunlit;
flat out vec3 toSun;

void main()
{
    vec3 right = normalize(rayRight.xyz), up = normalize(rayUp.xyz), fromEye = foot - camera.xyz;
    float distance = length(fromEye);
    float height = corner.z * (1.0 - smoothstep(range * 0.7, range, distance)) * smoothstep(clearance * 0.7, clearance, distance);
    place = corner.xy;
    own = tree.xy;
    toSun = vec3(dot(lightDirection.xyz, right), dot(lightDirection.xyz, up), -dot(lightDirection.xyz, rayForward.xyz));
    vec3 albedo = leaves.rgb * leaves.rgb * mix(vec3(0.7, 0.8, 0.85), vec3(1.6, 1.35, 0.9), tree.x * tree.x) * 0.3183;
    vec3 sun = lightColor.rgb * tree.z;
#if QUALITY > 0
    sun *= underClouds(foot);
#endif
    shaded = throughAir(albedo * ambientSide.rgb * tree.w * 0.6, fromEye);
    sunlit = throughAir(albedo * (ambientUp.rgb * tree.w * 1.25 + sun), fromEye);
    // Seen from above it is lifted, or the slope would swallow it.
    vec3 point = foot + (right * corner.x + up * corner.y + vec3(0.0, abs(rayForward.y) * 0.8, 0.0)) * height;
    gl_Position = viewProjection * vec4(point, 1.0);
}
