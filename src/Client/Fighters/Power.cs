using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>Shows the power of fighters the same way on every screen: their health, speed and attack, and in green all that is added.</summary>
static class Power
{
    /// <summary>Explains the two numbers.</summary>
    public const string About = "The health, speed and attack that they came with. In green, what the skills of their class, levels, training, equipment and the elements of the team add. In a fight, the places count as well.";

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

    /// <summary>The power of a team, such as "4,790 +211".</summary>
    public static string Tell(GameHost game, IEnumerable<Fighter?>? team)
    {
        List<Fighter> members = [.. (team ?? []).OfType<Fighter>()];
        var gained = members.Count == 0 ? 0 : ReadyFighter.Team(game, members).Zip(members).Sum(pair => GainOf(game, pair.First, pair.Second));
        return Tell(game.Backend.Teams.GetTeamPower(members), gained);
    }

    /// <summary>The power of one fighter, with the element bonuses of its team.</summary>
    public static string Tell(GameHost game, Fighter fighter) => Tell(game.Backend.Teams.GetTeamPower([fighter]), GainOf(game, ReadyFighter.Of(game, fighter), fighter));

    /// <summary>The power of a team as one number.</summary>
    public static int Of(GameHost game, IEnumerable<Fighter?> team) => ReadyFighter.Team(game, team).Sum(Whole) + team.OfType<Fighter>().Sum(SkillsOf);

    static string Tell(int born, int gained) => gained > 0 ? $"{born:N0} <color=good>+{gained:N0}</color>" : $"{born:N0}";

    static int GainOf(GameHost game, Character now, Fighter fighter) => Between(ReadyFighter.Of(game, fighter.AsItCame(), []), now) + SkillsOf(fighter);

    static int SkillsOf(Fighter fighter) => Skills.GetValueOrDefault((Fighter.Class)fighter.class_id);

    /// <summary>How much power a fighter has gained. Both values are rounded first, so that gains add up to the totals on the screen.</summary>
    public static int Between(Character before, Character now) => Whole(now) - Whole(before);

    static int Whole(Character fighter) => (int)MathF.Round(Strength.Of(fighter));
}
