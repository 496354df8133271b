namespace Ostrel.Content.Tables.Ships;

/// <summary>
/// A robot stands in for every ship under the ship's own id, with the values of the ship as it is delivered.
/// robot_ships.tsv adds others that start from one of these and change some values.
/// </summary>
public sealed class RobotShips
{
    private readonly Table _robots;
    private readonly Table _components;
    private readonly Table _properties;

    public RobotShips(Dataset data)
    {
        _robots = data.Add(Table.Define("robot_ship", "id:id template_robot_ship_id:>robot_ship pi_ship_id:>ship ship_decoration_id:int"));
        _components = data.Add(
            Table.Define(
                "robot_ship_component",
                "robot_ship_id:>robot_ship pisf_component_id:>item_sub_family pi_component_id:>player_item level:int"
            )
        );
        _properties = data.Add(Table.Define("robot_ship_property", "robot_ship_id:>robot_ship ship_property_id:>ship_property value:real"));
    }

    public void Add(Ship ship, Values values, PropertyBook properties)
    {
        _robots.Add(ship.At, ("id", ship.Id), ("pi_ship_id", ship.Id));
        foreach (Component component in ship.Class.Components.Select(name => Component.All[name]).Where(c => c.FitsOn(ship)))
        {
            _components.Add(
                ship.At,
                ("robot_ship_id", ship.Id),
                ("pisf_component_id", component.Name),
                ("pi_component_id", component.IdOn(ship, 1)),
                ("level", 1)
            );
        }

        foreach ((string property, double value) in values)
        {
            _properties.Add(
                ship.At,
                ("robot_ship_id", ship.Id),
                ("ship_property_id", properties.IdOf(ship.At, property)),
                ("value", PropertyBook.Format(value))
            );
        }
    }

    /// <summary>Adds the robots of robot_ships.tsv; what they do not change comes from the ship they start from.</summary>
    public void AddVariants(Table source, Table ships, PropertyBook properties, Report report)
    {
        foreach (Fields robot in source.Rows.Select(r => new Fields(source, r, report)))
        {
            _robots.Add(
                robot.At,
                ("id", robot.Int("id")),
                ("template_robot_ship_id", ships.FindId(robot.Text("template")) ?? -1),
                ("pi_ship_id", robot.Text("template"))
            );
            foreach (string[] value in robot.Text("values").Split(' ').Select(v => v.Split('=')))
            {
                _properties.Add(
                    robot.At,
                    ("robot_ship_id", robot.Int("id")),
                    ("ship_property_id", properties.IdOf(robot.At, value[0])),
                    ("value", value[^1])
                );
            }
        }
    }
}
