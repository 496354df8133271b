using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>A card with the sailor's words for each talent that fires, one after another, and the count of sailors lost to a hit.</summary>
public sealed class SailorBattleInfoDisplayPanel : Component
{
    public Flash mSailorEffectGO = null!,
        mSailorLossGO = null!;
    public Sprite mSailorIcon = null!;
    public Label mSailorNameLabel = null!,
        mDialogueLabel = null!;
    public Numerals mSailorLossLabel = null!;

    private readonly Queue<SailorEffect> _effects = [];

    public void OnSailorLoss(long count)
    {
        mSailorLossLabel.Show(-count);
        mSailorLossGO.Show();
    }

    protected override void OnCreated() =>
        this.Observe(SailorIconMenu.ChangeSailorEffects, args => _effects.Enqueue((SailorEffect)args[0]!));

    protected override void OnFrame()
    {
        if (!mSailorEffectGO.Node.Active && _effects.TryDequeue(out SailorEffect? effect))
            Display(effect.PlayerSailorId);
    }

    private void Display(long sailorId)
    {
        foreach ((ShipSailorInfo sailor, SailorTalentTemplate talent) in SailorIconMenu.Talented())
        {
            if (sailor.PlayerSailorId != sailorId)
                continue;
            (mSailorIcon.Name, mSailorNameLabel.Key) = (talent.Icon, talent.I18NName);
            mDialogueLabel.Key =
                talent.Levels.FirstOrDefault(level => level.Level == sailor.PlayerSailor.Talent?.Level)?.I18NDialogue
                ?? talent.I18NDialogue;
            mSailorEffectGO.Show();
            GameSoundManager.Instance.PlayBattleSFX(talent.Music);
            BattleInformationDisplay.Show(LineColors.Good, "BattleSailorBuffTips", Localized.Text(talent.I18NName));
        }
    }
}
