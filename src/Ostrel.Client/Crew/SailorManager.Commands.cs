/*
 * Turns each action on the crew into one request to the server and, when the reply comes, brings
 * the local records and the screens up to date. Local records stay untouched until the reply, so a
 * refused request leaves nothing to undo here. Most methods end in Changed, which selects the
 * sailor, shows a notice and runs the caller's callback. Recruits go through Welcome and new
 * talents through ShowNewTalent, while SailorRecover removes the dismissed and shows what they
 * yielded.
 */
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <remarks>
/// This part sends the commands. Stations, jobs, experience and new sailors arrive by a push before the reply. Talents, nations and
/// practised proficiency are not pushed, so the replies apply them. A reply that was lost with the link comes again when the sailor is
/// up to date already: what it applies is worked out before the call.
/// </remarks>
public sealed partial class SailorManager
{
    /// <summary>
    /// An expired sailor gets an alarm and no request is sent, so done does not run for him.
    /// </summary>
    public void LoadSailor(PlayerSailor sailor, int index, Action done)
    {
        if (HasExpired(sailor))
        {
            GameUtil.Alarm("RentalItemHasExpired");
            return;
        }
        Commands.Sailor.LoadSailor.Ask(
            new LoadSailorRequest
            {
                PlayerSailorId = sailor.PlayerSailorId,
                PlayerShipId = Ship.Id,
                EquippedPos = index,
            },
            _ => Changed(sailor, "AssignedSuccess", done)
        );
    }

    /// <summary>
    /// Ship and station come from the sailor's own record, so he must still be aboard when this is
    /// called, though not necessarily on the current ship.
    /// </summary>
    public void UnloadSailor(PlayerSailor sailor, Action? done = null) =>
        Commands.Sailor.UnloadSailor.Ask(
            new UnloadSailorRequest { PlayerShipId = sailor.EquippedShipId, Pos = sailor.EquippedPos },
            _ =>
            {
                // The push has already emptied his station, so the check below finds only those
                // still in use.
                Changed(sailor, "SailorsHaveLeftOffice", done);
                // Several expired sailors are relieved at once, and leave together after the last.
                if (HasExpired(sailor) && !UserData.Instance.HasExpiredRentSailorInUse(Ship, out List<PlayerShipSailorSlot> _))
                    UserData.Instance.DeleteUnusedExpiredSailors();
            }
        );

    /// <param name="index">The station that the recruit must suit, and which he takes if it is free; -1 for anybody.</param>
    public void SailorCallUp(int index, Action done) =>
        Commands.Sailor.CallUp.Ask(new CallUpRequest { playerShipId = Ship.Id, Pos = index }, reply => Welcome([reply.Sailor!], done));

    public void CallUpFull(long shipId, Action done) => Commands.Sailor.CallUpFull.Ask(shipId, reply => Welcome(reply.Sailors, done));

    /// <summary>
    /// The selected sailor is read when the reply arrives, not when the request is sent. It may be
    /// null, and Changed then announces an empty selection.
    /// </summary>
    public void Inherit(long shipId, Action done) =>
        Commands.Sailor.Inherit.Ask(
            new SailorInheritRequest { PlayerShipId = shipId },
            _ => Changed(curPlayerSailor, "SailorInheritSuccess", done)
        );

    public void SailorRecover(IEnumerable<PlayerSailor> sailors, Action done)
    {
        var request = new SailorRecoverRequest();
        // The ids are copied once, before the call. The reply removes exactly these, even if the
        // caller's sequence would give others by then.
        request.SailorIds.AddRange(sailors.Select(sailor => sailor.PlayerSailorId));
        Commands.Sailor.SailorRecover.Ask(
            request,
            reply =>
            {
                // Goes before done, so that a screen redrawn by the callback no longer finds the
                // dismissed sailors.
                RemoveSailor(request.SailorIds);
                done();
                GameUtil.ShowItemsPanel(reply.Items, "水兵解散获得");
            }
        );
    }

    /// <summary>
    /// The new job comes by push, so the reply only has to announce it.
    /// </summary>
    public void Transfer(PlayerSailor sailor, int title, long shownPrice) =>
        Commands.Sailor.Transfer.Ask(
            new SailorTransferRequest
            {
                PlayerSailorId = sailor.PlayerSailorId,
                TargetSailor = title,
                AgreedPrice = AgreedPrice.ForRequest(shownPrice),
            },
            _ => Changed(sailor, "TransferSuccess")
        );

    public void ResetTitle(PlayerSailor sailor, Action done, Action? failed = null) =>
        Commands.Sailor.ResetTitle.Ask(
            new ProtoInt64 { Value = sailor.PlayerSailorId },
            reply =>
            {
                // The server picks the title. The reply names the result, not a step, so applying
                // it twice changes nothing.
                sailor.SailorTitleId = (int)reply.TitleId;
                Changed(sailor, "sailorTitleQualitySuccess", done);
            },
            failed
        );

    public void TransferNation(PlayerSailor sailor, long nationId, long shownPrice, Action done, Action? failed = null)
    {
        // Fixed before the call: a record at 2 becomes 3, and stays 3 if the reply is handled
        // again. Counting up inside the reply could give 4.
        int changes = sailor.NationResetCount + 1;
        Commands.Sailor.TransferNation.Ask(
            new SailorTransferNationRequest
            {
                PlayerSailorId = sailor.PlayerSailorId,
                TargetNationId = nationId,
                AgreedPrice = AgreedPrice.ForRequest(shownPrice),
            },
            _ =>
            {
                (sailor.Nation, sailor.NationResetCount) = (nationId, changes);
                Changed(sailor, "SailorTransferNationSuccess", done);
            },
            failed
        );
    }

    public void TalentWake(PlayerSailor sailor)
    {
        // Taken before the call, because the reply changes the sailor and the reveal is to show
        // the odds under which he was woken.
        List<(SailorTalentTemplate, double)> odds = Careers.TalentOdds(sailor);
        Commands.Sailor.TalentWake.Ask(
            sailor.PlayerSailorId,
            reply =>
            {
                // Waking uses up the proficiency, so practice for the next level starts from zero.
                sailor.Proficiency = 0;
                ShowNewTalent(sailor, reply.TalentId, odds);
            }
        );
    }

    public void TalentUpgrade(PlayerSailor sailor, long shownPrice)
    {
        // The sailor must have a talent already. The raised one is a new object, so the old level
        // stays in the record until the reply; level 2 becomes 3 however often the reply is
        // applied.
        var raised = new SailorTalent { Id = sailor.Talent!.Id, Level = sailor.Talent.Level + 1 };
        Commands.Sailor.TalentUpgrade.Ask(
            new SailorTalentUpgradeRequest { PlayerSailorId = sailor.PlayerSailorId, AgreedPrice = AgreedPrice.ForRequest(shownPrice) },
            _ =>
            {
                (sailor.Talent, sailor.Proficiency) = (raised, 0);
                Changed(sailor, "TalentUpgradeSuccess");
            }
        );
    }

    public void ResetTalent(PlayerSailor sailor, Action done)
    {
        (List<(SailorTalentTemplate, double)> odds, int changes) = (Careers.TalentOdds(sailor), sailor.TalentResetCount + 1);
        Commands.Sailor.ResetTalent.Ask(
            sailor.PlayerSailorId,
            reply =>
            {
                // Here done runs first, so it still sees the old talent and the old count.
                // Proficiency is left as it is, unlike on waking or raising.
                done();
                sailor.TalentResetCount = changes;
                ShowNewTalent(sailor, reply.NewTalentId, odds);
            }
        );
    }

    public void CleanTalentResetCount(PlayerSailor sailor, Action done) =>
        Commands.Sailor.CleanTalentResetCount.Ask(
            sailor.PlayerSailorId,
            _ =>
            {
                sailor.TalentResetCount = 0;
                Changed(sailor, "CleanTalentResetCountSuccess", done);
            }
        );

    public void ExchangeProficiency(PlayerSailor sailor, long units, Action done)
    {
        // The fraction is cut off before adding: a product of 7.9 adds 7. The total is fixed
        // before the call, so a repeated reply does not add the units twice.
        int practised = sailor.Proficiency + (int)(units * Rules.ExchangeProficiencyRate);
        Commands.Sailor.ExchangeProficiency.Ask(
            new ExchangeProficiencyRequest { PlayerSailorId = sailor.PlayerSailorId, BattleExperience = units },
            _ =>
            {
                sailor.Proficiency = practised;
                Changed(sailor, "ExchangeTips", done);
            }
        );
    }

    public void ExperienceAbsorb(IEnumerable<SailorAbsorb> sources, PlayerSailor target, Action done)
    {
        var request = new ExperienceAbsorbRequest { TargetSailorId = target.PlayerSailorId };
        request.SourceSailors.AddRange(sources);
        Commands.Sailor.ExperienceAbsorb.Ask(
            request,
            reply =>
            {
                // The server decides which sources are used up; those it does not name keep their
                // records.
                RemoveSailor(reply.DeleteSailorIds);
                Changed(target, "ExperienceAbsorbSuccess", done);
            }
        );
    }

    public void SetAutoSupply(PlayerShip ship, bool autoSupply, Action failed) =>
        Commands.Sailor.SetAutoSupply.Ask(
            new SailorAutoSupplyRequest { PlayerShipId = ship.Id, AutoSupply = autoSupply },
            _ =>
            {
                // Until this line the record holds the old setting, which a caller can read in
                // failed to put its switch back.
                ship.SailorAutoSupply = autoSupply;
                GameUtil.Infor("SetAutoSupplySuccess");
            },
            failed
        );

    /// <summary>
    /// An id that is already gone is passed over, so a repeated reply does no harm.
    /// </summary>
    private void RemoveSailor(List<long> ids) => ids.ForEach(id => playerSailors.Remove(id));

    /// <summary>
    /// The order matters to callers: the sailor is selected and announced first, so done runs with
    /// curPlayerSailor already set to him. This also replaces whatever the player selected while
    /// waiting.
    /// </summary>
    private void Changed(PlayerSailor? sailor, [NameOf("text")] string notice, Action? done = null)
    {
        PostNotification(sailor);
        GameUtil.Infor(notice);
        done?.Invoke();
    }

    /// <summary>
    /// Needs at least one recruit, as the first is selected. He is looked up by id so that the
    /// selection is the record in playerSailors, which the push has added, and not the copy in the
    /// reply.
    /// </summary>
    private void Welcome(List<PlayerSailor> recruits, Action done)
    {
        done();
        PostNotification(GetSailor(recruits[0].PlayerSailorId));
        GetSailorInfoTips.Show()?.SetData(recruits);
    }

    private static void ShowNewTalent(PlayerSailor sailor, int talentId, List<(SailorTalentTemplate, double)> odds)
    {
        // A talent starts at level 1 after a reset too, so levels gained by the former one are
        // lost.
        sailor.Talent = new SailorTalent { Id = talentId, Level = 1 };
        TalentReveal.Show(sailor, odds);
    }
}
