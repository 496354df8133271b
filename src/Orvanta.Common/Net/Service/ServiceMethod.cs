using System.Reflection;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// The method that serves one command, found and checked once. It takes the caller's session, the request's body, both in
/// this order, or neither, and returns the reply's body, a task for it, or nothing.
/// </summary>
internal sealed class ServiceMethod
{
    private readonly object _service;
    private readonly MethodInvoker _invoker;
    private readonly bool _takesCaller;
    private readonly Type? _body;
    private readonly Func<Task, Task<object?>>? _result;

    public ServiceMethod(object service, MethodInfo method, ServiceFile.Command command)
    {
        _service = service;
        _invoker = MethodInvoker.Create(method);
        AllowsBeforeLogin = method.IsDefined(typeof(BeforeLoginAttribute));
        Limits = new RequestCheck(method.GetCustomAttribute<RequestLimitsAttribute>() ?? new());

        Type[] parameters = Array.ConvertAll(method.GetParameters(), parameter => parameter.ParameterType);
        if (parameters.Length > 2)
            throw Wrong($"method {command.FullName} params length > 2");
        _takesCaller = parameters.Length > 0 && parameters[0].IsAssignableTo(typeof(Session));
        _body = parameters.Skip(_takesCaller ? 1 : 0).FirstOrDefault();
        if (parameters.Length == 2 && !_takesCaller || _body is not null && _body != command.InputType)
            throw Wrong($"method {command.FullName} mismatched parameter type: {_body?.Name} != {command.InputType?.Name ?? "Void"}");

        Type result = method.ReturnType;
        if (result.IsAssignableTo(typeof(Task)))
        {
            result = result.IsGenericType ? result.GenericTypeArguments[0] : typeof(void);
            _result =
                result == typeof(void)
                    ? WithoutResult
                    : typeof(ServiceMethod)
                        .GetMethod(nameof(WithResult), BindingFlags.Static | BindingFlags.NonPublic)!
                        .MakeGenericMethod(result)
                        .CreateDelegate<Func<Task, Task<object?>>>();
        }
        if (result != (command.OutputType ?? typeof(void)))
            throw Wrong($"method {command.FullName} mismatched return type: {result.Name} != {command.OutputType?.Name ?? "Void"}");
    }

    public bool AllowsBeforeLogin { get; }

    public RequestCheck Limits { get; }

    /// <summary>The request's body as the method takes it.</summary>
    /// <exception cref="InvalidCastException">It is something else.</exception>
    /// <exception cref="OverflowException">It is a number that is too large.</exception>
    public object? Convert(object? body) => _body is null ? null : Body.To(_body, body);

    /// <param name="body">What <see cref="Convert"/> returned.</param>
    /// <returns>The reply's body, or a task for it.</returns>
    public object? Invoke(Session caller, object? body)
    {
        object? result = (_takesCaller, _body is not null) switch
        {
            (true, true) => _invoker.Invoke(_service, caller, body),
            (true, false) => _invoker.Invoke(_service, caller),
            (false, true) => _invoker.Invoke(_service, body),
            (false, false) => _invoker.Invoke(_service),
        };
        return _result is null ? result : _result((Task)result!);
    }

    private static async Task<object?> WithResult<T>(Task task) => await ((Task<T>)task).ConfigureAwait(false);

    private static async Task<object?> WithoutResult(Task task)
    {
        await task.ConfigureAwait(false);
        return null;
    }

    private static InvalidOperationException Wrong(string reason) => new(reason);
}
