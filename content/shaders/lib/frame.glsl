// The same fields, with their meaning, stand in FrameBlock.cs.
layout(std140) uniform Frame
{
    mat4 viewProjection;
    mat4 shadowMatrix;
    vec4 camera;
    vec4 rayRight;
    vec4 rayUp;
    vec4 rayForward;
    vec4 lightDirection;
    vec4 lightColor;
    vec4 sun;
    vec4 ambientUp;
    vec4 ambientSide;
    vec4 ambientGlow;
    vec4 air;
    vec4 water;
    vec4 screen;
    vec4 pointLights[8];
};
