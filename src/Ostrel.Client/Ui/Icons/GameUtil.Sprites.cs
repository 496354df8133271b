using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client;

/// <remarks>Shows pictures on sprites. A picture is found by its name, whatever atlas it is in.</remarks>
public static partial class GameUtil
{
    private static readonly Color s_vipGold = new(1, 212 / 255f, 0);

    public static void SetNationIconTexture(Sprite sprite, string texture, bool makePixelPerfect) =>
        SetItemIconSprite(sprite, texture, makePixelPerfect);

    /// <summary>Shows a ship. Those of seasons have an @ before their name.</summary>
    public static void SetShipIcon(Sprite shipSprite, string spriteName) => Show(shipSprite, Util.GetSeasonShipKeyname(spriteName)!);

    /// <summary>Looks for the sprite's picture in all atlases.</summary>
    public static void MakeSureItemSpriteIsValid(Sprite item) => item.Atlas = "";

    public static void SetItemIconSprite(Sprite IconSprite, string spriteName, bool makePixelPerfect)
    {
        Show(IconSprite, spriteName);
        if (makePixelPerfect)
            IconSprite.UseNaturalSize();
    }

    /// <summary>Shows an item, its longer side as long as told.</summary>
    public static void SetItemIconSprite(Sprite IconSprite, Item itemProto, float targetSize)
    {
        Show(IconSprite, itemProto.Icon);
        SetUISpriteSize(targetSize, IconSprite);
    }

    /// <summary>Gives the sprite the first of some atlases that has its picture.</summary>
    public static void FindSpriteAtlas(IEnumerable<string> atlasList, Sprite sprite)
    {
        foreach (string atlas in atlasList)
        {
            if (sprite.Picture is not null)
                return;
            sprite.Atlas = atlas;
        }
        if (sprite.Picture is null)
            Log.Default.ErrorFormat("Can't Find Correct Atlas, '{0}'", sprite.Name);
    }

    public static void SetPlayerRankSprite(Sprite sprite, long meritLevel) => Show(sprite, $"RankIcon{meritLevel}");

    /// <summary>Shows a ship's class. The name of a premium ship takes a colour of its own.</summary>
    /// <param name="parameter">Gives the sprite the size that lists use.</param>
    public static void SetShipTypeSprite(
        Sprite sprite,
        Color color,
        bool isElite,
        ShipProto shipProto,
        bool parameter,
        Label? labName = null
    )
    {
        Show(sprite, ClassIcon(shipProto, isElite));
        if (labName.Exists())
            labName.Color = shipProto.CanBuyByDiamond ? color : Color.White;
        if (parameter)
            Scale(sprite, 0.72f);
    }

    /// <inheritdoc cref="SetShipTypeSprite(Sprite, Color, bool, ShipProto, bool, Label?)"/>
    /// <param name="playerShip">The player's own, which may be elite.</param>
    public static void SetShipTypeSprite(Sprite sprite, ShipProto shipProto, PlayerShip? playerShip, bool parameter)
    {
        Show(sprite, ClassIcon(shipProto, IsEliteShip(playerShip)));
        if (parameter)
            Scale(sprite, 0.64f);
    }

    /// <summary>Marks a premium ship as elite; all others keep the picture that is there.</summary>
    public static void SetShipTypeIcon(Sprite type, ShipProto ship, int size)
    {
        if (ship.CanBuyByDiamond)
            Show(type, ship.ShipType + "_g_e");
        SetHeight(type, size);
    }

    public static void SetShipGradeIcon(Sprite gradeSprite, ShipProto ship, int size)
    {
        Show(gradeSprite, ship.GradeSpriteName);
        SetHeight(gradeSprite, size);
    }

    /// <param name="restrict">Gives the sprite the size that lists use.</param>
    public static void SetShipGrageSprite(Sprite sprite, ShipProto shipProto, bool restrict)
    {
        Show(sprite, (shipProto.CanBuyByDiamond ? "GradeGold_" : "Grade_") + shipProto.Stars);
        if (restrict)
            Scale(sprite, 0.612f);
    }

    /// <summary>Gives the picture its own shape, with one of its sides as long as told.</summary>
    /// <param name="UseLongEdge">The longer side is meant, else the shorter.</param>
    public static void SetUISpriteSize(float targetSize, Sprite sprite, bool UseLongEdge = true)
    {
        sprite.UseNaturalSize();
        float side = UseLongEdge ? Math.Max(sprite.Width, sprite.Height) : Math.Min(sprite.Width, sprite.Height);
        if (side > 0)
            sprite.Size *= targetSize / side;
    }

    /// <summary>Scales an icon to a widget, by the mean of both sides.</summary>
    public static void SetItemScale(Sprite icon, Widget widget)
    {
        icon.UseNaturalSize();
        Vector2 parts = widget.Size / icon.Size;
        icon.Node.LocalScale = new Vector3((parts.X + parts.Y) * 0.5f);
    }

    /// <summary>Greys a picture and puts a badge of quality over its upper left corner.</summary>
    /// <returns>The badge, or the sprite itself when it shows nothing or is a badge.</returns>
    public static Sprite SetQualitySprite(Sprite sprite)
    {
        if (sprite is not { Name: not "icon_tag_c", Picture: not null })
            return sprite;
        Sprite badge = sprite.Engine.Assets.Template("QualityIcon")!.Spawn(sprite.Node).Need<Sprite>();
        badge.Color = sprite.Color;
        sprite.Color = new Color(0.45f, 0.45f, 0.45f);
        return badge;
    }

    /// <summary>Lays out a line about a player: merit while ranks are open, VIP level and name.</summary>
    public static void SetPlayerInfoByRankingStatus(Sprite meritIcon, Label meritLab, long vipLv, Label playerNameLab, Sprite vipIcon)
    {
        bool isRanked = SwitchManager.Instance.IsSwitchOpen(SystemSwitchKey.Rangking),
            isVip = vipLv > 0;
        meritIcon.Node.Active = meritLab.Node.Active = isRanked;
        vipIcon.Node.Active = isVip;
        if (isVip)
            Show(vipIcon, $"V{vipLv}");
        playerNameLab.Color = isVip ? s_vipGold : Color.White;

        Node line = playerNameLab.Node.Parent!;
        line.LocalPosition = new Vector3(line.LocalPosition.X, isRanked ? 43 : 0, 0);
        playerNameLab.Node.LocalPosition = new Vector3(isRanked && isVip ? 84 : 0, 0, 0);
        if (!isRanked)
            vipIcon.Node.LocalPosition = new Vector3(-84, 0, 0);
    }

    private static string ClassIcon(ShipProto ship, bool isElite) =>
        ship.ShipType + (ship.CanBuyByDiamond ? "_g" : "") + (isElite ? "_e" : "");

    private static void Show(Sprite sprite, string name)
    {
        sprite.Name = name;
        sprite.Atlas = "";
    }

    private static void Scale(Sprite sprite, float scale)
    {
        sprite.UseNaturalSize();
        sprite.Node.LocalScale = new Vector3(scale, scale, 1);
    }

    private static void SetHeight(Sprite sprite, float height)
    {
        sprite.UseNaturalSize();
        if (sprite.Height > 0)
            sprite.Size *= height / sprite.Height;
    }
}
