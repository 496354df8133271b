using System.Numerics;

namespace Keel;

/// <summary>All that can be seen. The window's renderer draws it; without a window it is there all the same.</summary>
public sealed class GraphicsWorld
{
    public QualityLevel Quality { get; set; } = QualityLevel.High;

    /// <summary>The window's size in pixels.</summary>
    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    public ShownList<Camera> Cameras { get; } = new();

    public ShownList<Drawable> Drawables { get; } = new();

    public ShownList<Light> Lights { get; } = new();

    public ShownList<Wake> Wakes { get; } = new();

    /// <summary>The sky that was shown last, or none: then it is a clear noon.</summary>
    public Sky? Sky { get; internal set; }

    public Sea? Sea { get; internal set; }

    /// <summary>The camera that shows the game: of all shown cameras marked so, the one drawn last. None at times.</summary>
    public Camera? MainCamera
    {
        get
        {
            Camera? main = null;
            foreach (Camera camera in Cameras.Items)
                if (camera.IsMain && (main == null || camera.Order >= main.Order)) main = camera;
            return main;
        }
    }

    /// <summary>The first sun that shines, or none.</summary>
    public Light? Sun
    {
        get
        {
            foreach (Light light in Lights.Items)
                if (light.Kind == LightKind.Sun) return light;
            return null;
        }
    }
}
