/*
 * Lets the player choose books or spare sailors whose experience goes to one sailor. Fill starts a
 * new Lesson and builds both lists around it; a book's chooser or a click on a spare then changes
 * that lesson and calls Preview. Preview reads everything it shows from the lesson: the level, the
 * skills, the limits of the books, the outcome and the gold. Buy sends the lesson's sources.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>Raises a sailor's level with books or with spare sailors, and shows beforehand how far.</summary>
public sealed class SailorManoeuvre : SailorPrompt
{
    private const int Precious = 4;

    private Lesson _lesson = null!;
    private List<SailorExpBookItem> expBookItems = [];

    public SailorProperty Level = null!;
    public TabRow Tabs = null!;
    public Node Books = null!,
        Skills = null!,
        NoSkills = null!,
        NoBooks = null!,
        Hire = null!;
    public Template Book = null!,
        Property = null!;
    public SailorGrid Spares = null!;
    public Label Outcome = null!;
    public Button Confirm = null!;

    public static void Show(PlayerSailor sailor) => UiRoot.Open<SailorManoeuvre>("SailorManoeuvre")?.SetData(sailor);

    protected override void Fill()
    {
        // A new lesson drops all earlier choices, and it has to exist before the rows that hold on
        // to it are filled.
        _lesson = new Lesson(Sailor);
        IEnumerable<Orvanta.Common.Battle.SailorInfoPrototype> kinds = SailorManager.Careers.Records.Values.Where(record =>
            record.Type == NewbieSailorType.ExperienceSailor
        );
        expBookItems = Books
            .FillRows(Book, kinds, (row, kind) => row.Need<SailorExpBookItem>().SetData(kind, _lesson, Preview))
            .ConvertAll(row => row.Need<SailorExpBookItem>());
        // The rows list the kinds of book that exist, owned or not, so this looks at what the
        // player has.
        NoBooks.Active = !Crew.playerSailors.Values.Any(sailor => sailor.IsBook);
        // The sailor himself and rented sailors are left out, and those worth the least experience
        // come first.
        List<PlayerSailor> spares =
        [
            .. Crew.Ashore.Where(spare => spare != Sailor && !spare.SeasonPassExclusive).OrderBy(SailorManager.Careers.ExperienceOf),
        ];
        Spares.Show(spares, ShowSpare, "crew_no_spares");
        Hire.Active = spares.Count == 0;
        // Comes last, because it reads the lesson and the book items that were set above.
        Preview();
    }

    protected override void Buy() => Crew.ExperienceAbsorb(_lesson.Sources, Sailor, Close);

    /// <summary>Whoever fetches the gold finds his choice as he left it.</summary>
    protected override void GiveUp() { }

    /// <summary>Nothing that is out of sight stays chosen.</summary>
    private void OnTab(int tab) => Fill();

    private void OnBtnMercenary()
    {
        Close();
        ShopGoodManager.SwitchToShopPrefab("buy_sailor");
    }

    private void ShowSpare(SailorTile tile, PlayerSailor spare)
    {
        tile.Show(spare, CrewTexts.Good($"+{CrewTexts.Number(SailorManager.Careers.ExperienceOf(spare))}"));
        tile.SetTicked(_lesson[spare] > 0);
        tile.Clicked = () => Toggle(spare);
    }

    private void Toggle(PlayerSailor spare)
    {
        bool isAdded = _lesson[spare] == 0;
        // A full lesson refuses only additions, so a chosen spare can still be taken out.
        if (isAdded && _lesson.IsFull)
        {
            GameUtil.Infor("SailorCurrentMaxExpTips");
            return;
        }
        // This only warns; the sailor is chosen all the same.
        if (isAdded && spare.Quality() == Precious)
            GameUtil.Alarm("LocalizeString320");
        // A spare counts once, and zero removes him from the lesson.
        _lesson[spare] = isAdded ? 1 : 0;
        // The tiles take their ticks from the lesson, so it has to change before the list is
        // refreshed.
        Spares.List.Refresh();
        Preview();
    }

    private void Preview()
    {
        Level.ShowLevel(Sailor, _lesson.Gain);
        // The skills at the level to be reached are paired by position with the present ones, so
        // both lists must keep the same order. A share of 0.12 then and 0.10 now is a gain of
        // 0.02.
        Skills.FillRows(
            Property,
            Sailor
                .Skills(SailorManager.Rules.GetSailorLevel(Sailor.Experience + _lesson.Gain))
                .Zip(Sailor.Skills(), (then, now) => (Then: then, Gain: then.Share - now.Share)),
            static (row, skill) => row.Need<PropertyItem>().SetData(skill.Then, skill.Gain != 0 ? CrewTexts.Percent(skill.Gain) : ""),
            NoSkills
        );
        expBookItems.ForEach(book => book.RefreshUI());
        Outcome.Text =
            _lesson.Pieces == 0
                ? Localized.Text("crew_lesson_choose")
                : Localized.Text(
                    Tabs.Current == 0 ? "crew_lesson_books" : "crew_lesson_sailors",
                    CrewTexts.Number(_lesson.Gain),
                    _lesson.Pieces
                );
        // With 1,200 offered and room for 1,000, the gain is 1,000 and the waste 200.
        if (_lesson.Waste > 0)
            Outcome.Text +=
                "\n" + Localized.Text("crew_lesson_waste", CrewTexts.Number(_lesson.Waste), SailorManager.Careers.LevelCap(Sailor));
        // Gold is counted for each piece, so wasted experience is paid for as well.
        Price.SetPrice("gold", _lesson.Gold);
        Confirm.CanPress = _lesson.Pieces > 0;
    }
}
