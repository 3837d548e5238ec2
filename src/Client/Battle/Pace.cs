using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>How much faster time passes in a battle while there is little to see or to decide.</summary>
sealed class Pace(PlayCore battle, BattleWorld world, UIPlayCore panel)
{
    /// <summary>Between two turns the battle keeps waits in which nothing new is to be seen. They pass so much faster, and less so while a team cheers over the end of a wave.</summary>
    public const float BetweenTurns = 4;
    const float Triumph = 1.7f;

    /// <summary>When an enemy team has lost its leader, or all but one, and when automatic play then finishes the wave or the last enemy has its turn.</summary>
    const float Flight = 1.6f, Finish = 2.2f;

    /// <summary>Between the blows while the team finishes a wave, so that they follow each other at once. Each second, the blows themselves become faster by a share.</summary>
    const float BetweenBlows = 12, Acceleration = .6f;

    /// <summary>While the last enemy only heals itself, which delays the end without a danger.</summary>
    const float Delay = 4;

    /// <summary>On the way to the next wave, unless a boss is waiting there.</summary>
    const float Walk = 1.5f;

    /// <summary>During a blow that takes hardly anything.</summary>
    const float LightBlow = 1.7f;

    /// <summary>Once a wave or an arena fight has lasted for more than this many rounds. By then the player knows all the blows.</summary>
    const float LateRound = 1.25f;
    const int LongFight = 5;

    /// <summary>While a great attack is announced that the player has seen in this fight before.</summary>
    const float Repetition = 2.6f, Habit = 6;

    /// <summary>For how long the team has been finishing the wave.</summary>
    float _rush;

    /// <summary>An action has been chosen, and the next one isn't considered yet.</summary>
    public bool IsBetweenTurns { private get; set; }

    public bool IsWalking { private get; set; }

    /// <summary>What the fighter who plays automatically is about to do.</summary>
    public Choice? Planned { get; set; }

    /// <summary>Of the rules alone, as soon as the last blow has been seen.</summary>
    public float OfWaits => !IsBetweenTurns || !world.HasShownAll ? 1 : world.Triumph is null ? BetweenTurns : Triumph;

    /// <summary>Of everything.</summary>
    /// <param name="seconds">Since the last frame.</param>
    public float Find(float seconds)
    {
        _rush = panel.Auto.IsFinishing ? _rush + seconds : 0;
        // The last fall is worth seeing, and so is that of an own fighter.
        var isSeen = battle.gameEnd || battle.IsLastWave && world.Triumph == true || world.Tempo.IsMourning;
        var pace = isSeen ? 1 : world.Knockouts.Disheartened is not null && !battle.Kind.IsLive ? FindOfRout() : IsWalking ? Walk : 1;
        if (battle.Kind.IsLive) return pace;
        if (!isSeen && !battle.IsLesson && battle.round > LongFight) pace = Math.Max(pace, LateRound);
        return Math.Max(pace, panel.News.Repetitions is > 0 and var times ? times > 1 ? Habit : Repetition : world.Shown.IsWeakBlow && !battle.IsLesson ? LightBlow : 1);
    }

    float FindOfRout()
    {
        if (panel.Auto.IsFinishing) return world.HasShownAll ? BetweenBlows : Finish * (1 + Acceleration * _rush);
        var last = world.Knockouts.IsDecided && world.Turns.Current is { } turn && !world.IsOwn(turn) ? turn : null;
        if (last is null) return panel.IsAuto ? Finish : Flight;
        var helpsItself = Planned?.Fighter == last.ID && last.FindSkill(Planned.Skill) is { useOnSide: not SkillCore.SideName.Enemy };
        return helpsItself ? Delay : Finish;
    }
}
