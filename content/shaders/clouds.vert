#include "frame"
out vec3 ray;

void main()
{
    vec2 corner = vec2((gl_VertexID >> 1) * 4 - 1, (gl_VertexID & 1) * 4 - 1);
    ray = rayForward.xyz + rayRight.xyz * corner.x + rayUp.xyz * corner.y;
    gl_Position = vec4(corner, 0.0, 1.0);
    // There are none below the horizon.
    gl_ClipDistance[0] = ray.y;
}
