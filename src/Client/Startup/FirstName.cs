using Dorvane.Rules.Records;

namespace Dorvane.Client.Startup;

/// <summary>Asks new players for their name.</summary>
static class FirstName
{
    /// <summary>The number of a name that no founder has, and how many such names follow.</summary>
    const int FirstFree = 1005, Free = 44;

    public static readonly TextQuestion Question = new("Welcome to the street", "Your name", "THAT'S ME")
    {
        About = "What should we call you?",
        Longest = TextQuestion.LongestName,
        Improve = Improve,
    };

    static (string Why, string Better)? Improve(string typed) =>
        // Whoever has no idea gets one with the first press of the button, and takes it with the second.
        typed.Length == 0 ? ("Need an idea? Try the name above.", "Coach" + FighterNames.Of(FirstFree + Random.Shared.Next(Free)))
        // In battles, fighters and player speak under their names.
        : FighterNames.IsFounder(typed) ? ($"A fighter in your team is called {typed}. Try the name above.", "Coach" + typed)
        : null;
}
