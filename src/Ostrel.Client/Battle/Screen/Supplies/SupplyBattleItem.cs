using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Battle;

/// <summary>The button of one consumable. It asks for the use; whoever judges the battle counts it.</summary>
public sealed class SupplyBattleItem : Component
{
    private const int Keys = 4;

    public Sprite Icon = null!;
    public Hotkey Key = null!;

    private PlayerBattleData _player = null!;
    private Action? _pressed;

    public Item itemProto { get; private set; } = null!;

    /// <param name="place">Among the buttons, from 0; it decides the key.</param>
    /// <param name="callback">Runs after every press.</param>
    public void SetData(Item item, PlayerBattleData player, int place, Action callback)
    {
        (itemProto, _player, _pressed) = (item, player, callback);
        Icon.Name = item.Icon;
        Key.Action = place < Keys ? KeyAction.Supply1 + place : KeyAction.None;
        Node.Need<ItemCooldown>().Item = player.ItemData.GetPlayerItem(item.Id);
    }

    /// <summary>The button can be pressed while the item is not ready, and then shows why.</summary>
    public void OnBtnBattleItem()
    {
        BattleFeedbackMgr.Instance.Feedback(BattleFeedbackMgr.Trigger.UseSupply);
        BattleManager battle = BattleManager.Current;
        if (_player.ItemData.GetPlayerItem(itemProto.Id) is not { } state)
            return;
        if (_player.CanUseItem(state, battle.Rules.Now, out string error))
        {
            battle.Reports.Send(HawserPacket.Packet.UseItem, new UseItemRequest { PlayerId = battle.LocalPlayerId, ItemId = itemProto.Id });
            GameSoundManager.Instance.PlayConsumableSFX(itemProto.Id);
        }
        else
            GameUtil.Infor(error);
        _pressed?.Invoke();
    }

    private void UseItmeSuccess(long itemId)
    {
        if (itemId == itemProto.Id)
            CircleChange.Play(Node);
    }
}
