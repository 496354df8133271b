#include "frame"
#include "air"
#include "light"
#include "tone"
in vec3 worldPoint;
in vec3 worldNormal;
in vec2 texturePoint;
in vec4 vertexColor;

uniform vec4 tint = vec4(1.0);
uniform float roughness = 0.6;
uniform float metal = 0.0;
uniform float glow = 0.0;
uniform sampler2D picture;

out vec4 result;

void main()
{
    vec4 base = tint * vertexColor * texture(picture, texturePoint);
    vec3 albedo = pow(base.rgb, vec3(2.2));
    vec3 toEye = camera.xyz - worldPoint;
    vec3 eye = normalize(toEye);
    vec3 light;
    if (dot(worldNormal, worldNormal) < 1e-4)
    {
        light = albedo;
    }
    else
    {
        vec3 n = normalize(worldNormal);
        if (!gl_FrontFacing) n = -n;
        float toLight = dot(n, lightDirection.xyz);
        float reaches = toLight > 0.0 ? sunReaches(worldPoint + n * 0.03) : 0.0;
        vec3 direct = lightColor.rgb * (max(toLight, 0.0) * reaches);
        // From below comes what the sea throws back.
        vec3 ambient = mix(ambientSide.rgb * (0.55 + 0.25 * n.y), ambientUp.rgb, max(n.y, 0.0) * 0.8);
        vec3 diffuse = albedo * (1.0 - metal) * (direct * 0.3183 + ambient * 0.3183 + pointLight(worldPoint, n));

        vec3 mirror = mix(vec3(0.04), albedo, metal);
        vec3 halfway = normalize(eye + lightDirection.xyz);
        float a = roughness * roughness, nh = max(dot(n, halfway), 0.0), d = nh * nh * (a * a - 1.0) + 1.0;
        float shine = a * a / (3.1416 * d * d * (4.0 * max(a, 0.25)));
        vec3 edge = mirror + (1.0 - mirror) * pow(1.0 - max(dot(n, eye), 0.0), 5.0) * (1.0 - roughness);
        vec3 around = reflect(-eye, n);
        vec3 seen = mix(ambientSide.rgb * 0.12, skyLight(around), clamp(around.y * 3.0 + 0.5, 0.0, 1.0) * (1.0 - roughness * 0.6));
        light = diffuse + direct * mirror * min(shine, 8.0) + seen * edge;
    }
    light += albedo * glow;
    result = vec4(finished(throughAir(light, -toEye)), base.a);
}
