using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>Collects the sailors to dismiss, shows their refund, and asks before they go.</summary>
public sealed class SailorDismissal : Component
{
    /// <summary>Sailors of this quality cannot be dismissed.</summary>
    private const int Epic = 4;

    private readonly HashSet<PlayerSailor> _chosen = new(ReferenceEqualityComparer.Instance);

    public SailorPanel Screen = null!;

    /// <summary>One for each of the lowest qualities.</summary>
    public List<Toggle> Qualities = [];
    public Label Count = null!,
        RecoverCost = null!;

    /// <summary>Rented sailors leave by themselves when their time is over.</summary>
    public static bool CanGo(PlayerSailor sailor) => !sailor.SeasonPassExclusive && sailor.Quality() != Epic;

    public bool Has(PlayerSailor sailor) => _chosen.Contains(sailor);

    public void SetDismissSailor(PlayerSailor sailor)
    {
        if (!CanGo(sailor))
            GameUtil.Infor("crew_dismiss_never");
        else if (!_chosen.Remove(sailor))
            _chosen.Add(sailor);
        Screen.Redraw();
    }

    public void Clear()
    {
        _chosen.Clear();
        Qualities.ForEach(filter => filter.SetSilently(false));
    }

    public void RefreshRecoverCost()
    {
        // The answer to a dismissal may have been lost with the link.
        _chosen.IntersectWith(SailorManager.Instance.Ashore);
        Count.Text = $"{_chosen.Count}";
        RecoverCost.Text = CrewTexts.Number(GetSailorRecoverCostNew());
    }

    protected override void OnCreated()
    {
        foreach ((int quality, Toggle filter) in Qualities.Index())
            filter.Changed.Add(isOn => SelectDismissSailors(quality, isOn));
    }

    private long GetSailorRecoverCostNew() =>
        _chosen.SelectMany(SailorManager.Prices.Refund).Where(item => item.Id == ItemId.Gold).Sum(item => item.Value);

    /// <summary>A whole quality is chosen with one click, and may hold somebody who was taught for long.</summary>
    private static string WarningOf(PlayerSailor[] leaving)
    {
        int taught = leaving.Count(sailor =>
            sailor.Talent is { Id: not 0 } || PlayerSailorExtension.Level(sailor) >= SailorManager.Careers.WakeLevel
        );
        return taught == 0 ? "" : $"\n{Localized.Text("crew_dismiss_taught", taught)}";
    }

    private void SelectDismissSailors(int quality, bool isOn)
    {
        IEnumerable<PlayerSailor> sailors = SailorManager.Instance.Ashore.Where(sailor => CanGo(sailor) && sailor.Quality() == quality);
        if (isOn)
            _chosen.UnionWith(sailors);
        else
            _chosen.ExceptWith(sailors);
        Screen.Redraw();
    }

    private void OnBtnConfirm()
    {
        PlayerSailor[] leaving = [.. _chosen];
        if (leaving.Length == 0)
            GameUtil.Infor("SelectSailorTips");
        else
            GameUtil.Alert(
                Localized.Text("SailorRecoverCostTips", CrewTexts.Number(GetSailorRecoverCostNew())) + WarningOf(leaving),
                () => SailorManager.Instance.SailorRecover(leaving, () => Screen.SetState(SailorItem.ChangeState.none))
            );
    }
}
