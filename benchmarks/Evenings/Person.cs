using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Plays like an average person: three of four turns are planned, and the fourth is left to the fighter's script.</summary>
sealed class Person(ulong seed) : IBattleView
{
    const int PlannedOfFour = 3;
    const float ThinksFor = 4;

    readonly IBattleView _plan = new Planner();
    readonly Dice _mood = new(seed);

    /// <summary>Seconds spent on choices, while the battle was waiting.</summary>
    public float Thought { get; private set; }

    /// <summary>The id of the fighter for each used item.</summary>
    public List<int> UsedItems { get; } = [];

    void IBattleView.Ask(Player player, Character fighter)
    {
        Thought += ThinksFor;
        if (_mood.Next(0, 4) < PlannedOfFour)
        {
            _plan.Ask(player, fighter);
            return;
        }
        // The arena has no automatic play: there the choice must be the person's own, or the server can't repeat it.
        var script = new PlayerAI(fighter.Core);
        var idea = fighter.Core.Kind.IsArena ? script.Foresee(fighter) with { ByScript = false } : script.Process(fighter);
        if (fighter.Core.Choose(idea).Length > 0) fighter.Core.Choose(Choice.Pass(fighter, idea.ByScript));
    }

    void IBattleView.ItemUsed(Character fighter) => UsedItems.Add(fighter.fighter!.fighter_id);
}
