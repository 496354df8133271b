using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A ring where one turret would shoot now. It fills as the turret reloads, and has her number until she is on target.</summary>
public sealed class GunMarker : Component
{
    private const float SmoothingPerSecond = 12,
        TurningAlpha = 0.85f,
        Spacing = 84,
        BelowScale = 112,
        NumberWidth = 46;

    public Sprite Ring = null!;
    public Label Index = null!;
    public Color LockedColor,
        TurningColor;

    private LSTurret _turret = null!;
    private Node _barrels = null!;
    private int _number;
    private bool _wasLocked;

    internal void Bind(LSTurret turret, int number)
    {
        _turret = turret;
        _barrels = turret.BodyAxis.Child("[CanonAxis]")!;
        _number = number;
        Index.Text = $"{number}";
    }

    internal void Refresh(bool isWanted, bool isInTelescope)
    {
        Node? target = isWanted ? _turret.GetTarget() : null;
        Node.Active = target is not null;
        if (target is null)
            return;
        // The turret's own aim point moves in physics steps, which the telescope would show as a tremble.
        Vector2 place = PlaceFor(_turret.EnablePrediction ? _turret.TargetPosition : target.Position, isInTelescope);
        float part = isInTelescope ? Smoothing.Part(SmoothingPerSecond, Engine.Time.Delta) : 1;
        Node.Position = Vector3.Lerp(Node.Position, new Vector3(place, 0), part);

        bool isLocked = _turret.IsTargetLocked();
        if (isLocked && !_wasLocked)
            Node.RestartTweens();
        _wasLocked = isLocked;
        (Ring.Color, Ring.Fill) = (isLocked ? LockedColor : TurningColor, _turret.ShortReloadProgressValue);
        Node.Need<Widget>().Alpha = isLocked ? 1 : TurningAlpha;
        Index.Node.Active = !isLocked;
    }

    /// <summary>Two numbers on each other would read as another one: this one gives way.</summary>
    internal void ClearNumberOf(GunMarker earlier)
    {
        bool isNumbered = earlier.Node.Active && earlier.Index.Node.Active;
        if (isNumbered && MathF.Abs(earlier.Node.Position.X - Node.Position.X) < NumberWidth)
            Index.Node.Active = false;
    }

    /// <summary>
    /// As high as the aim point, and across where the barrels point. Those far off wait side by side, in the telescope below its scale.
    /// </summary>
    private Vector2 PlaceFor(Vector3 aim, bool isInTelescope)
    {
        // The barrels, not the turret: on a heeling deck raised barrels point to one side of it.
        Vector3 from = _barrels.Position,
            along = Vector3.Normalize(_barrels.Forward with { Y = 0 });
        var pointed = HudPoint.Of((from + along * ((aim - from) with { Y = 0 }).Length()) with { Y = aim.Y });
        float limit = pointed.HalfScreen.Y - (_number - 1) * Spacing,
            x = pointed.IsInFront ? Math.Clamp(pointed.Position.X, -limit, limit) : MathF.CopySign(limit, pointed.Position.X);
        float down = isInTelescope && MathF.Abs(x) == limit ? BelowScale : 0;
        return new Vector2(x, HudPoint.Of(aim).AtEdge(0).Y - down);
    }
}
