/*
 * Picks the localized line by testing causes from the most specific to the vaguest, the first
 * match winning: a capture result, then a side wholly sunk, then merely ahead, behind or even.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Says why a match was won or lost.</summary>
internal static class EndReason
{
    /// <param name="scores">The last ones that the server sent; null where no circles are fought for.</param>
    public static string Of(BattleResult result, BattleManager battle, BattleCapture? scores)
    {
        bool isByCapture = result is BattleResult.capture_win or BattleResult.capture_lose;
        if (isByCapture && CaptureBar.IsSprintRace)
            return Localized.Text(result.IsWin ? "end_own_flag" : "end_enemy_flag");
        // Without capture data the total is 0, and the check below then skips the points text,
        // which any score would otherwise satisfy.
        long total = BattleDataManager.Instance?.CurCaptureInfo.TotalScore ?? 0;
        if (isByCapture && total > 0 && scores?.Score.Exists(side => side.Score >= total) == true)
            return Localized.Text(result.IsWin ? "end_own_points" : "end_enemy_points", total);
        if (result.IsWin && IsWiped(isOwn: false))
            return Localized.Text("end_enemies_sunk");
        if (result.IsLoss && IsWiped(isOwn: true))
            return Localized.Text("end_allies_sunk");
        return Localized.Text(
            result.IsWin ? "end_ahead"
            : result.IsLoss ? "end_behind"
            : "end_even"
        );

        // Players of the other side count as true, so only the asked side must be sunk; a side
        // without players also passes.
        bool IsWiped(bool isOwn) =>
            battle.PlayerBattleDatas.Values.All(player => player.ShipData.IsSunk || player.Alliance == battle.GetMyAlliance() != isOwn);
    }
}
