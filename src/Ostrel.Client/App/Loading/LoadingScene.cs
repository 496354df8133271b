using Keel;

namespace Ostrel.Client.App;

/// <summary>
/// Where the game starts and every login begins: it forgets the last player, brings the game up to date, and lets the
/// player in.
/// </summary>
[Single(NewestWins = true)]
public sealed class LoadingScene : Component
{
    public Label VersionLabel = null!;
    public Node RightsNoticeLabel = null!;
    public Node LogoIcon = null!;
    public Node AgeLimitPanel = null!;

    /// <summary>A few words of the server's operator, beside the login.</summary>
    public Node Notify = null!;
    public Label NotifyText = null!;

    /// <summary>What is being done, and how far it is.</summary>
    public ProgressView DBStep = null!;
    public Node ResourceUpdatePanel = null!;

    private bool _showsTables;

    /// <summary>The scene's component while it is loaded, or null.</summary>
    public static LoadingScene? instance => Engine.Current.Singles.Get<LoadingScene>();

    public void ShowNotice(string text)
    {
        NotifyText.Text = text.Replace("\\n", "\n");
        OfferNotice(true);
    }

    /// <summary>Shows or hides the operator's words; an empty box never shows.</summary>
    public void OfferNotice(bool show) => Notify.Active = show && NotifyText.Text.Length > 0;

    protected override void OnStarted()
    {
        GameUtil.RemoveUIBackgroundScene();
        OnlineManager.Clear();
        UserData.Clear();
        LoadingScreen.Instance.NetConnectIndicator(false);
        PlayerSettings.ApplyVolumes();
        Run(PrepareLogin());
    }

    protected override void OnFrame()
    {
        if (_showsTables)
            DBStep.Show(ItemManager.LoadStep < 100 ? "start_tables" : "start_entering", ItemManager.LoadStep / 100f);
    }

    private IEnumerable<Wait> PrepareLogin()
    {
        var updates = new ResourceUpdateManager(GameSettings.Current, new GameFiles(Folders.Resources));
        yield return Wait.For(Run(updates.PlaceTables()));
        ShowTexts();
        GameSoundManager.Instance.PlayRandomNationBGM();

        DBStep.Show("start_connecting", 0.25f);
        yield return Wait.Until(static () => GameSettings.Current.Gate.Length > 0);
        // One that was made before the server was up, as when the machine slept meanwhile, doesn't know its address.
        OnlineManager.Clear();
        DBStep.Value = 0.5f;
        yield return ListServers();

        DBStep.Show("start_checking", 0.75f);
        bool isNew = false;
        yield return Wait.For(Run(updates.CheckVersionAndUpdate(this, changed => isNew = changed)));
        if (updates.WasServerAway)
            yield return ListServers();
        if (isNew)
        {
            yield return Wait.For(Run(updates.PlaceTables()));
            ShowTexts();
        }
        ResourceUpdatePanel.Active = DBStep.Node.Active = false;
        ChannelManager.Login();
    }

    private static Wait ListServers()
    {
        bool isListed = false;
        OnlineManager.ShareManager().InitServer(() => isListed = true);
        return Wait.Until(() => isListed);
    }

    private void ShowTexts()
    {
        LanguageManager.Instance.Load();
        LanguageManager.Instance.ConfigureSystemLanguage();
        LogoIcon.Active = RightsNoticeLabel.Active = true;
        VersionLabel.Text = BuildVersion.Line;
        Log.Default.InfoFormat("Version: {0}", VersionLabel.Text);
    }

    private void ShowResourceUpdatePanel() => (ResourceUpdatePanel.Active, DBStep.Node.Active) = (true, false);

    private void ShowLoadingSqliteUI()
    {
        _showsTables = LogoIcon.Active = true;
        DBStep.Show("start_tables", 0);
        Notify.Active = VersionLabel.Node.Active = false;
    }

    private void ShowAgeLimit() => AgeLimitPanel.Active = true;

    private void HideAgeLimit() => AgeLimitPanel.Active = false;
}
