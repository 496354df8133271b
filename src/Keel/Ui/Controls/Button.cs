using System.Numerics;

namespace Keel;

public enum ButtonState
{
    Normal,
    Hover,
    Pressed,
    Disabled,
}

/// <summary>
/// Makes a widget a button. Its look for each state is a sprite and a colour; those that are not set follow from the normal
/// one: the atlas may have the sprite's name with "Hover", "Pressed" or "Disabled" behind it.
/// </summary>
public sealed class Button : Component
{
    private const float FadeSeconds = 0.12f;
    private const float DisabledAlpha = 0.5f;

    private readonly string?[] _sprites = new string?[4];
    private readonly Color?[] _colors = new Color?[4];
    private ButtonState _state;
    private bool _isOff;
    private float _fade = 1;
    private Color _fadeFrom = Color.White,
        _restColor = Color.White;
    private Vector3 _restScale = Vector3.One;
    private Color[] _signColors = [];

    /// <summary>The button whose handlers run now, or null.</summary>
    public static Button? Current => Engine.Current.Ui.ClickedButton;

    public Signal Clicked { get; } = new();

    /// <summary>Where the looks go; the widget on the same node as long as none is named.</summary>
    public Widget? Face { get; set; }

    [NameOf("sprite")]
    public string? NormalSprite
    {
        get => _sprites[0];
        set => SetSprite(ButtonState.Normal, value);
    }

    [NameOf("sprite")]
    public string? HoverSprite
    {
        get => _sprites[1];
        set => SetSprite(ButtonState.Hover, value);
    }

    [NameOf("sprite")]
    public string? PressedSprite
    {
        get => _sprites[2];
        set => SetSprite(ButtonState.Pressed, value);
    }

    [NameOf("sprite")]
    public string? DisabledSprite
    {
        get => _sprites[3];
        set => SetSprite(ButtonState.Disabled, value);
    }

    public Color? NormalColor
    {
        get => _colors[0];
        set => SetColor(ButtonState.Normal, value);
    }

    public Color? HoverColor
    {
        get => _colors[1];
        set => SetColor(ButtonState.Hover, value);
    }

    public Color? PressedColor
    {
        get => _colors[2];
        set => SetColor(ButtonState.Pressed, value);
    }

    public Color? DisabledColor
    {
        get => _colors[3];
        set => SetColor(ButtonState.Disabled, value);
    }

    /// <summary>Texts and icons on the button that take <see cref="SignsWhenDisabled"/> while it can't be used.</summary>
    public List<Widget> Signs { get; set; } = [];

    public Color SignsWhenDisabled { get; set; } = Color.White;

    /// <summary>How much a pressed button sinks in.</summary>
    public float PressedScale { get; set; } = 0.97f;

    /// <summary>A button that can't be used looks so and takes no presses, but keeps them from what lies below.</summary>
    public bool CanPress
    {
        get => !_isOff;
        set
        {
            _isOff = !value;
            SetState(_isOff ? ButtonState.Disabled : ButtonState.Normal, atOnce: !IsShown);
        }
    }

    /// <summary>The dialog's default button: Enter clicks it while no other control has the focus.</summary>
    public bool IsDefault { get; set; }

    public ButtonState State => _state;

    /// <summary>The button that this one lies on, or null.</summary>
    public Button? Outer => Node.Parent?.GetAbove<Button>();

    /// <summary>Shows a state's look without changing what the button does.</summary>
    public void SetState(ButtonState state, bool atOnce = false)
    {
        if (_state == state && !atOnce)
            return;
        bool changesColor = HasColors || _state == ButtonState.Disabled || state == ButtonState.Disabled;
        if (_state == ButtonState.Normal && _fade >= 1)
            _restColor = Target?.Color ?? Color.White;
        _state = state;
        if (!IsCreated)
            return;
        ShowSprite();
        ShowSigns();
        if (!changesColor)
            return;
        _fadeFrom = Target?.Color ?? Color.White;
        _fade = atOnce ? 1 : 0;
        ShowColor();
    }

    /// <summary>
    /// Does what a click does. A disabled button looks as it does at rest, and takes no clicks. One without handlers, such as
    /// an icon that only has a tip, leaves the click to the button around it.
    /// </summary>
    public void Click()
    {
        if (_isOff || !Enabled)
            return;
        if (Clicked.Count == 0 && Outer is { } outside)
        {
            outside.Click();
            return;
        }
        if (Engine.Ui.ClickSound.Length > 0)
            Engine.Sound.Play(Engine.Ui.ClickSound);
        Ui ui = Engine.Ui;
        Button? outer = ui.ClickedButton;
        ui.ClickedButton = this;
        try
        {
            Clicked.Raise();
        }
        finally
        {
            ui.ClickedButton = outer;
        }
    }

    protected override void OnCreated()
    {
        _restScale = Node.LocalScale;
        _restColor = Target?.Color ?? Color.White;
        if (Target is Sprite face)
            _sprites[0] ??= face.Name;
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Clicked.Add(Click);
        touch.Pressed.Add(Follow);
        touch.Released.Add(Follow);
        touch.Hovered.Add(_ => Follow());
        if (_isOff)
            _state = ButtonState.Disabled;
        _signColors = [.. Signs.Select(static s => s.Color)];
        ShowSprite();
        if (_state == ButtonState.Normal && _colors[0] is null)
            return;
        ShowSigns();
        ShowColor();
    }

    protected override void OnHidden()
    {
        _fade = 1;
        SetState(_isOff ? ButtonState.Disabled : ButtonState.Normal, atOnce: true);
        Node.LocalScale = _restScale;
    }

    protected override void OnFrame()
    {
        if (_fade < 1)
        {
            _fade = Math.Min(1, _fade + Engine.Time.RealDelta / FadeSeconds);
            ShowColor();
        }
        Vector3 scale = _state == ButtonState.Pressed ? _restScale * PressedScale : _restScale;
        if (PressedScale != 1 && Node.LocalScale != scale && _state != ButtonState.Disabled)
        {
            var next = Vector3.Lerp(Node.LocalScale, scale, Math.Min(1, Engine.Time.RealDelta * 25));
            Node.LocalScale = Vector3.DistanceSquared(next, scale) < 1e-6f ? scale : next;
        }
    }

    private bool HasColors => _colors[1] is not null || _colors[2] is not null || _colors[3] is not null;

    private Widget? Target => Face ?? Node.Widget ?? Node.Get<Widget>();

    private void Follow()
    {
        if (_isOff)
            return;
        TouchArea touch = Node.TouchArea!;
        SetState(
            !Enabled ? ButtonState.Normal
            : touch.IsPressed ? ButtonState.Pressed
            : touch.IsHovered ? ButtonState.Hover
            : ButtonState.Normal
        );
    }

    private void ShowSprite()
    {
        if (Target is not Sprite face || _sprites[0] is not { } normal)
            return;
        string? own = _sprites[(int)_state];
        if (own is null && _state != ButtonState.Normal && Engine.Ui.Sprites.Find(normal + _state, face.Atlas) is not null)
            own = normal + _state;
        face.Name = own ?? normal;
    }

    private void ShowSigns()
    {
        for (int i = 0; i < Signs.Count; i++)
            if (Signs[i].Exists())
                Signs[i].Color = _state == ButtonState.Disabled ? SignsWhenDisabled : _signColors[i];
    }

    private void ShowColor()
    {
        if (Target is not { } widget)
            return;
        Color rest = _colors[0] ?? _restColor;
        Color color = _colors[(int)_state] ?? (_state == ButtonState.Disabled ? rest.WithAlpha(rest.A * DisabledAlpha) : rest);
        widget.Color = Color.Mix(_fadeFrom, color, _fade);
    }

    private void SetSprite(ButtonState state, string? name)
    {
        _sprites[(int)state] = name;
        if (IsCreated)
            ShowSprite();
    }

    private void SetColor(ButtonState state, Color? color)
    {
        _colors[(int)state] = color;
        if (IsCreated && _state == state)
            ShowColor();
    }
}
