namespace Ostrel.Server.Store;

/// <summary>The key under which records of this class are saved. It never changes, whatever the class is renamed to.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class SavedAsAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// <summary>The key of a generated message that is saved as a record. It can stand in any file of the feature that saves it.</summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class MessageSavedAsAttribute(Type message, string key) : Attribute
{
    public Type Message { get; } = message;

    public string Key { get; } = key;
}
