/*
 * Shows queued medals singly, the first at once if the banner is inactive and the rest from
 * OnFrame, while Flash switches the banner on and off.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The banner that shows, one after another, the medals for what the player broke on enemy ships.</summary>
public sealed class BattleSpecialEffect : Component
{
    private const double MedalSeconds = 0.9;

    public Sprite Picture = null!;
    public Label Caption = null!;

    private readonly Queue<BattleMedal> _queue = [];
    private double _nextAt;

    public void UpdataMedalQueue(BattleMedal medal)
    {
        _queue.Enqueue(medal);
        if (!Node.Active)
            Display();
    }

    protected override void OnFrame()
    {
        if (_queue.Count > 0 && Engine.Time.Now >= _nextAt)
            Display();
    }

    /// <summary>
    /// The queue must hold a medal, as Dequeue throws on an empty one; both callers see to that.
    /// </summary>
    private void Display()
    {
        BattleMedal medal = _queue.Dequeue();
        // Three medals queued together on an inactive banner appear at about 0, 0.9 and 1.8
        // seconds.
        _nextAt = Engine.Time.Now + MedalSeconds;
        (Picture.Name, Caption.Key) = (medal.ToString(), $"ribbon_{medal}");
        Node.Need<Flash>().Show();
        GameSoundManager.Instance.PlayUISFX(medal == BattleMedal.HitArmorBody ? "crazy" : "debuff");
    }
}
