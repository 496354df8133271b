#include "frame"
layout(location = 0) in vec3 position;
// Its radius, and how many seconds lie between two flashes; 0 burns steadily.
layout(location = 1) in vec3 lamp;
layout(location = 2) in vec2 corner;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

out vec2 place;
out vec4 tone;

void main()
{
    vec4 p = vec4(position, 1.0);
    vec3 middle = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    vec3 toEye = camera.xyz - middle;
    // A far lamp stays a few pixels wide; it is drawn before what carries it.
    float radius = max(lamp.x, length(toEye) * 0.006);
    middle += normalize(toEye) * lamp.x;
    place = corner;
    tone = color;
    if (lamp.y > 0.0) tone.a *= smoothstep(0.3, 0.8, sin(camera.w * 6.2832 / lamp.y + position.x));
    gl_Position = viewProjection * vec4(middle + (normalize(rayRight.xyz) * corner.x + normalize(rayUp.xyz) * corner.y) * radius, 1.0);
}
