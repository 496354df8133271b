using System.Runtime.InteropServices;
using KeraLua;

namespace Ostrel.Client.App;

/// <summary>Gives an interpreter its memory, and no more than a hot fix can have any use for.</summary>
internal sealed class LuaMemory
{
    private const long MostBytes = 32 << 20;

    private long _used;

    public LuaMemory() => Allocate = Resize;

    /// <summary>The interpreter calls it until it is closed.</summary>
    public LuaAlloc Allocate { get; }

    /// <summary>Only while Lua itself runs: a refusal is an error, and that must not unwind through managed frames.</summary>
    public bool IsLimited { get; set; }

    private nint Resize(nint _, nint block, nuint oldSize, nuint size)
    {
        // For a new block, the old size is its kind instead.
        long growth = (long)size - (block == 0 ? 0 : (long)oldSize);
        if (IsLimited && growth > 0 && growth > MostBytes - _used)
            return 0;
        _used += growth;
        if (size > 0)
            return block == 0 ? Marshal.AllocHGlobal((nint)size) : Marshal.ReAllocHGlobal(block, (nint)size);
        Marshal.FreeHGlobal(block);
        return 0;
    }
}
