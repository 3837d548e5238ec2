using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>Everything a battle depends on. The same setup and the same choices give the same battle.</summary>
public sealed record BattleSetup
{
    public required ulong Seed { get; init; }

    /// <summary>Skills and items. All machines that fight this battle need the same.</summary>
    public required GameContent Content { get; init; }

    /// <summary>Side 1. In a live battle that is the relay's first player, on both machines.</summary>
    public required IReadOnlyList<Fighter> Team { get; init; }

    /// <summary>Provides the enemies, wave by wave. The arena uses only the first wave.</summary>
    public BaseStage? Stage { get; init; }

    /// <summary>The wave to begin with, from 1. Lets the end of a stage be tried out without fighting through the rest.</summary>
    public int StartAtWave { get; init; } = 1;

    /// <summary>Side 2, if it is a team of fighters instead of a stage's enemies.</summary>
    public IReadOnlyList<Fighter>? Opponents { get; init; }

    /// <summary>Fighters put together by hand, each with its side. They replace the team, opponents or waves of that side.</summary>
    public IReadOnlyList<Character.CharacterData> Recruits { get; init; } = [];

    public BattleKind Kind { get; init; } = BattleKind.Story;

    /// <summary>Side 1 plays on its own. Side 2 always does, except in a live battle.</summary>
    public bool AutoBattle { get; init; }

    /// <summary>The choices of a battle to be repeated. Players and scripts are only asked once these are used up.</summary>
    public IReadOnlyList<Choice> Choices { get; init; } = [];

    /// <summary>Sets the levels that unlock a fighter's fourth skill and its ultimate.</summary>
    public Consul Settings { get; init; } = new();

    /// <summary>Called when something in a turn throws an exception. The turn then ends and the battle goes on. If null, the exception is passed on.</summary>
    public Action<Exception>? Failed { get; init; }

    public LogCore? Log { get; init; }
    public IBattleView View { get; init; } = IBattleView.None;
    public IBattleSound Sound { get; init; } = IBattleSound.Silent;
}

/// <summary>The mode and the kind of opponents, with the distinctions that the rules make.</summary>
public readonly record struct BattleKind(PlayCore.GameMode Mode, PvpType Pvp)
{
    public static BattleKind Story => new(PlayCore.GameMode.Stage, PvpType.HUMAN_VS_AI);

    public bool IsStage => Mode == PlayCore.GameMode.Stage;
    public bool IsArena => Mode == PlayCore.GameMode.PVP;

    /// <summary>Two people fight each other over the network.</summary>
    public bool IsLive => IsArena && Pvp == PvpType.HUMAN_VS_HUMAN;
}
