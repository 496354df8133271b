// Aiming marks on the water. They keep their colour in any light and weather.
#include "frame"
#include "tone"
centroid in vec4 vertexColor;

out vec4 result;

void main()
{
    result = vec4(finished(vertexColor.rgb * vertexColor.rgb * 1.3), vertexColor.a);
}
