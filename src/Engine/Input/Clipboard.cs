using System.Runtime.InteropServices;

namespace Dorvane.Engine.Input;

/// <summary>The system's clipboard, through the native window library.</summary>
public static class Clipboard
{
    static readonly SetText? Set = Find();

    /// <summary>Returns false if the system refuses the text.</summary>
    public static bool Copy(string text) => Set?.Invoke(text) == 0;

    static SetText? Find() => WindowLibrary.Find("SDL_SetClipboardText") is { } function ? Marshal.GetDelegateForFunctionPointer<SetText>(function) : null;

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int SetText([MarshalAs(UnmanagedType.LPUTF8Str)] string text);
}
