namespace Dorvane.Client.Widgets;

/// <summary>A text that the player is asked for in a window: a code, unless more is said.</summary>
/// <param name="Hint">Stands in the empty field.</param>
/// <param name="Button">The label of the button that confirms the text.</param>
public sealed record TextQuestion(string Title, string Hint, string Button)
{
    /// <summary>For the names of players and teams.</summary>
    public const int LongestName = 15;

    /// <summary>Explains what is asked for.</summary>
    public string About { get; init; } = "";

    /// <summary>Stands in the field from the beginning, so that it can be changed.</summary>
    public string Current { get; init; } = "";

    public int Longest { get; init; } = 64;

    /// <summary>The characters of names and codes. By default, these are plain letters, digits and underscores.</summary>
    public Func<char, bool> Accepts { get; init; } = static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_';

    /// <summary>The text can have any characters, or be empty.</summary>
    public bool TakesAll { get; init; }
}
