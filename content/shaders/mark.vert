// Marks lie on the sea. They are drawn a little nearer than they are, or waves would cut pieces out of them.
#include "frame"
layout(location = 0) in vec3 position;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

centroid out vec4 vertexColor;

void main()
{
    vec4 p = vec4(position, 1.0);
    vec3 point = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    vertexColor = color;
    gl_Position = viewProjection * vec4(point, 1.0);
    vec4 nearer = viewProjection * vec4(mix(point, camera.xyz, min(0.35 / (abs(camera.y) + 0.01), 0.2)), 1.0);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
