using System.Diagnostics;
using System.Text.Json;
using System.Text.RegularExpressions;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What the server's operators tell all players.</summary>
static partial class News
{
    /// <summary>The news are written by hand, and a mistake in them must not keep a screen from opening.</summary>
    public static List<Banner> Read(GameHost game)
    {
        try
        {
            return game.Session.consul?.GetBanners() ?? [];
        }
        catch (JsonException fault)
        {
            Trace.TraceWarning("The news can't be read: " + fault.Message);
            return [];
        }
    }

    /// <summary>The password that a news item tells, so that nobody has to type it. Empty if there is none.</summary>
    public static string FindPassword(Banner news) => Password().Match(news.title).Groups["code"].Value;

    [GeneratedRegex(@"\bpassword is (?<code>\w+)", RegexOptions.IgnoreCase)]
    private static partial Regex Password();
}
