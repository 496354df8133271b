// Light and haze are worked out here, once a corner: particles cover many pixels many times over.
#include "frame"
#include "air"
#include "tone"
// The corner, and by which part of its distance it is drawn nearer.
layout(location = 0) in vec4 place;
// Texture coordinates, erosion, heat.
layout(location = 1) in vec4 picture;
layout(location = 2) in vec4 color;
// The picture's x axis in the world, and glow.
layout(location = 3) in vec4 across;
// Its y axis, and how fast it gains opacity above the water; 0 for no such fade, below 0 for one that begins in the troughs.
layout(location = 4) in vec4 along;

out vec4 spot;
// Colour in the sun, and opacity.
out vec4 lit;
// Colour in the shade, and how much it hides what is behind it.
out vec4 shade;
// Direction to the light in the picture, light that reaches all of it, height above the water.
out vec4 lighting;

void main()
{
    vec3 fromEye = place.xyz - camera.xyz;
    vec3 albedo = pow(color.rgb, vec3(2.2));
    vec3 haze = throughAir(vec3(0.0), fromEye), clear = throughAir(vec3(1.0), fromEye) - haze;
    if (across.w > 0.0)
    {
#if QUALITY == 0
        // Screen colours turn white where they are too bright or added: a glow keeps its own by staying within them, and by
        // hiding some of what is behind it.
        lit = vec4(toScreen(albedo * vec3(1.0, 0.75, 0.6) * min(across.w, 1.3) * clear), color.a);
        shade = vec4(lit.rgb, max(lit.r * 0.6, min(across.w * 0.16, 0.85)));
#else
        lit = vec4(albedo * across.w * clear, color.a);
        shade = vec4(lit.rgb, 0.0);
#endif
    }
    else
    {
        vec3 sky = albedo * (ambientUp.rgb * 0.6 + ambientSide.rgb * 0.4) * 0.3183, sunlight = albedo * lightColor.rgb * 0.3183;
        lit = vec4(finished((sky + sunlight * 0.9) * clear + haze), color.a);
        shade = vec4(finished((sky * 0.85 + sunlight * 0.12) * clear + haze), 1.0);
    }
    float facing = dot(cross(along.xyz, across.xyz), lightDirection.xyz);
    lighting = vec4(
        vec2(dot(across.xyz, lightDirection.xyz), dot(along.xyz, lightDirection.xyz)) * 1.5,
        0.5 + 0.2 * facing + 0.15 * facing * facing,
        along.w > 0.0 ? place.y * along.w + 0.25 : 1.0 - (place.y + 0.2) * along.w);
    spot = vec4(picture.xyz, picture.w * sqrt(sqrt(clear.g)));
    gl_Position = viewProjection * vec4(place.xyz, 1.0);
    vec4 nearer = viewProjection * vec4(place.xyz - fromEye * place.w, 1.0);
    if (nearer.z > -nearer.w) gl_Position = nearer;
}
