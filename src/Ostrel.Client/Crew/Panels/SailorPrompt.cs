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

    protected void Close() => Node.Destroy();

    protected void OnConfirm()
    {
        if (Price.CheckPurse())
            Buy();
        else
            Close();
    }
}
