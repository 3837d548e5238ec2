using System.Runtime.InteropServices;

namespace Dorvane.Client.Engine;

/// <summary>
/// Linux keeps what pictures leave behind, for later, until half the program's memory is gaps. With a fixed limit every large picture has memory of its own, which goes with it.
/// </summary>
static class SpareMemory
{
    const int MmapThreshold = -3, LargePicture = 128 << 10;

    delegate int SetOption(int option, int value);

    public static void KeepNone()
    {
        // Other systems have no such library, and no such habit.
        if (NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, "mallopt", out var option))
            Marshal.GetDelegateForFunctionPointer<SetOption>(option)(MmapThreshold, LargePicture);
    }
}
