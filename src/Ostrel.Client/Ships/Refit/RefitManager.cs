using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Ships;

/// <summary>Notifies the screens of which ship types were researched, refitted, bought or sold.</summary>
public sealed class RefitManager
{
    public static RefitManager Instance => Scope.Program.Get<RefitManager>();

    public void PostShipChange(List<ShipProto> protoList) => NotificationCenter.DefaultCenter.Announce(ShipTopics.Changed, protoList);
}
