using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// The opponents. They announce attacks, which the player can prevent, and never beat the player's fighters.
public sealed partial class PracticeFight
{
    /// <summary>Seconds from the last hit until the player is praised for preventing an attack, and for which the praise is shown.</summary>
    const float AnswerDelay = .5f, AnswerTime = 2;

    /// <summary>Seconds for which a disarmed opponent tries to attack.</summary>
    const float VainTime = 2.2f;

    /// <summary>A fighter who loses less damage than this has a shield, in per cent.</summary>
    const float LeastShield = 30;

    /// <summary>The announced attack that the player can prevent. Null if there is none.</summary>
    Danger? _threat;

    string _lastStriker = "";

    /// <summary>The fighter's attack that costs no spirit. All fighters of the practice have one.</summary>
    static SkillCore.Skill PlainOf(Character fighter) => fighter.skillList.Find(static skill => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, IsFree: true })!;

    static (int Low, int High) Foresee(Character striker, Character target) => PlainOf(striker).skillProcess.Foresee(striker, target);

    static List<Character> Reach(Character fighter) => Aim.Of(fighter, PlainOf(fighter)).Singles;

    /// <summary>Whether any attack of the player's team beats this opponent.</summary>
    bool IsTired(Character partner) => partner.HP <= SureDamage(partner);

    int SureDamage(Character partner) => _battle.player1.fighterList.Min(fighter => Foresee(fighter, partner).Low);

    /// <summary>Leaves an opponent with so few HP that any attack beats it.</summary>
    void Tire(Character partner)
    {
        partner.HP = Math.Min(partner.HP, SureDamage(partner));
        partner.Look.Refresh();
    }

    /// <summary>Lets an opponent announce an attack for the next turn, which the player can prevent.</summary>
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

    /// <summary>Finds an attack that the exercise can prevent. Without an exercise, the player can prevent it by beating the opponent with one hit.</summary>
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

    /// <summary>Lets a fighter attack without the player's choice: an opponent, or the player's fighter in the very first turn.</summary>
    void Strike(Character fighter)
    {
        _asked = null;
        if (fighter.IsHasBuff(Buff.BuffType.Disarm))
        {
            StrikeInVain(fighter);
            return;
        }
        if (!World.IsOwn(fighter) && _battle.player1.fighterList.Find(one => Foresee(fighter, one).High >= one.HP) is { } weak)
        {
            TakeTimeOut(fighter, weak);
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
        // The announced victim, or else a fighter with a shield, because that shows its effect.
        Strike(fighter, targets.Find(one => one == threat?.Victim) ?? targets.Find(HasHelp) ?? targets[0], isAnnounced: threat is not null);
    }

    /// <summary>An opponent heals a fighter instead of beating it.</summary>
    void TakeTimeOut(Character opponent, Character patient)
    {
        Panel.News.Announce($"TIME OUT! {World.NameOf(opponent).ToUpperInvariant()} HEALS {World.NameOf(patient).ToUpperInvariant()}", HelpTime, Palette.Green);
        ThrowLight(opponent, patient);
        World.After(HelpArrives, () => Heal(patient));
        World.After(HelpTime, () => Pass(opponent));
    }

    void Strike(Character fighter, Character target, bool isAnnounced)
    {
        var isOwn = World.IsOwn(fighter);
        if (World.Find(fighter) is { } body) World.Planned.Begin(body, PlainOf(fighter), World.Bodies.Where(other => other.Fighter == target));
        World.After(isOwn ? 0 : Thinks, () =>
        {
            var hasHelp = HasHelp(target);
            _battle.Choose(Choice.Use(fighter, PlainOf(fighter), [target], byScript: true));
            if (isOwn) Greet(fighter, target);
            else _lastStriker = fighter.ID;
            if (!isAnnounced) return;
            // Only blinded fighters miss here.
            if (_battle.player1.fighterList.TrueForAll(static own => own.LastHit is not { Damage: > 0 })) TellAnswer("BLINDED: IT MISSED!");
            else if (hasHelp) TellAnswer("THE SHIELD HELD!");
        });
    }

    static bool IsHarmless(Character striker) => striker.IsHasBuff(Buff.BuffType.Disarm) || striker.IsHasBuff(Buff.BuffType.Blinded);

    /// <summary>Whether a shield or a guard protects this fighter.</summary>
    static bool HasHelp(Character fighter) => fighter.IsHasBuff(Buff.BuffType.Guarded) || fighter.Defences > LeastShield;

    void TellAnswer(string words)
    {
        _pause = World.UntilLastBlow + AnswerDelay + AnswerTime;
        World.After(World.UntilLastBlow + AnswerDelay, () => Panel.News.Praise(words));
    }

    /// <summary>After the very first attack, the fighter asks the player to choose the next one. Every opponent can be beaten then.</summary>
    void Greet(Character fighter, Character target)
    {
        Tire(target);
        _pause = World.UntilLanding + MeetingTime;
        World.After(World.UntilLanding + Greeting, () => fighter.Look.Speak("Hey, coach! You pick the next one!"));
    }

    /// <summary>Shows the effect of the ultimate: a disarmed opponent tries to attack, and can't.</summary>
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
