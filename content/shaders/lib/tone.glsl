// From light to what a screen can show: bright parts bend softly towards white.
vec3 toScreen(vec3 light)
{
    vec3 x = max(light, 0.0) * 0.82;
    vec3 bent = (x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14);
    return pow(clamp(bent, 0.0, 1.0), vec3(1.0 / 2.2));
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
