namespace Ostrel.Client.Tests.Mishaps;

public sealed class CrewMishapTests
{
    private static readonly MishapTable s_table = new(
        new Trial(
            "Sailor.CallUp",
            static port =>
            {
                port.SetItem("gold", 1_000_000);
                port.Click("Crew");
                port.Click("Relieve");
                port.Game.AwaitServer();
                port.Click("Station0");
                port.Click("Vacancy/Hire");
                port.Click("Ways/One");
            },
            static port => port.Click("SailorRecruitPanel(Clone)/Confirm")
        ),
        new Trial(
            "Sailor.CallUpFull",
            static port =>
            {
                port.SetItem("gold", 1_000_000);
                port.Click("Crew");
                port.Click("Relieve");
                port.Game.AwaitServer();
                port.Click("Station0");
                port.Click("Vacancy/Hire");
                port.Click("Ways/All");
            },
            static port => port.Click("SailorRecruitPanel(Clone)/Confirm")
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases(("Sailor.CallUp", Mishap.AnswerLost));

    [Theory]
    [MemberData(nameof(Cases))]
    public void The_player_pays_once_sees_what_he_got_and_can_go_on(string command, Mishap mishap) => s_table.Play(command, mishap);
}
