#include "frame"
#include "air"
#include "light"
#include "surface"
#include "tone"
in vec3 worldPoint;
centroid in vec3 worldNormal;
in vec2 texturePoint;
centroid in vec4 vertexColor;

uniform vec4 tint = vec4(1.0);
uniform float roughness = 0.6;
uniform float metal = 0.0;
uniform float glow = 0.0;
uniform sampler2D picture;

out vec4 result;

void main()
{
    vec4 base = tint * vertexColor * texture(picture, texturePoint);
    vec3 albedo = pow(max(base.rgb, 0.0), vec3(2.2));
    vec3 toEye = camera.xyz - worldPoint;
    vec3 light = dot(worldNormal, worldNormal) < 1e-4
        ? albedo
        : surfaceLight(albedo, roughness, metal, worldPoint, worldNormal, normalize(toEye));
    light += albedo * glow;
    result = vec4(finished(throughAir(light, -toEye)), base.a);
}
