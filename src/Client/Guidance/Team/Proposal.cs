using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>A suggested line-up with a new member.</summary>
/// <param name="Who">The new member. If only places change, one of the old ones.</param>
/// <param name="Leaver">The fighter who is replaced. Null if a place was free, or if only places change.</param>
/// <param name="Gain">The power that the team gains. The new member wears gear that is available. If it has to be trained first, this is an estimate, because the player chooses what it trains.</param>
/// <param name="Level">The lowest level on which the new member is worth its place.</param>
sealed record Proposal(Fighter Who, Fighter?[] LineUp, Fighter? Leaver, int Gain, int Level)
{
    /// <summary>Whether the game advises the change. False if the team gains too little by it.</summary>
    public bool IsAdvised { get; init; } = true;

    /// <summary>The share of fights that the team wins against the present one with a legend who has learnt everything. 0 if nobody has tried.</summary>
    public float Wins { get; init; }

    public bool NeedsTraining => Level > Who.level;

    /// <summary>The place of the new member.</summary>
    public int Slot => Array.IndexOf(LineUp, Who);

    /// <summary>The training that the new member needs first. Null if it needs none.</summary>
    public CatchUp? TrainingIn(GameHost game) => CatchUp.To(game, Who, Level);

    /// <summary>The same proposal with the session's current fighter objects: it creates new ones when it loads the roster again.</summary>
    public Proposal Renew(GameHost game)
    {
        return this with { Who = Now(Who)!, LineUp = Array.ConvertAll(LineUp, Now), Leaver = Now(Leaver) };

        Fighter? Now(Fighter? fighter) => game.Session.getFighterById(fighter?.fighter_id);
    }
}
