using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Tells what the player's keyboard has in the place of a key of the American one, by which the window library names keys.</summary>
internal static partial class KeyboardLayout
{
    /// <summary>The American keys in the order of their scan codes. Blanks are keys without a character.</summary>
    private const string Places = "QWERTYUIOP[]  ASDFGHJKL;'` \\ZXCVBNM,./";
    private const int FirstScanCode = 0x10,
        X11Offset = 8;
    private const uint ScanCodeToKey = 1,
        KeyToCharacter = 2;

    /// <summary>On a French keyboard Z for W. Keyboards of other scripts have the American letters as well.</summary>
    public static char At(char american)
    {
        int place = Places.IndexOf(american);
        if (place < 0 || american == ' ')
            return american;
        uint scanCode = (uint)(FirstScanCode + place),
            found = 0;
        if (OperatingSystem.IsWindows())
            found = MapVirtualKey(MapVirtualKey(scanCode, ScanCodeToKey), KeyToCharacter);
        else if (OperatingSystem.IsLinux())
            found = X11.SymbolOn((byte)(scanCode + X11Offset));
        return found is > ' ' and <= '~' ? char.ToUpperInvariant((char)found) : american;
    }

    [LibraryImport("user32", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);
}
