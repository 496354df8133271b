#include "frame"
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

uniform vec4 textureArea = vec4(1.0, 1.0, 0.0, 0.0);

// Not centroid, which a software renderer gets wrong by a part of its size: far from the origin the shadows would draw the edges of
// all triangles.
out vec3 worldPoint;
centroid out vec3 worldNormal;
out vec2 texturePoint;
centroid out vec4 vertexColor;

void main()
{
    vec4 p = vec4(position, 1.0);
    worldPoint = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    worldNormal = vec3(dot(placeX.xyz, normal), dot(placeY.xyz, normal), dot(placeZ.xyz, normal));
    texturePoint = uv * textureArea.xy + textureArea.zw;
    vertexColor = color;
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
