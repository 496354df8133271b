/*
 * Gives a player access to his mailbox, which world.Post keeps: the heads first, then a body by
 * its id, and enclosures or deletion for several ids at once.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>The player's letters.</summary>
public sealed class MailService(GameWorld world)
{
    public MailHeadList GetMailHeadList(Session caller) => world.Serve(caller, world.Post.Heads);

    public GetMailBodyResponse GetMailBody(Session caller, ProtoString id) =>
        world.Serve(caller, player => world.Post.Read(player, id.Text));

    /// <summary>
    /// Take gets the whole list of ids in one call, so one reply answers for all of them.
    /// </summary>
    public GetMailEnclosuresResponse GetMailEnclosures(Session caller, MailIds mails) =>
        world.Serve(caller, player => world.Post.Take(player, mails.Ids));

    public CommonResponse DeleteMails(Session caller, MailIds mails) => world.Serve(caller, player => world.Post.Delete(player, mails.Ids));
}
