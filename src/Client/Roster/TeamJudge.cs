using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>
/// Tells how much stronger a line-up is than a team. Everything that the game says about line-ups comes from here.
/// Usually the two fight each other, unless the team <see cref="IsStuck"/>.
/// </summary>
sealed class TeamJudge
{
    /// <summary>After the end of the story, no line-up may do worse here.</summary>
    const string HardestStage = "STG003_9";

    /// <summary>By what share of the waves chance alone can change how far a team gets.</summary>
    const float Luck = .08f;

    readonly string _stage;
    readonly Rehearsal _now;

    /// <param name="game">The running game.</param>
    /// <param name="team">The team with which others are compared. It fights in the stage first, so this takes a moment.</param>
    public TeamJudge(GameHost game, Fighter?[] team)
    {
        var ahead = Challenge.Ahead(game);
        (Game, Team, _stage) = (game, team, ahead?.Stage ?? HardestStage);
        _now = Rehearsal.Of(game, _stage, team, 2 * Rehearsal.Fights);
        if (ahead is not null && !_now.IsSafe && game.Backend.Teams.GetMembers().TrueForAll(static member => member.level == Fighter.HighestLevel)) Fight = ahead.Name;
    }

    public GameHost Game { get; }

    public Fighter?[] Team { get; }

    /// <summary>The name of the fight in which the team <see cref="IsStuck"/>. Empty if there is none.</summary>
    public string Fight { get; } = "";

    /// <summary>The team has learnt everything and still doesn't get through the fight ahead, so it counts who gets further there.</summary>
    public bool IsStuck => Fight.Length > 0;

    /// <summary>How often a line-up beats the team, or gets further. It is a half for two that are alike.</summary>
    /// <param name="fights">The number of seeds. The default is enough to see a difference that matters.</param>
    public float Compare(Fighter?[] lineUp, int? fights = null) => IsStuck ? Rehearsal.Of(Game, _stage, lineUp, fights ?? Rehearsal.Fights).Beats(_now)
        : Sparring.Try(Game, lineUp, Team, fights ?? Sparring.Fights);

    /// <summary>
    /// Whether a line-up that has been compared may be proposed. One that beats the team may still do worse in a stage, for example without the only bodyguard.
    /// One that gets further has to do so again with other seeds: of many that are tried, some are only lucky.
    /// </summary>
    public bool Confirms(Fighter?[] lineUp)
    {
        if (IsStuck) return Proposal.IsMore(Rehearsal.Of(Game, _stage, lineUp, after: 2 * Rehearsal.Fights).Beats(_now));
        var then = Rehearsal.Of(Game, _stage, lineUp);
        // What a team loses here that has learnt everything, no training brings back.
        return then.Progress >= _now.Progress - Luck && (then.Beats(_now) >= .5f || Array.Exists(Team, static member => member?.level < Fighter.HighestLevel));
    }

    /// <summary>The page before the fight ahead would say that a line-up wins less often than the team.</summary>
    public bool TellsLessOf(Fighter?[] lineUp) => Rehearsal.Judge(Game, _stage, lineUp).IsToldAsWorseThan(Rehearsal.Judge(Game, _stage, Team));

    /// <summary>The name of the fight in which a line-up may do no worse than the team.</summary>
    public static string NameFight(GameHost game) => Challenge.Ahead(game)?.Name ?? "the hardest fight";

    /// <summary>The share of fights from which a line-up is much stronger.</summary>
    const float Much = .75f;

    /// <summary>What a share means, in the same words on all screens. A figure would say a little more or less with every search.</summary>
    /// <param name="rival">What the other team is called.</param>
    public static string Tell(float share, string rival) => share switch
    {
        < Proposal.AsStrong => $"<color=bad>{(share <= 1 - Much ? "much " : "")}weaker</color> than {rival}",
        <= 1 - Proposal.AsStrong => $"as strong as {rival}",
        _ => $"<color=good>{(share >= Much ? "much " : "")}stronger</color> than {rival}",
    };
}
