using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>What all shaders know about a camera's picture. The same fields stand in content/shaders/lib/frame.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameBlock
{
    public const int Binding = 0,
        MaxPointLights = 4;

    public Matrix4x4 ViewProjection;
    public Matrix4x4 ShadowMatrix;

    /// <summary>The camera's place, and the seconds that move clouds and water.</summary>
    public Vector4 Camera;

    /// <summary>
    /// From the camera to the right edge, the upper edge and the middle of its picture; with them its near and far plane, and
    /// whether sunlight makes lines and rays under water.
    /// </summary>
    public Vector4 RayRight,
        RayUp,
        RayForward;

    /// <summary>Towards the light that throws shadows, and how dark those are.</summary>
    public Vector4 LightDirection;
    public Vector4 LightColor;

    /// <summary>Towards the sun, and 1 by night.</summary>
    public Vector4 Sun;

    /// <summary>
    /// What the sky sheds on decks, on walls, and how much more on walls that look to the sun's side. The last parts tell how many
    /// seconds the clouds are ahead, and where that side lies.
    /// </summary>
    public Vector4 AmbientUp,
        AmbientSide,
        AmbientGlow;

    /// <summary>Distance at which things are half lost, cover of clouds, exposure, number of point lights.</summary>
    public Vector4 Air;

    /// <summary>The colour of deep water in this light, and how far the camera has dived: 0 is above.</summary>
    public Vector4 Water;

    /// <summary>Size of the picture in pixels, and of a pixel in the picture.</summary>
    public Vector4 Screen;

    /// <summary>Place and reach of each point light, then its colour.</summary>
    public PointLights Lights;

    [InlineArray(MaxPointLights * 2)]
    public struct PointLights
    {
        private Vector4 _first;
    }
}
