layout(location = 0) in vec4 place;
layout(location = 1) in vec4 mark;
layout(location = 2) in vec4 ship;

// The map's middle and its reach.
uniform vec4 area;

out vec2 point;
out vec2 ahead;
out vec4 trace;
out vec2 hull;

void main()
{
    point = place.xy;
    ahead = place.zw;
    trace = mark;
    hull = ship.xy;
    gl_Position = vec4((place.xy - area.xy) / area.z, 0.0, 1.0);
}
