// Each band of waves is a patch that repeats, turned by an axis (xy) and scaled (z: patches in one unit, w: units in a metre).
uniform vec4 bands[4];

vec3 placeInBand(int band, vec2 point)
{
    vec2 axis = bands[band].xy;
    return vec3(vec2(dot(point, axis), dot(point, vec2(-axis.y, axis.x))) * bands[band].z, float(band));
}

vec2 fromBand(int band, vec2 v)
{
    vec2 axis = bands[band].xy;
    return vec2(v.x * axis.x - v.y * axis.y, v.x * axis.y + v.y * axis.x);
}
