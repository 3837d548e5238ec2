using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>How much faster time passes in a battle while there is little to see or to decide.</summary>
sealed class Pace(PlayCore battle, BattleWorld world, UIPlayCore panel)
{
    /// <summary>How much faster the waits between two turns pass, in which there is nothing new to see, and those in which a team cheers at the end of a wave.</summary>
    public const float BetweenTurns = 4;
    const float Triumph = 1.7f;

    /// <summary>When the enemies have lost heart, and when the team then fights automatically.</summary>
    const float Rout = 1.6f, AutomaticRout = 2.2f;

    /// <summary>Between the blows while the team finishes a wave, so that they follow each other at once. Each second, the blows themselves become faster by a share.</summary>
    const float BetweenBlows = 12, Acceleration = .6f;

    /// <summary>On the way to a wave, unless a boss is waiting there, and during a blow that takes hardly anything.</summary>
    const float Walk = 1.5f, LightBlow = 1.7f;

    /// <summary>Once a wave has lasted for more than this many rounds, and for twice as many. By then the player knows all the blows.</summary>
    const float LateRound = 1.25f, VeryLateRound = 1.5f;
    const int LongFight = 5;

    /// <summary>While a great attack is announced that the player has seen in this fight before.</summary>
    const float Repetition = 4;

    /// <summary>For how long the team has been finishing the wave.</summary>
    float _rush;

    /// <summary>An action has been chosen, and the next one isn't considered yet.</summary>
    public bool IsBetweenTurns { private get; set; }

    /// <summary>The teams are still on their way to each other.</summary>
    public bool IsWalking { private get; set; } = !battle.IsLesson;

    /// <summary>The pace of the rules alone, as soon as the last blow has been seen.</summary>
    public float OfWaits => !IsBetweenTurns || !world.HasShownAll ? 1 : world.Triumph is null ? BetweenTurns : Triumph;

    /// <summary>The pace of the whole battle.</summary>
    /// <param name="seconds">Since the last frame.</param>
    public float Find(float seconds)
    {
        _rush = panel.Auto.IsFinishing ? _rush + seconds : 0;
        // The last fall is worth seeing, and so is that of an own fighter.
        if (battle.Kind.IsLive || battle.gameEnd || battle.IsLastWave && world.Triumph == true || world.Tempo.IsMourning) return 1;
        var pace = 1f;
        if (IsWalking) pace = Walk;
        if (world.Knockouts.IsRout) pace = FindOfRout();
        if (panel.News.IsRepetition) pace = Math.Max(pace, Repetition);
        if (battle.IsLesson) return pace;
        if (battle.round > LongFight) pace = Math.Max(pace, battle.round > 2 * LongFight ? VeryLateRound : LateRound);
        return world.Shown.IsWeakBlow ? Math.Max(pace, LightBlow) : pace;
    }

    float FindOfRout()
    {
        if (!panel.Auto.IsFinishing) return panel.IsAuto ? AutomaticRout : Rout;
        return world.HasShownAll ? BetweenBlows : AutomaticRout * (1 + Acceleration * _rush);
    }
}
