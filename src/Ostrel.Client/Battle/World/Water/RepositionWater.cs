using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Keeps a flat piece of water under the camera, so that it never ends.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class RepositionWater : Component
{
    private Node? mCamTrans;

    protected override void OnStarted() => mCamTrans = Engine.Graphics.MainCamera?.Node;

    protected override void OnLateFrame()
    {
        if (!mCamTrans.Exists())
            return;
        var below = new Vector3(mCamTrans.Position.X, 0, mCamTrans.Position.Z);
        if (Node.Position == below)
            return;
        Node.Rotation = Quaternion.Identity;
        Node.Position = below;
    }
}
