using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Tutorial;

// Whom to strike, as long as a plain attack is all that the player knows.
public sealed partial class PracticeFight
{
    /// <summary>After so many turns of the player, an opponent announces a blow, and one has its guard up.</summary>
    const int Threat = 1, Guarded = 2;

    /// <summary>Has a shield in this turn, so that it is better to strike the other opponent.</summary>
    Character? _guarded;

    /// <summary>The player shall strike whoever has least HP.</summary>
    Character? _weakest;

    /// <summary>How long a team-mate says whom it helps before it strikes, from one of its blows to the next, and how long the last one is seen, in seconds.</summary>
    const float AssistStart = .9f, AssistPause = .45f, AssistTime = 1;

    /// <summary>How many turns the player has had, and in which of them an opponent has last offered a choice.</summary>
    int _turns, _offered;

    /// <summary>While there is only one skill, each turn asks for another target than the one before: whoever shows best what is explained.</summary>
    void OfferChoice(Character fighter)
    {
        // A page can follow in the same turn that asks for somebody else.
        _weakest = null;
        if (_subject is "bars" or "health" or "fighting spirit" or "order") Panel.Foretold = _threat = null;
        switch (_subject)
        {
            case "bars" or "health":
                foreach (var one in Reach(fighter)) LowerGuard(one);
                // The bars show no numbers.
                Panel.Targets.Prey = _weakest = Reach(fighter).MinBy(static one => one.HP / (float)one.maxHP)!;
                _whomToStrike = "Click whoever has least HP.";
                return;
            case "fighting spirit":
                _whomToStrike = "Click an opponent: each hit fills the spirit.";
                return;
            case "order" when _battle.fighterAttackQueueList.Find(Reach(fighter).Contains) is { } next:
                Panel.Targets.Prey = next;
                _whomToStrike = $"{World.NameOf(next)} is the first opponent up there: click {World.NameOf(next)}.";
                return;
        }
        if (FindChoice(fighter) is not { } reached) return;
        _offered = _turns;
        if (_turns == Threat) OfferToStop(fighter, reached);
        else if (_turns == Guarded) RaiseGuard(reached);
    }

    static List<Character> Reach(Character fighter) => Aim.Of(fighter, PlainOf(fighter)).Singles;

    /// <summary>Before a turn in which one hit beats somebody, a team-mate strikes there as often as that takes: nobody loses HP without a blow.</summary>
    /// <returns>Whether there was something to do. The turn goes on after that.</returns>
    bool Assist(Character fighter)
    {
        if (FindWeakest(fighter) is not { } weakest || weakest.HP - SureDamage(weakest) is var toTake && toTake <= 0) return false;
        var mate = FindMate(fighter);
        var most = Foresee(mate, weakest).High;
        var blows = (toTake + most - 1) / most;
        World.EndSpeech();
        mate.Look.Speak($"I'll tire {World.NameOf(weakest)} out for you!");
        for (var blow = 0; blow < blows; blow++)
        {
            var damage = toTake * (blow + 1) / blows - toTake * blow / blows;
            World.After(AssistStart + blow * AssistPause, () => World.Find(mate)?.Greet());
            World.After(AssistStart + blow * AssistPause + FighterBody.SparTime, () =>
            {
                weakest.HP -= damage;
                World.Find(weakest)?.Flinch();
                weakest.Look.ShowLoss(damage, IFighterLook.LossKind.Other);
                weakest.Look.Refresh();
            });
        }
        _pause = AssistStart + blows * AssistPause + AssistTime;
        return true;
    }

    /// <summary>Whom one hit shall beat in the turn that begins now. Null if that doesn't matter.</summary>
    Character? FindWeakest(Character fighter)
    {
        if (Exercise is not null || Panel.Choice.IsGuided) return null;
        if (Phase >= Phase.Explained) return IsLastRound ? null : FindAimer(FindVictim());
        return Coming == Dialog.Act.NONE && _turns == Threat && FindChoice(fighter) is { } reached ? FindThreat(reached) : null;
    }

    /// <summary>The opponents among whom a turn offers a choice. Null if it doesn't.</summary>
    List<Character>? FindChoice(Character fighter) =>
        _offered != _turns && Reach(fighter) is [_, _, ..] reached ? reached : null;

    /// <summary>They threaten in turn, but first whoever can hardly stand.</summary>
    Character FindThreat(List<Character> reached) => reached.OrderBy(one => one.HP > SureDamage(one)).ThenBy(one => one.ID == _lastThreat).ThenBy(one => one.ID == _struck?.ID).First();

    /// <summary>Somebody whom one hit can beat draws back for a blow. Whoever strikes there first prevents it.</summary>
    void OfferToStop(Character fighter, List<Character> reached)
    {
        var striker = FindThreat(reached);
        Announce(new(striker, PlainOf(striker), FindMate(fighter)));
        Panel.Targets.Prey = striker;
    }

    /// <summary>Whom the player has struck last has a shield, and the other one has none.</summary>
    void RaiseGuard(List<Character> reached)
    {
        _guarded = reached.Find(one => one == _struck) ?? reached[0];
        _guarded.AddBuff(Buff.BuffType.Shield, 1, _guarded.ID);
        _guarded.Look.Refresh();
        _guarded.Look.Speak("My guard is up! You'd better hit somebody else.");
        var open = reached.Find(one => one != _guarded)!;
        Panel.Targets.Prey = open;
    }

    static void LowerGuard(Character fighter)
    {
        if (!fighter.IsHasBuff(Buff.BuffType.Shield)) return;
        fighter.RemoveBuff(Buff.BuffType.Shield);
        fighter.Look.ShowNote("GUARD DOWN");
        fighter.Look.Refresh();
    }

    /// <summary>Says what the guard was good for, or what it was good for to strike elsewhere.</summary>
    void JudgeAim(Choice choice)
    {
        if (_guarded is { } guarded && choice.Skill.Length > 0)
            TellAnswer(!choice.Targets.Contains(guarded.ID) ? "PAST THE GUARD: FULL DAMAGE!" : "INTO THE GUARD: HARDLY A SCRATCH!");
        if (_weakest is { } weakest && _struck is { } struck && choice.Targets.Contains(struck.ID) && struck.ID != weakest.ID)
            TellAnswer($"GOOD HIT! {World.NameOf(weakest).ToUpperInvariant()} HAD EVEN LESS HP");
        (_guarded, _weakest, _whomToStrike) = (null, null, "");
    }
}
