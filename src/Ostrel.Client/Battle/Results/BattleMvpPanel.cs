using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Client.Social;

namespace Ostrel.Client.Battle;

/// <summary>
/// Presents the best player of a match: name, achievements and talents, around the ship that <see cref="MvpStage"/> films.
/// </summary>
public sealed class BattleMvpPanel : Component
{
    /// <summary>Seconds until the numbers start, while the backdrop lifts.</summary>
    private const float Entrance = 1.2f;

    /// <summary>Slight enough that sea and ship still show behind the result.</summary>
    private const float ResultBlur = 0.25f;

    private const double AutoCombatSeconds = 6;

    /// <summary>The highest number of kills with a title of its own.</summary>
    private const long MostKills = 7;

    public NamePlate Player = null!;
    public ShipTitle Ship = null!;
    public Label Side = null!,
        Damage = null!,
        Kills = null!,
        KillCount = null!;
    public MedalShelf Medals = null!;
    public Button AddFriend = null!;
    public Node KillMark = null!,
        Skills = null!;
    public Template Talent = null!;

    private Action? _callback;
    private long _playerId;

    public static BattleMvpPanel? Show()
    {
        GameScene.Instance?.HideEverything();
        return UiRoot.Open<BattleMvpPanel>("BattleMvpPanel");
    }

    /// <param name="callback">Runs when the player continues; at once if the summary names no MVP.</param>
    public void SetData(BattleSummarize battleSummarize, Action callback)
    {
        _callback = callback;
        if (battleSummarize.BriefSummrizes.Find(static line => line.IsMvp) is not { ShipType: { } type } mvp)
        {
            Log.Default.Warn("The summary names no MVP");
            OnBtnContinue();
            return;
        }
        _playerId = mvp.PlayerId;
        PlayerShipData? ship = BattleManager.Current.GetPlayerBattleData(mvp.PlayerId)?.ShipData;
        new Node("MvpStage").Add<MvpStage>().Show(type, ship?.ShipData);

        bool isAlly = mvp.Alliance == battleSummarize.Own.Alliance;
        Side.Key =
            mvp.IsOwn ? "mvp_you"
            : isAlly ? "mvp_ally"
            : "mvp_enemy";
        Player.Show(mvp.ShownName, mvp.VipLevel, GameDataManager.ShareManager.GetMeritLevel(mvp.PlayerMerit).level);
        Ship.Show(type, ship?.ShipData);
        AddFriend.Node.Active = !mvp.IsOwn && !mvp.IsRobot && !FriendManager.Instance.IsFriend(mvp.PlayerId);
        Damage.CountUp(mvp.Damage, Entrance);
        KillMark.Active = mvp.Sinks > 0;
        Kills.Text = mvp.Sinks.ToString();
        KillCount.Key = $"BattleMvpKillNumLabel{Math.Clamp(mvp.Sinks, 1, MostKills)}";
        KillCount.Node.Parent!.Active = mvp.Sinks > 0;
        Medals.Show(battleSummarize.MvpInfo?.DamageEffects ?? [], Entrance);
        if (mvp.IsOwn)
            ShowSailorSkill(ship?.SailorData?.Sailors ?? []);
        // An automatic run must not wait for a click.
        if (BattleManager.IsAutoCombat)
            Schedule(OnBtnContinue, after: AutoCombatSeconds);
    }

    public void OnBtnContinue()
    {
        Node.Destroy();
        if (Engine.Graphics.MainCamera?.Node.GetOrAdd<BlurEffect>() is { } blur)
            (blur.Enabled, blur.Strength) = (true, ResultBlur);
        _callback?.Invoke();
    }

    private void OnSendInvitation() =>
        FriendManager.Instance.SendInvitation(
            _playerId,
            () =>
            {
                AddFriend.CanPress = false;
                GameUtil.Infor("SendInvited");
            }
        );

    private void ShowSailorSkill(IEnumerable<ShipSailorInfo> crew) =>
        Skills.FillRows(
            Talent,
            crew.Select(static sailor => GameTables.Rules.Sailors.Talents.GetValueOrDefault(sailor.PlayerSailor.Talent?.Id ?? 0))
                .OfType<SailorTalentTemplate>(),
            static (cell, talent) => cell.Need<Sprite>().Name = talent.Icon
        );
}
