using Orvanta.Common.proto;
using Ostrel.Server.Packages;
using Ostrel.Server.Shop;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>Prices and rewards as the tables have them, so that tuning a table breaks no test.</summary>
public static class TableNumbers
{
    extension(GameWorld world)
    {
        /// <summary>How much of an item is in a price or a reward.</summary>
        public long Amount(string item, IEnumerable<PlayerItem> items) =>
            items.Where(entry => entry.Id == world.Tables.ItemId(item)).Sum(entry => entry.Value);

        /// <summary>What a good costs who has bought it so many times.</summary>
        public long PriceOf(long good, long purchases = 0) => world.Get<Assortment>().Find(good)!.PriceAfter(purchases).Value;

        /// <summary>How much of an item a package of fixed contents holds.</summary>
        public long Packed(string item, string package) =>
            world.Amount(item, world.Get<PackageOffice>().Contents.Of(world.Tables.ItemId(package)));

        /// <summary>What reaching a rank pays.</summary>
        public long RankReward(string item, long rank) =>
            world.Amount(
                item,
                Util.DeserializeItems(
                    world
                        .Tables.Read("SelectRanks", row => (Rank: row.GetInt("level"), Items: row.GetString("rewards")))
                        .Find(row => row.Rank == rank)
                        .Items
                )
            );

        /// <summary>What a task pays a new player.</summary>
        public long TaskReward(string item, long task)
        {
            List<(long Task, string Items)> rewards = world.Tables.Read(
                "SelecctTaskAndReward",
                row => (Task: row.GetInt("task_id"), Items: row.GetString("rewards")!)
            );
            return world.Amount(item, world.Tables.Catalogue.ParseRewards(rewards.Find(row => row.Task == task).Items).Values);
        }
    }
}
