using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>What the result screens read from a summary.</summary>
internal static class Summaries
{
    /// <summary>For a result on a card: the key of its word, and its colour.</summary>
    public static void ShowResult(this Label label, BattleResult result)
    {
        label.Key =
            result.IsWin ? "LadderWin"
            : result.IsLoss ? "LadderFail"
            : "LadderEven";
        label.Color = result.Color;
    }

    public static string ModeAndMapOf(long battleId)
    {
        (string mode, string map) = GameDataManager.ShareManager.GetBattleModeAndFiled(battleId);
        return $"{mode} - {map}";
    }

    /// <summary>With its sign; 0 has none.</summary>
    public static string Signed(long number) => number.ToString("+#,0;-#,0;0", CultureInfo.InvariantCulture);

    extension(BattleResult result)
    {
        public bool IsWin => result is BattleResult.win or BattleResult.capture_win;

        public bool IsLoss => result is BattleResult.lose or BattleResult.capture_lose;

        public Color Color =>
            Engine.Current.Assets.Style.Color(
                result.IsWin ? "accent"
                : result.IsLoss ? "danger"
                : "text"
            );
    }

    extension(BattleSummarize summary)
    {
        /// <summary>The player's own result. Summaries without one are not kept.</summary>
        public BattlePlayerSummarize Own => summary.Summarize!;

        /// <summary>The player's line among those of both teams.</summary>
        public BriefBattlePlayerSummarize? OwnLine => summary.BriefSummrizes.Find(static line => line.IsOwn);

        public PlayerSummarizeRewards OwnRewards => summary.Own.Rewards ?? new PlayerSummarizeRewards();
    }

    extension(BriefBattlePlayerSummarize line)
    {
        public bool IsOwn => line.PlayerId == UserData.Instance.Info?.Id;

        public bool IsMvp => line.Score == 0;

        public bool IsRobot => line.PlayerId < 1;

        /// <summary>A robot's name is the key of a text.</summary>
        public string ShownName => line.IsRobot ? GameDataManager.ShareManager.GetLocalizedString(line.PlayerName) : line.PlayerName ?? "";

        public long VipLevel => UserData.Instance.GetCurrentPlayerVipLevel(line.VIPExperience);

        public ShipProto? ShipType => GameDataManager.ShareManager.GetShipProto(line.PiShipId);
    }

    extension(PlayerSummarizeRewards rewards)
    {
        /// <summary>Gold spent on repairs and on the crew's supplies.</summary>
        public long Costs => rewards.RepairShipGold + rewards.SailorSupplyGold;

        /// <summary>The item "gold" is what is left after the costs.</summary>
        public long GoldBeforeCosts => rewards.Amount("gold") + rewards.Costs;

        public long Amount([ItemKey] string item) => GameUtil.GetValueByKeyName(rewards.Items, item);
    }
}
