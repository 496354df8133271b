using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

public sealed partial class GameScene
{
    /// <summary>Limits a campaign battle: by the map's own boundary for that level if it has any, else by a row of the range table.</summary>
    public void LimitBattle(long level, long battleRangeId)
    {
        if (Engine.Scenes.Find("Boundary") is not { } boundary)
        {
            CreateBattleRange(battleRangeId);
            return;
        }
        foreach (Node limit in boundary.Children)
            if (limit.Name != "Boundary" && limit.Name != $"level_{level}")
                limit.Active = false;
    }

    private void CreateBattleRange(long battleRangeId)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectBattleRangeById"], battleRangeId);
        if (row is null || new Vector2(row.GetInt("range_x"), row.GetInt("range_z")) is not { X: > 0, Y: > 0 } size)
            return;
        Node block = Engine.Assets.Template("battle/SceneBlock")!.Spawn();
        block.Position = new Vector3(row.GetInt("center_x"), 0, row.GetInt("center_z"));
        block.Need<BattleRange>().Enclose(size);
    }
}
