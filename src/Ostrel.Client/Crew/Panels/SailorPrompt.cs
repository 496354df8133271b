using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Crew;

/// <summary>A dialog that sells one change of a sailor.</summary>
public abstract class SailorPrompt : Component
{
    public SailorHead Head = null!;
    public PriceLabel Price = null!;

    protected static SailorManager Crew => SailorManager.Instance;

    protected PlayerSailor Sailor { get; private set; } = null!;

    public void SetData(PlayerSailor sailor)
    {
        Sailor = sailor;
        Head.Show(sailor);
        Fill();
    }

    protected abstract void Fill();

    /// <summary>Sends the command; the player has confirmed and can pay.</summary>
    protected abstract void Buy();

    /// <summary>He cannot pay: he has been told, and shown the way to more.</summary>
    protected virtual void GiveUp() => Close();

    protected void Close() => Node.Destroy();

    /// <summary>Relieves a stationed sailor first. He gets his station back if the server then refuses.</summary>
    /// <param name="change">Gets what to do when it fails.</param>
    protected void ChangeAshore(Action<Action?> change)
    {
        int position = Sailor.EquippedPos;
        if (!Sailor.HasStation)
            change(null);
        else if (Crew.CheckRoomAshore())
            Crew.UnloadSailor(Sailor, () => change(() => Crew.LoadSailor(Sailor, position, Close)));
    }

    protected void OnConfirm()
    {
        if (Price.CheckPurse())
            Buy();
        else
            GiveUp();
    }
}
