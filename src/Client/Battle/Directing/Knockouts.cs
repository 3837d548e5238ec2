using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Directing;

/// <summary>What follows when a fighter falls, or when a leader has lost half of its HP: what the others do, and how camera and light show it.</summary>
public sealed class Knockouts(BattleWorld world)
{
    /// <summary>Length of the slow motion after a deciding blow.</summary>
    const float FinishTime = .6f;

    /// <summary>How long the fall of a leader is shown.</summary>
    const float FallOfLeader = 2.6f;

    /// <summary>Seconds from the last blow of a battle until its word comes, with the fall.</summary>
    const float KnockOutDelay = .25f;

    /// <summary>The enemies have lost their leader, or all but one, and with that their heart.</summary>
    public bool IsRout { get; private set; }

    /// <summary>The fighter whose blow has beaten the leader of the last wave, or the whole wave if it has none.</summary>
    public Character? LastStriker { get; internal set; }

    List<FighterBody> FindStanding(bool looksRight) => [.. world.Bodies.Where(body => body.LooksRight == looksRight && body is { HasLeft: false, Fighter: { isDummy: false, HP: > 0 } })];

    /// <summary>The side that still stands when all fighters on the other one are down.</summary>
    public bool? FindTriumph()
    {
        foreach (var looksRight in (ReadOnlySpan<bool>)[true, false])
        {
            var team = world.Bodies.Where(body => body.LooksRight == looksRight && body is { HasLeft: false, Fighter.isDummy: false }).ToList();
            if (team.Count > 0 && team.TrueForAll(static body => body.IsDown)) return !looksRight;
        }
        return null;
    }

    public void EndRout() => IsRout = false;

    /// <summary>A leader who has lost half of its HP gets angry.</summary>
    public void Provoke(FighterBody victim)
    {
        if (victim.Mood.IsSerious || victim.Fighter.HP * 2 > victim.Fighter.maxHP || !world.Cast.IsLeader(victim.Fighter)) return;
        world.Game.Sound.RaiseMusic(1);
        // The next turn waits until the leader has shown its anger.
        world.Tempo.HoldTurn(.9f + PlayCore.StepTime);
        world.After(.9f, victim.Mood.GetSerious);
    }

    /// <summary>A blow has beaten a fighter.</summary>
    public void Begin(FighterBody fallen)
    {
        var (fighter, isEnemy, mates) = (fallen.Fighter, !fallen.LooksRight, FindStanding(fallen.LooksRight));
        world.Shown.HasBeaten = true;
        if (world.Surroundings.IsArena) world.Game.Sound.PlaySFX("GAME_CHEER", .15f);
        var isLeader = world.Cast.IsLeader(fighter);
        // The last enemy has no chance either, unless it leads or few are left of the player's team.
        var isForsaken = mates is [var last] && !world.IsBetweenPeople && !world.Cast.IsLeader(last.Fighter) && FindStanding(looksRight: true).Count > 2;
        if (isEnemy && mates.Count > 0 && (isLeader || isForsaken)) LoseHeart(fallen, mates);
        var isFinish = mates.Count == 0;
        if (isFinish || isLeader) Finish(fallen, decides: isFinish || mates.Sum(static mate => mate.Fighter.HP) <= fighter.maxHP);
        else if (!isEnemy && !fighter.isDummy) Mourn(fallen);
        if (mates.Count > 0) return;
        foreach (var body in world.Bodies)
            if (body.LooksRight != fallen.LooksRight) world.After(.1f + .07f * body.Slot, body.Rejoice);
    }

    /// <summary>The rest of a gang shrinks back, one after the other. When its leader has fallen, the next turn waits until that has been seen.</summary>
    void LoseHeart(FighterBody fallen, List<FighterBody> mates)
    {
        IsRout = true;
        world.Game.Sound.RaiseMusic(2);
        world.Surroundings.Cheer(1, 5);
        foreach (var body in mates) world.After(FinishTime + .18f * body.Slot, () => body.ShrinkBack(fallen));
        if (!world.Cast.IsLeader(fallen.Fighter)) return;
        world.Tempo.HoldTurn(FallOfLeader);
        world.After(FinishTime, () => world.Fell?.Invoke(fallen.Fighter));
    }

    /// <summary>Shows a blow that decides the fight, or beats a leader, from near and in slow motion.</summary>
    /// <param name="decides">False for the fall of a leader with a strong gang.</param>
    void Finish(FighterBody victim, bool decides)
    {
        var isLeader = world.Cast.IsLeader(victim.Fighter);
        world.Particles.Throw("finish", victim.Middle, 1.6f);
        // In a wave with a leader, only the leader's fall counts.
        if (isLeader || !world.Cast.HasLeader) LastStriker = world.Star?.Fighter;
        // Once is enough when a blow beats several fighters.
        if (world.Light.IsDeciding) return;
        world.Light.Decide(isLost: victim.LooksRight, showsSilhouettes: decides);
        if (!victim.LooksRight && victim.Fighter.Core.IsLastWave && FindStanding(looksRight: false).Count == 0) world.After(KnockOutDelay, () => world.KnockedOut?.Invoke());
        world.Tempo.SlowDown(isLeader ? 1.1f : FinishTime);
        if (isLeader)
        {
            world.CameraWork.Follow(victim, FallOfLeader);
            world.Enjoy(FallOfLeader / 2);
        }
        var fallen = world.Bodies.Where(body => body.LooksRight == victim.LooksRight && body is { HasLeft: false, Fighter.HP: <= 0 }).ToList();
        world.CameraWork.Look(fallen.Average(static body => body.Ground.X) * 1.2f, fallen.Count < 2 ? 1.85f : 1.5f, 9);
        world.Camera.Kick(.12f);
        world.Camera.Shake(30);
        world.Game.Sound.PlaySFX("GAME_FINISH");
    }

    /// <summary>One of the player's team goes down while others still stand: from near, in slow motion, and as long at double speed.</summary>
    void Mourn(FighterBody victim)
    {
        const float time = 1.5f;
        if (world.Fell is not { } tell) return;
        Savour(victim, time);
        world.CameraWork.Follow(victim, time);
        world.Light.Darken(.85f);
        world.Tempo.SlowDown(FinishTime * world.Tempo.Speed);
        world.Tempo.Mourn(time);
        world.Game.Sound.PlaySFX("GAME_FINISH");
        world.After(KnockOutDelay, () =>
        {
            // The words would cover what the same blow has done to the others.
            var wait = world.Shown.Dealt.Numbers < 2 ? 0 : Bodies.FighterTexts.NumberTime - KnockOutDelay;
            world.CameraWork.Linger(time + wait);
            world.Tempo.Mourn(time + wait);
            world.After(wait, () => tell(victim.Fighter));
        });
    }

    /// <summary>Shows a special blow in slow motion, and keeps the camera near for so many seconds.</summary>
    public void Savour(FighterBody victim, float seconds)
    {
        world.CameraWork.Linger(seconds);
        world.Tempo.SlowDown(FinishTime);
        world.CameraWork.Look(victim.Ground.X * .6f, 1.8f, 9);
        world.Camera.Kick(.12f);
    }
}
