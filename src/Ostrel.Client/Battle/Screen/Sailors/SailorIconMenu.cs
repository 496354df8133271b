using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>An icon for each talent of the player's crew. It announces the talents that the server fires, one in each frame.</summary>
public sealed class SailorIconMenu : Component
{
    /// <summary>Topic: with one <see cref="SailorEffect"/>.</summary>
    public const string ChangeSailorEffects = "ChangeSailorEffects";

    public Template SkillIcon = null!;
    public Node Grid = null!;

    private readonly Queue<SailorEffect> _effects = [];

    /// <summary>The player's sailors whose talents the tables know.</summary>
    internal static IEnumerable<(ShipSailorInfo Sailor, SailorTalentTemplate Talent)> Talented()
    {
        BattleManager battle = BattleManager.Current;
        foreach (
            ShipSailorInfo sailor in battle.PlayerBattleDatas.GetValueOrDefault(battle.LocalPlayerId)?.ShipData.SailorData?.Sailors ?? []
        )
            if (sailor.TalentInfo is { } use && battle.Rules.Tables.Sailors.Talents.GetValueOrDefault((int)use.TalentId) is { } talent)
                yield return (sailor, talent);
    }

    protected override void OnCreated()
    {
        Node.Active = BattleManager.IsMatch;
        this.Observe(BattleManager.Current.PlayerShipLoaded, Fill);
        this.Observe(PVPBattleController.OnAddSailorEffects, args => ((List<SailorEffect>)args[0]!).ForEach(_effects.Enqueue));
    }

    protected override void OnFrame()
    {
        if (_effects.TryDequeue(out SailorEffect? effect))
            NotificationCenter.DefaultCenter.Announce(ChangeSailorEffects, effect);
    }

    private void Fill(GameShip ship)
    {
        Grid.FillRows(SkillIcon, Talented(), static (icon, one) => icon.Need<SailorSkillIcon>().SetData(one.Talent, one.Sailor));
        ship.Sunk.Add(_ => Node.Active = false);
    }
}
