using Keel;

namespace Ostrel.Client;

/// <remarks>Changes scenes.</remarks>
public static partial class GameUtil
{
    /// <summary>
    /// A routine that goes to the hub or a battle by way of the transition scene. While a transition runs, only its target
    /// changes.
    /// </summary>
    public static IEnumerable<Wait> TranslateLevel(string toLevel)
    {
        MidScene.TransferToLevel = toLevel;
        if (MidScene.loadedMidScene)
            yield break;
        MidScene.loadedMidScene = true;
        SceneLoad load = SceneLoader.LoadScene(SceneLoader.Mid);
        yield return Wait.For(load);
        if (load.HasFailed)
            MidScene.loadedMidScene = false;
    }

    /// <summary>A routine that puts what a camera sees into a picture. Nothing comes of a camera that is gone by then.</summary>
    public static IEnumerable<Wait> CaptureByCamera(Camera camera, int width, int height, Picture picture, Action? callback = null)
    {
        yield return Wait.FrameEnd;
        if (!camera.Exists())
            yield break;
        var texture = new RenderTexture("capture", width, height);
        // A second camera draws it, so that the screen misses no frame.
        var eye = new Node("Picture", camera.Node);
        try
        {
            eye.Add<Camera>(copy =>
            {
                copy.Target = texture;
                copy.IsMain = false;
                copy.Layers = camera.Layers;
                copy.FieldOfView = camera.FieldOfView;
                copy.Near = camera.Near;
                copy.Far = camera.Far;
            });
            yield return Wait.Frame;
            yield return Wait.FrameEnd;
        }
        finally
        {
            eye.Destroy();
        }
        if (!camera.Exists())
            yield break;
        picture.Texture = texture;
        callback?.Invoke();
    }
}
