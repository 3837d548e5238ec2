using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The members of a team before it is changed, and what everybody wears then.</summary>
sealed class FormerTeam(GameHost game, Team team)
{
    /// <summary>The words on the button that brings it back.</summary>
    public const string Call = "OLD TEAM BACK";

    readonly List<int?> _members = team.fighters.ConvertAll(static member => member?.fighter_id);
    readonly WornGear _worn = new(game);

    /// <summary>"Onyx and Vega put on gear of Jinx and from the bag." Empty if nobody has put anything on since then.</summary>
    public string TellNewGear()
    {
        var changes = _worn.FindChanges();
        string[] sources = [Names(changes.Select(static one => one.From)) is { Length: > 0 } givers ? $"of {givers}" : "", changes.Exists(static one => one.From == 0) ? "from the bag" : ""];
        return changes.Count == 0 ? "" : $"{Names(changes.Select(static one => one.To))} put on gear {string.Join(" and ", sources.Where(static source => source.Length > 0))}.";

        string Names(IEnumerable<int> ids) => OfferWords.NamesOf([.. ids.Distinct().Select(id => game.Session.getFighterById(id)).OfType<Fighter>()]);
    }

    public async Task Return()
    {
        await game.Backend.Teams.Store(team, team.teamName, _members.ConvertAll(game.Session.getFighterById));
        await _worn.PutOn();
    }
}
