using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>A line-up that the player is editing. It isn't stored until the player saves it.</summary>
sealed class TeamDraft(IEnumerable<Fighter?> members)
{
    (Fighter?[] Before, Fighter?[] After)? _filling;

    public Fighter?[] LineUp { get; } = [.. members];

    /// <summary>The selected place, which gets the fighter that the player clicks in the list.</summary>
    public int Place { get; set; } = Team.Size - 1;

    /// <summary>Whether the player has come to the screen only to edit the team. Cancelling then leaves the screen.</summary>
    public bool IsOnlyPurpose { get; set; }

    /// <summary>Whether the line-up is still as AUTO FILL has made it, so that this can be undone.</summary>
    public bool IsFilled => _filling is var (_, after) && LineUp.SequenceEqual(after);

    /// <summary>Takes over a line-up that AUTO FILL has made.</summary>
    public void Fill(Fighter?[] filled)
    {
        if (Array.Exists(LineUp, static member => member is not null)) _filling = ([.. LineUp], filled);
        Take(filled);
    }

    public void UndoFilling() => Take(_filling!.Value.Before);

    public void Take(Fighter?[] lineUp) => lineUp.CopyTo(LineUp, 0);
}
