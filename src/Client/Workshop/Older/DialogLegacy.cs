namespace Dorvane.Client.Workshop.Older;

/// <summary>The dialogue before a stage.</summary>
/// <param name="ID">The id of the stage.</param>
/// <param name="Lines">At least one.</param>
/// <param name="IsIntro">Whether it continues by itself, without showing names.</param>
sealed record DialogLegacy(string ID, DialogLegacy.Line[] Lines, bool IsIntro = false)
{
    /// <summary>Who speaks: a fighter on the left, an enemy on the right, the player in the middle, the narrator, or everybody.</summary>
    public enum LineType { Player, Enemy, Character, System, All }

    /// <param name="Name">The class of a fighter or the name of an enemy.</param>
    /// <param name="Background">The stage whose background fades in with this line. Empty to keep the current one.</param>
    public sealed record Line(LineType Type, string Text, string Name = "", string Background = "");

    public static IReadOnlyList<DialogLegacy> All { get; } =
    [
        new("STG000_0",
        [
            new(LineType.System, "Night. The city goes to sleep, and the streets wake up."),
            new(LineType.System, "Where the police no longer go, others keep order."),
            new(LineType.System, "They have one rule: whoever still stands is right."),
            new(LineType.System, "So people began to train. In cellars, in yards, in old halls."),
            new(LineType.System, "Four fighters to a team, and a coach who sees what they can't."),
            new(LineType.System, "One of these teams has just lost its coach."),
            new(LineType.Player, "Left, right, step back. And who counts the rounds now?", "Brawler", "STG000_0"),
            new(LineType.Enemy, "Nobody. From Friday on this hall is ours.", "Boss Thug", "STG000_0"),
            new(LineType.Player, "Then come on Friday.", "Brawler", "STG000_0"),
            new(LineType.Player, "He only says that because he has a plan. You do have one?", "Trickster", "STG000_0"),
            new(LineType.Enemy, "I see four of you, and nobody who tells you where to stand.", "Thug Girl", "STG000_0"),
            new(LineType.Player, "Somebody will.", "Stalker", "STG000_0"),
            new(LineType.System, "Where you stand decides what you can do."),
            new(LineType.System, "Who stands in front is hit first."),
            new(LineType.System, "Who stands behind has to be reached."),
            new(LineType.Player, "I stay in front. I like to see them coming.", "Brawler"),
            new(LineType.Player, "And I like to see them looking at you.", "Trickster"),
            new(LineType.Enemy, "Friday!", "Boss Thug"),
            new(LineType.Player, "Our new coach comes with the last train. Don't be late.", "Stalker", "STG002_2"),
            new(LineType.System, "That is you."),
        ], IsIntro: true),
        new("STG001_1",
        [
            new(LineType.System, "The Streets, a little after midnight."),
            new(LineType.Player, "This is the market. It has never been this quiet.", "Trickster"),
            new(LineType.Enemy, "We told them to close early. You can pay the toll for all of them.", "Thug Girl"),
            new(LineType.Character, "Nobody pays. Take your places."),
            new(LineType.All, "Yes, coach!"),
        ]),
    ];
}
