#include "frame"
#include "clouds"
in vec3 ray;
out vec4 result;

void main()
{
    result = cloudsAt(normalize(ray));
}
