/*
 * Checks that sailor talents fired together are shown one by one on a single card. The test puts
 * two sailors on the player's ship, announces a list of effects through NotificationCenter, and
 * then reads the card's text as battle time passes.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Tests;

public sealed class SailorSkillTests
{
    [Fact]
    public void Talents_that_fire_together_get_their_cards_one_after_another()
    {
        using var battle = new TestBattle("Iowa", new SkirmishShip("Erie", new Vector3(0, 0, 900)));
        Orvanta.Common.Battle.SailorSkillManager rules = battle.Manager.Rules.Tables.Sailors;
        foreach (int id in (int[])[1, 2])
        {
            var sailor = new PlayerSailor
            {
                PlayerSailorId = id,
                SailorTitleId = rules.Templates.Keys.First(),
                Proficiency = 1_000_000,
                Talent = new() { Id = id, Level = 1 },
            };
            battle.Own.ShipData!.ShipData.SailorSlots.Add(new PlayerShipSailorSlot { SailorInfo = sailor });
        }
        battle.Own.ShipData!.InitSailorData();
        // Sailors 1 and 2 are aboard and 99 is not, so 99 must take no turn on the card. The list
        // order decides, not the id: talent 2 is up at 4 seconds, talent 1 at 5, and nothing at
        // 10.
        List<SailorEffect> effects = [new() { PlayerSailorId = 2 }, new() { PlayerSailorId = 99 }, new() { PlayerSailorId = 1 }];
        Node card = battle.Shown("BattleSailorIcon/Card");

        NotificationCenter.DefaultCenter.Announce(PVPBattleController.OnAddSailorEffects, effects);
        battle.Play(4);
        Assert.Equal(battle.Engine.Texts[rules.Talents[2].I18NName], card.Texts()[0]);
        battle.Play(1);
        Assert.Equal(battle.Engine.Texts[rules.Talents[1].I18NName], card.Texts()[0]);
        battle.Play(5);
        Assert.False(card.Active);
    }
}
