using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// The last round of the practice: an opponent announces a blow that would knock somebody out, and the player has to find out what to do about it.
public sealed partial class PracticeFight
{
    /// <summary>From the last blow to the words about the player's answer, and how long nobody acts then.</summary>
    const float AnswerDelay = .5f, AnswerTime = 2;

    /// <summary>How long the player can read why a fighter has fallen, in seconds.</summary>
    const float LossTime = 3.2f;

    /// <summary>Whoever keeps off a larger part of a hit has a shield, in per cent.</summary>
    const float LeastShield = 30;

    /// <summary>Nobody says any more what to do.</summary>
    public bool IsLastRound => Phase >= Phase.LastRound;

    /// <summary>The player's last action has beaten whoever had announced a blow.</summary>
    bool _isPrevented;

    /// <summary>The player has answered the last blow, and it has come if it could.</summary>
    bool HasNoMoreTurns => IsLastRound && !Panel.IsOpen && _asked is not null && _asked != _threat?.Striker;

    /// <summary>Everything has been explained. The practice ends after one more turn of the player.</summary>
    void BeginLastRound()
    {
        if (Phase >= Phase.Explained) return;
        Phase = Phase.Explained;
        if (Panel.IsOpen) Begin(_asked!);
    }

    /// <summary>
    /// Somebody whom one hit can beat takes aim, like the leaders of the first streets: all spirit goes into one blow, which knocks somebody out. A hit, a shield or a blinding skill: each of them helps.
    /// Space strikes the other opponent, so whoever doesn't look loses a point.
    /// </summary>
    void Challenge(Character fighter)
    {
        if (IsLastRound) return;
        Phase = Phase.LastRound;
        var victim = FindVictim();
        if (FindAimer(victim) is not { } striker) return;
        striker.TakeAimAt(victim);
        victim.hasLastStand = false;
        foreach (var one in new[] { striker, victim }) one.Look.Refresh();
        if (World.Find(striker) is { } body) World.Particles.Throw("spell", body.Bars.SpiritPlace.Center.ToVector2(), 1.6f);
        var blow = FindBlowAt(victim, striker)!;
        Announce(new(striker, blow, victim));
        if (_battle.player2.fighterList.Find(one => one != striker && one.HP > 0) is { } other) Panel.Targets.Prey = other;
        striker.Look.Speak($"Last round! I take aim: all my spirit in one blow{(blow.skillProcess.Foresee(striker, victim).Low < victim.HP ? "" : $", and {World.NameOf(victim)} is out")}!");
    }

    /// <summary>Whoever has got a shield in an earlier turn has an answer already.</summary>
    Character FindVictim() => _battle.player1.fighterList.OrderBy(static one => one.Defences > LeastShield).ThenBy(static one => one.HP).First();

    Character? FindAimer(Character victim) =>
        _battle.player2.fighterList.Where(one => one.HP > 0 && FindBlowAt(victim, one) is not null).OrderBy(one => one == _struck).ThenBy(static one => one.HP).FirstOrDefault();

    static SkillCore.Skill? FindBlowAt(Character victim, Character striker) => striker.skillList.Find(skill => IsPlain(skill) && Aim.Of(striker, skill).Singles.Contains(victim));

    /// <summary>Whether the player's action takes the force of the announced blow, without beating whoever strikes it.</summary>
    bool Answers(Choice choice)
    {
        if (_threat is not var (striker, _, _)) return false;
        // The blow is for whoever has got help, to show its effect.
        _helped = choice.Targets.Select(_battle.GetCharacterByID).FirstOrDefault(one => one is not null && World.IsOwn(one) && HasHelp(one));
        return _helped is not null || striker.IsHasBuff(Buff.BuffType.Blinded) || striker.IsHasBuff(Buff.BuffType.Disarm);
    }

    /// <summary>A blow would take less from this fighter, or somebody else would take it.</summary>
    static bool HasHelp(Character fighter) => fighter.IsHasBuff(Buff.BuffType.Guarded) || fighter.Defences > LeastShield;

    /// <summary>Says what the answer was good for, once the announced blow has come.</summary>
    /// <param name="guard">Stood before the target when the blow came.</param>
    /// <param name="kept">How much of the blow the target kept off, in per cent.</param>
    void TellAnswer(Character target, Character? guard, float kept)
    {
        // A bodyguard can take the blow in place of the target.
        var damage = _battle.player1.fighterList.Max(static own => own.LastHit?.Damage ?? 0);
        // Only blinded fighters miss here.
        if (damage < 1) TellAnswer("BLINDED: IT MISSED!");
        else if (guard is not null || kept > LeastShield)
        {
            TellAnswer(guard is null ? "THE SHIELD HELD!" : $"{World.NameOf(guard).ToUpperInvariant()} TOOK IT: ONLY {damage} DMG!");
            World.After(World.UntilLastBlow + AnswerDelay, () => target.Look.Speak("That helped. Thanks, coach!"));
        }
        // The victim says what would have helped, if it still stands.
        else _pause = Math.Max(_pause, World.UntilLastBlow + AnswerTime);
    }

    /// <summary>After the point for the opponents, nothing else is to be seen or heard than what would have helped.</summary>
    void TellLoss(Character fallen, Character striker)
    {
        _pause = Math.Max(_pause, PointTime + LossTime);
        World.After(PointTime, () =>
        {
            World.EndSpeech();
            Panel.News.TellFall(World.NameOf(fallen), $"Next time stop {World.NameOf(striker)} first, or use a shield", LossTime);
        });
    }

    void TellAnswer(string words)
    {
        var delay = World.UntilLastBlow > 0 ? World.UntilLastBlow + AnswerDelay : 0;
        _pause = Math.Max(_pause, delay + AnswerTime);
        World.After(delay, () => Panel.News.Praise(words));
    }
}
