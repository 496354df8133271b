// From light to what a screen can show: bright parts bend softly towards white.
vec3 toScreen(vec3 light)
{
    vec3 x = max(light, 0.0) * 0.82;
    vec3 bent = (x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14);
    // Roots are cheaper than a power of 1 / 2.2, and this sum of them is as good.
    vec3 a = sqrt(clamp(bent, 0.0, 1.0)), b = sqrt(a), c = sqrt(b);
    return 0.585122 * a + 0.783140 * b - 0.368263 * c;
}

// Roughly the way back.
vec3 fromScreen(vec3 color)
{
    vec3 square = color * color, fourth = square * square;
    return square * 0.55 + fourth * fourth * fourth * 3.0;
}

// The lowest quality has no later pass that could do this.
vec3 finished(vec3 light)
{
#if QUALITY == 0
    return toScreen(light);
#else
    return light;
#endif
}
