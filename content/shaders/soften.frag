// Smears a picture along a way, or in rays away from the sun.
in vec2 place;
uniform sampler2D picture;
uniform vec2 way;
uniform float threshold = 0.0;
uniform vec3 sunAt = vec3(0.0);
out vec4 result;

void main()
{
    vec3 sum = vec3(0.0);
    if (sunAt.z > 0.0)
    {
        vec2 step = (sunAt.xy - place) / 28.0;
        for (int i = 0; i < 28; i++) sum += texture(picture, place + step * float(i)).rgb * (1.0 - float(i) / 32.0);
        result = vec4(sum / 28.0 * sunAt.z, 1.0);
        return;
    }
    float weight = 0.0;
    for (int i = -4; i <= 4; i++)
    {
        float w = exp(-float(i * i) / 7.0);
        sum += min(texture(picture, place + way * float(i)).rgb, 24.0) * w;
        weight += w;
    }
    sum /= weight;
    float bright = max(sum.r, max(sum.g, sum.b));
    result = vec4(threshold > 0.0 ? sum * clamp(bright / threshold - 1.0, 0.0, 1.0) : sum, 1.0);
}
