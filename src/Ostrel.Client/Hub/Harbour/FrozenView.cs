using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// Puts a small blurred picture of the harbour in its place while menus cover it: what nobody sees need not be drawn.
/// </summary>
/// <param name="picture">Shows it over the whole screen.</param>
internal sealed class FrozenView(Component owner, Picture picture)
{
    /// <summary>The picture is blurred, so a third of the width and height is enough.</summary>
    private const int Smaller = 3;

    private RenderTexture? _texture;
    private Routine? _taking;

    private static UIBackgroundScene? Harbour => UIBackgroundScene.Instance;

    /// <summary>The harbour lives on.</summary>
    public void Thaw()
    {
        _taking?.Stop();
        picture.Node.Active = false;
        Harbour?.SetBgCameraEnable(true);
    }

    /// <summary>Holds the picture still; one that is there already stays.</summary>
    public void Freeze()
    {
        if (picture.Node.Active || _taking is { IsDone: false } || owner.Engine.Graphics.MainCamera is not { } camera)
            return;
        _taking = owner.Run(Take(camera));
    }

    private IEnumerable<Wait> Take(Camera camera)
    {
        Vector2 size = owner.Engine.Graphics.ScreenSize;
        (int width, int height) = ((int)size.X / Smaller, (int)size.Y / Smaller);
        if (_texture?.Width != width || _texture.Height != height)
            _texture = new RenderTexture("harbour", width, height);
        var eye = new Node("Picture", camera.Node);
        try
        {
            eye.Add<Camera>(c =>
            {
                c.Target = _texture;
                c.IsMain = false;
                c.FieldOfView = camera.FieldOfView;
                c.Near = camera.Near;
                c.Far = camera.Far;
            });
            eye.Add<BlurEffect>();
            yield return Wait.Frame;
            yield return Wait.FrameEnd;
        }
        finally
        {
            eye.Destroy();
        }
        picture.Texture = _texture;
        picture.Node.Active = true;
        Harbour?.SetBgCameraEnable(false);
    }
}
