using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the opponents do in their turns: they strike, help each other and the player's team, or try in vain.
public sealed partial class PracticeFight
{
    /// <summary>An opponent helps somebody instead of attacking who has a smaller share of its HP than this.</summary>
    const float Safe = .4f;

    /// <summary>How long that help takes, also for one of the player's fighters, and when it arrives, in seconds.</summary>
    const float HelpTime = 1.6f, TimeOut = 2.4f, HelpArrives = .6f;

    /// <summary>How long a disarmed opponent tries to strike, and how long it waits before that while there are words above it.</summary>
    const float VainTime = 2.2f, WordsTime = 1;

    /// <summary>Has the next turn, whoever else is waiting: after the ultimate, with a free hit.</summary>
    Character? _follower;

    /// <summary>Acts before that: an opponent whom the ultimate has disarmed.</summary>
    Character? _failing;

    /// <summary>The opponent whom the player has struck last.</summary>
    Character? _struck;

    /// <summary>The ID of whoever has threatened last.</summary>
    string _lastThreat = "";

    /// <summary>The blow that the player can prevent.</summary>
    Danger? _threat;

    /// <summary>Lets an opponent draw back for a blow that comes next, unless the player does something about it.</summary>
    void Announce(Danger threat)
    {
        var order = _battle.fighterAttackQueueList;
        order.Remove(threat.Striker);
        order.Insert(Math.Min(1, order.Count), threat.Striker);
        Panel.ShowOrder(order);
        Panel.Foretold = _threat = threat;
        _lastThreat = threat.Striker.ID;
    }

    /// <summary>This opponent has fought for long before it is seen: any hit is enough.</summary>
    void Tire(Character partner)
    {
        partner.HP = Math.Min(partner.HP, SureDamage(partner));
        partner.Look.Refresh();
    }

    /// <summary>What any plain hit of the player's team takes from this opponent.</summary>
    int SureDamage(Character partner) => _battle.player1.fighterList.Min(fighter => Foresee(fighter, partner).Low);

    /// <summary>Everybody in the practice has such an attack.</summary>
    static SkillCore.Skill PlainOf(Character fighter) => fighter.skillList.Find(IsPlain)!;

    static (int Low, int High) Foresee(Character striker, Character target) => PlainOf(striker).skillProcess.Foresee(striker, target);

    static bool IsPlain(SkillCore.Skill skill) => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, IsFree: true };

    /// <summary>A plain attack that the player doesn't choose: those of the opponents, and the very first one.</summary>
    void Strike(Character fighter)
    {
        var isPlanned = _threat?.Striker == fighter;
        var skill = isPlanned ? _threat!.Blow : PlainOf(fighter);
        if (fighter.IsHasBuff(Buff.BuffType.Disarm))
        {
            StrikeInVain(fighter);
            return;
        }
        if (Aim.Of(fighter, skill).Singles is not [var target, ..] targets)
        {
            fighter.Look.Speak("I can't reach you!");
            if (isPlanned) TellAnswer("OUT OF REACH: NO BLOW AT ALL!");
            _threat = null;
            _battle.Choose(Choice.Pass(fighter, byScript: true));
            return;
        }
        _asked = null;
        if (!isPlanned && !World.IsOwn(fighter) && FindPatient(fighter) is { } patient)
        {
            HealInstead(fighter, patient);
            return;
        }
        // Attacks the fighter that has just got a shield, to show its effect.
        if (_helped is not null && targets.Contains(_helped)) target = _helped;
        else if (_threat is var (striker, _, victim) && striker == fighter && targets.Contains(victim)) target = victim;
        (_helped, _threat) = (null, null);
        if (World.Find(fighter) is { } body) World.Planned.Begin(body, skill, World.Bodies.Where(other => other.Fighter == target));
        World.After(World.IsOwn(fighter) ? 0 : Thinks, () =>
        {
            var (guard, kept) = (target.IsHasBuff(Buff.BuffType.Guarded) ? FindMate(target) : null, target.Defences);
            _battle.Choose(Choice.Use(fighter, skill, [target], byScript: true));
            if (isPlanned) TellAnswer(target, guard, kept);
            // After the very first blow, the player beats whoever he likes.
            if (World.IsOwn(fighter)) Tire(target);
        });
    }

    /// <summary>An opponent uses its turn to help somebody.</summary>
    void HealInstead(Character helper, Character patient)
    {
        var isOwn = World.IsOwn(patient);
        // An opponent who heals the player's team has to be understood.
        if (isOwn) Panel.News.Announce($"TIME OUT! {World.NameOf(helper).ToUpperInvariant()} HEALS {World.NameOf(patient).ToUpperInvariant()}", TimeOut, Palette.Green);
        // What the player has achieved isn't undone.
        PatchUp(patient, helper, isOwn ? null : patient.maxHP / 2);
        World.After(isOwn ? TimeOut : HelpTime, () => _battle.Choose(Choice.Pass(helper, byScript: true)));
    }

    /// <summary>A disarmed opponent tries all the same, seen from near, so that everybody knows what that was good for.</summary>
    void StrikeInVain(Character fighter)
    {
        (_asked, _failing, _threat) = (null, null, null);
        var body = World.Find(fighter);
        // What has just happened to it is read first.
        var start = body is { HasWords: true } ? WordsTime : 0;
        World.After(start, () =>
        {
            if (body is null) return;
            World.Knockouts.Savour(body, VainTime);
            body.StrikeInVain();
        });
        World.After(start + FighterBody.SparTime, () => Panel.News.Praise("DISARMED: NO BLOW AT ALL!"));
        World.After(start + VainTime, () =>
        {
            World.Shown.Rest();
            _battle.Choose(Choice.Pass(fighter, byScript: true));
        });
    }

    /// <summary>
    /// Who needs help most. Nobody gets any while the effect of a skill is to be seen: a blow that misses or meets a shield shows what the player has done it for.
    /// The other opponent gets none before the player has had the chance to beat it, nor right after the player has struck it.
    /// </summary>
    Character? FindPatient(Character helper)
    {
        if (_threat is not null || helper.IsHasBuff(Buff.BuffType.Blinded)) return null;
        // In the last round, one hit is enough for whoever takes aim.
        var canHelpPartner = _offered > 0 && _helped is null && !_explained.Contains(Dialog.Act.MOVE);
        return _battle.player1.fighterList.Where(one => !CanWithstand(helper, one)).Concat(canHelpPartner ? _battle.player2.fighterList.Where(one => one != helper && one.ID != _struck?.ID) : [])
            .Where(static one => one.HP < one.maxHP * Safe).MinBy(static one => one.HP / (float)one.maxHP);
    }

    /// <summary>The fighter has a shield, and HP for one more blow.</summary>
    static bool CanWithstand(Character striker, Character fighter) =>
        fighter.IsHasBuff(Buff.BuffType.Shield) && Foresee(striker, fighter).High < fighter.HP;

    /// <summary>Somebody heals a fighter, and everybody sees who and how much.</summary>
    /// <param name="health">The HP that it has afterwards, or all of them.</param>
    void PatchUp(Character fighter, Character helper, int? health = null)
    {
        if (fighter.HP < fighter.maxHP && World.Find(helper) is { } from && World.Find(fighter) is { } to)
        {
            to.Helper = from;
            World.Blows.ThrowLight(from, to, HelpArrives);
        }
        World.After(HelpArrives, () =>
        {
            var after = health ?? fighter.maxHP;
            fighter.Look.ShowHeal(after - fighter.HP);
            fighter.HP = after;
            fighter.Look.Refresh();
        });
    }
}
