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
    public Picture Map = null!;
    public Label MemberRoomIdLab = null!,
        MemberBattlefieldLab = null!,
        MemberBattleTimeLab = null!,
        Count = null!;

    public void SetData(GameRoomInfo info)
    {
        (Face.Active, Free.Active) = (true, false);
        MemberRoomIdLab.Text = $"{info.Id}";
        ShowField(info.BattleFieldId);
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

    private void ShowField(long id)
    {
        using var field = DB.Get().ReadOne("SELECT keyname, i18n_name FROM battle_field_prototypes WHERE id = @id", new { id });
        MemberBattlefieldLab.Text = Localized.Text(field?.GetString("i18n_name") ?? "");
        Map.Texture = Engine.Assets.Get<Texture>("picture/miniMap/" + field?.GetString("keyname"));
    }

    protected override void OnShown() => (Face.Active, Free.Active) = (false, true);
}
