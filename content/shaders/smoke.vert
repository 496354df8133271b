#include "frame"
layout(location = 0) in vec3 position;
// Way from the middle to this corner on the screen; a number of its own, and the part of its life that is over.
layout(location = 1) in vec3 corner;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;

out vec3 worldPoint;
out vec2 place;
out vec4 tone;
out float seed;
out float age;

void main()
{
    vec3 right = normalize(rayRight.xyz), up = normalize(rayUp.xyz);
    worldPoint = position + right * corner.x + up * corner.y;
    place = uv;
    tone = color;
    seed = floor(corner.z);
    age = fract(corner.z);
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
