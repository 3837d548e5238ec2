using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>Everything a battle depends on. The same setup and the same choices give the same battle.</summary>
public sealed record BattleSetup
{
    public required ulong Seed { get; init; }

    /// <summary>The skills and the things that there are: the same on all machines that fight this battle.</summary>
    public required GameContent Content { get; init; }

    /// <summary>Side 1. In a live battle that is the relay's first player on both machines.</summary>
    public required IReadOnlyList<Fighter> Team { get; init; }

    /// <summary>Brings the enemies, wave by wave. In the arena only its first wave fights.</summary>
    public BaseStage? Stage { get; init; }

    /// <summary>The wave of the stage that the battle begins with, from 1: who tries out its end needn't fight through the rest.</summary>
    public int StartAtWave { get; init; } = 1;

    /// <summary>A team of fighters as enemies, in place of a stage's: side 2.</summary>
    public IReadOnlyList<Fighter>? Opponents { get; init; }

    /// <summary>Fighters who were made by hand, each with its side. A side that has some needs no team, opponents or waves.</summary>
    public IReadOnlyList<Character.CharacterData> Recruits { get; init; } = [];

    public BattleKind Kind { get; init; } = BattleKind.Story;

    /// <summary>Side 1 plays on its own. Side 2 always does, except in a live battle.</summary>
    public bool AutoBattle { get; init; }

    /// <summary>What was chosen in a battle that is to be repeated. Only then is anybody asked.</summary>
    public IReadOnlyList<Choice> Choices { get; init; } = [];

    /// <summary>Says from which level on a fighter has its fourth skill and its ultimate.</summary>
    public Consul Settings { get; init; } = new();

    /// <summary>Told when something in a turn fails. The turn is over then, and the battle goes on. With nobody to tell, the failure stops it.</summary>
    public Action<Exception>? Failed { get; init; }

    public LogCore? Log { get; init; }
    public IBattleView View { get; init; } = IBattleView.None;
    public IBattleSound Sound { get; init; } = IBattleSound.Silent;
}

/// <summary>The one place that knows what kind of battle is going on.</summary>
public readonly record struct BattleKind(PlayCore.GameMode Mode, PvpType Pvp)
{
    public static BattleKind Story => new(PlayCore.GameMode.Stage, PvpType.HUMAN_VS_AI);

    public bool IsStage => Mode == PlayCore.GameMode.Stage;
    public bool IsArena => Mode == PlayCore.GameMode.PVP;

    /// <summary>Two people fight each other over the network.</summary>
    public bool IsLive => IsArena && Pvp == PvpType.HUMAN_VS_HUMAN;
}
