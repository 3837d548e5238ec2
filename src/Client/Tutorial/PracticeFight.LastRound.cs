using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// The last round of the practice: an opponent announces a hard blow, and nobody says what to do about it.
public sealed partial class PracticeFight
{
    /// <summary>From the last blow to the words about the player's answer, and how long nobody acts then.</summary>
    const float AnswerDelay = .5f, AnswerTime = 2;

    /// <summary>Was beaten by the team combination, and comes back for the last round.</summary>
    Character? _resting;

    /// <summary>What the announced blow would take if the player did nothing about it.</summary>
    (int Low, int High) _announced;
    bool _isLastRound, _isChallenged;

    /// <summary>The player's last action has beaten whoever had announced a blow.</summary>
    bool _isPrevented;

    /// <summary>The player has answered the last blow, and it has come if it could.</summary>
    bool HasNoMoreTurns => _isChallenged && !_isOpen && _asked is not null && _asked != _threat?.Striker;

    /// <summary>Everything has been explained. The practice ends after one more turn of the player.</summary>
    public void BeginLastRound()
    {
        if (_isLastRound) return;
        _isLastRound = true;
        if (_isOpen) Open(_asked!);
    }

    /// <summary>Somebody whom one hit can beat draws back for the hardest blow there is. A hit, a shield or a blinding skill: each of them helps.</summary>
    void Challenge(Character fighter)
    {
        if (_isChallenged) return;
        _isChallenged = true;
        var striker = ComeBack(fighter) ?? _battle.player2.fighterList.Find(static one => one.skillList.Exists(skill => IsPlain(skill) && Aim.Of(one, skill).Singles.Count > 0));
        if (striker?.skillList.Where(IsPlain).MaxBy(skill => skill.skillProcess.Foresee(striker, fighter).High) is not { } blow
            || Aim.Of(striker, blow).Singles.OrderBy(static one => one.IsHasBuff(Buff.BuffType.Shield)).ThenByDescending(static one => one.HP).FirstOrDefault() is not { } victim) return;
        Announce(striker, blow, victim);
        Panel.Prey = striker;
        striker.Look.Speak($"Last round! This takes {_announced.Low} to {_announced.High} HP!");
    }

    /// <summary>Whoever has rested since the team combination still feels it.</summary>
    Character? ComeBack(Character fighter)
    {
        if (_resting is not { } resting) return null;
        _resting = null;
        var again = _battle.AddFighter(resting.player, _battle.player2.fighterList.Count, resting.characterData, revived: true);
        again.HP = fighter.skillList.Find(IsPlain)?.skillProcess.Foresee(fighter, again).Low ?? again.HP;
        again.Look.Refresh();
        World.Find(again)?.WaitOutside();
        World.Find(again)?.BreakIn();
        return again;
    }

    /// <summary>Notes what the player does about the announced blow.</summary>
    void Answer(Choice choice)
    {
        if (_threat is not var (striker, _, _)) return;
        // As on the page about them, the blow is for whoever has got a shield.
        _helped = choice.Targets.Select(_battle.GetCharacterByID).FirstOrDefault(one => one is not null && World.IsOwn(one) && one.IsHasBuff(Buff.BuffType.Shield));
        // Nobody has to be told to hit first who has found another answer.
        if (_helped is not null || striker.IsHasBuff(Buff.BuffType.Blinded) || striker.IsHasBuff(Buff.BuffType.Disarm)) Panel.Foretold = null;
    }

    /// <summary>Says what the answer was good for, once the announced blow has come.</summary>
    void TellAnswer(Character target)
    {
        var damage = target.LastHit?.Damage ?? 0;
        // Only blinded fighters miss here.
        if (damage < 1) TellAnswer("BLINDED: IT MISSED!");
        else if (damage < _announced.Low) TellAnswer($"SHIELDED: {damage} DMG, NOT {_announced.Low}-{_announced.High}!");
        // The victim says what would have helped.
        else _pause = Math.Max(_pause, World.UntilLastBlow + AnswerTime);
    }

    void TellAnswer(string words)
    {
        var delay = World.UntilLastBlow > 0 ? World.UntilLastBlow + AnswerDelay : 0;
        _pause = Math.Max(_pause, delay + AnswerTime);
        World.After(delay, () => Panel.Praise(words));
    }
}
