using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Engine.Input;

/// <summary>The native library under the window, for what MonoGame doesn't pass on.</summary>
static class WindowLibrary
{
    /// <summary>Null when the library doesn't have the function.</summary>
    public static nint? Find(string function)
    {
        var name = OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0";
        return NativeLibrary.TryLoad(name, typeof(Mouse).Assembly, null, out var library) && NativeLibrary.TryGetExport(library, function, out var found) ? found : null;
    }
}
