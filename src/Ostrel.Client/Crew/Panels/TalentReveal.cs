/*
 * Plays a draw whose result is fixed beforehand. Begin deals the possible talents onto a ring,
 * picks a stop among the places that hold the sailor's talent, and starts Steps, which moves the
 * light there and turns the card. Steps and Skip both end in Reveal, which shows the talent and
 * tells the rest of the client. The _show field marks the run: it is set while the light moves and
 * cleared first thing in Reveal.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>
/// Shows which talent a sailor has got: a light runs round those that were possible, and his card turns over. This is only a show,
/// for the talent is his already; a click or Escape skips it.
/// </summary>
[Single]
public sealed class TalentReveal : Component
{
    /// <summary>
    /// The ring closes only if this fits the rectangle: 2 * 1035 / 230 makes 9 steps across and 2 *
    /// 575 / 230 makes 5 down, so 2 * (9 + 5) = 28. PositionOf has its corners at 0, 9, 14 and 23.
    /// </summary>
    private const int Places = 28,
        TailLength = 4;
    private const float Width = 1035,
        Height = 575,
        Cell = 230,
        RunSeconds = 2.8f,
        TurnSeconds = 0.14f,
        TickSeconds = 0.06f;

    /// <summary>
    /// The index is the place on the ring, so places must be added in order.
    /// </summary>
    private readonly List<(Widget Icon, Widget Light, SailorTalentTemplate Talent)> _ring = [];
    private readonly Dictionary<int, Widget> _lamps = [];
    private PlayerSailor _sailor = null!;
    private SailorTalentTemplate _talent = null!;
    /// <summary>
    /// Null before the start and after the reveal; IsRunning and Skip go by it.
    /// </summary>
    private Routine? _show;
    private int _stop;

    public Label Title = null!;
    public SailorItem Face = null!;
    public SailorSkillItem Talent = null!;
    public Node Card = null!,
        Ring = null!,
        Qualities = null!,
        Buttons = null!,
        Another = null!;
    public Template Place = null!,
        Quality = null!;
    public SparkBurst Burst = null!;

    /// <summary>What takes on the colour of the talent.</summary>
    public List<Widget> Lights = [];

    /// <summary>What he got must not be seen anywhere yet.</summary>
    public static bool IsRunning => Engine.Current.Singles.Get<TalentReveal>() is { _show: not null };

    /// <param name="odds">What he could have got.</param>
    public static void Show(PlayerSailor sailor, IReadOnlyList<(SailorTalentTemplate Talent, double Chance)> odds) =>
        UiRoot.Open<TalentReveal>("TalentReveal")?.Begin(sailor, odds);

    /// <summary>Each talent has as many places as its chance is worth, and at least one. They lie apart.</summary>
    private static IEnumerable<SailorTalentTemplate> Deal(IReadOnlyList<(SailorTalentTemplate Talent, double Chance)> odds)
    {
        // A chance of 0.5 gets 14 places. One of 0.01 comes to 0 and is raised to 1, so that its
        // talent can still be stopped at.
        int[] counts = [.. odds.Select(entry => Math.Max(1, (int)(entry.Chance * Places)))];
        // Rounding rarely gives exactly 28, so the largest count takes the difference. Chances of
        // 0.5, 0.3 and 0.2 give 14, 8 and 5, and the first becomes 15.
        counts[Array.IndexOf(counts, counts.Max())] += Places - counts.Sum();
        // Copies are spread evenly over 0 to 1 with an offset for each talent, then sorted. With
        // 21 and 7 places, the second talent has three of the first between its own.
        return odds.SelectMany(
                (entry, index) =>
                    Enumerable
                        .Range(0, counts[index])
                        .Select(copy => (entry.Talent, At: (copy + ((index + 1.0) / (odds.Count + 1))) / counts[index]))
            )
            .OrderBy(place => place.At)
            .Select(place => place.Talent);
    }

    /// <summary>
    /// How far to go forward from one place to another, from 0 up to 28. The second addition is for
    /// negative remainders: from 27 to 1 gives -26, and then 2.
    /// </summary>
    private static float Ahead(float from, float to) => (((to - from) % Places) + Places) % Places;

    /// <summary>Clockwise round a rectangle, from its upper left corner.</summary>
    private static Vector2 PositionOf(int place) =>
        place switch
        {
            < 10 => new Vector2(-Width + (place * Cell), Height),
            < 15 => new Vector2(Width, Height - ((place - 9) * Cell)),
            < 24 => new Vector2(Width - ((place - 14) * Cell), -Height),
            _ => new Vector2(-Width, -Height + ((place - 23) * Cell)),
        };

    private void Begin(PlayerSailor sailor, IReadOnlyList<(SailorTalentTemplate Talent, double Chance)> odds)
    {
        (_sailor, _talent) = (sailor, sailor.TalentKind()!);
        Title.Text = sailor.Name();
        Face.SetData(sailor);
        // The face would otherwise give away the new talent before the light stops.
        Face.Talent.Name = "";
        Talent.SetData(sailor.TalentLevel()!);
        Talent.Node.Need<Sprite>().Name = $"Grade{_talent.Quality + 1}Frame";
        foreach ((int place, SailorTalentTemplate talent) in Deal(odds).Index())
            AddPlace(place, talent);
        Qualities.FillRows(
            Quality,
            odds.Select(entry => entry.Talent.Quality).Distinct().Order(),
            (lamp, quality) =>
            {
                lamp.Need<Sprite>().Name = GameUtil.GetSailorTalentQuality(quality);
                _lamps[quality] = lamp.Need<Widget>();
            }
        );
        // The talent must be among the odds, or there is no place to pick from. Choosing at random
        // among its places varies where the light stops.
        int[] fitting = [.. Enumerable.Range(0, Places).Where(place => _ring[place].Talent == _talent)];
        _stop = fitting[Random.Shared.Next(fitting.Length)];
        _show = Run(Steps());
    }

    private void AddPlace(int place, SailorTalentTemplate talent)
    {
        Node node = Place.Spawn(Ring);
        node.LocalPosition = new Vector3(PositionOf(place), 0);
        Sprite icon = node.Part<Sprite>("Icon");
        icon.Name = talent.Icon;
        Widget light = node.Part<Widget>("Light");
        light.Color = CrewTexts.ColorOf(talent.Quality);
        _ring.Add((icon, light, talent));
    }

    private IEnumerable<Wait> Steps()
    {
        (int passed, float ticked) = (0, 0);
        for (float time = 0; time < RunSeconds; time += Engine.Time.Delta)
        {
            // One full round and then on to the stop, slowing down. With _stop at 5 the head runs
            // towards 33, which Ahead wraps to place 5.
            float head = (Places + _stop) * Ease.Out.At(time / RunSeconds);
            Light(head, TailLength);
            // Ticks when the head enters a new place, but not sooner than TickSeconds after the
            // last tick, so the fast start does not pile up sounds.
            if ((int)head != passed && time - ticked >= TickSeconds)
            {
                (passed, ticked) = ((int)head, time);
                Engine.Sound.Play("TalentTick");
            }
            yield return Wait.Frame;
        }
        // The loop ends without drawing the last moment, so the light is put exactly on the stop,
        // without a tail.
        Light(_stop, 1);
        yield return Wait.Seconds(0.3f);
        // The card is narrowed to nothing first, so that Reveal can swap its contents unseen and
        // open it again.
        Card.Need<TweenScale>().Go(new Vector3(0, 1, 1), TurnSeconds);
        yield return Wait.Seconds(TurnSeconds);
        Reveal();
    }

    /// <summary>The light stands at one place and has a tail; below it shines the quality of that place's talent.</summary>
    private void Light(float head, float tail)
    {
        for (int place = 0; place < Places; place++)
        {
            // With the head at 10.5 and a tail of 4, place 10 gets 0.875 and place 8 gets 0.375.
            // Place 11 is 27.5 behind and stays dark.
            float share = Math.Max(0, 1 - (Ahead(place, head) / tail));
            _ring[place].Light.Alpha = share;
            _ring[place].Icon.Alpha = 0.35f + (0.65f * share);
        }
        // Wraps the head to an index of the ring: 33.4 gives place 5.
        int lit = _ring[(int)Ahead(0, head)].Talent.Quality;
        foreach ((int quality, Widget lamp) in _lamps)
            lamp.Alpha = quality == lit ? 1 : 0.2f;
    }

    private void Reveal()
    {
        // Cleared before the notification, so that observers who ask IsRunning may already show
        // the talent.
        _show = null;
        SailorManager.Instance.PostNotification(_sailor);
        // After a skip the light may be anywhere, so it is set on the stop here too.
        Light(_stop, 1);
        Color color = CrewTexts.ColorOf(_talent.Quality);
        Title.Key = "crew_new_talent";
        Face.Node.Active = false;
        Talent.Node.Active = Buttons.Active = true;
        Another.Active = _sailor.TalentResetCount > 0;
        Card.Need<TweenScale>().Go(new Vector3(0, 1, 1), Vector3.One, 0.35f);
        Engine.Sound.Play("TalentRevealed", new SoundOptions { Pitch = 0.9f + (0.05f * _talent.Quality) });
        foreach (Widget light in Lights)
            light.Color = color;
        if (Engine.Graphics.Quality != QualityLevel.Low)
            Burst.Play(color);
    }

    private void Skip()
    {
        // Once the talent is revealed a further skip does nothing, so the reveal cannot run twice.
        if (_show is null)
            return;
        _show.Stop();
        Reveal();
    }

    private void OnAnother()
    {
        Node.Destroy();
        SailorTalentResetPanel.Show(_sailor);
    }

    private void OnConfirm() => Node.Destroy();
}
