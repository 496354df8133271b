/*
 * Writes one line of land into the map TwinIslands, runs the check of MapsStep on it and compares
 * the problems told: none at all for null, otherwise the expected one among them.
 */
using Ostrel.Client.Battle;
using Ostrel.Content.Maps;

namespace Ostrel.Content.Tests;

public class MapsStepTests
{
    [Theory]
    [InlineData("hills -200,0,40 twin", null)]
    [InlineData("hills 0,-400,30", "a start of side 1 at grade 10 is not in the open water")]
    [InlineData("quay 280,-30,8 480,-30,8 480,170,8 280,170,8 280,0,8", "circle 3 is not in the open water")]
    [InlineData("flat -600,600,40\nscripted -600,650", "scripted place 1 is not in the open water")]
    [InlineData("hill 0,0,40", "maps/TwinIslands.txt:2: unknown word hill")]
    [InlineData("hills 0;0", "maps/TwinIslands.txt:2: 0;0 is not x,z or x,z,radius")]
    public void Places_that_a_ship_cannot_reach_and_wrong_lines_are_reported(string land, string? problem)
    {
        Keel.ContentFiles content = MapsStep.Files(ContentBuild.FindRoot()).AddText("maps/TwinIslands.txt", $"climate temperate\n{land}");

        List<string> problems = MapsStep.Check(BattleField.Find(content, "TwinIslands")!, content, []);

        if (problem is null)
            Assert.Empty(problems);
        else
            Assert.Contains(problem, problems);
    }
}
