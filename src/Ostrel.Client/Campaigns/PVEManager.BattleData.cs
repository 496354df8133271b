using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>A friend's ship that fights beside the player.</summary>
public sealed record PveFriendShip(PlayerInfo playerinfo, PlayerShip PlayerShip);

public sealed partial class PVEManager
{
    /// <summary>One run of a campaign battle: who takes part, which waves are still to come, and how it has ended.</summary>
    public sealed class PVEBattleData(CampaignBattleNodeData_t battle, PlayerShip flagship)
    {
        private readonly Queue<BattleWaveData_t> _waves = new(battle.Waves);
        private BattleWaveData_t? _wave;
        private long _nextPlayerId = -100;

        public CampaignBattleNodeData_t BattleNodeData => battle;

        public long BattleId => battle.Id;

        /// <summary>The server's id of this attempt.</summary>
        public long RecordId { get; set; } = -1;

        public string BattleSceneName { get; init; } = "";

        /// <summary>The ship that the player steers.</summary>
        public PlayerShip SelectedFlagShip => flagship;

        public long FlagShipId => flagship.PiShipId;

        /// <summary>The prototypes of his ships that the computer steers.</summary>
        public List<long> FrigatesIdList { get; init; } = [];

        public PveFriendShip? FriendShip { get; set; }

        /// <summary>Server time in milliseconds.</summary>
        public long StartAt { get; set; }

        /// <summary>What the enemies carry, by wave ship.</summary>
        public Dictionary<long, PlayerItems> ShipRewards { get; } = [];

        /// <summary>The number of boxes on board, by wave ship.</summary>
        public Dictionary<long, long> CarryBoxShipDic { get; } = [];

        public long AlreadyGetBoxesCount { get; set; }

        public BattleResult Result { get; set; } = BattleResult.Unknown;

        /// <summary>In the player's language. Empty after a victory, or if the story has told it.</summary>
        public string DefeatReason { get; set; } = "";

        /// <summary>The stars earned: 1 to 3 for a victory.</summary>
        public long BattleScore { get; set; }

        /// <summary>For each star condition, whether it was met at the end.</summary>
        public IReadOnlyList<bool> MetConditions { get; set; } = [];

        public List<BattleWaveData_t> AllWaves => battle.Waves;

        /// <summary>Takes the next wave; null when there is none left.</summary>
        public BattleWaveData_t? GetWave() => _waves.Count > 0 ? _wave = _waves.Dequeue() : null;

        public BattleWaveData_t? CurrentWave() => _wave;

        public int GetRestWavesCount() => _waves.Count;

        /// <summary>A player id for a computer ship.</summary>
        public long GetUniquePlayerId() => _nextPlayerId--;
    }
}
