using System.Runtime.InteropServices;

namespace Dorvane.Engine.Input;

/// <summary>Mouse buttons that were pressed since the last call, even if they are up again: a tap on a touchpad can be shorter than a frame.</summary>
sealed class MouseTaps
{
    const int ButtonDown = 0x401, ButtonUp = 0x402, ButtonNumber = 16;

    // Kept in a field, because native code calls it and the garbage collector doesn't know that.
    readonly EventWatch _watch;
    int _taps, _lifts;

    public MouseTaps()
    {
        _watch = Notice;
        // If the function is missing, only presses that last a frame or longer are noticed.
        if (WindowLibrary.Find("SDL_AddEventWatch") is { } add) Marshal.GetDelegateForFunctionPointer<AddEventWatch>(add)(_watch, 0);
    }

    /// <summary>Which buttons were pressed, and which were released. One bit per button: left, middle, right.</summary>
    public (int Taps, int Lifts) Take()
    {
        var taken = (_taps, _lifts);
        (_taps, _lifts) = (0, 0);
        return taken;
    }

    int Notice(nint data, nint happening)
    {
        var kind = Marshal.ReadInt32(happening);
        if (kind == ButtonDown) _taps |= Button();
        else if (kind == ButtonUp) _lifts |= Button();
        return 0;

        int Button() => 1 << Marshal.ReadByte(happening, ButtonNumber) - 1;
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint data, nint happening);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void AddEventWatch(EventWatch watch, nint data);
}
