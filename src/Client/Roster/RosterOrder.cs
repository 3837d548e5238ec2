using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>The order in which the player likes to see the club, the same on all screens that ask for it.</summary>
static class RosterOrder
{
    /// <summary>So many who joined last count as new, until they have trained.</summary>
    const int MostNew = 3;

    /// <summary>The settings store the index, so the order of these entries must not change.</summary>
    static readonly (string Name, Func<IEnumerable<Fighter>, IEnumerable<Fighter>> Sort)[] Orders =
    [
        ("By date joined", static list => list.OrderBy(fighter => fighter.fighter_id)),
        ("By rarity", static list => list.OrderByDescending(fighter => fighter.rarity_id)),
        ("By level", static list => list.OrderByDescending(fighter => fighter.level)),
        ("By class", static list => list.OrderBy(fighter => fighter.class_id)),
    ];

    static int Chosen(GameHost game) => Math.Clamp(game.Settings.GetInt(SavedKeys.OrderBy), 0, Orders.Length - 1);

    /// <summary>Sorts a list as the player has chosen. Equal fighters keep their previous order.</summary>
    public static List<Fighter> Sort(GameHost game, IEnumerable<Fighter> fighters) => [.. Orders[Chosen(game)].Sort(fighters)];

    /// <summary>For the gym: the team comes first, then whom the player has come for, then who is new, and the rest as the player has chosen.</summary>
    public static List<Fighter> ForTraining(GameHost game, Fighter trainee)
    {
        var all = game.Session.fighters ?? [];
        return [.. game.Backend.Teams.GetMembers().Append(trainee).Concat(all.OrderByDescending(static fighter => fighter.fighter_id).Take(MostNew).Where(static fighter => fighter.level == 1)).Concat(Sort(game, all)).Distinct()];
    }

    /// <summary>Lets the player choose the order.</summary>
    public static DropDown Choice(GameHost game, Action changed) => game.Ui.DropDown([.. Orders.Select(static one => one.Name)], Chosen(game), order =>
    {
        game.Settings.SetInt(SavedKeys.OrderBy, order);
        changed();
    }, 250);
}
