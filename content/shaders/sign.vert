#include "frame"
layout(location = 0) in vec3 position;
layout(location = 2) in vec2 uv;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

out vec2 place;

void main()
{
    vec4 p = vec4(position, 1.0);
    place = uv;
    gl_Position = viewProjection * vec4(dot(placeX, p), dot(placeY, p), dot(placeZ, p), 1.0);
}
