using System.Runtime.InteropServices;

namespace Dorvane.Engine;

/// <summary>
/// Linux keeps what pictures leave behind, for later, until half the program's memory is gaps.
/// With a fixed limit every large picture has memory of its own, which goes with it.
/// </summary>
public static class SpareMemory
{
    const int MmapThreshold = -3, LargePicture = 128 << 10;

    delegate int SetOption(int option, int value);
    delegate int Trim(nint left);

    // Other systems have no such library, and no such habit.
    static readonly nint Library = NativeLibrary.TryLoad("libc.so.6", out var library) ? library : 0;

    public static void KeepNone() => Find<SetOption>("mallopt")?.Invoke(MmapThreshold, LargePicture);

    /// <summary>Smaller pictures share their memory. This gives back what lies empty between them, and takes some milliseconds.</summary>
    public static void GiveBack() => Find<Trim>("malloc_trim")?.Invoke(0);

    static T? Find<T>(string name) where T : Delegate =>
        Library != 0 && NativeLibrary.TryGetExport(Library, name, out var function) ? Marshal.GetDelegateForFunctionPointer<T>(function) : null;
}
