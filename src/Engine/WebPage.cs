using System.ComponentModel;
using System.Diagnostics;

namespace Dorvane.Engine;

/// <summary>Opens a web page in the player's browser. The addresses come from a server, and the system would open a program just as readily.</summary>
public static class WebPage
{
    /// <summary>Null unless the text is the full address of a web page.</summary>
    public static Uri? Find(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is "http" or "https" ? page : null;

    /// <summary>Returns false if the computer has no browser.</summary>
    public static bool TryOpen(Uri page)
    {
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
