using Keel;
using Ostrel.Client.Data;
using Ostrel.Client.Platform.Sound;
using Ostrel.Client.Ui;

namespace Ostrel.Client.App;

/// <summary>
/// Where the game starts and every login begins: it forgets the last player, brings the game up to date, and lets the
/// player in.
/// </summary>
[Single(NewestWins = true)]
public sealed class LoadingScene : Component
{
    public Label VersionLabel = null!;
    public Node Notify = null!;
    public Label NotifyText = null!;

    /// <summary>What is being done, and how far it is.</summary>
    public Node Progress = null!;
    public Label ProgressText = null!;
    public ProgressBar DBStep = null!;
    public Node ResourceUpdatePanel = null!;

    private bool _showsTables;

    /// <summary>The one that is loaded, or none.</summary>
    public static LoadingScene? instance => Engine.Current.Singles.Get<LoadingScene>();

    public void ShowNotice(string text)
    {
        NotifyText.Text = text.Replace("\\n", "\n");
        Notify.Active = text.Length > 0;
    }

    protected override void OnStarted()
    {
        OnlineManager.Clear();
        UserData.Clear();
        LoadingScreen.Instance.NetConnectIndicator(false);
        Engine.Sound.EffectVolume = Engine.Preferences.GetFloat("VolumeSFX", 0.7f);
        Engine.Sound.Music.Volume = Engine.Preferences.GetFloat("VolumeMusic", 0.7f);
        Run(PrepareLogin());
    }

    protected override void OnFrame()
    {
        if (_showsTables) DBStep.Value = ItemManager.LoadStep * 0.01f;
    }

    private IEnumerable<Wait> PrepareLogin()
    {
        var updates = new ResourceUpdateManager(GameSettings.Current, new GameFiles(Folders.Resources));
        yield return Wait.For(Run(updates.PlaceTables()));
        ShowTexts();
        GameSoundManager.Instance.PlayRandomNationBGM();

        yield return Wait.Until(static () => GameSettings.Current.Gate.Length > 0);
        bool isListed = false;
        OnlineManager.ShareManager().InitServer(() => isListed = true);
        yield return Wait.Until(() => isListed);

        bool isNew = false;
        yield return Wait.For(Run(updates.CheckVersionAndUpdate(this, changed => isNew = changed)));
        if (isNew)
        {
            yield return Wait.For(Run(updates.PlaceTables()));
            ShowTexts();
        }
        ResourceUpdatePanel.Active = Progress.Active = false;
        ChannelManager.Login();
    }

    private void ShowTexts()
    {
        LanguageManager.Instance.Load();
        LanguageManager.Instance.ConfigureSystemLanguage();
        VersionLabel.Text = $"{GameConstants.Channel} {typeof(LoadingScene).Assembly.GetName().Version?.ToString(3)}({GameConstants.ProtocolVersion})";
        Log.Default.InfoFormat("Version: {0}", VersionLabel.Text);
    }

    private void ShowResourceUpdatePanel() => ResourceUpdatePanel.Active = true;

    private void ShowLoadingSqliteUI()
    {
        _showsTables = Progress.Active = true;
        ProgressText.Key = "start_tables";
        Notify.Active = false;
    }
}
