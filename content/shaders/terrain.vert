// Land stands in world space, and all that its pixels need follows from their place.
#include "frame"
#include "air"
layout(location = 0) in vec3 position;

out vec3 worldPoint;
// The light that the air adds, and the part that it lets through. They change so slowly that corners are enough.
out vec3 haze;
out vec3 clear;

void main()
{
    worldPoint = position;
    haze = throughAir(vec3(0.0), position - camera.xyz);
    clear = throughAir(vec3(1.0), position - camera.xyz) - haze;
    gl_Position = viewProjection * vec4(position, 1.0);
}
