#include "frame"
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 placeX;
layout(location = 5) in vec4 placeY;
layout(location = 6) in vec4 placeZ;

// Places of the pattern along the ship and up its side: 1 / length, 1 / height, and where both begin.
uniform vec4 patternArea = vec4(0.04, 0.25, 0.5, 0.9);

// Not centroid, which a software renderer gets wrong by a part of its size: far from the origin the shadows would draw the edges of
// all triangles.
out vec3 worldPoint;
centroid out vec3 worldNormal;
out vec2 skinPoint;
out vec2 patternPoint;
centroid out vec4 vertexColor;

void main()
{
    vec4 p = vec4(position, 1.0);
    worldPoint = vec3(dot(placeX, p), dot(placeY, p), dot(placeZ, p));
    worldNormal = vec3(dot(placeX.xyz, normal), dot(placeY.xyz, normal), dot(placeZ.xyz, normal));
    vertexColor = color;
    if (color.a < 0.1)
    {
        // A wire: its texture point holds its radius. One thinner than a pixel would break up into dots, so it is kept as wide
        // as one; when that makes it far too thick, it goes.
        float pixel = dot(worldPoint - camera.xyz, rayForward.xyz) * length(rayUp.xyz) * screen.w;
#if QUALITY == 0
        // One sample a pixel needs a whole pixel's width. It grows paler in return, as a thin wire would look.
        const float wide = 1.4;
        vertexColor.rgb = mix(vec3(0.27, 0.33, 0.34), color.rgb, clamp(uv.x / pixel, 0.0, 1.0));
#else
        const float wide = 0.65;
#endif
        // All wires of one thickness go together: one that kept only its near end would taper into dots.
        float atMiddle = wide * distance(vec3(placeX.w, placeY.w, placeZ.w), camera.xyz) * length(rayUp.xyz) * screen.w;
        worldPoint += normalize(worldNormal) * (atMiddle < uv.x * 9.5 ? max(pixel * wide - uv.x, 0.0) : -uv.x);
        worldNormal = vec3(0.0, 1.0, 0.0);
    }
    skinPoint = uv;
    patternPoint = vec2(position.z * patternArea.x + patternArea.z, patternArea.w - position.y * patternArea.y);
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
}
