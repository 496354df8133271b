using System.Numerics;

namespace Keel;

/// <summary>All that can be seen. The window's renderer draws it; without a window it is there all the same.</summary>
public sealed class GraphicsWorld
{
    /// <summary>False without a window: particles are then not kept, and other work that only shows can be left out.</summary>
    public bool IsDrawn { get; set; }

    public QualityLevel Quality { get; set; } = QualityLevel.High;

    public GraphicsDevice Device { get; set; } = GraphicsDevice.Card;

    /// <summary>The window's size in pixels.</summary>
    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    /// <summary>The size of the monitor that the window opened on, in pixels.</summary>
    public Vector2 MonitorSize { get; set; } = new(1280, 720);

    public ShownList<Camera> Cameras { get; } = new();

    public ShownList<Drawable> Drawables { get; } = new();

    public ShownList<Light> Lights { get; } = new();

    public ShownList<Wake> Wakes { get; } = new();

    public ParticleField Particles { get; } = new();

    /// <summary>The sky that was shown last, or null: then it is a clear noon.</summary>
    public Sky? Sky { get; internal set; }

    public Sea? Sea { get; internal set; }

    /// <summary>False in tests and benchmarks, where what is only looked at need not be built.</summary>
    public bool HasWindow { get; internal set; }

    /// <summary>Callbacks that wait for a picture of the screen.</summary>
    internal Queue<Action<Texture>> PicturesWanted { get; } = new();

    /// <summary>Passes on what the screen shows once this frame is drawn, widgets included. Without a window it is black.</summary>
    public void ReadScreen(Action<Texture> done) => PicturesWanted.Enqueue(done);

    /// <summary>How far one sees along a line before the box around a mesh is in the way; null if the line is free.</summary>
    /// <param name="layers">One bit for each layer whose meshes count.</param>
    public float? LineOfSight(Vector3 from, Vector3 to, uint layers)
    {
        float? nearest = null;
        foreach (Drawable drawable in Drawables.Items)
        {
            if (drawable is not MeshView { MeshToDraw: { } mesh } || (layers >> drawable.Node.Layer & 1) == 0)
                continue;
            Pose pose = drawable.Node.WorldPose;
            if (mesh.Bounds.Entry(pose.ToInside(from), pose.ToInside(to)) is { } part && !(nearest <= part))
                nearest = part;
        }
        return nearest * Vector3.Distance(from, to);
    }

    /// <summary>Closes the frame for those whom no window answered.</summary>
    internal void EndFrame()
    {
        while (PicturesWanted.TryDequeue(out Action<Texture>? done))
        {
            int width = (int)ScreenSize.X,
                height = (int)ScreenSize.Y;
            done(new Texture("screen", width, height).SetPixels(new byte[width * height * 4]));
        }
    }

    /// <summary>The camera that shows the game: of all shown cameras marked so, the one drawn last. May be null for a while.</summary>
    public Camera? MainCamera
    {
        get
        {
            Camera? main = null;
            foreach (Camera camera in Cameras.Items)
                if (camera.IsMain && (main is null || camera.Order >= main.Order))
                    main = camera;
            return main;
        }
    }

    /// <summary>The first sun that shines, or null.</summary>
    public Light? Sun
    {
        get
        {
            foreach (Light light in Lights.Items)
                if (light.Kind == LightKind.Sun)
                    return light;
            return null;
        }
    }
}
