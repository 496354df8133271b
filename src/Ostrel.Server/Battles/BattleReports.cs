using Ostrel.Server.Store;

namespace Ostrel.Server.Battles;

/// <summary>The results of a player's last battles.</summary>
[SavedAs("BattleReports")]
public sealed class BattleReports
{
    public List<Report> Reports { get; set; } = [];

    public sealed class Report
    {
        public long Battle { get; set; }

        /// <summary>The encoded result, as the player gets it.</summary>
        public byte[] Result { get; set; } = [];

        /// <summary>The player's client has it.</summary>
        public bool IsDelivered { get; set; }
    }
}
