using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Items;

/// <summary>Lets the first things that boxes and crafting bring be of use to the player's team. Later, players have others to give them to.</summary>
sealed class Fitting(GameRequest request)
{
    /// <summary>The last stage before which things are chosen like that.</summary>
    public const int LastStage = 10;

    /// <summary>Read once for each request: a hundred things can be crafted at once, and all other writers wait meanwhile. Null after the last stage, when nothing is chosen any more.</summary>
    readonly Lazy<List<Fighter>?> _team = new(() => request.GetStoryIndex() > LastStage ? null : ReadTeam(request));

    /// <summary>Those of some items that suit the team best: what goes into an empty place, or else in place of something, or else once points are free. All of them if nobody can wear any.</summary>
    public List<Item> Choose(IEnumerable<Item> kinds)
    {
        List<Item> all = [.. kinds];
        if (all.Count < 2 || _team.Value is not { } team) return all;
        var uses = all.ConvertAll(item => team.SelectMany(member => Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => Rate(member, item, slot))).Max());
        var best = uses.Max();
        return [.. all.Where((_, place) => uses[place] == best)];
    }

    static List<Fighter> ReadTeam(GameRequest request)
    {
        var team = request.GetTeam();
        foreach (var member in team) member.generateExtraStatus(true, ContentTable.Content);
        return team;
    }

    static int Rate(Fighter member, Item item, int slot) =>
        !member.CanEverWear(item, slot, ContentTable.Content) ? 0
        : member.WhyNotEquip(item, slot, ContentTable.Content).Length > 0 ? 1
        : member.equipments?.Exists(worn => worn.slot_id == slot) == true ? 2 : 3;
}
