using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>A line-up that the player changes. It is stored only when it is saved.</summary>
sealed class TeamDraft(GameHost game, IEnumerable<Fighter?> members)
{
    (Fighter?[] Before, Fighter?[] After)? _filling;

    public Fighter?[] LineUp { get; } = [.. members];

    /// <summary>The place to which the next chosen fighter comes.</summary>
    public int Place { get; set; } = Team.Size - 1;

    /// <summary>The proposal that the line-up follows, if the game has made it.</summary>
    public Proposal? Proposal { get; set; }

    /// <summary>Whom that proposal brings in, as long as the player agrees. The fighter may have trained less than the team.</summary>
    public Fighter? Newcomer => Array.Find(LineUp, member => member is not null && member.fighter_id == Proposal?.Who.fighter_id);

    /// <summary>How the line-up fares against the stored team.</summary>
    public LineUpTrial Trial { get; } = new(game);

    /// <summary>What AUTO FILL names in place of this line-up.</summary>
    public (Fighter?[] LineUp, float Share)? Better { get; set; }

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
