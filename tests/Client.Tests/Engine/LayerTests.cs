/*
 * Guards the dependencies between folders by reading the C# sources as plain text, without
 * compiling or loading them. Files returns the content of the sources under a folder, a regular
 * expression picks out the names mentioned there, and each test compares them with the names which
 * that folder may know. Since text is searched, a name in a comment or a string counts as a
 * dependency too.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Dorvane.Client.Tests.Engine;

/// <summary>The compiler enforces the order of the projects. Within them, screens may use the shared folders, but not the other way round.</summary>
public sealed partial class LayerTests
{
    /// <summary>
    /// One alternative matches at a time and the group of the other stays empty, so joining both
    /// groups gives the name: "Dorvane.Client.Battle" gives "Battle" and a bare "GameHost" gives
    /// "GameHost".
    /// </summary>
    [GeneratedRegex(@"\bDorvane\.Client\.(\w+)|\b(GameHost)\b")]
    private static partial Regex Names { get; }

    [GeneratedRegex(@"\bRules\.(\w+)")]
    private static partial Regex Rules { get; }

    /// <summary>
    /// The first value is the folder and the rest are the names it may mention. Backend has no
    /// others, so any match there fails.
    /// </summary>
    [Theory]
    [InlineData("Backend")]
    [InlineData("Scenes", "Scenes", "GameHost")]
    [InlineData("Fighters", "Fighters", "GameHost")]
    [InlineData("Scenery", "Scenery", "GameHost")]
    [InlineData("Popups", "Popups", "GameHost")]
    [InlineData("Widgets", "Fighters", "Scenery", "Widgets", "GameHost")]
    [InlineData("Battle", "Battle", "Fighters", "Scenery", "Tutorial", "GameHost")]
    [InlineData("Guidance", "Guidance", "Battle", "Fighters", "Scenery", "Popups", "GameHost")]
    public void Shared_folders_do_not_depend_on_screens(string folder, params string[] known) =>
        Assert.All(Files("Client/" + folder), file => Assert.All(Names.Matches(file), name => Assert.Contains(name.Groups[1].Value + name.Groups[2].Value, known)));

    /// <summary>
    /// Reuses the check above with the screen's own folder and the shared ones as known names, so a
    /// mention of Market within Arena fails.
    /// </summary>
    [Theory]
    [InlineData("Arena")]
    [InlineData("Club")]
    [InlineData("Crafting")]
    [InlineData("Dungeon")]
    [InlineData("Finale")]
    [InlineData("Inventory")]
    [InlineData("Lobby")]
    [InlineData("Market")]
    [InlineData("Profile")]
    [InlineData("Pve")]
    [InlineData("Quests")]
    [InlineData("Ranking")]
    [InlineData("Recruit")]
    [InlineData("Roster")]
    [InlineData("Startup")]
    public void Screens_do_not_depend_on_each_other(string folder) => Shared_folders_do_not_depend_on_screens(folder, folder, "Guidance", "Battle", "Fighters", "Scenery", "Popups", "GameHost");

    /// <summary>
    /// Files searches subfolders, so the count for Client includes Backend. Both counts are equal
    /// only if no file outside Backend contains the word.
    /// </summary>
    [Fact]
    public void Screens_ask_the_server_through_use_cases_only() =>
        Assert.Equal(Files("Client/Backend").Count(AsksItself), Files("Client").Count(AsksItself));

    static bool AsksItself(string file) => file.Contains("Repository", StringComparison.Ordinal);

    [Fact]
    public void The_engine_depends_only_on_the_clock_of_the_rules() =>
        Assert.All(Files("Engine"), file => Assert.All(Rules.Matches(file), name => Assert.Equal("Time", name.Groups[1].Value)));

    [Fact]
    public void The_art_depends_only_on_the_tables_of_the_rules() =>
        Assert.All(Files("Art"), file => Assert.All(Rules.Matches(file), name => Assert.Equal("Tables", name.Groups[1].Value)));

    /// <summary>These pictures are cached in files until the art itself changes, so they must not depend on tables of the rules.</summary>
    [Theory]
    [InlineData("Figures")]
    [InlineData("Scenery")]
    public void Pictures_cached_in_files_do_not_depend_on_the_rules(string folder) =>
        Assert.All(Files("Art/" + folder), file => Assert.DoesNotMatch(Rules, file));

    /// <summary>
    /// The compiler fills in the path of this source file, so the sources are found from there and
    /// not from the folder where the tests run.
    /// </summary>
    static string[] Files(string folder, [CallerFilePath] string here = "")
    {
        var files = Directory.GetFiles(Path.Combine(Path.GetDirectoryName(here)!, "../../../src", folder), "*.cs", SearchOption.AllDirectories);
        // Assert.All passes on an empty list, so without this check a renamed folder would make
        // its tests pass unnoticed.
        Assert.NotEmpty(files);
        return [.. files.Select(File.ReadAllText)];
    }
}
