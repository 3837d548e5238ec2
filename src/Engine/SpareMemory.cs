using System.Runtime.InteropServices;

namespace Dorvane.Engine;

/// <summary>
/// On Linux the allocator keeps the memory of freed pictures, until half of the program's memory is gaps.
/// With a fixed threshold, each large picture gets memory of its own, which is returned when the picture is freed.
/// </summary>
public static class SpareMemory
{
    const int MmapThreshold = -3, LargePicture = 128 << 10;

    delegate int SetOption(int option, int value);
    delegate int Trim(nint left);

    // Other systems don't have this library, and don't need it.
    static readonly nint Library = NativeLibrary.TryLoad("libc.so.6", out var library) ? library : 0;

    public static void KeepNone() => Find<SetOption>("mallopt")?.Invoke(MmapThreshold, LargePicture);

    /// <summary>Returns the gaps between smaller pictures to the system. Takes some milliseconds.</summary>
    public static void GiveBack() => Find<Trim>("malloc_trim")?.Invoke(0);

    static T? Find<T>(string name) where T : Delegate =>
        Library != 0 && NativeLibrary.TryGetExport(Library, name, out var function) ? Marshal.GetDelegateForFunctionPointer<T>(function) : null;
}
