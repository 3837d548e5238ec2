using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Lets the line-up that the player builds fight the stored team, in the background.</summary>
sealed class LineUpTrial(GameHost game)
{
    Fighter?[] _tried = [];
    Task<float>? _fights;

    /// <summary>How often the line-up wins, once that is known.</summary>
    public float? Share { get; private set; }

    public bool IsRunning => _fights is not null;

    /// <summary>Forgets the last line-up and tries this one, unless it is the same. There is nothing to try without fighters, or with the stored team itself.</summary>
    /// <param name="newcomer">Counts as trained.</param>
    /// <returns>Whether the line-up is another one.</returns>
    public bool Begin(Fighter?[] lineUp, Fighter?[] stored, Fighter? newcomer)
    {
        if (lineUp.Length > 0 && _tried.SequenceEqual(lineUp)) return false;
        (_tried, _fights, Share) = (lineUp, null, null);
        if (!stored.SequenceEqual(lineUp) && HasFighters(stored) && HasFighters(lineUp)) _fights = Task.Run(() =>
        {
            var judge = new TeamJudge(game, stored);
            var dressed = Outfit.DressComers(game, lineUp, stored);
            return Proposal.Compare(judge, dressed, newcomer is null ? null : dressed.ElementAtOrDefault(Array.IndexOf(lineUp, newcomer)));
        });
        return true;

        static bool HasFighters(Fighter?[] team) => Array.Exists(team, static member => member is not null);
    }

    /// <returns>Whether the result has just come.</returns>
    public bool Update()
    {
        if (_fights is not { IsCompletedSuccessfully: true }) return false;
        (Share, _fights) = (_fights.Result, null);
        return true;
    }
}
