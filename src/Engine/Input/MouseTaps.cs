using System.Runtime.InteropServices;

namespace Dorvane.Engine.Input;

/// <summary>Mouse buttons that were pressed since the last call, even if they are up again: a tap on a touchpad can be shorter than a frame.</summary>
sealed class MouseTaps
{
    const int ButtonDown = 0x401, ButtonNumber = 16;

    // Kept in a field, because native code calls it and the garbage collector doesn't know that.
    readonly EventWatch _watch;
    int _taps;

    public MouseTaps()
    {
        _watch = Notice;
        // If the function is missing, only presses that last a frame or longer are noticed.
        if (WindowLibrary.Find("SDL_AddEventWatch") is { } add) Marshal.GetDelegateForFunctionPointer<AddEventWatch>(add)(_watch, 0);
    }

    /// <summary>One bit per button: left, middle, right.</summary>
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
