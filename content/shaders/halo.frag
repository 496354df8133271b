// A lamp in the night: a bright core in a soft glow.
#include "tone"
in vec2 place;
in vec4 tone;

out vec4 result;

void main()
{
    float near = max(1.0 - length(place), 0.0);
    float core = smoothstep(0.72, 0.9, near);
    result = vec4(finished(tone.rgb * tone.rgb * (1.0 + core * 9.0)), tone.a * max(near * near * 0.45, core));
}
