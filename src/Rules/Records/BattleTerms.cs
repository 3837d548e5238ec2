using System.Text.Json.Serialization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>
/// What a battle begins with. The server writes it into its books and tells the game, which fights by it.
/// With the choices of its report the server repeats the battle from it, and what comes of that counts.
/// </summary>
public sealed class BattleTerms : IBrief
{
    /// <summary>A stage can be begun again as often as somebody likes, and is another battle each time, by the next seed. After so many the first one comes again.</summary>
    public const int Repeats = 20;

    /// <summary>The lesson is fought on a good day, and looks for one among so many.</summary>
    public const int DaysOfLesson = 1000;

    public long seed;

    /// <summary>The stage, or in the arena the bots that wait there. Against <see cref="opponents"/> it is only the ground.</summary>
    public string stage = "";
    public List<Combatant> team = [];

    /// <summary>The team of a player who isn't there; null for the enemies of the stage.</summary>
    public List<Combatant>? opponents;

    // The settings of the server that rules go by.
    public int skill4_unlock_level, ultimate_skill_unlock_level;

    [JsonIgnore] public Consul Settings => new() { SKILL4_UNLOCK_LEVEL = skill4_unlock_level, ULTIMATE_SKILL_UNLOCK_LEVEL = ultimate_skill_unlock_level };

    /// <summary>The seed is one of those by which this battle can be fought.</summary>
    public bool Allows(long seed, BaseStage stage, BattleKind kind) =>
        seed >= this.seed && seed - this.seed < (kind.IsArena ? 1 : stage.hasTutorial ? DaysOfLesson : Repeats);

    /// <summary>A team for one battle.</summary>
    /// <param name="known">The same fighters, or some of them, as the game has them.</param>
    public static List<Fighter> Enter(List<Combatant> team, GameContent content, IReadOnlyList<Fighter> known) =>
        team.ConvertAll(one => one.Enter(content, known.FirstOrDefault(fighter => fighter.fighter_id == one.fighter_id)));

    /// <summary>The battle as the server repeats it.</summary>
    public BattleSetup SetUp(long seed, BaseStage stage, BattleKind kind, GameContent content) => new()
    {
        Seed = (ulong)seed,
        Content = content,
        Team = Enter(team, content, []),
        Opponents = opponents is null ? null : Enter(opponents, content, []),
        Stage = stage,
        Kind = kind,
        Settings = Settings,
    };
}
