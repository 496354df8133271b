in vec4 spot;
in vec4 lit;
in vec4 shade;
in vec4 lighting;

uniform sampler2D atlas;

out vec4 result;

void main()
{
    vec4 texel = texture(atlas, spot.xy);
    float alpha = max(texel.r - spot.z, 0.0) * (1.0 + spot.z) * lit.a * clamp(lighting.w, 0.0, 1.0);
#if QUALITY > 0
    // The faint rim of a bright glow would tint half the picture.
    alpha *= mix(texel.r, 1.0, shade.a);
#endif
    float sunlit = clamp((dot(texel.gb - 0.5, lighting.xy) + lighting.z) * (0.35 + texel.a * 0.8), 0.0, 1.0);
#if QUALITY > 0
    // Mixed as light, not as screen colours: without this, folds in shade would be lost.
    sunlit *= sunlit;
#endif
    vec3 color = mix(shade.rgb, lit.rgb, sunlit);

    // Fire cools from white through yellow and orange to a dull red, folds and thin edges first.
    float heat = max(spot.w * (0.2 + texel.a * 1.2) - (1.0 - texel.r) * 0.4, 0.0), square = heat * heat;
#if QUALITY == 0
    color = mix(color, vec3(1.0, min(0.2 + heat * 0.72, 0.97), min(0.03 + square * heat * 0.3, 0.8)), min(heat * 3.0, 1.0));
#else
    color += vec3(heat * 0.8 + square * 2.4, heat * 0.08 + square * (0.42 + heat * 0.75), square * square * 0.22);
#endif
    result = vec4(color, shade.a) * alpha;
}
