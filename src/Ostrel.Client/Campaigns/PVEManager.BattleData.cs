using Orvanta.Common.proto;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>A friend's ship that fights beside the player.</summary>
public sealed record PveFriendShip(PlayerInfo playerinfo, PlayerShip PlayerShip);

public sealed partial class PVEManager
{
    /// <summary>One run of a campaign battle: who takes part, and which waves are still to come.</summary>
    public sealed class PVEBattleData(CampaignBattleNodeData_t battle)
    {
        private readonly Queue<BattleWaveData_t> _waves = new(battle.Waves);
        private BattleWaveData_t? _wave;
        private long _nextPlayerId = -100;

        public CampaignBattleNodeData_t BattleNodeData => battle;

        public long BattleId => battle.Id;

        public string BattleSceneName { get; init; } = "";

        /// <summary>The prototype of the ship that the player steers.</summary>
        public long FlagShipId { get; init; }

        /// <summary>The prototypes of his ships that the computer steers.</summary>
        public List<long> FrigatesIdList { get; init; } = [];

        public PveFriendShip? FriendShip { get; set; }

        /// <summary>Server time in milliseconds.</summary>
        public long StartAt { get; set; }

        /// <summary>The number of boxes on board, by wave ship.</summary>
        public Dictionary<long, long> CarryBoxShipDic { get; } = [];

        public long AlreadyGetBoxesCount { get; set; }

        public List<BattleWaveData_t> AllWaves => battle.Waves;

        /// <summary>Takes the next wave; null when there is none left.</summary>
        public BattleWaveData_t? GetWave() => _waves.Count > 0 ? _wave = _waves.Dequeue() : null;

        public BattleWaveData_t? CurrentWave() => _wave;

        public int GetRestWavesCount() => _waves.Count;

        /// <summary>A player id for a computer ship.</summary>
        public long GetUniquePlayerId() => _nextPlayerId--;
    }
}
