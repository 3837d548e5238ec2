using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the opponents do: they announce a blow that the player can answer, and strike, but never beat anybody.
public sealed partial class PracticeFight
{
    /// <summary>From the last blow to the words about the player's answer, and how long these are seen.</summary>
    const float AnswerDelay = .5f, AnswerTime = 2;

    /// <summary>How long a disarmed opponent tries to strike.</summary>
    const float VainTime = 2.2f;

    /// <summary>Whoever keeps off a larger part of a hit has a shield, in per cent.</summary>
    const float LeastShield = 30;

    /// <summary>The blow that the player can prevent.</summary>
    Danger? _threat;

    /// <summary>The ID of the opponent who has struck last.</summary>
    string _lastStriker = "";

    /// <summary>Everybody in the practice has such an attack.</summary>
    static SkillCore.Skill PlainOf(Character fighter) => fighter.skillList.Find(static skill => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, IsFree: true })!;

    static (int Low, int High) Foresee(Character striker, Character target) => PlainOf(striker).skillProcess.Foresee(striker, target);

    static List<Character> Reach(Character fighter) => Aim.Of(fighter, PlainOf(fighter)).Singles;

    /// <summary>Any plain hit of the player's team beats this opponent.</summary>
    bool IsTired(Character partner) => partner.HP <= SureDamage(partner);

    int SureDamage(Character partner) => _battle.player1.fighterList.Min(fighter => Foresee(fighter, partner).Low);

    /// <summary>This opponent has fought for long before it is seen: any hit is enough.</summary>
    void Tire(Character partner)
    {
        partner.HP = Math.Min(partner.HP, SureDamage(partner));
        partner.Look.Refresh();
    }

    /// <summary>An opponent draws back for a blow that comes next, unless the player does something about it.</summary>
    void Threaten(Character fighter)
    {
        _threat = FindThreat(fighter);
        if (_threat is not null)
        {
            var order = _battle.fighterAttackQueueList;
            order.Remove(_threat.Striker);
            order.Insert(Math.Min(1, order.Count), _threat.Striker);
            Panel.ShowOrder(order);
            if (_exercise is null) Panel.Targets.Prey = _threat.Striker;
        }
        Panel.Foretold = _threat;
    }

    /// <summary>A blow that the card answers which the words ask for. Without one, whoever is about to strike can be beaten with one hit.</summary>
    Danger? FindThreat(Character fighter)
    {
        if (_turns == 0 || _exercise is { IsAnswer: false }) return null;
        foreach (var striker in _battle.player2.fighterList.OrderBy(one => one.ID == _lastStriker))
        {
            if (striker.HP < 1 || IsHarmless(striker)) continue;
            if (_exercise is null && !(IsTired(striker) && Reach(fighter).Contains(striker))) continue;
            // The shield is for the fighter itself.
            var victims = Reach(striker).Where(one => Foresee(striker, one).High < one.HP && (_exercise?.Act != Dialog.Act.BUFF || one == fighter));
            if (victims.MaxBy(static one => one.HP) is { } victim) return new(striker, PlainOf(striker), victim);
        }
        return null;
    }

    /// <summary>A plain attack that the player doesn't choose: those of the opponents, and the very first one.</summary>
    void Strike(Character fighter)
    {
        _asked = null;
        if (fighter.IsHasBuff(Buff.BuffType.Disarm))
        {
            StrikeInVain(fighter);
            return;
        }
        var isOwn = World.IsOwn(fighter);
        // Whoever the next blow would beat gets help instead.
        if (!isOwn && _battle.player1.fighterList.Find(one => Foresee(fighter, one).High >= one.HP) is { } patient)
        {
            Panel.News.Announce($"TIME OUT! {World.NameOf(fighter).ToUpperInvariant()} HEALS {World.NameOf(patient).ToUpperInvariant()}", HelpTime, Palette.Green);
            ThrowLight(fighter, patient);
            World.After(HelpArrives, () => Heal(patient));
            World.After(HelpTime, () => Pass(fighter));
            return;
        }
        var (threat, targets) = (_threat?.Striker == fighter ? _threat : null, Reach(fighter));
        _threat = null;
        if (targets.Count == 0)
        {
            fighter.Look.Speak("I can't reach you!");
            Pass(fighter);
            return;
        }
        // Whoever has got a shield shows what that is good for, unless somebody else is announced as the next victim.
        var target = targets.Find(one => one == threat?.Victim) ?? targets.Find(HasHelp) ?? targets[0];
        if (World.Find(fighter) is { } body) World.Planned.Begin(body, PlainOf(fighter), World.Bodies.Where(other => other.Fighter == target));
        World.After(isOwn ? 0 : Thinks, () =>
        {
            var hasHelp = HasHelp(target);
            _battle.Choose(Choice.Use(fighter, PlainOf(fighter), [target], byScript: true));
            if (isOwn) Greet(fighter, target);
            else _lastStriker = fighter.ID;
            if (threat is null) return;
            // Only blinded fighters miss here.
            if (_battle.player1.fighterList.TrueForAll(static own => own.LastHit is not { Damage: > 0 })) TellAnswer("BLINDED: IT MISSED!");
            else if (hasHelp) TellAnswer("THE SHIELD HELD!");
        });
    }

    static bool IsHarmless(Character striker) => striker.IsHasBuff(Buff.BuffType.Disarm) || striker.IsHasBuff(Buff.BuffType.Blinded);

    /// <summary>A blow would take less from this fighter, or somebody else would take it.</summary>
    static bool HasHelp(Character fighter) => fighter.IsHasBuff(Buff.BuffType.Guarded) || fighter.Defences > LeastShield;

    /// <summary>Says what the player's answer was good for.</summary>
    void TellAnswer(string words)
    {
        _pause = World.UntilLastBlow + AnswerDelay + AnswerTime;
        World.After(World.UntilLastBlow + AnswerDelay, () => Panel.News.Praise(words));
    }

    /// <summary>After the very first blow, the fighter asks for the next. The player beats whoever he likes.</summary>
    void Greet(Character fighter, Character target)
    {
        Tire(target);
        _pause = World.UntilLanding + MeetingTime;
        World.After(World.UntilLanding + Greeting, () => fighter.Look.Speak("Hey, coach! You pick the next one!"));
    }

    /// <summary>A disarmed opponent tries all the same, seen from near, so that everybody knows what that was good for.</summary>
    void StrikeInVain(Character fighter)
    {
        if (World.Find(fighter) is { } body)
        {
            World.Knockouts.Savour(body, VainTime);
            body.StrikeInVain();
        }
        World.After(FighterBody.SparTime, () => Panel.News.Praise("DISARMED: NO BLOW AT ALL!"));
        World.After(VainTime, () =>
        {
            World.Shown.Rest();
            Pass(fighter);
        });
    }

    void Pass(Character fighter) => _battle.Choose(Choice.Pass(fighter, byScript: true));

    static void Heal(Character fighter)
    {
        fighter.Look.ShowHeal(fighter.maxHP - fighter.HP);
        fighter.HP = fighter.maxHP;
        fighter.Look.Refresh();
    }
}
