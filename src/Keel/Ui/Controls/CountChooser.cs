/*
 * Keeps one whole number between Least and Most and mirrors it in up to four optional controls.
 * Typing, clicks, held buttons and range changes all end in Value, whose setter clamps through
 * SetTo and raises Changed only when the number really moves. Show then writes the number back and
 * decides which buttons can be pressed. The controls have to be named before creation, as
 * OnCreated hooks up only those it finds.
 */
using System.Globalization;

namespace Keel;

/// <summary>Chooses a whole number: by typing, by less and more (held down, they go on), or all at once.</summary>
public sealed class CountChooser : Component
{
    private const float HoldSeconds = 0.4f,
        RepeatSeconds = 0.06f;

    private int _value = 1,
        _least = 1,
        _most = 99;
    private float _wait;

    public TextInput? Field { get; set; }

    public Button? Less { get; set; }

    public Button? More { get; set; }

    /// <summary>Goes to the highest number that is within reach.</summary>
    public Button? All { get; set; }

    /// <summary>Where <see cref="All"/> stops although higher numbers can be chosen: as many as the player can pay, say.</summary>
    public int Reach
    {
        get;
        set
        {
            field = value;
            if (IsStarted)
                Show();
        }
    } = int.MaxValue;

    public int Least
    {
        get => _least;
        set => SetRange(value, _most);
    }

    public int Most
    {
        get => _most;
        set => SetRange(_least, value);
    }

    public Signal<int> Changed { get; } = new();

    public int Value
    {
        get => _value;
        set
        {
            if (SetTo(value))
                Changed.Raise(_value);
        }
    }

    public void SetSilently(int value) => SetTo(value);

    protected override void OnCreated()
    {
        Less?.Clicked.Add(() => Value--);
        More?.Clicked.Add(() => Value++);
        All?.Clicked.Add(() => Value = Reach);
        if (Field is null)
            return;
        Field.Kind = TextKind.Count;
        // Text that is no int goes to one end of the range: an empty field gives _least, while
        // "99999999999" overflows and gives _most.
        Field.Changed.Add(text =>
            Value =
                int.TryParse(text, CultureInfo.InvariantCulture, out int typed) ? typed
                : text.Length > 0 ? _most
                : _least
        );
        Field.FocusChanged.Add(_ => Show());
    }

    protected override void OnStarted() => Show();

    protected override void OnFrame()
    {
        int way =
            IsHeld(More) ? 1
            : IsHeld(Less) ? -1
            : 0;
        if (way == 0)
        {
            // Rewound while nothing is held, so that each new press waits the full 0.4 seconds
            // before it repeats.
            _wait = HoldSeconds;
            return;
        }
        _wait -= Engine.Time.RealDelta;
        if (_wait > 0)
            return;
        _wait = RepeatSeconds;
        Value += way;
    }

    /// <summary>
    /// CanPress ends the repeat at the limit, because Show switches the button off there.
    /// </summary>
    private static bool IsHeld(Button? button) => button is { CanPress: true } && button.Node.Get<TouchArea>() is { IsPressed: true };

    /// <summary>
    /// Least wins over a lower most: 5 and 3 become 5 to 5. The limits are stored first since Value
    /// clamps against them.
    /// </summary>
    private void SetRange(int least, int most)
    {
        (_least, _most) = (least, Math.Max(least, most));
        Value = _value;
        if (IsStarted)
            Show();
    }

    private bool SetTo(int value)
    {
        value = Math.Clamp(value, _least, _most);
        if (_value == value)
            return false;
        _value = value;
        if (IsStarted)
            Show();
        return true;
    }

    /// <summary>What is being typed stays as it is until the player leaves the field.</summary>
    private void Show()
    {
        // Silent, or the field's Changed would lead back into Value.
        if (Field is { HasFocus: false })
            Field.SetSilently(_value.ToString(CultureInfo.InvariantCulture));
        if (Less is not null)
            Less.CanPress = _value > _least;
        if (More is not null)
            More.CanPress = _value < _most;
        // With Most 99 and Reach 30, this button goes off from 30 on, while More still works.
        if (All is not null)
            All.CanPress = _value < Math.Min(_most, Reach);
    }
}
