namespace Ostrel.Client.Platform;

/// <summary>The posting side of the event bus trial.</summary>
public sealed class ModelManager
{
    internal const string HideTopic = "HideTestViewNotify";
    internal const string ChangeTopic = "ModelChangeNotify";

    public void OnModelDataChanged(object data) => NotificationCenter.DefaultCenter.PostNotification(ChangeTopic, data);

    public void DoSomethingToHideUI() => NotificationCenter.DefaultCenter.PostNotification(HideTopic);
}
