/*
 * Queues the sailor effects that SailorIconMenu announces and turns them into cards, a new one
 * only once the node of the last flash is inactive. Losses skip the queue: OnSailorLoss shows its
 * count at once.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A card with the sailor's words for each talent that fires, one after another, and the count of sailors lost to a hit.</summary>
public sealed class SailorBattleInfoDisplayPanel : Component
{
    public Flash Effect = null!,
        Loss = null!;
    public Sprite Icon = null!;
    public Label Name = null!,
        Dialogue = null!;
    public Numerals LossCount = null!;

    private readonly Queue<SailorEffect> _effects = [];

    public void OnSailorLoss(long count)
    {
        LossCount.Show(-count);
        Loss.Show();
    }

    protected override void OnCreated() =>
        this.Observe(SailorIconMenu.ChangeSailorEffects, args => _effects.Enqueue((SailorEffect)args[0]!));

    protected override void OnFrame()
    {
        if (!Effect.Node.Active && _effects.TryDequeue(out SailorEffect? effect))
            Display(effect.PlayerSailorId);
    }

    private void Display(long sailorId)
    {
        // The effect is looked up by its sailor's id alone. It has already left the queue, so if
        // no talented sailor matches, it is dropped without a card.
        foreach ((ShipSailorInfo sailor, SailorTalentTemplate talent) in SailorIconMenu.Talented())
        {
            if (sailor.PlayerSailorId != sailorId)
                continue;
            (Icon.Name, Name.Key) = (talent.Icon, talent.I18NName);
            // The words for the sailor's own talent level win; the talent's general words serve
            // when no level matches or that level has none.
            Dialogue.Key =
                talent.Levels.FirstOrDefault(level => level.Level == sailor.PlayerSailor.Talent?.Level)?.I18NDialogue
                ?? talent.I18NDialogue;
            Effect.Show();
            GameSoundManager.Instance.PlayBattleSFX(talent.Music);
            BattleInformationDisplay.Show(LineColors.Good, "BattleSailorBuffTips", Localized.Text(talent.I18NName));
        }
    }
}
