namespace Orvanta.Common.proto;

public sealed partial class PlayerShipComponents
{
    /// <summary>Item id of the component in use; 0 when there is none of this type.</summary>
    public long GetInuseComponent(long type) => Find(type)?.InuseComponentId ?? 0;

    public void SetInuseComponent(long componentType, long componentItemId)
    {
        if (Find(componentType) is { } component)
            component.InuseComponentId = componentItemId;
        else
            InuseComponents.Add(new PlayerShipComponent { ComponentType = componentType, InuseComponentId = componentItemId });
    }

    private PlayerShipComponent? Find(long type) => InuseComponents.Find(component => component.ComponentType == type);
}
