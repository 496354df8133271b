// The sky with its clouds, laid out like the dome of clear air.
#include "frame"
#include "air"
#include "clouds"
in vec2 corner;
out vec4 result;

void main()
{
    float low = max(1.0 - length(corner) / 0.9922, 0.0);
    float up = low * low;
    vec3 direction = vec3(normalize(corner + 1e-6) * sqrt(1.0 - up * up), up).xzy;
    result = vec4(withClouds(skyLight(direction), cloudsAt(direction)), 1.0);
}
