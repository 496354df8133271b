/*
 * Checks that a campaign map entry changed in memory can be written into its JSON document and
 * loaded again with its defaults, its action and the edited ship type.
 */
using System.Text.Json.Nodes;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Tests.Data;

namespace Ostrel.Client.Tests.Campaigns;

public class PveMapConfigTests
{
    [Fact]
    public void An_edited_entry_is_read_back_with_its_defaults_and_actions()
    {
        using var game = new TestGame();
        JsonObject document = JsonNode.Parse("""{ "1": { "actions": [{ "Type": "Task" }] } }""")!.AsObject();
        PveMapConfig edited = PveMapConfig.LoadPveMapConfig(document)["1"];

        edited.ShipTypes[0] = "cruiser";
        // Writes the edit into the document that the entry was loaded from; without this call the
        // text parsed next would still lack the cruiser.
        edited.UpdateToJson();
        PveMapConfig read = PveMapConfig.LoadPveMapConfig(JsonNode.Parse(document.ToJsonString())!.AsObject())["1"];

        Assert.Equal(PVEActionData.ActionType.Task, Assert.Single(read.PVEActionConfigs).Type);
        Assert.Equal("0.5", read.ConditionDatas[1].arg0);
        Assert.True(read.ContainsShip(TestGame.TypeOf("Albany").ShipProtoId));
        Assert.False(read.ContainsShip(TestGame.TypeOf("Erie").ShipProtoId));
    }
}
