namespace Ostrel.Client.Tutorials;

/// <summary>Asks a new player for name and nation before the hub opens.</summary>
public sealed class NamingFeature : Feature
{
    public override string? SceneBeforeHub => Naming.IsDue ? SceneLoader.PickUpName : null;
}
