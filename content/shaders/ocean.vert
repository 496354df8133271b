#include "frame"
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

out vec3 worldPoint;
out vec3 worldNormal;

void main()
{
    vec4 p = vec4(position, 1.0);
    worldPoint = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    worldNormal = normal;
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
