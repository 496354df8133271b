/*
 * Fills one list of fleets: an empty search box asks the server for recommendations, any other
 * text for a search, and both answers end in Show. OnBtnSearch is the way to reload, taken when
 * the menu is shown, when the player enters or leaves a fleet, and when the service connects. The
 * rows take FleetAbstract, so search results, which come as FleetInfo, are converted by AbstractOf
 * first.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>The menu in which a player finds a fleet, or founds one.</summary>
public sealed class CreateFleetPanelNew : Component
{
    /// <summary>
    /// Bounds the recommendations that are asked for; search results are not cut to it here.
    /// </summary>
    private const int MaxItem = 5;

    public Node Rows = null!,
        Empty = null!,
        CreateButton = null!;
    public Label Title = null!;
    public TextInput Search = null!;

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.FleetEntered, OnMembershipChanged);
        this.Observe(PlayerTopics.FleetLeft, OnMembershipChanged);
    }

    protected override void OnShown()
    {
        CreateButton.Active = UserData.Instance.FleetInfo is null;
        // On the way back from another menu the text stays, so the same search runs again.
        // Otherwise it is emptied, and OnBtnSearch turns to the recommendations.
        if (!MainUISwitchContrller.Instance.HasComeBack)
            Search.Text = "";
        OnBtnSearch();
    }

    /// <summary>Only who is in none can found one, and join any.</summary>
    private void OnMembershipChanged()
    {
        if (IsShown)
            OnShown();
    }

    /// <summary>Also after a refusal: the fleet may have closed, or be full.</summary>
    private void OnServiceConnect() => OnBtnSearch();

    private void Recommend() => Commands.Fleet.GetRecommend.Read(MaxItem, found => Show("fleet_recommended", found.Fleets));

    private void OnBtnSearch()
    {
        string query = Search.Text.Trim();
        if (query.Length == 0)
            Recommend();
        else
            Commands.Fleet.Search.Read(
                new SearchFleetRequest { Query = query },
                found => Show("fleet_found", [.. found.Fleets.Select(AbstractOf)])
            );
    }

    private void Show([NameOf("text")] string title, List<FleetAbstract> fleets)
    {
        // The answer may come when the menu is already destroyed, and its labels and rows must not
        // be touched then.
        if (!this.Exists())
            return;
        Title.Key = title;
        Rows.FillRows(
            Engine.Assets.Template("fleets/CreateFleetItemNew")!,
            fleets,
            static (row, fleet) => row.Need<CreateFleetItemNew>().SetData(fleet),
            Empty
        );
    }

    private void OnBtnCreateFleet() => UiRoot.Open<CreateFleetPanel>("CreateFleetPanel");

    private static FleetAbstract AbstractOf(FleetInfo info) =>
        new()
        {
            Id = info.Fleet!.Id,
            Name = info.Fleet.Name,
            Status = (int)info.Fleet.StatusId,
            MemberCount = (int)info.Fleet.MemberCnt,
            Limit = (int)info.Fleet.Limit,
            BadgeId = info.Fleet.BadgeId,
        };
}
