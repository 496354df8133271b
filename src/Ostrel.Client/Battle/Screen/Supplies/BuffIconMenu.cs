/*
 * Keeps one icon for each kind of status on the player's ship, driven by the ship's own events
 * once she has loaded. ActiveBuff creates or wakes the icon and starts its cool-down; OnRemoved
 * either hides it or, for fires, lowers the number on it. When the ship sinks, the whole grid is
 * hidden.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>An icon for each status of the player's ship, which darkens as the status runs out.</summary>
[Single]
public sealed class BuffIconMenu : Component
{
    public Template BuffIconItem = null!;
    public Node Grid = null!;

    /// <summary>
    /// Icons are hidden rather than destroyed, so an entry here may be inactive; the next status of
    /// that kind uses it again.
    /// </summary>
    private readonly Dictionary<BuffStatus, Node> _icons = [];

    public static BuffIconMenu? Instance => Engine.Current.Singles.Get<BuffIconMenu>();

    /// <param name="num">A count to show; 0 for none.</param>
    public void ActiveBuff(BuffStatus type, float duration, int num)
    {
        if (!StatusIcons.IsShown(type))
            return;
        if (!_icons.TryGetValue(type, out Node? icon))
        {
            _icons[type] = icon = BuffIconItem.Spawn(Grid);
            (icon.Name, icon.Need<Sprite>().Name) = (type.ToString(), StatusIcons.Of(type));
        }
        icon.Active = true;
        icon.RestartTweens();
        icon.Need<CDSprite>().ShowCDAnimation(duration, num);
    }

    /// <summary>
    /// Does nothing for a status that never had an icon, such as one that StatusIcons leaves out.
    /// </summary>
    public void DeactiveBuff(BuffStatus type) => _icons.GetValueOrDefault(type)?.Active = false;

    protected override void OnCreated() =>
        this.Observe(
            BattleManager.Current.PlayerShipLoaded,
            ship =>
            {
                ship.BuffAdded.Add(added => ActiveBuff(added.Buff.BuffStatus, added.Seconds, CountOf(ship, added.Buff)));
                ship.BuffRemoved.Add(buff => OnRemoved(ship, buff));
                ship.Sunk.Add(_ => Grid.Active = false);
            }
        );

    /// <summary>
    /// Fires are counted on the ship, while the other stacked status carries its count as the
    /// fourth number of its data: [1, 2, 3, 5] gives 5. With fewer than four numbers the result is
    /// 0.
    /// </summary>
    private static int CountOf(GameShip ship, BuffStatusInfo buff) =>
        buff switch
        {
            { BuffStatus: BuffStatus.debuff_fire } => ship.CountStatus(BuffStatus.debuff_fire),
            { BuffStatus: BuffStatus.buff_liehuoji, Data: [_, _, _, var stacks, ..] } => (int)stacks,
            _ => 0,
        };

    /// <summary>One fire that is put out leaves the icon to the others.</summary>
    private void OnRemoved(GameShip ship, BuffStatusInfo buff)
    {
        // If one of three fires goes out, the count is 2: the icon stays, and only its number
        // changes while the cool-down runs on.
        if (ship.CountStatus(buff.BuffStatus) == 0)
            DeactiveBuff(buff.BuffStatus);
        else if (buff.BuffStatus == BuffStatus.debuff_fire)
            _icons.GetValueOrDefault(buff.BuffStatus)?.Need<CDSprite>().ShowCount(CountOf(ship, buff));
    }
}
