using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>Notes during a fight what its <see cref="BattleReport"/> tells about it.</summary>
public sealed class FightRecord(PlayCore battle, BattleWorld world)
{
    /// <summary>The player's fighters who have lost their last HP, in which wave, by which blow, and the enemy if it had taken aim for that.</summary>
    readonly List<(Character Fighter, int Wave, string Blow, Character? Aimer)> _downs = [];
    float _ownTime;

    /// <summary>The battle's clock. It runs twice as fast at double speed, and stops in a pause and while the lesson explains something.</summary>
    public float Seconds { get; private set; }

    /// <param name="seconds">Time of the battle.</param>
    /// <param name="speed">How much faster that runs than the player's own time.</param>
    public void CountTime(float seconds, float speed)
    {
        Seconds += seconds;
        if (speed > 0) _ownTime += seconds / speed;
    }

    /// <summary>Remembers the fighters that have lost their last HP to an enemy's blow.</summary>
    public void CountDowns(Character enemy, Choice choice)
    {
        if (enemy.FindSkill(choice.Skill) is not { } blow) return;
        foreach (var victim in choice.Targets.Select(battle.GetCharacterByID).OfType<Character>())
            if (world.IsOwn(victim) && victim.LastHit is { Damage: > 0 } && (victim.lastStand || victim.HP < 1)) _downs.Add((victim, battle.wave, world.NameOf(enemy, blow), enemy.HeavyBlow > 0 ? enemy : null));
    }

    /// <summary>The leader of the enemies who still stand, or else the one with the most HP.</summary>
    public Character? FindFoe()
    {
        var standing = battle.GetEnemies(world.OwnSide).FindAll(static enemy => enemy is { IsStanding: true, isDummy: false });
        return standing.Find(world.Cast.IsLeader) ?? standing.MaxBy(static enemy => enemy.HP);
    }

    /// <param name="side">The side whose result is reported.</param>
    /// <param name="clever">The clever choices of the player.</param>
    /// <param name="reason">Why the battle has ended although both sides could still stand, or an empty text.</param>
    public BattleReport Write(Encounter encounter, BaseStage stage, int side, IReadOnlyList<CleverTurn> clever, string reason, bool isCutOff)
    {
        var (tally, foe) = (battle.GetTally(side), FindFoe());
        // A fighter who has got up again counts only in the last wave.
        var downs = _downs.FindAll(down => down.Wave == battle.wave || !down.Fighter.IsStanding);
        return new(encounter, stage, tally.Result, tally.Quests, Seconds)
        {
            OwnSeconds = _ownTime,
            Foe = foe is null ? null : (foe, world.Cast.Of(foe)),
            HasGivenUp = world.HasGivenUp,
            Deeds = world.Deeds,
            Cause = SayWhatWentWrong(),
            LastStriker = world.Knockouts.LastStriker?.fighter,
            CleverTurns = [.. clever.Where(turn => !downs.Exists(down => down.Fighter == turn.Saved))],
            Downfall = downs is [var (victim, _, blow, _), ..] ? $"{char.ToUpperInvariant(blow[0])}{blow.TrimEnd('!')[1..]} took {world.NameOf(victim)}'s last HP" : "",
            Reason = reason,
            IsCutOff = isCutOff,
        };
    }

    /// <summary>What would have helped against an aimed blow, or else which enemy hurt the team most.</summary>
    string SayWhatWentWrong()
    {
        if (_downs.Find(static down => down.Aimer is not null) is { Aimer: { } aimer, Blow: var thing })
            return $"<color=bad>{world.NameOf(aimer)}'s {thing}</color> took all HP. Any {(aimer.characterData.aimsFirmly ? "heal or shield" : "heal, shield or debuff")} helps";
        if (world.Toll.Count == 0) return "";
        var (enemy, damage) = world.Toll.MaxBy(static one => one.Value);
        return $"<color=bad>{enemy}</color> hurt you most: {damage} DMG";
    }
}
