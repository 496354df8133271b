#include "frame"
#include "waves"
layout(location = 0) in vec2 place;

// First spoke, angle between spokes, height above the water, number of rings.
uniform vec4 fan;
uniform vec4 state;
// How many of the bands move the surface.
uniform float shaping = 3.0;
uniform sampler2DArray waveDisplacement;

// Measured from the camera: a software renderer gets centroid values wrong by a part of their size, which far from the origin
// draws the edges of all triangles.
centroid out vec3 worldOffset;
centroid out vec2 restOffset;
centroid out float crest;

float ringAt(float ring)
{
    float part = ring / fan.w;
    // Equal angles down from the eye; the last rings run out to the horizon.
    return fan.z * tan(part * 1.5533) + 60000.0 * pow(part, 60.0);
}

void main()
{
    float angle = fan.x + place.x * fan.y;
    float radius = ringAt(place.y);
    float spacing = max(ringAt(place.y + 1.0) - radius, radius * fan.y);
    restOffset = vec2(sin(angle), cos(angle)) * radius;
    vec2 restPoint = camera.xz + restOffset;

    vec3 moved = vec3(0.0);
    for (int band = 0; band < int(shaping); band++)
    {
        // Waves that are shorter than the triangles would only make them flicker.
        float level = log2(max(spacing * bands[band].z * 64.0, 1.0));
        vec3 d = textureLod(waveDisplacement, placeInBand(band, restPoint), level).xyz * bands[band].w;
        vec2 aside = fromBand(band, d.xz);
        moved += vec3(aside.x, d.y, aside.y);
    }
    moved *= state.x;
    crest = moved.y;
    vec3 worldPoint = vec3(restPoint.x, 0.0, restPoint.y) + moved;
    worldOffset = worldPoint - camera.xyz;
    gl_Position = viewProjection * vec4(worldPoint, 1.0);
    // Past the far plane there is still water.
    gl_Position.z = min(gl_Position.z, gl_Position.w * 0.99999);
}
