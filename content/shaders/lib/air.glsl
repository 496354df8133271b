// The sky's light, and what the air between eye and things does to them.
uniform sampler2D skyDome;

// The dome is a disc: the zenith in its middle, the horizon at its rim.
vec2 domePlace(vec3 direction)
{
    float r = 1.0 - sqrt(max(direction.y, 0.0));
    return 0.5 + direction.xz * (inversesqrt(max(dot(direction.xz, direction.xz), 1e-8)) * r * 0.4961);
}

vec3 skyLight(vec3 direction)
{
    return texture(skyDome, domePlace(direction)).rgb;
}

// Far things take on the colour of the sky behind them, so the world has no edge. Under water it is soon the water's.
vec3 throughAir(vec3 color, vec3 fromEye)
{
    float distance = length(fromEye);
    float part = distance / air.x;
    float clear = exp2(-part * sqrt(part));
    // The air that is near or below has the colour of the higher sky: the horizon's glow lies far behind it.
    vec3 seen = mix(skyLight(vec3(fromEye.x, max(abs(fromEye.y), clear * clear * 0.22 * distance), fromEye.z) / distance), color, clear);
#ifdef UNDERWATER
    // It is darker below than towards the surface.
    vec3 deep = water.rgb * exp2(fromEye.y / distance * 1.6 + min(camera.y, 0.0) * 0.05);
    // While the camera passes the surface, what lies below it is seen through water already.
    float wet = max(water.w, 1.0 - smoothstep(-0.5, 0.0, camera.y + fromEye.y));
    return mix(seen, mix(deep, color, exp(-distance * vec3(0.09, 0.034, 0.028))), wet);
#else
    return seen;
#endif
}
