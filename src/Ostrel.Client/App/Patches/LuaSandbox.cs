using System.Text;
using KeraLua;

namespace Ostrel.Client.App;

/// <summary>
/// A Lua interpreter for code from outside. The code reaches no files, processes, modules or objects of the program: only
/// texts, numbers and truth values pass between it and the operations that it was given, and each run has a budget of
/// instructions and of memory.
/// </summary>
internal sealed class LuaSandbox : IDisposable
{
    /// <summary>A few hundredths of a second.</summary>
    private const int MostInstructions = 5_000_000;

    // The budget is kept in Lua, because an error must not unwind through managed frames. What runs while hooks are off is
    // left out: finalisers (setmetatable), message handlers (xpcall) and coroutines.
    private const string Keeper = """
        local operate, budget, names = ...
        local world = { game = {} }
        for name in ("assert error ipairs next pairs pcall select tonumber tostring type"):gmatch("%S+") do world[name] = _G[name] end
        for name in ("math string table utf8"):gmatch("%S+") do
            world[name] = {}
            for key, value in pairs(_G[name]) do world[name][key] = value end
        end

        local function checked(succeeded, result)
            if not succeeded then error(result, 2) end
            return result
        end
        for name in names:gmatch("%S+") do
            world.game[name] = function(...) return checked(operate(name, ...)) end
        end

        local handlers = {}
        function world.game.on(topic, handler)
            checked(operate("listen", topic))
            handlers[topic] = handler
        end

        local function run(code)
            local thread = coroutine.create(code)
            local function stop()
                -- From now on every instruction fails, also those of code that catches errors.
                debug.sethook(thread, stop, "", 1)
                error("the code runs too long", 0)
            end
            debug.sethook(thread, stop, "", budget)
            local succeeded, problem = coroutine.resume(thread)
            if not succeeded then return tostring(problem) end
        end

        function run_text(text)
            local code, problem = load(text, "chunk", "t", world)
            return problem or run(code)
        end

        function run_handler(topic)
            if type(handlers[topic]) == "function" then return run(handlers[topic]) end
        end
        """;

    private readonly LuaMemory _memory = new();
    private readonly Lua _lua;
    private readonly Dictionary<string, Operation> _operations;
    private readonly LuaFunction _operate;

    /// <param name="operations">What the code finds in its table "game", beside "on".</param>
    /// <param name="listen">Called with each topic for which the code has a handler.</param>
    public LuaSandbox(IReadOnlyDictionary<string, Operation> operations, Action<string> listen)
    {
        _operations = new Dictionary<string, Operation>(operations)
        {
            ["listen"] = arguments =>
            {
                listen((string)arguments[0]!);
                return null;
            },
        };
        _lua = new Lua(_memory.Allocate, ud: 0) { Encoding = Encoding.UTF8 };
        _lua.OpenLibs();
        _lua.LoadString(Keeper, "keeper");
        _lua.PushCFunction(_operate = Operate);
        _lua.PushInteger(MostInstructions);
        _lua.PushString(string.Join(' ', operations.Keys));
        if (_lua.PCall(3, 0, 0) != LuaStatus.OK)
            throw new InvalidOperationException(_lua.ToString(-1));
    }

    /// <summary>Takes and gives texts, whole numbers, truth values or nothing.</summary>
    public delegate object? Operation(object?[] arguments);

    /// <summary>Runs source text; what it defines stays for later runs. Gives what went wrong, or null.</summary>
    public string? Run(string code) => Call("run_text", code);

    /// <summary>Runs the code's handler of a topic. Gives what went wrong, or null.</summary>
    public string? Raise(string topic) => Call("run_handler", topic);

    public void Dispose()
    {
        _lua.Dispose();
        GC.KeepAlive(_operate);
        GC.KeepAlive(_memory);
    }

    private string? Call(string function, string argument)
    {
        _lua.GetGlobal(function);
        _lua.PushString(argument);
        _memory.IsLimited = true;
        _lua.PCall(1, 1, 0);
        _memory.IsLimited = false;
        string? problem = _lua.IsNil(-1) ? null : _lua.ToString(-1, callMetamethod: false);
        _lua.Pop(1);
        return problem;
    }

    private int Operate(nint state)
    {
        _memory.IsLimited = false;
        var caller = Lua.FromIntPtr(state);
        object? result;
        try
        {
            object?[] arguments = [.. Enumerable.Range(2, caller.GetTop() - 1).Select(place => Read(caller, place))];
            result = _operations[caller.ToString(1, callMetamethod: false)](arguments);
            caller.PushBoolean(true);
        }
        catch (Exception failure)
        {
            result = failure.Message;
            caller.PushBoolean(false);
        }
        if (result is string text)
            caller.PushString(text);
        else if (result is long whole)
            caller.PushInteger(whole);
        else if (result is bool truth)
            caller.PushBoolean(truth);
        else
            caller.PushNil();
        _memory.IsLimited = true;
        return 2;
    }

    private static object? Read(Lua caller, int place) =>
        caller.Type(place) switch
        {
            LuaType.String => caller.ToString(place, callMetamethod: false),
            LuaType.Number => caller.ToInteger(place),
            LuaType.Boolean => caller.ToBoolean(place),
            _ => null,
        };
}
