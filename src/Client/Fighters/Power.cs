using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Fighters;

/// <summary>Shows the power of fighters the same way on every screen: one number for all that makes them strong.</summary>
static class Power
{
    /// <summary>What the skills of a class are worth, by the fights that a team wins with it; see docs/balance.md.</summary>
    static readonly Dictionary<Fighter.Class, int> Skills = new()
    {
        [Fighter.Class.AllRounder] = 100,
        [Fighter.Class.Bodyguard] = 550,
        [Fighter.Class.Duelist] = 50,
        [Fighter.Class.Stalker] = 0,
        [Fighter.Class.Acrobat] = 200,
        [Fighter.Class.Trickster] = 100,
        [Fighter.Class.Destroyer] = 950,
        [Fighter.Class.Brawler] = 850,
    };

    /// <summary>What the traits and the better skills of the rarest are worth, in the same way.</summary>
    static readonly Dictionary<Fighter.Rarity, int> Finest = new()
    {
        [Fighter.Rarity.Epic] = 140,
        [Fighter.Rarity.Legendary] = 280,
    };

    /// <summary>The power that an element bonus adds for each member of the team, in addition to the stats that it raises.</summary>
    static readonly Dictionary<string, int> Bonuses = new()
    {
        ["WATER"] = 75,
        ["WIND"] = 25,
        ["FIRE"] = -75,
        ["ELECTRIC"] = -40,
        ["EARTH"] = -30,
    };

    /// <summary>The power that a team loses for each member in a place that doesn't suit its class. If it were more, a weak fighter there would count less than an empty place.</summary>
    const int Misplaced = 1300;

    /// <summary>Explains the number to the player.</summary>
    public const string Meaning = "More POWER wins more fights. Levels, skills, gear and places all count.";

    /// <summary>The power of a team, such as "9,029".</summary>
    public static string Tell(GameHost game, IEnumerable<Fighter?>? team) => $"{Of(game, team):N0}";

    /// <summary>The power of one fighter, with the element bonuses of its team, in a place that suits it.</summary>
    public static string Tell(GameHost game, Fighter fighter) =>
        $"{game.Backend.Teams.GetTeamPower([fighter]) + GainOf(ReadyFighter.Of(game, fighter), fighter, game.Content, SettingsOf(game)):N0}";

    /// <summary>The power of a team as a number.</summary>
    public static int Of(GameHost game, IEnumerable<Fighter?>? team) => Of([.. (team ?? []).OfType<Fighter>()], game.Content, SettingsOf(game));

    /// <summary>The same for callers without a running game.</summary>
    public static int Of(IReadOnlyCollection<Fighter> team, GameContent content, Consul settings) =>
        team.Count == 0 ? 0 : ReadyTeam.Of(team, content, settings).Zip(team).Sum(pair => ShareOf(pair.First, pair.Second, content, settings)) - LossOf(team);

    /// <summary>What a member adds to the power of its team.</summary>
    /// <param name="now">The same fighter, as it is in that team.</param>
    public static int ShareOf(Character now, Fighter fighter, GameContent content, Consul settings) => TeamUseCase.Weigh([fighter], content) + GainOf(now, fighter, content, settings);

    static Consul SettingsOf(GameHost game) => game.Session.consul ?? new();

    static int GainOf(Character now, Fighter fighter, GameContent content, Consul settings) =>
        Between(ReadyTeam.Of(fighter.AsItCame(), [], content, settings), now) + SkillsOf((Fighter.Class)fighter.class_id) + FinestOf((Fighter.Rarity)fighter.rarity_id)
        + MasterElementData.GetElementBonusDescription(now.teamElements).Sum(static bonus => BonusOf(bonus.bonusElement));

    /// <summary>The power that a team loses because of members in wrong places. A single fighter has no place yet.</summary>
    public static int LossOf(IReadOnlyCollection<Fighter> team) => team.Count < 2 ? 0 : Misplaced * team.Where(static (member, place) => member.IsMisplacedAt(place)).Count();

    /// <inheritdoc cref="Skills"/>
    public static int SkillsOf(Fighter.Class kind) => Skills.GetValueOrDefault(kind);

    /// <inheritdoc cref="Finest"/>
    public static int FinestOf(Fighter.Rarity rarity) => Finest.GetValueOrDefault(rarity);

    /// <inheritdoc cref="Bonuses"/>
    public static int BonusOf(string element) => Bonuses.GetValueOrDefault(element);

    /// <summary>How much power a fighter has gained. Both values are rounded first, so that gains add up to the totals on the screen.</summary>
    public static int Between(Character before, Character now) => Whole(now) - Whole(before);

    static int Whole(Character fighter) => (int)MathF.Round(Strength.Of(fighter));
}
