#include "frame"
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 way;
// Distance aside from the middle, and along the band.
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

// Above 0 for trails of light.
uniform float soft = 0.0;

out vec3 worldPoint;
out vec4 tone;
out float aside;

void main()
{
    vec4 p = vec4(position, 1.0);
    worldPoint = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    vec3 along = vec3(dot(placeX.xyz, way), dot(placeY.xyz, way), dot(placeZ.xyz, way));
    vec3 toEye = camera.xyz - worldPoint;
    vec3 across = cross(along, toEye);
    // Never thinner than a pixel: far lines would break up.
    float pixel = length(toEye) * length(rayUp.xyz) * screen.w * 2.0;
    float width = max(abs(uv.x), pixel * 0.5);
    // A tracer that leaves right beside a telescope would be a bar across the picture.
    if (soft > 0.0) width = min(width, pixel * screen.y * 0.005);
    worldPoint += normalize(across + vec3(1e-6, 0.0, 0.0)) * width * sign(uv.x);
    aside = sign(uv.x);
    tone = color;
    tone.a *= min(abs(uv.x) / width, 1.0) * 0.7 + 0.3;
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
