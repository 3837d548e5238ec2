using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The line-up with a fighter outside the team who would make it stronger. It is searched in the background.</summary>
sealed class ComingTalent(GameHost game)
{
    Task<Proposal?>? _search;

    /// <summary>Null if there is nobody, or as long as that isn't known.</summary>
    public Proposal? Proposal { get; private set; }

    public bool IsSearching => _search is not null;

    public void Search(IEnumerable<Fighter?> team) => (Proposal, _search) = (null, game.Talents.Find(team));

    /// <returns>Whether the result has just come.</returns>
    public bool Update()
    {
        if (_search is not { IsCompletedSuccessfully: true, Result: var found }) return false;
        (Proposal, _search) = (found?.Renew(game), null);
        return true;
    }
}
