using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Modes;

/// <summary>The room that the player has opened or found: its number, its map, and who is in it.</summary>
public sealed class FleetMatchPanel : Component
{
    private const int MinuteMilliSeconds = 60_000;

    public Node Face = null!,
        Free = null!,
        Rows = null!;
    public Template Row = null!;
    public Label MemberRoomIdLab = null!,
        MemberBattlefieldLab = null!,
        MemberBattleTimeLab = null!,
        Count = null!;

    public void SetData(GameRoomInfo info)
    {
        (Face.Active, Free.Active) = (true, false);
        MemberRoomIdLab.Text = $"{info.Id}";
        using (
            var field = DB.Get().ReadOne("SELECT i18n_name FROM battle_field_prototypes WHERE id = @id", new { id = info.BattleFieldId })
        )
            MemberBattlefieldLab.Text = Localized.Text(field?.GetString("i18n_name") ?? "");
        MemberBattleTimeLab.Text = Localized.Text("room_minutes", info.BattleTime / MinuteMilliSeconds);
        Count.Text = $"{info.Players.Count}/{info.PlayerCount}";
        Rows.FillRows(
            Row,
            info.Players,
            static (row, player) =>
            {
                row.Part<Label>("Name").Text = player.Info?.Name ?? "";
                row.Part<Label>("Ship").Text = GameDataManager.ShareManager.GetShipProto(player.Info?.UsedShip?.PiShipId ?? 0)?.Name ?? "";
            }
        );
    }

    protected override void OnShown() => (Face.Active, Free.Active) = (false, true);
}
