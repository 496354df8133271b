/*
 * Labels a squadron on the battle screen with an icon, a plate and a durability bar. Show spawns
 * the label from its template, Init then sets sprites, colours and bar width, and SetTarget names
 * the node to follow. Afterwards UpdateBlood moves the bar and SetIconEmpty recolours the icon.
 */
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Floats over a squadron: its kind on a round plate for friends and a diamond for foes, and a bar with a cell a plane.</summary>
public sealed class PlaneHudTitle : Component
{
    private const float WidthPerPlane = 24.3f,
        DiamondSize = 1.25f;

    public HudFollower Follow = null!;
    public Sprite PlaneIcon = null!,
        PlaneIconBackground = null!;
    public ProgressBar Durability = null!;
    public Template Divider = null!;
    public Color AllianceColor,
        EnemyColor,
        EmptyColor;

    private Color _initColor;

    public bool Visible
    {
        get => Node.Active;
        set => Node.Active = value;
    }

    /// <summary>It starts hidden.</summary>
    public static PlaneHudTitle Show(Node parent) =>
        parent.Engine.Assets.Template("UIPrefabs/PlaneHudTitle")!.Spawn(parent).Need<PlaneHudTitle>();

    public void SetTarget(Node plane) => Follow.Target = plane;

    /// <summary>
    /// Call it once for each label: the plate's size is multiplied and dividers are added to those
    /// already there, so a second call would enlarge a foe's plate again.
    /// </summary>
    public void Init(PlaneType type, int planeCounts, bool isAlliance)
    {
        PlaneIcon.Name = PlaneDistanceTimeWidget.IconOf(type);
        PlaneIconBackground.Name = isAlliance ? PlaneIcon.Name + "BG" : "airplaneEnemyBG";
        PlaneIconBackground.Size *= isAlliance ? 1 : DiamondSize;
        PlaneIcon.Color = PlaneIconBackground.Color = Durability.Front!.Color = _initColor = isAlliance ? AllianceColor : EnemyColor;
        float width = Durability.Node.Need<Widget>().Width = (int)(planeCounts * WidthPerPlane);
        // Four planes give a width of 97 (97.2 cut to a whole number) and three dividers at
        // -24.25, 0 and 24.25; a single plane gets none.
        for (int i = 1; i < planeCounts; i++)
            Divider.Spawn(Durability.Node).LocalPosition = new(width * i / planeCounts - width / 2, 0, 0);
        UpdateBlood(1);
    }

    public void UpdateBlood(float blood) => Durability.Value = blood;

    public void SetIconEmpty(bool flag) => PlaneIcon.Color = flag ? EmptyColor : _initColor;
}
