using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Rules.Campaigns;

namespace Ostrel.Client.Campaigns;

/// <summary>Shows the stars and the pay of a campaign battle that the server has booked, and leads on from there.</summary>
public sealed class PVEBattleEndPopupPanel : Component
{
    private const float CountDelay = 0.6f;

    /// <summary>These have rows of their own; all else goes on the shelf.</summary>
    private static readonly (string Row, string Item)[] s_amounts =
    [
        ("goldNu", "gold"),
        ("CommandExpNu", "experience"),
        ("BattleExpNu", "battle_experience"),
    ];

    public Label Title = null!,
        Level = null!,
        PlayerLevelLabel = null!,
        PlayerExperienceLabel = null!,
        Advice = null!;
    public ProgressBar PlayerLevelSlider = null!;

    /// <summary>All that takes <see cref="FailedColor"/> after a defeat.</summary>
    public List<Widget> Lights = [];
    public Color FailedColor = Color.White;
    public List<Node> Stars = [];
    public Node Conditions = null!,
        NormalRewardContainer = null!;
    public Template Condition = null!;
    public RewardShelf RewardShelf = null!;

    private bool _isPromoted;

    /// <param name="outcome">Of this run; the reply has the best of all runs.</param>
    /// <param name="defeatReason">Stands above the advice after a defeat.</param>
    /// <param name="isPromoted">The pay has raised the commander's rank.</param>
    public void Refresh(CommitCampaignBattleResponse reply, PlayerCampaignBattle outcome, string defeatReason, bool isPromoted)
    {
        _isPromoted = isPromoted;
        bool isWon = CampaignProgress.IsPassed(outcome);
        CampaignBattleNodeData_t battle = PVEManager.Tables.Battle(outcome.CampaignBattleId)!;
        CampaignNodeData_t node = PVEManager.Tables.NodeOf(battle)!;
        (Title.Key, Advice.Node.Active) = (isWon ? "LadderWin" : "LadderFail", !isWon);
        Advice.Text = $"{defeatReason}\n{Localized.Text("chart_defeat_advice")}".TrimStart();
        if (!isWon)
            Lights.ForEach(light => light.Color = FailedColor);
        Level.Text = $"{node.Number()}  {Localized.Text(node.Name)}  ·  {battle.Degree.Name()}";
        foreach ((int index, Node star) in Stars.Index())
            star.Active = index < outcome.Score;
        CampaignLook.ListConditions(Conditions, Condition, battle, i => StarBits.IsMet(outcome.ScoreInfo, i, battle.ConditionDatas.Count));
        ShowPay(reply);
        PlayerBlock.ShowRank(PlayerLevelLabel, PlayerLevelSlider, PlayerExperienceLabel);
    }

    /// <summary>A new rank is celebrated in the hub. Who sees the result only after a new login is there already.</summary>
    public void OnReturnButtonClick()
    {
        if (MainUISwitchContrller.Instance.IsMainSceneExist)
            Node.Destroy();
        else if (_isPromoted)
            GameManager.ShareManager().ReturnToPort();
        else
            PVEManager.ReturnToChart();
    }

    private void ShowPay(CommitCampaignBattleResponse reply)
    {
        List<PlayerItem> others = [.. reply.Rewards?.Items ?? []];
        foreach ((string row, string key) in s_amounts)
        {
            long id = ItemManager.ItemDictionaryByKey[key].Id;
            Count(row, others.Where(item => item.Id == id).Sum(item => item.Value));
            others.RemoveAll(item => item.Id == id);
        }
        Count("ShipExpNu", reply.ShipExperienceIncreases.FirstOrDefault()?.Experience ?? 0);
        RewardShelf.Show(others, delay: 2 * CountDelay);
    }

    private void Count(string row, long amount) => NormalRewardContainer.Child(row)!.Part<Label>("Value").CountUp(amount, CountDelay);
}
