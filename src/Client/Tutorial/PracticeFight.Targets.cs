using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// Whom to strike, as long as a plain attack is all that the player knows.
public sealed partial class PracticeFight
{
    /// <summary>After so many turns of the player, an opponent announces a blow, one has its guard up, the first card is there, and one is nearly beaten.</summary>
    const int FirstThreat = 1, Guarded = 2, FirstCard = 3, Exhausted = 4, SecondThreat = 5;

    /// <summary>Has a shield in this turn, so that it is better to strike the other opponent.</summary>
    Character? _guarded;

    /// <summary>Has struck last, and can be beaten with one hit now.</summary>
    Character? _breathless;

    /// <summary>From the last blow until it has been seen that somebody is out of breath, in seconds.</summary>
    const float BreathTime = 1.5f;

    /// <summary>Whom to strike in this turn, if it matters. Empty otherwise.</summary>
    public string WhomToStrike { get; private set; } = "";

    /// <summary>How many turns the player has had, and in which of them an opponent has last offered a choice.</summary>
    int _turns, _offered;

    /// <summary>While there is only one skill, each of these turns asks for another target than the one before.</summary>
    void OfferChoice(Character fighter)
    {
        if (_offered == _turns || Aim.Of(fighter, fighter.skillList.Find(IsPlain)!).Singles is not [_, _, ..] reached) return;
        _offered = _turns;
        if (_turns is FirstThreat or SecondThreat) OfferToStop(fighter, reached);
        else if (_turns == Guarded) RaiseGuard(reached);
        else if (_turns == FirstCard) WhomToStrike = $"{fighter.skillList.Find(IsPlain)!.name.TrimEnd('!')} is ready: click an opponent.";
        else if (_turns == Exhausted) LetCompare(reached);
    }

    /// <summary>Whoever strikes before the player is asked to stop somebody has no more breath for the next blow. That is seen before the blow is announced.</summary>
    void LoseBreath(Character striker)
    {
        if (_breathless is not null || _offered == _turns || _turns is not (FirstThreat or SecondThreat)) return;
        _breathless = striker;
        _pause = Math.Max(_pause, World.UntilLastBlow + BreathTime);
        World.After(World.UntilLastBlow + AnswerDelay, () => Exhaust(striker));
    }

    /// <summary>Somebody whom one hit can beat draws back for a blow. Whoever strikes there first prevents it.</summary>
    void OfferToStop(Character fighter, List<Character> reached)
    {
        if (FindMate(fighter) is not { } victim) return;
        var striker = reached.Find(one => one == _breathless) ?? reached.OrderBy(one => one == _struck).First();
        if (striker.skillList.Find(IsPlain) is not { } threat) return;
        (_hasOffered, _breathless) = (true, null);
        Exhaust(striker);
        Announce(striker, threat, victim);
        Panel.Prey = striker;
        WhomToStrike = $"Click {World.NameOf(striker)} to stop that!";
    }

    /// <summary>Whom the player has struck last has a shield, and the other one has none.</summary>
    void RaiseGuard(List<Character> reached)
    {
        _guarded = reached.Find(one => one == _struck) ?? reached[0];
        _guarded.AddBuff(Buff.BuffType.Shield, 1, _guarded.ID);
        _guarded.Look.Refresh();
        _guarded.Look.Speak("My guard is up! You'd better hit somebody else.");
        var open = reached.Find(one => one != _guarded)!;
        Panel.Prey = open;
        WhomToStrike = $"Click {World.NameOf(open)}, whose guard is down.";
    }

    /// <summary>One hit is enough for one of them, and only their HP bars say for whom.</summary>
    void LetCompare(List<Character> reached)
    {
        var weak = reached.MinBy(static one => one.HP)!;
        weak.HP = Math.Min(weak.HP, SureDamage(weak));
        weak.Look.Refresh();
        Panel.Prey = weak;
        WhomToStrike = "Who falls with one hit? Read the HP bars!";
    }

    /// <summary>Praises a blow past the guard.</summary>
    void JudgeAim(Choice choice)
    {
        if (_guarded is not null && _struck != _guarded && choice.Skill.Length > 0) TellAnswer("PAST THE GUARD: FULL DAMAGE!");
        (_guarded, WhomToStrike) = (null, "");
    }
}
