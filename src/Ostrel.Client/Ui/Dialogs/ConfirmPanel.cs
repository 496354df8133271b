using Keel;

namespace Ostrel.Client.Ui;

/// <summary>A message or a question over the whole screen. It goes with its answer.</summary>
public sealed class ConfirmPanel : Component
{
    private const double InfoSeconds = 1.1;

    private static readonly ProgramValue<ConfirmPanel?> s_current = new();

    public Button OkButton = null!;
    public Button CancleButton = null!;

    /// <summary>All around the box. A panel that only its buttons may close has it switched off.</summary>
    public Button CloseBgButton = null!;
    public Label LeftText = null!;
    public Label RightText = null!;
    public Label TextLabel = null!;
    public Label SmallTextLabel = null!;

    /// <summary>Distinguishes questions and messages; a panel with a title has none.</summary>
    public Sprite? Sign;

    private Action? _bgCloseEvent;

    /// <summary>The newest one.</summary>
    public static ConfirmPanel? current
    {
        get => s_current.Value;
        private set => s_current.Value = value;
    }

    public static void RemoveCurrent()
    {
        if (current.Exists())
            current.Node.Destroy();
    }

    /// <param name="txt">A second, smaller text.</param>
    /// <param name="isJumpScene">The answers change the scene, and the panel stays until then.</param>
    /// <param name="bgCloseEvent">Runs when the player closes the panel without an answer.</param>
    public void ShowMessage(
        string text,
        Action? confirm,
        Action? cancle = null,
        string? txt = null,
        bool isJumpScene = false,
        Action? bgCloseEvent = null
    )
    {
        (LeftText.Key, RightText.Key, TextLabel.Text) = ("Cancel", "Confirm", text);
        if (txt is not null)
            SmallTextLabel.Text = txt;
        SmallTextLabel.Node.Active = txt is not null;
        _bgCloseEvent = bgCloseEvent;
        OkButton.Clicked.Add(() => Answer(confirm));
        CancleButton.Clicked.Add(() => Answer(cancle));

        void Answer(Action? action)
        {
            try
            {
                action?.Invoke();
            }
            finally
            {
                if (!isJumpScene)
                    Node.Destroy();
            }
        }
    }

    /// <summary>A message that goes by itself, or at a touch.</summary>
    public void ShowInfo(string text)
    {
        TextLabel.Text = text;
        OkButton.Node.Parent!.Active = false;
        foreach (TouchArea area in Node.AllBelow<TouchArea>())
            area.Pressed.Add(Node.Destroy);
        Run(Leave());

        IEnumerable<Wait> Leave()
        {
            yield return Wait.RealSeconds(InfoSeconds);
            Node.Destroy();
        }
    }

    /// <summary>Battle energy has run out: a higher VIP level or a purchase helps.</summary>
    public void PvpEnergyTips(string text, Action? Left, Action? Rigth)
    {
        (LeftText.Key, RightText.Key, TextLabel.Text) = ("UpVipGrade", "BuyEnergyData", text);
        OkButton.Clicked.Add(() => GoAndRun(Rigth));
        CancleButton.Clicked.Add(() => GoAndRun(Left));

        void GoAndRun(Action? action)
        {
            Node.Destroy();
            action?.Invoke();
        }
    }

    protected override void OnCreated() => current = this;

    protected override void OnStarted() => Sign?.Name = CancleButton.Node.ActiveInTree ? "icon-question" : "icon-info";

    private void Close()
    {
        _bgCloseEvent?.Invoke();
        Node.Destroy();
    }
}
