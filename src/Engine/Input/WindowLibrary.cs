using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Engine.Input;

/// <summary>The native window library, for functions that MonoGame doesn't expose.</summary>
static class WindowLibrary
{
    /// <summary>Null if the library lacks the function.</summary>
    public static nint? Find(string function)
    {
        var name = OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0";
        return NativeLibrary.TryLoad(name, typeof(Mouse).Assembly, null, out var library) && NativeLibrary.TryGetExport(library, function, out var found) ? found : null;
    }
}
