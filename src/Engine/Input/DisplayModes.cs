/*
 * Looks up two native functions by name and yields the modes of display 0 one by one, leaving out
 * each index whose read returns anything but 0.
 */
using System.Runtime.InteropServices;

namespace Dorvane.Engine.Input;

/// <summary>Resolutions and refresh rates of the screen, from the native window library.</summary>
public static class DisplayModes
{
    const int First = 0;

    public static IEnumerable<(int Width, int Height, int Rate)> All
    {
        get
        {
            // If either function is missing, the sequence is empty.
            if (WindowLibrary.Find("SDL_GetNumDisplayModes") is not { } count || WindowLibrary.Find("SDL_GetDisplayMode") is not { } get) yield break;
            var read = Marshal.GetDelegateForFunctionPointer<Read>(get);
            for (var index = 0; index < Marshal.GetDelegateForFunctionPointer<Count>(count)(First); index++)
                if (read(First, index, out var mode) == 0) yield return (mode.Width, mode.Height, mode.Rate);
        }
    }

    /// <summary>
    /// The native function fills this memory, so the order and size of the fields must stay, even
    /// of those never read here.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    readonly struct Mode
    {
        readonly uint _format;
        public readonly int Width, Height, Rate;
        readonly nint _data;
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int Count(int display);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int Read(int display, int index, out Mode mode);
}
