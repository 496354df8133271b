using System.Collections.Concurrent;
using System.Reflection;

namespace Ostrel.Server.World;

/// <summary>
/// One instance of each class for one server, made on first use. The parameters of its constructor are found by type in the
/// same way, so a new office, service or web part is listed nowhere.
/// </summary>
internal sealed class Offices(params object[] given)
{
    private readonly ConcurrentDictionary<Type, object> _instances = new(given.ToDictionary(instance => instance.GetType()));
    private readonly Lock _lock = new();
    private readonly Stack<Type> _underConstruction = [];

    /// <summary>The instances of all the server's classes that match.</summary>
    public object[] All(Func<Type, bool> matches) =>
        [.. typeof(Offices).Assembly.GetTypes().Where(type => type is { IsClass: true, IsAbstract: false } && matches(type)).Select(Get)];

    public object Get(Type type)
    {
        if (_instances.TryGetValue(type, out object? instance))
            return instance;
        lock (_lock)
            return _instances.GetOrAdd(type, Make);
    }

    private object Make(Type type)
    {
        if (_underConstruction.Contains(type))
            throw new InvalidOperationException(
                $"Circular dependency: {string.Join(" -> ", _underConstruction.Reverse().Append(type).Select(step => step.Name))}. "
                    + "Ask for one of them with world.Get<T>() where it is used."
            );
        if (type.Assembly != typeof(Offices).Assembly || type.GetConstructors() is not [var constructor])
            throw new InvalidOperationException($"{type} is not a class of the server with exactly one public constructor");
        _underConstruction.Push(type);
        try
        {
            object[] arguments = Array.ConvertAll(constructor.GetParameters(), parameter => Get(parameter.ParameterType));
            return constructor.Invoke(BindingFlags.DoNotWrapExceptions, binder: null, arguments, culture: null);
        }
        finally
        {
            _underConstruction.Pop();
        }
    }
}
