using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Server.Services;

/// <remarks>This part tells about players, this one and others.</remarks>
public sealed partial class PlayerService
{
    public PlayerInfo GetInfo(Session caller, long playerId) =>
        world.Serve(caller, player => playerId == player.Id ? player.Info : world.People.CardOf(player.Party[playerId]));

    public SimpleResponse ChangeNameNation(Session caller, NameNation wanted) =>
        world.Serve(
            caller,
            player =>
            {
                player.Items.Take(
                    world.Tables.ItemId("renamed_card"),
                    1,
                    ItemChangedReason.ReasonChangeName,
                    Constants.PlayerItemsNotEnough
                );
                world.People.Name(player, wanted.Name, wanted.Nation);
            }
        );

    public SearchPlayerResponse2 Search2(Session caller, string text) =>
        world.Serve(
            caller,
            player =>
            {
                var found = new SearchPlayerResponse2();
                if (text.Trim() is { Length: > 0 } name)
                    found.Players.AddRange(
                        world.People.Search(player.Party.Work, name).Select(id => world.People.CardOf(player.Party[id]).ToBytes())
                    );
                return found;
            }
        );

    public PlayersExtraInfo GetPlayerExtraInfo(Session caller, Ints players) =>
        world.Serve(
            caller,
            player =>
            {
                var extras = new PlayersExtraInfo();
                extras.ExtraInfo.AddRange(
                    players
                        .Values.Distinct()
                        .Select(player.Party.Find)
                        .OfType<World.Player>()
                        .Select(world.People.CardOf)
                        .Select(card => new PlayerExtraInfo
                        {
                            PlayerId = card.Id,
                            Online = card.Online,
                            SceneId = card.SceneId,
                            PiShipId = card.PiShipId,
                            VIPExperience = card.VipExperience,
                            Name = card.Name,
                        })
                );
                return extras;
            }
        );

    public PlayerBasicFile GetPlayerBasicFiles(Session caller, long playerId) =>
        world.Serve(caller, player => world.People.FileOf(player.Party[playerId]));

    public PlayerFiles GetPlayerFiles(Session caller, long playerId) =>
        world.Serve(caller, player => world.People.LongFileOf(player.Party[playerId]));

    public PlayerBasicSummarizes GetPlayerBasicSummarizes(Session caller) => world.Serve(caller, reports.List);

    public BattleSummarize GetSummarizeDetail(Session caller, long battle) => world.Serve(caller, player => reports.Find(player, battle));

    public SimpleResponse GetSummarizes(Session caller, long battle) =>
        world.Serve(
            caller,
            player =>
            {
                reports.Repeat(player, battle);
            }
        );
}
