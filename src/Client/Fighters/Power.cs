using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>Shows the power of fighters the same way on every screen: one number for all that makes them strong.</summary>
static class Power
{
    /// <summary>What the skills of a class are worth, by the arena fights that it wins. Without it, a team of stronger classes would often have less power.</summary>
    static readonly Dictionary<Fighter.Class, int> Skills = new()
    {
        [Fighter.Class.AllRounder] = 95,
        [Fighter.Class.Bodyguard] = 600,
        [Fighter.Class.Duelist] = 30,
        [Fighter.Class.Stalker] = 400,
        [Fighter.Class.Acrobat] = 0,
        [Fighter.Class.Trickster] = 645,
        [Fighter.Class.Destroyer] = 915,
        [Fighter.Class.Brawler] = 710,
    };

    /// <summary>The power of a team, such as "9,029".</summary>
    public static string Tell(GameHost game, IEnumerable<Fighter?>? team) => $"{Of(game, team):N0}";

    /// <summary>The power of one fighter, with the element bonuses of its team.</summary>
    public static string Tell(GameHost game, Fighter fighter) => $"{game.Backend.Teams.GetTeamPower([fighter]) + GainOf(game, ReadyFighter.Of(game, fighter), fighter):N0}";

    /// <summary>The power of a team as a number.</summary>
    public static int Of(GameHost game, IEnumerable<Fighter?>? team)
    {
        List<Fighter> members = [.. (team ?? []).OfType<Fighter>()];
        return members.Count == 0 ? 0 : game.Backend.Teams.GetTeamPower(members) + ReadyFighter.Team(game, members).Zip(members).Sum(pair => GainOf(game, pair.First, pair.Second));
    }

    /// <summary>What a team would have without anything that it has gained.</summary>
    public static int Born(GameHost game, IEnumerable<Fighter?> team) => game.Backend.Teams.GetTeamPower([.. team.OfType<Fighter>()]);

    /// <summary>Explains the power of a team, and how much of it has been gained.</summary>
    public static string Explain(GameHost game, IEnumerable<Fighter?> team)
    {
        var born = Born(game, team);
        return $"{born:N0} for the health, speed and attack they came with, and {Of(game, team) - born:N0} for the skills of their class, levels, training, equipment and the elements of the team. In a fight, places matter too.";
    }

    static int GainOf(GameHost game, Character now, Fighter fighter) => Between(ReadyFighter.Of(game, fighter.AsItCame(), []), now) + SkillsOf(fighter);

    static int SkillsOf(Fighter fighter) => Skills.GetValueOrDefault((Fighter.Class)fighter.class_id);

    /// <summary>How much power a fighter has gained. Both values are rounded first, so that gains add up to the totals on the screen.</summary>
    public static int Between(Character before, Character now) => Whole(now) - Whole(before);

    static int Whole(Character fighter) => (int)MathF.Round(Strength.Of(fighter));
}
