// A blast wave: a shell of condensed air, seen best at its rim.
#include "frame"
#include "tone"
#include "noise"
centroid in vec3 worldPoint;
centroid in vec2 texturePoint;

uniform float _BumpAmt = 1.0;

out vec4 result;

void main()
{
    float radius = length(texturePoint), grain = texture(noise, texturePoint * 0.12).g;
    float shell = pow(min(radius, 1.0), 5.0) * (1.0 - smoothstep(0.9, 1.0, radius)) * (0.6 + 0.6 * grain);
    vec3 light = (lightColor.rgb * 0.5 + ambientUp.rgb) * 0.3183;
    result = vec4(finished(light), shell * _BumpAmt * _BumpAmt * clamp(worldPoint.y * 0.7, 0.0, 0.8));
}
