using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows one node while the main camera is above the water, another while it is below.</summary>
public sealed class ActiveWithWater : Component
{
    public Node? upWaterNode;
    public Node? underWaterNode;
    public float waterLevel;

    protected override void OnFrame()
    {
        if (Engine.Graphics.MainCamera is not { } camera)
            return;
        bool isUnderWater = camera.Node.Position.Y < waterLevel;
        upWaterNode?.Active = !isUnderWater;
        underWaterNode?.Active = isUnderWater;
    }
}
