using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Engine.Input;

/// <summary>Mouse buttons that went down since the last look, even if they are up again: a tap on a touchpad can be shorter than a frame.</summary>
sealed class MouseTaps
{
    const int ButtonDown = 0x401, ButtonNumber = 16;

    // The library of the window calls it, so it has to stay.
    readonly EventWatch _watch;
    int _taps;

    public MouseTaps()
    {
        _watch = Notice;
        var library = OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0";
        // Without it only presses of a frame and longer count.
        if (NativeLibrary.TryLoad(library, typeof(Mouse).Assembly, null, out var window) && NativeLibrary.TryGetExport(window, "SDL_AddEventWatch", out var add))
            Marshal.GetDelegateForFunctionPointer<AddEventWatch>(add)(_watch, 0);
    }

    /// <summary>A bit for each button: left, middle, right.</summary>
    public int Take()
    {
        var taps = _taps;
        _taps = 0;
        return taps;
    }

    int Notice(nint data, nint happening)
    {
        if (Marshal.ReadInt32(happening) == ButtonDown) _taps |= 1 << Marshal.ReadByte(happening, ButtonNumber) - 1;
        return 0;
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint data, nint happening);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void AddEventWatch(EventWatch watch, nint data);
}
