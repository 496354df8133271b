/*
 * Answers questions about players and changes the caller's own name. Others are loaded through the
 * caller's transaction, by its indexer for a single id and by Find where some ids may lead
 * nowhere. World.People then makes cards and files out of them, while battle reports come from the
 * ReportOffice that GameService uses too.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Fleets;

namespace Ostrel.Server.Services;

/// <remarks>Information about players, this one and others.</remarks>
public sealed partial class PlayerService
{
    /// <summary>
    /// The caller gets his own Info as it is held; anybody else is shown by the card that People
    /// makes, so the two replies need not contain the same.
    /// </summary>
    public PlayerInfo GetInfo(Session caller, long playerId) =>
        world.Serve(caller, player => playerId == player.Id ? player.Info : world.People.CardOf(player.Transaction[playerId]));

    public SimpleResponse ChangeNameNation(Session caller, NameNation wanted) =>
        world.Serve(
            caller,
            player =>
            {
                // The card is taken before the name is set. The result of Take is not looked at,
                // so only an exception from it, as for a player without a card, keeps Name from
                // being reached.
                player.Items.Take(
                    world.Tables.ItemId("renamed_card"),
                    1,
                    ItemChangedReason.ReasonChangeName,
                    Constants.PlayerItemsNotEnough
                );
                // Name and nation change together, for one card. The block returns nothing, so
                // Serve supplies the reply.
                world.People.Name(player, wanted.Name, wanted.Nation);
            }
        );

    public SearchPlayerResponse2 Search2(Session caller, string text) =>
        world.Serve(
            caller,
            player =>
            {
                // Stays empty for a blank search and is sent like that, so the client sees no
                // players and no error.
                var found = new SearchPlayerResponse2();
                // Spaces around the text do not count: " Ann " searches for "Ann", and a text of
                // spaces alone does not reach the database. Search yields ids, so each player
                // found is loaded for his card, which goes into the reply as bytes.
                if (text.Trim() is { Length: > 0 } name)
                    found.Players.AddRange(
                        world
                            .People.Search(player.Transaction.Work, name)
                            .Select(id => world.People.CardOf(player.Transaction[id]).ToBytes())
                    );
                return found;
            }
        );

    /// <param name="playerId">The caller's own, whatever it says.</param>
    public PlayerFleetInfo GetFleet(Session caller, long playerId) => world.Serve(caller, FleetOffice.MembershipOf);

    public PlayersExtraInfo GetPlayerExtraInfo(Session caller, Ints players) =>
        world.Serve(
            caller,
            player =>
            {
                var extras = new PlayersExtraInfo();
                // Repeated ids are answered once, and OfType drops those for which Find has
                // nobody: 5, 5 and 9, with no player 9, give a single entry. The client must
                // therefore match entries by PlayerId and not by position. AddRange runs the whole
                // chain here, while the transaction is in use.
                extras.ExtraInfo.AddRange(
                    players
                        .Values.Distinct()
                        .Select(player.Transaction.Find)
                        .OfType<World.Player>()
                        .Select(found => (Card: world.People.CardOf(found), Fleet: fleets.AbstractOf(found)))
                        .Select(found => new PlayerExtraInfo
                        {
                            Fleet = found.Fleet,
                            PlayerId = found.Card.Id,
                            Online = found.Card.Online,
                            SceneId = found.Card.SceneId,
                            PiShipId = found.Card.PiShipId,
                            VIPExperience = found.Card.VipExperience,
                            Name = found.Card.Name,
                        })
                );
                return extras;
            }
        );

    public PlayerBasicFile GetPlayerBasicFiles(Session caller, long playerId) =>
        world.Serve(caller, player => world.People.FileOf(player.Transaction[playerId]));

    public PlayerFiles GetPlayerFiles(Session caller, long playerId) =>
        world.Serve(caller, player => world.People.LongFileOf(player.Transaction[playerId]));

    public PlayerBasicSummarizes GetPlayerBasicSummarizes(Session caller) => world.Serve(caller, reports.List);

    /// <summary>
    /// The caller is passed along with the battle, so the office can tell whose report is wanted.
    /// </summary>
    public BattleSummarize GetSummarizeDetail(Session caller, long battle) => world.Serve(caller, player => reports.Find(player, battle));

    public SimpleResponse GetSummarizes(Session caller, long battle) =>
        world.Serve(
            caller,
            player =>
            {
                // The reply has no summary in it, unlike that of GetSummarizeDetail; it says only
                // how the call to Repeat went.
                reports.Repeat(player, battle);
            }
        );
}
