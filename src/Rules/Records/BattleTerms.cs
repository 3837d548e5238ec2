using System.Text.Json.Serialization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>
/// The initial data of a battle. The server stores it and sends it to the client, which fights with it.
/// With this data and the choices in the client's report the server repeats the battle, and only that result counts.
/// </summary>
public sealed class BattleTerms : IBrief
{
    /// <summary>A stage can be restarted any number of times, each time with the next seed. After this many, the first seed comes again.</summary>
    public const int Repeats = 20;

    /// <summary>How many seeds the client may search for one that suits the tutorial.</summary>
    public const int DaysOfLesson = 1000;

    public long seed;

    /// <summary>The stage, or the bot team in the arena. With <see cref="opponents"/> it is only the background.</summary>
    public string stage = "";
    public List<Combatant> team = [];

    /// <summary>The team of an absent player. Null to fight the enemies of the stage.</summary>
    public List<Combatant>? opponents;

    // Server settings that affect the rules.
    public int skill4_unlock_level, ultimate_skill_unlock_level;

    [JsonIgnore] public Consul Settings => new() { SKILL4_UNLOCK_LEVEL = skill4_unlock_level, ULTIMATE_SKILL_UNLOCK_LEVEL = ultimate_skill_unlock_level };

    /// <summary>True if this battle may be fought with this seed.</summary>
    public bool Allows(long seed, BaseStage stage, BattleKind kind) =>
        seed >= this.seed && seed - this.seed < (kind.IsArena ? 1 : stage.hasTutorial ? DaysOfLesson : Repeats);

    /// <summary>Creates a team for one battle.</summary>
    /// <param name="known">The client's own records of these fighters, as far as it has them.</param>
    public static List<Fighter> Enter(List<Combatant> team, GameContent content, IReadOnlyList<Fighter> known) =>
        team.ConvertAll(one => one.Enter(content, known.FirstOrDefault(fighter => fighter.fighter_id == one.fighter_id)));

    /// <summary>The setup with which the server repeats the battle.</summary>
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
