using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Dorvane.Client.Tests.Engine;

/// <summary>Screens stand on the shared folders, and never the other way.</summary>
public sealed partial class LayerTests
{
    [GeneratedRegex(@"\bDorvane\.Client\.(\w+)|\b(GameHost)\b")]
    private static partial Regex Names { get; }

    [Theory]
    [InlineData("Engine", "Engine")]
    [InlineData("Fighters", "Engine", "Fighters", "GameHost")]
    [InlineData("Scenery", "Engine", "Scenery", "GameHost")]
    [InlineData("Popups", "Engine", "Popups", "GameHost")]
    [InlineData("Widgets", "Engine", "Fighters", "Scenery", "Widgets", "GameHost")]
    public void A_shared_folder_knows_no_screen(string folder, params string[] known)
    {
        var files = Directory.GetFiles(Path.Combine(Client(), folder), "*.cs", SearchOption.AllDirectories);
        Assert.NotEmpty(files);
        Assert.All(files, file => Assert.All(Names.Matches(File.ReadAllText(file)), name => Assert.Contains(name.Groups[1].Value + name.Groups[2].Value, known)));
    }

    static string Client([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../../src/Client"));
}
