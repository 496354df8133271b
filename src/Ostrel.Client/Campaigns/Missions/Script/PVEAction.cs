namespace Ostrel.Client.Campaigns;

/// <summary>A step of a script. It reads its parameters when it is made, so a wrong record is found before the battle starts.</summary>
public abstract class PVEAction
{
    public PVEActionData ActionData { get; internal set; } = null!;

    public string FinishTrigger => ActionData.FinishTrigger;

    internal PVEActionController Controller { get; set; } = null!;

    protected Mission Mission => Controller.Mission;

    public abstract void StartAction();

    /// <summary>In every frame while the action is active.</summary>
    public virtual void Update() { }

    /// <summary>The script's <see cref="PVEActionData.EndTrigger"/> came.</summary>
    public virtual void End() => Finish();

    protected void Finish() => Controller.FinishAction(this, isSucess: true);
}
