/*
 * Keeps Player.FleetInfo in step with the fleet pushes. One push replaces it whole; the others
 * edit the fleet or its member list in place, do nothing while those are not there, and post
 * FleetChanged after an edit. Members are matched by PlayerId, since a pushed member is a
 * different object from the one held.
 */
using Orvanta.Common.proto;
using static Orvanta.Common.proto.FleetMemberChanged;

namespace Ostrel.Client.Data;

/// <remarks>The player's fleet.</remarks>
public sealed partial class ServicePushHandlers
{
    /// <summary>
    /// The role that a leader falls back to when another takes over.
    /// </summary>
    private const long MemberRole = 2;

    private void OnService_Fleet_InfoChanged(FleetInfo info) => Player.FleetInfo = info.Prepare();

    /// <summary>The push holds only what changed; numbers that are 0 and texts that are not there did not.</summary>
    private void OnService_Fleet_ItemChanged(FleetItem changed)
    {
        if (Player.FleetInfo?.Fleet is not { } fleet)
            return;
        if (changed.Id != 0)
            fleet.Id = changed.Id;
        if (changed.BadgeId != 0)
            fleet.BadgeId = changed.BadgeId;
        if (changed.Limit != 0)
            fleet.Limit = changed.Limit;
        if (changed.MemberCnt != 0)
            fleet.MemberCnt = changed.MemberCnt;
        if (changed.StatusId != 0)
            fleet.StatusId = changed.StatusId;
        if (!string.IsNullOrEmpty(changed.Name))
            fleet.Name = changed.Name;
        // For these a null means unchanged, so an empty text does replace the old one.
        fleet.Detail = changed.Detail ?? fleet.Detail;
        fleet.Leader = changed.Leader ?? fleet.Leader;
        fleet.LeaderName = changed.LeaderName ?? fleet.LeaderName;
        fleet.Merit = changed.Merit;
        Post(PlayerTopics.FleetChanged);
    }

    private void OnService_Fleet_MemberChanged(FleetMemberChanged changed)
    {
        if (Player.FleetInfo?.Members?.Members is not { } members || changed.Member is not { } member)
            return;
        // Change is in both conditions: the old record goes and the new one is added at the end.
        if (changed.Type is ChangeType.Leave or ChangeType.Kick or ChangeType.Change)
            members.RemoveAll(other => other.PlayerId == member.PlayerId);
        if (changed.Type is ChangeType.Join or ChangeType.Change)
            members.Add(member);
        bool isOut = changed.Type == ChangeType.Kick && member.PlayerId == Player.Info?.Id;
        // Without FleetInfo the other handlers here ignore later changes, until
        // OnService_Fleet_InfoChanged sets it again.
        if (isOut || members.Count == 0)
            Player.FleetInfo = null;
        Post(PlayerTopics.FleetChanged);
    }

    private void OnService_Fleet_LeaderChanged(FleetMember leader)
    {
        if (Player.FleetInfo is not { Fleet: { } fleet, Members.Members: { } members })
            return;
        // Must come before LeaderId is overwritten below, as it finds the outgoing leader by it.
        // With A leading A, B, C and B pushed, the list becomes B, C, A and then C, A, B.
        if (members.Find(member => member.PlayerId == fleet.LeaderId) is { } earlier)
        {
            earlier.RoleId = MemberRole;
            MoveToEnd(earlier);
        }
        MoveToEnd(leader);
        (fleet.LeaderId, fleet.Leader) = (leader.PlayerId, leader.Player);
        Post(PlayerTopics.FleetChanged);

        void MoveToEnd(FleetMember member)
        {
            // Removing by id first keeps a player from being listed twice.
            members.RemoveAll(other => other.PlayerId == member.PlayerId);
            members.Add(member);
        }
    }
}
