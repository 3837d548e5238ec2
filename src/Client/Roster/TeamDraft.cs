using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>A line-up that the player changes. It is stored only when it is saved.</summary>
sealed class TeamDraft(IEnumerable<Fighter?> members)
{
    (Fighter?[] Before, Fighter?[] After)? _filling;

    public Fighter?[] LineUp { get; } = [.. members];

    /// <summary>The place to which the next chosen fighter comes.</summary>
    public int Place { get; set; } = Team.Size - 1;

    /// <summary>The player has come to the screen for this, and leaves with it.</summary>
    public bool IsWholeVisit { get; set; }

    /// <summary>AUTO FILL has made the line-up as it is. The player's own may have been better, and was stored nowhere.</summary>
    public bool IsFilled => _filling is var (_, after) && LineUp.SequenceEqual(after);

    /// <summary>Takes over a line-up. If there was somebody in this one before, that can be undone.</summary>
    public void Fill(Fighter?[] filled)
    {
        if (Array.Exists(LineUp, static member => member is not null)) _filling = ([.. LineUp], filled);
        Take(filled);
    }

    public void UndoFilling() => Take(_filling!.Value.Before);

    public void Take(Fighter?[] lineUp) => lineUp.CopyTo(LineUp, 0);
}
