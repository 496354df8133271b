/*
 * Answers a damage packet with sounds, lines and camera shakes, depending on the local player's
 * part in it. ActionForDiffAttackType sends it to OnHitDealt if he attacked and to OnHitTaken if
 * he was struck; both run if he is both. OnHitDealt adds the announcements of AnnounceInMatch in a
 * match, while hits taken are reported in every mode.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>What the player hears and reads of a hit.</remarks>
public sealed partial class BattleFeedbackMgr
{
    public void ActionForDiffAttackType(DamagePacket packet)
    {
        BattleManager battle = BattleManager.Current;
        if (packet.AttackPlayerId == battle.LocalPlayerId)
            OnHitDealt(packet, battle);
        if (packet.UnderAttackPlayerId == battle.LocalPlayerId)
            OnHitTaken(packet, battle.GetPlayerName(packet.AttackPlayerId));
        // Played whoever was hit, even when the player has no part in it; the voices for dealing
        // or suffering the explosion come on top.
        if (packet.IsMagazineBoomed)
            Sounds.PlayUISFX("magazineBoom");
    }

    /// <summary>
    /// Narrower than a breakdown alone: the voice of severe damage also needs Body to be 0, while
    /// the armour animation in OnHitDealt does not.
    /// </summary>
    private static bool IsSevere(DamagePacket packet) => packet is { BreakdownType: BreakdownType.Breakdwon, Body: 0 };

    private static void OnHitDealt(DamagePacket packet, BattleManager battle)
    {
        bool isAlly = battle.IsMyAlliance(packet.UnderAttackPlayerId);
        // Comes before the check for allies, because a hit on a friend has to be announced as
        // well.
        if (BattleManager.IsMatch)
            AnnounceInMatch(packet, battle.GetPlayerName(packet.UnderAttackPlayerId), isAlly);
        // Nobody is praised for what he has done to a friend.
        if (isAlly)
            return;
        if (IsSevere(packet))
            Sounds.PlayBattleSFX("made_severe_damage");
        if (packet.BreakdownType == BreakdownType.Breakdwon)
            BattleInfoManager.Instance?.PlayerBreakdownArmor();
    }

    /// <summary>
    /// Handles friendly fire first and returns, so a hit on an ally never gets the voice or line of
    /// a success.
    /// </summary>
    private static void AnnounceInMatch(DamagePacket packet, string victim, bool isAlly)
    {
        if (isAlly)
        {
            // A collision with an ally brings the line without the voice.
            if (packet.AttackType != BattleAttackType.collision)
                Sounds.PlayBattleSFX("hurt_alliance");
            BattleInformationDisplay.Show(LineColors.FriendlyFire, "BattleInfoGunHitAlliance", victim);
            return;
        }
        // Types not listed, such as a collision, stay without a voice but can still reach the
        // magazine branch below.
        string? voice = packet.AttackType switch
        {
            BattleAttackType.he_gun or BattleAttackType.ap_gun => "gun_hit",
            BattleAttackType.torpedo => "torpedo_hit",
            BattleAttackType.mine => "mine_hit",
            BattleAttackType.depth_charge => "depth_charge_hit",
            _ => null,
        };
        if (voice is not null)
            Sounds.PlayBattleSFX(voice);
        if (packet.AttackType == BattleAttackType.torpedo)
            BattleInformationDisplay.Show(LineColors.Dealt, "BattleInfoTorpedoHitEnemy", victim);
        // Adds to the reaction above. A torpedo that sets off the magazine gives two voices and
        // two lines here.
        if (packet.IsMagazineBoomed)
        {
            BattleInformationDisplay.Show(LineColors.Dealt, "WellDoneMakeEnemyMagazineBoomed", victim);
            Sounds.PlayBattleSFX("made_Magazine_Boom");
        }
    }

    private void OnHitTaken(DamagePacket packet, string attacker)
    {
        // A weapon without a case is not ignored: the checks for severe damage and the magazine
        // follow for every type.
        switch (packet.AttackType)
        {
            case BattleAttackType.he_gun or BattleAttackType.ap_gun:
                Sounds.PlayBattleSFX("be_attacked");
                break;
            case BattleAttackType.torpedo:
                BattleInformationDisplay.Show(LineColors.Taken, "BattleInfoTorpedoByEnemy", attacker);
                CameraShake(0.3f);
                break;
            case BattleAttackType.depth_charge:
                CameraShake(0.2f);
                break;
        }
        // Independent of the weapon, so a severe torpedo hit asks for a shake of 0.3 and then one
        // of 0.5.
        if (IsSevere(packet))
        {
            Sounds.PlayBattleSFX("severe_damage");
            CameraShake(0.5f);
        }
        if (packet.IsMagazineBoomed)
        {
            BattleInformationDisplay.Show(LineColors.Taken, "EnemyMakeMeMagazineBoomed", attacker);
            Sounds.PlayBattleSFX("Magazine_Boomed");
        }
    }
}
