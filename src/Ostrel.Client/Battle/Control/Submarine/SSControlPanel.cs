/*
 * Holds the ordered depth level and raises it, or the name of a pressed weapon button, on the
 * signals shared through Events. The depth buttons and the slider both end in OrderLevel, which
 * shows the level before raising it; SSMoveController then takes the boat there. Only the buttons
 * obey and start the cooldown, while the slider locks itself for a short time instead.
 * SSFireController listens for the weapon presses and calls back to set which buttons work and
 * what times they show.
 */
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A submarine's panel: torpedoes, mines and depth. It turns presses into events, and fires nothing itself.</summary>
[Single]
public sealed partial class SSControlPanel : Component
{
    /// <summary>A scripted camera flight has ended: the depth buttons are ready again.</summary>
    public const string CameraMovieEnd = "CameraMovieEnd";

    private const int DeepestLevel = 3;
    private const float DepthCooldown = 10,
        SliderLockSeconds = 2,
        Awash = -0.3f,
        DimAlpha = 0.4f;

    public CDSprite BowTorpedoButton = null!,
        SternTorpedoButton = null!,
        MineLayer = null!;

    /// <summary>0 at the surface, 1 at the deepest level.</summary>
    public Slider DiveFloatSlider = null!;
    public Node Dive = null!,
        Float = null!;
    public Numerals ForwardRestTimeLabel = null!,
        SternLoading = null!,
        DiveCooldown = null!,
        SurfaceCooldown = null!;
    public Sprite DiveSlider = null!,
        FloatSlider = null!;
    public Button Telescope = null!;

    /// <summary>
    /// Seconds until a depth button works again. Diving and surfacing share it, so pressing either
    /// blocks both.
    /// </summary>
    private float _cooldown;
    private bool _isUnderSniper;

    /// <summary>The ordered depth level.</summary>
    public int Level { get; private set; }

    private float LevelOnSlider => (float)Level / DeepestLevel;

    public void OnDiveButtonClicked() => ChangeDepth(Dive, 1);

    public void OnFloatButtonClicked() => ChangeDepth(Float, -1);

    /// <summary>One drag moves one level.</summary>
    public void OnSliderValueChangeFinished()
    {
        // Only the side of the drag counts, not its length: from level 1, at 1/3, a drag to 0.9
        // orders level 2 and the slider goes to 2/3.
        OrderLevel(Level + (DiveFloatSlider.Value > LevelOnSlider ? 1 : -1));
        LockSlider(true);
        Schedule(() => LockSlider(false), after: SliderLockSeconds);
    }

    /// <summary>The boat is at that level, or on her way to it.</summary>
    public void ShowLevel(int level)
    {
        // Raises no depth order, so SSMoveController can call this with the depth it already
        // holds.
        Level = level;
        DiveFloatSlider.Value = LevelOnSlider;
    }

    public void SetFrontTorpedoButtonEnabled(bool flag) => Enable(BowTorpedoButton.Node, flag);

    public void SetBackTorpedoButtonEnabled(bool flag) => Enable(SternTorpedoButton.Node, flag);

    public void SetMineButtonEnabled(bool flag) => Enable(MineLayer.Node, flag);

    public void UpdateWeaponFireStatus(bool front, bool back)
    {
        SetFrontTorpedoButtonEnabled(front);
        SetBackTorpedoButtonEnabled(back);
    }

    /// <summary>Seconds until the next tube at each end is loaded.</summary>
    public void UpdateRestTime(float bow, float stern)
    {
        ForwardRestTimeLabel.ShowRestTime(bow);
        SternLoading.ShowRestTime(stern);
    }

    public void OnCameraDirChanged(bool isForward) =>
        (BowTorpedoButton.Node.Active, SternTorpedoButton.Node.Active) = (isForward, !isForward);

    public void ShowFrontTorpedoCD(float duration, float passedTime, int count) =>
        BowTorpedoButton.ShowCDAnimation(duration, passedTime, count);

    public void ShowBackTorpedoCD(float duration, float passedTime, int count) =>
        SternTorpedoButton.ShowCDAnimation(duration, passedTime, count);

    public void ShowMineCD(float duration, float passedTime, int count) => MineLayer.ShowCDAnimation(duration, passedTime, count);

    public void PlayCircle(string buttonName)
    {
        if (buttonName is BowButton or SternButton or MineButton)
            CircleChange.Play(Node.Descendant(buttonName)!);
    }

    protected override void OnCreated()
    {
        DiveFloatSlider.Finished.Add(OnSliderValueChangeFinished);
        this.Observe(CameraMovieEnd, () => _cooldown = 0);
        this.Observe(SniperTopics.ModeChanged, args => _isUnderSniper = (bool)args[0]!);
        // Covers a panel created after the boat has started. In the other order, SSMoveController
        // calls ShowLevel from its own OnStarted.
        if (JoystickController.Own is SSMoveController boat)
            ShowLevel(boat.Depth);
    }

    protected override void OnFrame()
    {
        _cooldown = MathF.Max(_cooldown - Engine.Time.Delta, 0);
        ShowDepthButton(Dive, DiveCooldown, DiveSlider, leadsOn: Level < DeepestLevel);
        ShowDepthButton(Float, SurfaceCooldown, FloatSlider, leadsOn: Level > 0);
        // Announced again each frame until ModeChanged reports that the sniper view is off or the
        // ordered level is back to 0.
        if (Level > 0 && _isUnderSniper)
            NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        // Needs both the order to surface and a boat that is nearly up. Without a player ship the
        // comparison with null is false, which disables the button.
        Enable(Telescope.Node, Level == 0 && GameShip.playerShip?.Node.Position.Y > Awash);
    }

    /// <summary>
    /// Puts a new set of signals in place, so a listener that observed the old set must observe
    /// again to hear the next panel.
    /// </summary>
    protected override void OnDestroyed() => ClearRegisteredActions();

    private static void Enable(Node node, bool isOn)
    {
        if (node.Need<Button>() is var button && button.CanPress != isOn)
            button.CanPress = isOn;
    }

    /// <summary>
    /// The node's name must be one of the three button constants, since SSFireController fires
    /// nothing for any other.
    /// </summary>
    private void OnAttackButtonClicked() => On_AttackButtonClicked.Raise(Button.Current!.Node.Name);

    private void ShowDepthButton(Node button, Numerals seconds, Sprite fill, bool leadsOn)
    {
        // A button that leads no further, such as Dive at level 3, shows no countdown and stays
        // dim. Otherwise 5 seconds left of 10 fill half.
        seconds.ShowRestTime(leadsOn ? _cooldown : 0);
        fill.Fill = leadsOn ? _cooldown / DepthCooldown : 0;
        button.Part<Widget>("Icon").Alpha = leadsOn && _cooldown == 0 ? 1 : DimAlpha;
    }

    private void ChangeDepth(Node button, int levels)
    {
        // Refuses a step past either end before the cooldown starts, so such a press costs no
        // waiting time.
        if (_cooldown > 0 || Level + levels is < 0 or > DeepestLevel)
            return;
        _cooldown = DepthCooldown;
        CircleChange.Play(button);
        OrderLevel(Level + levels);
    }

    private void OrderLevel(int level)
    {
        // The clamp matters for the slider, which can ask for level -1 or 4. Level must be set
        // first, because the clamped value is what gets raised.
        ShowLevel(Math.Clamp(level, 0, DeepestLevel));
        On_OnDiveFloatDepthChanged.Raise(Level);
    }

    private void LockSlider(bool isLocked)
    {
        DiveFloatSlider.Node.Need<TouchArea>().Enabled = !isLocked;
        DiveFloatSlider.Thumb!.Alpha = isLocked ? DimAlpha : 1;
    }
}
