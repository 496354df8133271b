using Keel;
using Ostrel.Client.Data;
using Ostrel.Client.Ui;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>A skin in a frame of its quality's colour. Held down, it tells about the skin.</summary>
public sealed class PatternIcon : Component
{
    private static readonly Color s_plain = new(191 / 255f, 191 / 255f, 191 / 255f);

    private Item? _item;

    public Sprite DecorationIcon = null!, sprQuality = null!;

    /// <param name="pattern">None is the ship's plain paint.</param>
    public void Show(Pattern? pattern)
    {
        _item = pattern is null ? null : ItemManager.GetItemProto(pattern.Id);
        DecorationIcon.Name = pattern?.KeyName ?? "Pattern_0";
        if (DecorationIcon.Picture is null && _item is not null) DecorationIcon.Name = _item.Icon;
        sprQuality.Color = _item is null ? s_plain : GameUtil.ColorOf(_item.Qualitie);
    }

    protected override void OnCreated()
    {
        TouchArea touch = Node.GetOrAdd<TouchArea>();
        touch.Pressed.Add(Explain);
        touch.Released.Add(TipsManmager.HideTips);
        touch.DraggedOut.Add(TipsManmager.HideTips);
    }

    private void Explain()
    {
        if (_item is not null) TipsManmager.ShowItemTips(_item);
    }
}
