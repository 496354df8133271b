/*
 * Draws a mirrored view of the ships into a texture that the water's material reads. Each late
 * frame it lists the ordinary cameras that see the water's layer, finds or makes a reflection
 * camera for each, and copies pose and lens onto it before setting the mirror height.
 * m_ReflectionCameras keeps the pairs between frames; OnHidden destroys them, and the next frame
 * with a visible surface makes new ones. The sun's values go to the same material.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Gives the water material beside it a mirror image of the ships, one for each camera that sees the water.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class OceanReflection : Component
{
    private readonly Dictionary<Camera, Camera> m_ReflectionCameras = [];
    private readonly List<Camera> _seeing = [];
    private Drawable? _surface;

    /// <summary>What is mirrored; from the start on only ships.</summary>
    public uint m_ReflectLayers { get; set; } = uint.MaxValue;

    public int m_TextureSize { get; set; } = 256;

    /// <summary>How far below the water the image begins, so that no gap opens along hulls.</summary>
    public float m_ClipPlaneOffset { get; set; } = 0.07f;

    public bool m_DisablePixelLights { get; set; } = true;

    public bool skyboxInReflection { get; set; } = true;

    public Node? m_sun { get; set; }

    protected override void OnStarted()
    {
        _surface = Node.Get<Drawable>();
        _surface?.Material.Set("_FresnelLookUp", FresnelLookUp.Texture);
        SetSun();
        m_ReflectLayers = Engine.Layers.Mask("Ship", "EnemyShip");
    }

    protected override void OnLateFrame()
    {
        if (_surface is not { IsShown: true })
            return;
        // The list is complete before ReflectionFor runs, since that can create a Camera while the
        // engine's own list would still be being walked.
        _seeing.Clear();
        // Reflections have a MirrorHeight and are passed over, so none gets a reflection of its
        // own. The shift picks the bit of the water's layer: layer 4 needs bit 16 in Layers.
        foreach (Camera camera in Engine.Graphics.Cameras.Items)
            if (camera.MirrorHeight is null && (camera.Layers >> Node.Layer & 1) != 0)
                _seeing.Add(camera);
        foreach (Camera camera in _seeing)
            Follow(camera, ReflectionFor(camera));
        SetSun();
    }

    protected override void OnHidden()
    {
        foreach (Camera reflection in m_ReflectionCameras.Values)
            reflection.Node.Destroy();
        m_ReflectionCameras.Clear();
    }

    private Camera ReflectionFor(Camera camera)
    {
        // An entry whose camera was destroyed elsewhere is replaced as if it were missing.
        if (!m_ReflectionCameras.TryGetValue(camera, out Camera? reflection) || reflection.IsDestroyed)
            m_ReflectionCameras[camera] = reflection = new Node($"Reflection Camera: {camera.Node.Name}").Add<Camera>(c =>
                c.IsMain = false
            );
        // Without a target the width is null, which differs from any size, so this also makes the
        // first texture.
        if (reflection.Target?.Width != m_TextureSize)
            reflection.Target = new RenderTexture($"__WaterReflection{camera.Node.Name}", m_TextureSize, m_TextureSize) { Repeats = false };
        _surface!.Material.Set("_ReflectionTex", reflection.Target);
        return reflection;
    }

    private void Follow(Camera camera, Camera reflection)
    {
        // The texture is square, so the aspect has to come from the seeing camera's picture: 1920
        // x 1080 gives about 1.78.
        reflection.Node.WorldPose = camera.Node.WorldPose;
        (reflection.FieldOfView, reflection.OrthographicSize, reflection.Aspect) = (
            camera.FieldOfView,
            camera.OrthographicSize,
            camera.PictureSize.X / camera.PictureSize.Y
        );
        (reflection.Near, reflection.Far) = (camera.Near, camera.Far / 2);
        (reflection.Background, reflection.Backdrop) = (camera.Background, skyboxInReflection ? Backdrop.Sky : Backdrop.Color);
        (reflection.Layers, reflection.SeesPointLights) = (m_ReflectLayers, !m_DisablePixelLights);
        // The mirror plane is counted from height 0, not from the node: an offset of 0.07 puts it
        // at -0.07.
        reflection.MirrorHeight = -m_ClipPlaneOffset;
    }

    private void SetSun()
    {
        // A missing or destroyed sun leaves the material's last values in place.
        if (_surface is not null && m_sun.Exists())
            SunValues.Set(_surface.Material, m_sun, m_sun.Forward);
    }
}
