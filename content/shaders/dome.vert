out vec2 corner;

void main()
{
    corner = vec2((gl_VertexID >> 1) * 4 - 1, (gl_VertexID & 1) * 4 - 1);
    gl_Position = vec4(corner, 0.0, 1.0);
}
