/*
 * Words the question, shows the price and keeps the matching command in _recruit until the player
 * confirms. ShowForOne takes the position from the current selection, ShowForAll counts the free
 * stations of a ship, and both go through Open. If the purse does not suffice, the panel closes
 * without recruiting.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>Asks before one sailor is recruited, or one for every free station.</summary>
public sealed class SailorRecruitPanel : Component
{
    private Action<Action> _recruit = null!;

    public Label Text = null!;
    public PriceLabel Price = null!;

    public static void ShowForOne()
    {
        SailorManager crew = SailorManager.Instance;
        // -1 stands for no position, used when the selected sailor has no station. With no sailor
        // selected the current index is kept, and the text then depends on whether that position
        // is manned.
        int position = crew.curPlayerSailor is { HasStation: false } ? -1 : crew.curIndex;
        string key =
            position < 0 ? "crew_recruit_any"
            : crew.SailorAt(position) is null ? "crew_recruit_assigned"
            : "crew_recruit_spare";
        Open(
            Localized.Text(key, CrewTexts.Nation(crew.ShipType.NationId), crew.GetStationByIndex(position).Name()),
            1,
            done => crew.SailorCallUp(position, done)
        );
    }

    public static void ShowForAll(PlayerShip ship)
    {
        int free = SailorManager.FreeStations(ship);
        Open(Localized.Text("crew_recruit_full", free), free, done => SailorManager.Instance.CallUpFull(ship.Id, done));
    }

    private static void Open(string text, int sailors, Action<Action> recruit)
    {
        if (UiRoot.Open<SailorRecruitPanel>("SailorRecruitPanel") is not { } panel)
            return;
        (panel.Text.Text, panel._recruit) = (text, recruit);
        panel.Price.Show(SailorManager.RecruitPrice(sailors));
    }

    private void OnConfirm()
    {
        // After a purchase the panel stays open until the command calls back.
        if (Price.CheckPurse())
            _recruit(() => Node.Destroy());
        else
            Node.Destroy();
    }
}
