using System.Runtime.InteropServices;

namespace Dorvane.Client;

/// <summary>A Linux computer may have neither a screen nor a sound card. The game runs there too, and says itself what its player should know.</summary>
static class LinuxDesktop
{
    delegate void Complain();
    delegate void SetComplain(Complain complain);

    // Native code keeps calling it.
    static readonly Complain Nothing = static () => { };

    /// <summary>Keeps what the system's libraries say about a missing screen or sound card off the console. Comes before the window.</summary>
    public static void Quieten()
    {
        if (!OperatingSystem.IsLinux()) return;
        Quieten("libwayland-client.so.0", "wl_log_set_handler_client");
        Quieten("libasound.so.2", "snd_lib_error_set_handler");
    }

    /// <summary>Whether the window that was opened is one that nobody can see.</summary>
    public static bool IsUnseen => OperatingSystem.IsLinux() && Marshal.PtrToStringUTF8(SDL_GetCurrentVideoDriver()) is "offscreen" or "dummy";

    static void Quieten(string library, string setter)
    {
        if (NativeLibrary.TryLoad(library, out var handle) && NativeLibrary.TryGetExport(handle, setter, out var set))
            Marshal.GetDelegateForFunctionPointer<SetComplain>(set)(Nothing);
    }

    [DllImport("libSDL2-2.0.so.0")]
    static extern nint SDL_GetCurrentVideoDriver();
}
