/*
 * Fades one sprite in over one torpedo and owns the bearing arrow that goes with it. Follow must
 * run before the first late frame, because it sets the torpedo and sprite that OnLateFrame reads.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The marker over a running torpedo. It fades in as the torpedo arms, and adds an arrow while it runs at the player.</summary>
public sealed class TorpedoProtectDistanceUI : Component
{
    private LSTorpedo _torpedo = null!;
    private Sprite _sprite = null!;
    private Node? _arrow;

    public void Follow(LSTorpedo torpedo)
    {
        (_torpedo, _sprite) = (torpedo, Node.Need<Sprite>());
        bool isAllied = BattleManager.Current.IsMyAlliance(torpedo.OwnerId);
        (_sprite.Name, _sprite.Color) = (isAllied ? "torpedo-ally" : "torpedo-enemy", ShipSymbols.ColorOf(isAllied).WithAlpha(0));
        Node.LocalScale = new Vector3(isAllied ? 0.7f : 1);
        Node.Need<HudFollower>().Target = torpedo.Node;
        Node.Active = true;
    }

    protected override void OnLateFrame()
    {
        if (!_torpedo.IsShown)
        {
            Node.Active = false;
            return;
        }
        // Arming progress of 0.9 gives alpha 0, 1.0 gives 0.5, and 1.1 or more gives 1.
        _sprite.Alpha = _torpedo.ShowsMarker && !HUDRoot.IsInTutorialMovie ? Math.Clamp((_torpedo.ArmingProgress - 0.9f) / 0.2f, 0, 1) : 0;
        if (!_torpedo.IsThreat)
            RemoveArrow();
        else if (_arrow is null)
        {
            // Without a BattleInfoManager the field stays null, so the next late frame tries
            // again; once set, it prevents a second arrow.
            _arrow = BattleInfoManager.Instance?.CreatMarkForTorpedo();
            _arrow?.Need<BearingArrow>().Source = _torpedo.Node;
        }
    }

    protected override void OnHidden() => RemoveArrow();

    private void RemoveArrow()
    {
        _arrow?.Destroy();
        _arrow = null;
    }
}
