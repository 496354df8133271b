/*
 * Tries the commands about sailors, from hiring and stationing to training, jobs, talents and
 * dismissal, with a mishap around each. Open fills the purse, goes to the crew page and follows a
 * list of clicks from there; Click does the walking and also sends the commands that take several
 * clicks. Where a trial needs a captain who is further on, ChangeCaptain alters him on the server
 * and has the client catch up before the page is opened. The table plays the pairs that Cases
 * lists.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Crew;
using Ostrel.Server.Crew;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class CrewMishapTests
{
    /// <summary>
    /// The title that the captain gets where a trial needs him to have a job already.
    /// </summary>
    private const int Navigator = 22;

    /// <summary>
    /// The trials that hire or appoint start with Relieve, because Station0 has to be empty before
    /// it can take a sailor.
    /// </summary>
    private static readonly MishapTable s_table = new(
        new Trial(
            "Sailor.CallUp",
            static port => Open(port, "Relieve", "Station0", "Vacancy/Hire", "Ways/One"),
            static port => port.Click("SailorRecruitPanel(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.CallUpFull",
            static port => Open(port, "Relieve", "Station0", "Vacancy/Hire", "Ways/All"),
            static port => port.Click("SailorRecruitPanel(Clone)/Confirm")
        ),
        new Trial("Sailor.LoadSailor", static port => Open(port, "Relieve", "InfoPage/Appoint"), static port => port.Click("Station0")),
        new Trial("Sailor.UnloadSailor", static port => Open(port), static port => port.Click("Relieve")),
        new Trial(
            "Sailor.Inherit",
            static port =>
            {
                // Looks for a type whose first predecessor is the Erie and which the player does
                // not own yet. A type without predecessors gives null here and is passed over; if
                // none fits, First throws.
                string next = GameTables
                    .Catalogue.Ships.First(type =>
                        type.PreShipProtos.FirstOrDefault()?.ShipProtoId == PlayedPort.TypeOf("Erie").ShipProtoId
                        && PlayedPort.Own(type.KeyName) is null
                    )
                    .KeyName;
                port.Give(next);
                // The ship has to be looked up again after Give, as the search above made sure
                // that he had none of this type.
                SailorInheritancePanel.Show(PlayedPort.Own(next)!);
            },
            static port => port.Click("SailorInheritancePanel(Clone)/Inherit")
        )
        {
            // The ship is equipped once the answer is there.
            Except = [Mishap.BackTooLate, Mishap.Closed, Mishap.Restarted],
        },
        new Trial(
            "Sailor.SailorRecover",
            static port =>
            {
                // Given before the page opens, so that there are sailors whom he can spare.
                port.Game.Give("sailor_gunner_1", 3);
                Open(port, "Retire");
                // Picks the sailors to dismiss by their quality; the short play after it lets the
                // choice take effect before Confirm.
                port.Find("Qualities/Plain").Need<Toggle>().IsOn = true;
                port.Game.Play(seconds: 0.1);
            },
            static port => Click(port, "Dismissal/Confirm", "Yes")
        ),
        new Trial(
            "Sailor.ExperienceAbsorb",
            static port =>
            {
                // The rows count from zero, so sailor_book_5 is the one in Book4.
                port.Game.Give("sailor_book_5", 7);
                Open(port, "InfoPage/Train", "Book4/More");
            },
            static port => port.Click("SailorManoeuvre(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.ExchangeProficiency",
            static port => Open(port, "InfoPage/Practise"),
            static port => port.Click("SailorPractice(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.Transfer",
            static port =>
            {
                // Enough experience for a change of job, given before the page is opened so that
                // the button is there.
                ChangeCaptain(port, static sailor => sailor.Experience = 10_000_000);
                Open(port, "JobTab");
            },
            static port => Click(port, "JobPage/Change", "Yes")
        ),
        new Trial(
            "Sailor.ResetTitle",
            static port =>
            {
                // He needs a job before he can start over.
                ChangeCaptain(port, static sailor => sailor.SailorTitleId = Navigator);
                Open(port, "JobTab");
            },
            static port => Click(port, "StartOver", "SailorTitleChangePanel(Clone)/Confirm")
        )
        {
            // Then he has his station back, which the first job suits too.
            Except = [Mishap.Restarted],
        },
        new Trial(
            "Sailor.TransferNation",
            static port => Open(port),
            static port => Click(port, "InfoPage/Nation", "SailorNationPanel(Clone)/FR", "SailorNationPanel(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.TalentWake",
            static port =>
            {
                ChangeCaptain(port, Prepare);
                Open(port, "TalentTab");
            },
            static port => Click(port, "TalentPage/Wake", "Yes")
        ),
        new Trial(
            "Sailor.TalentUpgrade",
            static port =>
            {
                ChangeCaptain(port, GiveTalent);
                Open(port, "TalentTab");
            },
            static port => port.Click("TalentPage/Raise")
        ),
        new Trial(
            "Sailor.ResetTalent",
            static port =>
            {
                ChangeCaptain(port, GiveTalent);
                // "Another" opens the panel whose Confirm sends the command, so the preparation
                // stops just short of it.
                Open(port, "TalentTab", "Another");
            },
            static port => port.Click("SailorTalentResetPanel(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.CleanTalentResetCount",
            static port =>
            {
                ChangeCaptain(
                    port,
                    static sailor =>
                    {
                        GiveTalent(sailor);
                        // Nine resets already made give the restore panel a count to clear.
                        sailor.TalentResetCount = 9;
                    }
                );
                Open(port, "TalentTab", "Another", "SailorTalentResetPanel(Clone)/Restore");
            },
            static port => port.Click("SailorTalentRestorePanel(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.SetAutoSupply",
            static port => Open(port),
            static port =>
            {
                port.Game.Play(seconds: 3);
                // Only a change of the switch counts, so it has to be on up to here.
                port.Find("Stations/Supply").Need<Toggle>().IsOn = false;
            }
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases();

    /// <summary>
    /// The name of the trial and the mishap are all that is passed, so a failed case can be run
    /// again by itself.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);

    /// <summary>
    /// With no clicks given it stops at the crew page. The purse is filled first, so the pages open
    /// with prices that he can pay.
    /// </summary>
    private static void Open(PlayedPort port, params string[] clicks)
    {
        port.SetItem("gold", 1_000_000);
        port.SetItem("diamond", 10_000);
        port.SetItem("battle_experience", 1000);
        // "JobTab" becomes the walk Crew, JobTab.
        Click(port, ["Crew", .. clicks]);
        // Until the notices of the way here are gone.
        port.Game.Play(seconds: 3);
    }

    /// <summary>
    /// Waits before a step and not after it. The last click therefore returns with its command
    /// still on the way, which lets a trial use this to send the command that the mishap is to hit.
    /// </summary>
    private static void Click(PlayedPort port, params string[] paths)
    {
        foreach (string path in paths)
        {
            // A step may need what the answer to the one before it brings up.
            port.Game.AwaitServer();
            port.Game.Play(seconds: 0.1);
            // Tabs are switches, told by the end of the path: "TalentTab" is turned on,
            // "TalentPage/Wake" is clicked.
            if (path.EndsWith("Tab", StringComparison.Ordinal))
                port.Find(path).Need<Toggle>().IsOn = true;
            else
                port.Click(path);
        }
    }

    /// <summary>
    /// The id comes from the client, the change is made to the server's sailor, and CatchUp fetches
    /// it. Without the last two lines the page would open with the old captain.
    /// </summary>
    private static void ChangeCaptain(PlayedPort port, Action<PlayerSailor> change)
    {
        long id = SailorManager.Instance.GetPlayerShipFirstSailor()!.PlayerSailorId;
        port.Game.OnServer(player => change(Academy.Find(player, id)));
        OnlineManager.ShareManager().CatchUp();
        port.Game.AwaitServer();
    }

    /// <summary>
    /// Meets what a talent asks for in experience, job and proficiency, without giving him one.
    /// </summary>
    private static void Prepare(PlayerSailor sailor) =>
        (sailor.Experience, sailor.SailorTitleId, sailor.Proficiency) = (10_000_000, Navigator, 100_000);

    private static void GiveTalent(PlayerSailor sailor)
    {
        Prepare(sailor);
        // Which talent it is does not matter, so the first in the rules will do; level 1 is where
        // Raise starts from.
        sailor.Talent = new SailorTalent { Id = SailorManager.Rules.Talents.Keys.First(), Level = 1 };
    }
}
