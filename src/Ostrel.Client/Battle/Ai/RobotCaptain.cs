using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Ticks the behaviour tree of the ship's <see cref="GameShip.AIType"/> while a robot drives her. A script that wants to steer her
/// itself disables this and gives <see cref="AIMoveController"/> a destination.
/// </summary>
public sealed class RobotCaptain() : ShipControl(ShipDriver.Robot), IContactListener
{
    /// <summary>One tree for each <see cref="BattleManager.AIType"/>, in its order.</summary>
    public BehaviorSource[] AIBehaviourSourceList = [];

    private BattleManager.AIType _type;

    /// <summary>Null until the first tick.</summary>
    public BehaviorTree? Tree { get; private set; }

    /// <summary>Replaces the tree until the ship gets another type of behaviour.</summary>
    public void Load(BehaviorSource source)
    {
        Tree?.Abort();
        (Tree, _type) = (new BehaviorTree(source, Node), Ship.AIType);
    }

    void IContactListener.OnContactBegin(in Contact contact) => Tree?.Touch(contact);

    protected override void OnShown() => Ship.Battle.BehaviorTreeTicked.Add(Think);

    protected override void OnHidden()
    {
        Ship.Battle.BehaviorTreeTicked.Remove(Think);
        Tree?.Abort();
    }

    private void Think()
    {
        if (!IsShown || !Ship.IsLoaded)
            return;
        if (Tree is null || _type != Ship.AIType)
            Load(AIBehaviourSourceList[(int)Ship.AIType]);
        Tree!.Tick();
    }
}
