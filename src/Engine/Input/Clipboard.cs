using System.Runtime.InteropServices;

namespace Dorvane.Engine.Input;

/// <summary>The system's clipboard, through the library of the window.</summary>
public static class Clipboard
{
    static readonly SetText? Set = Find();

    /// <summary>False when the system doesn't take it.</summary>
    public static bool Copy(string text) => Set?.Invoke(text) == 0;

    static SetText? Find() => WindowLibrary.Find("SDL_SetClipboardText") is { } function ? Marshal.GetDelegateForFunctionPointer<SetText>(function) : null;

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int SetText([MarshalAs(UnmanagedType.LPUTF8Str)] string text);
}
