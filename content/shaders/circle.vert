// A curtain of light on the water, drawn at least a pixel high: lower, it would break up into dashes far away.
#include "frame"
layout(location = 0) in vec3 position;
layout(location = 2) in vec2 uv;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

out vec3 worldPoint;
out vec2 texturePoint;

void main()
{
    vec4 p = vec4(position, 1.0);
    worldPoint = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    float pixel = length(worldPoint - camera.xyz) * length(rayUp.xyz) * screen.w * 2.0;
    if (position.y > 0.5) worldPoint.y += max(pixel * 1.3 - position.y, 0.0);
    texturePoint = uv;
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
