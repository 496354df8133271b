// How sun, sky, sea and lamps light a surface. Needs frame, air and light.
vec3 surfaceLight(vec3 albedo, float roughness, float metal, vec3 point, vec3 normal, vec3 eye)
{
    vec3 n = normalize(normal);
    if (!gl_FrontFacing) n = -n;
    float toLight = dot(n, lightDirection.xyz);
    float reaches = toLight > 0.0 ? sunReaches(point + n * 0.03) : 0.0;
    vec3 direct = lightColor.rgb * (max(toLight, 0.0) * reaches);
#if defined(UNDERWATER) && QUALITY > 1
    direct *= waterLines(point);
#endif
    // From below comes what the sea throws back.
    vec3 side = ambientSide.rgb + ambientGlow.rgb * dot(n.xz, vec2(ambientSide.w, ambientGlow.w));
    vec3 ambient = mix(side * (0.75 + 0.25 * n.y), ambientUp.rgb, max(n.y, 0.0) * 0.8);
    vec3 diffuse = albedo * (1.0 - metal) * (direct * 0.3183 + ambient * 0.3183 + pointLight(point, n));

    vec3 mirror = mix(vec3(0.04), albedo, metal);
    vec3 halfway = normalize(eye + lightDirection.xyz);
    float a = roughness * roughness, nh = max(dot(n, halfway), 0.0), d = nh * nh * (a * a - 1.0) + 1.0;
    float shine = a * a / (3.1416 * d * d * (4.0 * max(a, 0.25)));
    vec3 edge = mirror + (1.0 - mirror) * pow(1.0 - clamp(dot(n, eye), 0.0, 1.0), 5.0) * (1.0 - roughness);
    vec3 around = reflect(-eye, n);
    vec3 seen = mix(side * 0.12, skyLight(around), clamp(around.y * 3.0 + 0.5, 0.0, 1.0) * (1.0 - roughness * 0.6));
    return diffuse + direct * mirror * min(shine, 8.0) + seen * edge;
}
