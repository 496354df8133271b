/*
 * Fleets live in two places: a Fleet record that the unit of work keeps under the negated id, and
 * a row in the fleets table that exists so that fleets can be searched. Queries touch the rows
 * alone and return ids, which Record then turns into fleets. A changed fleet is found by its new
 * name, size or status only once Keep has copied these to its row.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Fleets;

/// <summary>Finds fleets, and keeps the table by which they are found.</summary>
public sealed class FleetRegister
{
    private const int MostFound = 20;

    /// <exception cref="Refusal">There is no such fleet.</exception>
    public Fleet this[UnitOfWork work, long id] => Find(work, id) ?? throw new Refusal(Constants.FleetNotExists);

    /// <summary>
    /// The row decides whether a fleet exists. The test for a positive id comes first because
    /// Record negates: -5 would otherwise lead to record 5, which is a player's.
    /// </summary>
    public Fleet? Find(UnitOfWork work, long id) =>
        id > 0 && work.Find("select 1 from fleets where id = @id", new { id }, _ => true).Count > 0 ? Record(work, id) : null;

    /// <summary>
    /// Pass a fleet's own id as except when it is renamed, or its present name counts as used.
    /// </summary>
    public bool IsNameUsed(UnitOfWork work, string name, long except = 0) =>
        work.Find("select 1 from fleets where name = @name and id <> @except", new { name, except }, _ => true).Count > 0;

    /// <summary>Fleets whose names hold the text, the closest first.</summary>
    public List<Fleet> Search(UnitOfWork work, string text) =>
        Read(
            work,
            "select id from fleets where name like @pattern escape '\\' order by length(name), name limit @most",
            new { pattern = UnitOfWork.PatternFor(text), most = MostFound }
        );

    /// <summary>Fleets that anybody can join, the largest first.</summary>
    public List<Fleet> WithRoom(UnitOfWork work, int limit, int count) =>
        Read(
            work,
            "select id from fleets where members < @limit order by status, members desc, id limit @count",
            new { limit, count = Math.Clamp(count, 0, MostFound) }
        );

    public Fleet Add(UnitOfWork work, long id, string name)
    {
        work.Write("insert into fleets (id, name, members, status) values (@id, @name, 0, 0)", new { id, name });
        Fleet fleet = Record(work, id);
        (fleet.Id, fleet.Name) = (id, name);
        return fleet;
    }

    /// <summary>Call it after each change.</summary>
    public void Keep(UnitOfWork work, Fleet fleet) =>
        work.Write(
            "update fleets set name = @Name, members = @members, status = @Status where id = @Id",
            new
            {
                fleet.Id,
                fleet.Name,
                members = fleet.Members.Count,
                fleet.Status,
            }
        );

    public void Remove(UnitOfWork work, Fleet fleet)
    {
        work.Write("delete from fleets where id = @Id", new { fleet.Id });
        // The messages are a record of their own, so deleting the row does not empty them.
        Lines(work, fleet).Clear();
    }

    /// <summary>What was written to the fleet lately.</summary>
    public static List<FleetMessage> Lines(UnitOfWork work, Fleet fleet) => work.Get<FleetMessages>(-fleet.Id).Messages;

    private List<Fleet> Read(UnitOfWork work, string sql, object values) =>
        [.. work.Find(sql, values, row => row.GetInt64(0)).Select(id => Record(work, id))];

    /// <summary>Players own the records with positive numbers.</summary>
    private static Fleet Record(UnitOfWork work, long id) => work.Get<Fleet>(-id);
}
