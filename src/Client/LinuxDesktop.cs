using System.Runtime.InteropServices;

namespace Dorvane.Client;

/// <summary>Lets the game run quietly on a Linux computer without a screen or a sound card.</summary>
static class LinuxDesktop
{
    delegate void Complain();
    delegate void SetComplain(Complain complain);

    // In a static field, so that it isn't collected while native code can call it.
    static readonly Complain Nothing = static () => { };

    /// <summary>Turns off the system libraries' console messages about a missing screen or sound card. Call it before the window is created.</summary>
    public static void Quieten()
    {
        if (!OperatingSystem.IsLinux()) return;
        Quieten("libwayland-client.so.0", "wl_log_set_handler_client");
        Quieten("libasound.so.2", "snd_lib_error_set_handler");
    }

    /// <summary>The window was created without a display.</summary>
    public static bool IsUnseen => OperatingSystem.IsLinux() && Marshal.PtrToStringUTF8(SDL_GetCurrentVideoDriver()) is "offscreen" or "dummy";

    static void Quieten(string library, string setter)
    {
        if (NativeLibrary.TryLoad(library, out var handle) && NativeLibrary.TryGetExport(handle, setter, out var set))
            Marshal.GetDelegateForFunctionPointer<SetComplain>(set)(Nothing);
    }

    [DllImport("libSDL2-2.0.so.0")]
    static extern nint SDL_GetCurrentVideoDriver();
}
