/*
 * Queues batches of hits and shows them as one medal with a running count. A batch that arrives
 * while the node is inactive shows at once; OnFrame takes the others when _nextAt has passed.
 * Flash activates the node and switches it off at the end.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The medal for hits, with a count that grows while hits of the same kind keep coming.</summary>
public sealed class BattleNumShow : Component
{
    private const double BatchSeconds = 0.3;

    public Sprite Digit = null!;
    public Label IsShotDownLabel = null!;
    public Numerals Count = null!;

    private readonly Queue<(BattleMedal Medal, int Count)> _batches = [];
    private BattleMedal _medal = BattleMedal.Max;
    private int _count;
    private double _nextAt;

    public void UpdateMedalQueue(BattleMedal medal, int count)
    {
        _batches.Enqueue((medal, count));
        if (!Node.Active)
            DisplayMedal();
    }

    protected override void OnFrame()
    {
        if (_batches.Count > 0 && Engine.Time.Now >= _nextAt)
            DisplayMedal();
    }

    private void DisplayMedal()
    {
        (BattleMedal medal, int count) = _batches.Dequeue();
        // Active must be read before Flash turns the node on, or an old count would be carried
        // over. Batches of 2 and 3 with the same medal show 2, then 5; another medal starts from
        // its own count.
        _count = Node.Active && medal == _medal ? _count + count : count;
        (_medal, _nextAt) = (medal, Engine.Time.Now + BatchSeconds);
        Digit.Name = medal.ToString();
        IsShotDownLabel.Key = medal == BattleMedal.ShotDown ? "ShotDownLabel" : "HitShipLabel";
        Count.Show(_count, "×");
        Node.Need<Flash>().Show();
        GameSoundManager.Instance.PlayUISFX("hit");
    }
}
