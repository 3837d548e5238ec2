using System.Runtime.InteropServices;

namespace Dorvane.Client.Engine;

/// <summary>What the system's own memory keeps for later. Large pictures leave gaps behind, and under Linux they would stay the program's.</summary>
static class SpareMemory
{
    delegate int Trim(nint kept);

    static readonly Trim? GiveBackAll = NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, "malloc_trim", out var trim)
        ? Marshal.GetDelegateForFunctionPointer<Trim>(trim)
        : null;

    /// <summary>Takes some milliseconds, so only where nobody looks on.</summary>
    public static void GiveBack() => GiveBackAll?.Invoke(0);
}
