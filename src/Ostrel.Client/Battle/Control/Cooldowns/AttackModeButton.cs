using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A weapon button of the gun ships' panel. Only its icon dims and shrinks, so that key and timer stay readable.</summary>
public sealed class AttackModeButton : CDSprite
{
    private const float DimAlpha = 0.4f;

    public Widget Icon = null!;

    /// <summary>The mark of the chosen weapon. The keys that fire lie below it, and so work for that weapon only.</summary>
    public Node Selected = null!;
    public Hotkey FireKey = null!,
        SalvoKey = null!;

    public bool IsSelect { get; set; }

    /// <summary>Some mount of the weapon could fire now.</summary>
    public bool IsReady { get; set; } = true;

    protected override void OnLateFrame()
    {
        Selected.Active = IsSelect;
        Icon.Alpha = IsReady ? 1 : DimAlpha;
        Icon.Node.LocalScale = new Vector3(IsSelect ? 1 : 0.85f);
    }
}
