// Water that is a mesh of its own: it mirrors the sky as far as its Fresnel texture says, and glitters in the given sun.
#include "frame"
#include "air"
#include "tone"
in vec3 worldPoint;
in vec3 worldNormal;

uniform vec4 tint = vec4(0.10, 0.26, 0.34, 1.0);
uniform vec4 _SunDir = vec4(0.0, 1.0, 0.0, 0.0);
uniform vec4 _SunColor = vec4(1.0);
uniform sampler2D _FresnelLookUp;

out vec4 result;

void main()
{
    vec3 eye = normalize(camera.xyz - worldPoint), normal = normalize(worldNormal);
    vec3 mirrored = reflect(-eye, normal);
    mirrored.y = abs(mirrored.y);
    float mirrors = texture(_FresnelLookUp, vec2(max(dot(normal, eye), 0.0), 0.5)).r;
    vec3 body = pow(tint.rgb, vec3(2.2)) * (ambientUp.rgb + lightColor.rgb * 0.4);
    float shine = pow(max(dot(mirrored, normalize(_SunDir.xyz)), 0.0), 400.0) * 12.0;
    vec3 light = mix(body, skyLight(mirrored), mirrors) + _SunColor.rgb * lightColor.rgb * shine * mirrors;
    result = vec4(finished(throughAir(light, worldPoint - camera.xyz)), 1.0);
}
