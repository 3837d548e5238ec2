using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>A line-up with somebody new in the team.</summary>
/// <param name="Who">The new fighter. A member if only places change.</param>
/// <param name="Leaver">The fighter who leaves the team for it. Null if a place was free, or if only places change.</param>
/// <param name="Gain">How much more power the team has with it. Whoever is new wears what is at hand. If the fighter has to train for it, this is only about right, because the player chooses what is trained.</param>
/// <param name="Level">The level from which the new fighter belongs there.</param>
sealed record Proposal(Fighter Who, Fighter?[] LineUp, Fighter? Leaver, int Gain, int Level)
{
    /// <summary>Whether it is worth a change is up to the player: the team gains too little for anybody to miss it, or the player has chosen who would make room.</summary>
    public bool IsOpen { get; init; }

    /// <summary>The share of fights that the team wins against the present one with a legend who has learnt everything. 0 if nobody has tried.</summary>
    public float Wins { get; init; }

    public bool NeedsTraining => Level > Who.level;

    /// <summary>The place of the new fighter.</summary>
    public int Slot => Array.IndexOf(LineUp, Who);

    /// <summary>The training that the new fighter needs first. Null if it needs none, or none would help.</summary>
    public CatchUp? TrainingIn(GameHost game) => CatchUp.To(game, Who, Level);

    /// <summary>The same proposal with the session's current fighter objects: it creates new ones when it loads the roster again.</summary>
    public Proposal Renew(GameHost game)
    {
        return this with { Who = Now(Who)!, LineUp = Array.ConvertAll(LineUp, Now), Leaver = Now(Leaver) };

        Fighter? Now(Fighter? fighter) => game.Session.getFighterById(fighter?.fighter_id);
    }
}
