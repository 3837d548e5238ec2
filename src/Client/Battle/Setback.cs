using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>A fight that a fully trained team has lost. The game doesn't send the player there again until the team has something new.</summary>
static class Setback
{
    public static void Remember(GameHost game, string stage)
    {
        var team = game.Backend.Teams.GetMembers();
        if (team.TrueForAll(static member => member.level == Fighter.HighestLevel)) game.Settings.SetString(SavedKeys.LostWith(game.Session, stage), string.Join(' ', Describe(team)));
    }

    /// <summary>The team has nothing new since it lost there. What it has used up doesn't count.</summary>
    public static bool Stands(GameHost game, string stage) => game.Settings.GetString(SavedKeys.LostWith(game.Session, stage)) is { Length: > 0 } lost
        && !Describe(game.Backend.Teams.GetMembers()).Except(lost.Split(' ')).Any();

    static IEnumerable<string> Describe(List<Fighter> team) => team.SelectMany(static (member, place) =>
        (member.equipments ?? []).Select(worn => $"{member.fighter_id}/{worn.slot_id}/{worn.rid}").Append($"{place}:{member.fighter_id}:{member.level}:{member.skill_point}"));
}
