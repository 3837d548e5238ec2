using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// Whom to strike, as long as a plain attack is all that the player knows.
public sealed partial class PracticeFight
{
    /// <summary>After so many turns of the player, an opponent announces a blow, and one has its guard up.</summary>
    const int FirstThreat = 1, Guarded = 2, SecondThreat = 5;

    /// <summary>Has a shield in this turn, so that it is better to strike the other opponent.</summary>
    Character? _guarded;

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
    }

    /// <summary>Somebody whom one hit can beat draws back for a blow, if possible not the one whom Space would strike. Whoever strikes there first prevents it.</summary>
    void OfferToStop(Character fighter, List<Character> reached)
    {
        if (FindMate(fighter) is not { } victim) return;
        var striker = reached.OrderBy(one => one == _struck).First();
        if (striker.skillList.Find(IsPlain) is not { } threat) return;
        _hasOffered = true;
        Exhaust(striker, fighter);
        Announce(striker, threat, victim);
        WhomToStrike = $"Click {World.NameOf(striker)} to stop that!";
    }

    /// <summary>Whom Space would strike has a shield, and the other one has none.</summary>
    void RaiseGuard(List<Character> reached)
    {
        _guarded = reached.Find(one => one == _struck) ?? reached[0];
        _guarded.AddBuff(Buff.BuffType.Shield, 1, _guarded.ID);
        _guarded.Look.Refresh();
        _guarded.Look.Speak("My guard is up! Hit me, and it's only half the damage.");
        WhomToStrike = $"Click {World.NameOf(reached.Find(one => one != _guarded)!)}, whose guard is down.";
    }

    /// <summary>Praises a blow past the guard.</summary>
    void JudgeAim(Choice choice)
    {
        if (_guarded is not null && _struck != _guarded && choice.Skill.Length > 0) TellAnswer("PAST THE GUARD: FULL DAMAGE!");
        (_guarded, WhomToStrike) = (null, "");
    }
}
