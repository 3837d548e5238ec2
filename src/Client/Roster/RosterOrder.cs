using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>The order of all lists of fighters, as chosen by the player.</summary>
static class RosterOrder
{
    public const int Wide = 250;

    /// <summary>How many of the fighters who joined last count as new, as long as they haven't trained.</summary>
    const int MostNew = 3;

    /// <summary>The settings store the index, so the order of these entries must not change.</summary>
    static readonly (string Name, Func<GameHost, IEnumerable<Fighter>, IEnumerable<Fighter>> Sort)[] Orders =
    [
        ("By date joined", static (_, list) => list.OrderBy(fighter => fighter.fighter_id)),
        ("By rarity", static (_, list) => list.OrderByDescending(fighter => fighter.rarity_id)),
        ("By level", static (_, list) => list.OrderByDescending(fighter => fighter.level)),
        ("By class", static (_, list) => list.OrderBy(fighter => fighter.class_id)),
        ("Team first", TeamFirst),
    ];

    /// <summary>Until the player chooses another order, the team comes first.</summary>
    static int Chosen(GameHost game) => Math.Clamp(game.Settings.GetInt(SavedKeys.OrderBy, Orders.Length - 1), 0, Orders.Length - 1);

    /// <summary>Sorts a list as the player has chosen. Equal fighters keep their previous order.</summary>
    public static List<Fighter> Sort(GameHost game, IEnumerable<Fighter> fighters) => [.. Orders[Chosen(game)].Sort(game, fighters)];

    /// <summary>The team, the fighter that the player selected last, new fighters, and then all others by their level.</summary>
    static IEnumerable<Fighter> TeamFirst(GameHost game, IEnumerable<Fighter> list)
    {
        var all = list.OrderByDescending(static fighter => fighter.fighter_id).ToList();
        return game.Backend.Teams.GetMembers().Append(SelectedFighter.Of(game)).OfType<Fighter>().Where(all.Contains)
            .Concat(all.Take(MostNew).Where(static fighter => fighter.level == 1)).Concat(all.OrderByDescending(static fighter => fighter.level)).Distinct();
    }

    /// <summary>Lets the player choose the order.</summary>
    public static DropDown Choice(GameHost game, Action changed) => game.Ui.DropDown([.. Orders.Select(static one => one.Name)], Chosen(game), order =>
    {
        game.Settings.SetInt(SavedKeys.OrderBy, order);
        changed();
    }, Wide);
}
