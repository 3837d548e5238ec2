using System.ComponentModel;
using System.Diagnostics;

namespace Dorvane.Engine;

/// <summary>A page that the player's browser shows. Addresses come from a server, and the system would start a program as readily as a page.</summary>
public static class WebPage
{
    /// <summary>Null unless it is the full address of a page of the web.</summary>
    public static Uri? Find(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is "http" or "https" ? page : null;

    /// <summary>False on a computer without a browser.</summary>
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
