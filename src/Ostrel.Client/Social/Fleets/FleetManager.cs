using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Leads to the screens of fleets, and knows the player's fellow members.</summary>
public sealed class FleetManager
{
    /// <summary>The status of a fleet that takes no members.</summary>
    public const long Closed = 2;

    private List<PlayerInfo> _members = [];

    public enum FleetType
    {
        /// <summary>The list of fleets.</summary>
        Fleet = 0,
        MyFleet = 1,
        ToViewFleet = 3,
        SearchFleet = 4,
    }

    public static FleetManager Instance => Scope.Login.Get<FleetManager>();

    public static void EntranceMgr(FleetType type, long fleetId)
    {
        if (type == FleetType.Fleet)
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Fleet);
        else
            MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.MyFleetPanel)?.Get<MyFleetPanel>()?.SetData(fleetId);
    }

    /// <summary>Looks among the members of the player's fleet.</summary>
    public static FleetMember? FindMember(long playerId) =>
        UserData.Instance.FleetInfo?.Members?.Members.Find(member => member.PlayerId == playerId);

    /// <summary>The other members of the player's fleet, as <see cref="UpdateFleetMembers"/> last found them.</summary>
    public IReadOnlyList<PlayerInfo> GetFleetMembersList() => _members;

    /// <summary>Asks who is there and in which ship.</summary>
    public void UpdateFleetMembers(Action done)
    {
        _members =
        [
            .. (UserData.Instance.FleetInfo?.Members?.Members ?? [])
                .Select(member => member.Player)
                .OfType<PlayerInfo>()
                .Where(player => player.Id != UserData.Instance.Info!.Id),
        ];
        var ids = new Ints();
        ids.Values.AddRange(_members.Select(member => member.Id));
        Commands.Player.GetPlayerExtraInfo.Read(
            ids,
            news =>
            {
                foreach (PlayerExtraInfo extra in news.ExtraInfo)
                    if (_members.Find(member => member.Id == extra.PlayerId) is { } member)
                    {
                        member.Online = extra.Online;
                        member.PiShipId = extra.PiShipId;
                        member.SceneId = extra.SceneId;
                        member.Name = extra.Name;
                    }
                done();
            }
        );
    }

    public static void JoinFleet(long fleetId)
    {
        if (UserData.Instance.FleetInfo is not null)
            GameUtil.Alarm("HaveFleetJoinErrorTips");
        else
            Commands.Fleet.Join.Ask(new JoinFleetRequest { FleetId = fleetId }, _ => EntranceMgr(FleetType.MyFleet, fleetId));
    }

    [NameOf("text")]
    public static string StatusKey(long status) => status == Closed ? "FleetSettingChoice2" : "FleetSettingChoice1";
}
