// How much of the sky reaches what a pixel shows, guessed from the depths around it: nooks and the feet of walls get less.
#include "frame"
in vec2 place;
uniform sampler2D depth;
out vec4 result;

const int looks = QUALITY > 2 ? 16 : 10;
// In units of the scene.
const float reach = 0.55;

vec3 fromEye(vec2 at)
{
    float near = rayRight.w, far = rayUp.w;
    float ahead = 2.0 * near * far / (far + near - (textureLod(depth, at, 0.0).r * 2.0 - 1.0) * (far - near));
    return (rayForward.xyz + rayRight.xyz * (at.x * 2.0 - 1.0) + rayUp.xyz * (at.y * 2.0 - 1.0)) * ahead;
}

// Of the two neighbours along an axis, the nearer one lies on the same face.
vec3 along(vec3 here, vec2 step)
{
    vec3 a = fromEye(place + step) - here, b = here - fromEye(place - step);
    return dot(a, a) < dot(b, b) ? a : b;
}

void main()
{
    vec3 here = fromEye(place);
    float distance = dot(here, rayForward.xyz);
    result = vec4(1.0);
    if (distance > 140.0 || camera.y + here.y < 0.03) return;
    vec3 normal = normalize(cross(along(here, vec2(0.0, screen.w)), along(here, vec2(screen.z, 0.0))));
    if (dot(normal, here) > 0.0) normal = -normal;

    // Sixteen neighbours look into sixteen directions; the last pass takes their mean.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float own = (float((cell.x * 4 + cell.y) * 7 & 15) + 0.5) / 16.0;
    float pixels = min(reach / (distance * length(rayUp.xyz)) * 0.5 * screen.y, screen.y * 0.08);
    float hidden = 0.0;
    for (int i = 0; i < looks; i++)
    {
        float part = (float(i) + own) / float(looks), turn = own * 6.2832 + float(i) * 2.39996;
        vec2 aside = round(vec2(cos(turn), sin(turn)) * (1.5 + pixels * part * part));
        vec3 way = fromEye(place + aside * screen.zw) - here;
        float far = length(way) + 1e-4;
        hidden += max(dot(way, normal) / far - 0.15, 0.0) * clamp(1.5 - far / reach, 0.0, 1.0);
    }
    result = vec4(1.0 - min(hidden * 2.1 / float(looks), 0.7) * (1.0 - smoothstep(90.0, 140.0, distance)));
}
