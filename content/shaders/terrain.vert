// Land stands in world space, and all that its pixels need follows from their place.
#include "frame"
layout(location = 0) in vec3 position;

out vec3 worldPoint;

void main()
{
    worldPoint = position;
    gl_Position = viewProjection * vec4(position, 1.0);
}
