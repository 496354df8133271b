using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>One sailor's talent: it glows when it fires, then shows its cool-down or that it is used up.</summary>
public sealed class SailorSkillIcon : Component
{
    public Flash Animation = null!;

    public void SetData(SailorTalentTemplate talent, ShipSailorInfo sailor)
    {
        ItemCooldown cooldown = Node.Need<ItemCooldown>();
        (cooldown.Icon.Name, cooldown.Item) = (talent.Icon, sailor.TalentInfo);
        this.Observe(
            SailorIconMenu.ChangeSailorEffects,
            args =>
            {
                if (((SailorEffect)args[0]!).PlayerSailorId == sailor.PlayerSailorId)
                    Animation.Show();
            }
        );
    }
}
