/*
 * Shows one kind of book and passes the chosen number on to the shared lesson. SetData binds the
 * row, OnChangeValue writes the count and reports back, and RefreshUI then adjusts the limit.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Crew;

/// <summary>One kind of experience book, and how many of them go into a lesson.</summary>
public sealed class SailorExpBookItem : Component
{
    private PlayerSailor _pile = null!;
    private Lesson _lesson = null!;
    private Action? _changed;

    public Sprite Icon = null!;
    public Label Name = null!,
        Detail = null!;
    public CountChooser Chooser = null!;

    public void SetData(SailorInfoPrototype kind, Lesson lesson, Action changed)
    {
        // A kind that the player lacks still gets a sailor made from its record, so the row can be
        // filled. Lesson tells its sources apart by reference, so this one object has to serve for
        // both reading and writing.
        _pile = SailorManager.Instance.GetBooks(kind.SailorTemplateId) ?? kind.ToSailor();
        (_lesson, _changed) = (lesson, changed);
        Node.Name = $"Book{kind.Quality}";
        Icon.Name = kind.SailorIcon;
        Name.Text = _pile.Name();
        Name.Color = CrewTexts.ColorOf(kind.Quality);
        Detail.Text = Localized.Text("crew_book", CrewTexts.Number(SailorManager.Careers.ExperienceOf(_pile)), _pile.Count);
        Node.Need<Widget>().Alpha = _pile.Count > 0 ? 1 : 0.45f;
        Chooser.Least = 0;
        // Set silently, so that no preview starts while the rows are still being filled.
        Chooser.SetSilently(0);
    }

    /// <summary>
    /// The limit depends on what else is chosen. With room for 250, nothing chosen and 100 a book,
    /// it is 3, or the pile's size if that is smaller.
    /// </summary>
    public void RefreshUI() => Chooser.Most = _lesson.MostOf(_pile);

    private void OnChangeValue(int count)
    {
        _lesson[_pile] = count;
        _changed?.Invoke();
    }
}
