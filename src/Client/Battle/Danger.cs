using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// A coming blow that can take a fighter's last HP: that of the next enemy, or of one who has taken aim. It costs a star, unless the player has an answer. The lesson creates its own.
/// </summary>
public sealed record Danger(Character Striker, SkillCore.Skill Blow, Character Victim)
{
    /// <summary>The chance of an answer that needs no luck, in per cent.</summary>
    public const int Sure = 100;

    /// <summary>Stands for the HP of a fighter that no blow reaches.</summary>
    const int All = 1_000_000;

    /// <summary>The enemy has taken aim for this blow, even if something has spoiled that meanwhile.</summary>
    public bool IsAimed { get; } = Striker.HeavyBlow > 0;

    /// <summary>Until the last wave, a fighter in last stand can still recover.</summary>
    public bool CostsStar => Striker.Core.Kind.IsStage && (Striker.Core.IsLastWave || Victim.FallsTo(Victim.HP));

    public ComingTurn Coming => new(Striker, Blow, [Victim]);

    /// <summary>Looks ahead from the turn of one of the player's fighters. Null if no fighter is in such danger.</summary>
    public static Danger? Find(Character fighter) => Of(ComingTurn.FindAimed(fighter)) ?? Of(ComingTurn.FindNext(fighter));

    /// <summary>Null if no fighter can lose its last HP in that turn.</summary>
    public static Danger? Of(ComingTurn? coming) =>
        coming is ({ } striker, { } blow, var victims) && victims.Find(victim => Keep(striker, blow, victim) < 1) is { } first ? new(striker, blow, first) : null;

    /// <summary>What a fighter can do about it, the surest first: beat, stun or disarm the enemy, shield or heal the victim, or put another fighter in its place.</summary>
    public List<Choice> FindAnswers(Character fighter) =>
        [.. FindChoices(fighter).Select(choice => (Choice: choice, Left: Foresee(fighter, choice))).Where(static one => one.Left > 0)
            .OrderByDescending(one => ForeseeChance(fighter, one.Choice)).ThenByDescending(static one => one.Left).Select(static one => one.Choice)];

    /// <summary>All that a fighter can do now, except passing.</summary>
    public static IEnumerable<Choice> FindChoices(Character fighter)
    {
        var player = fighter.player;
        var uses = from skill in player.GetOfferedSkills(fighter)
                   where player.GetRefusal(fighter, skill).Length == 0
                   let aim = Aim.Of(fighter, skill)
                   from targets in aim.Singles.Select(static one => (List<Character>)[one]).Append(aim.Group)
                   where targets.Count > 0 && skill.skillProcess.IsUseable(fighter, targets).Length == 0
                   select Choice.Use(fighter, skill, targets);
        var moves = player.GetSwapPartners(fighter).Select(mate => Choice.Move(fighter, mate.positionInTeam));
        return uses.Concat(moves);
    }

    /// <summary>After this choice, no fighter will lose its last HP by the blow.</summary>
    public bool IsAnswered(Character fighter, Choice choice) => Foresee(fighter, choice) > 0;

    /// <summary>The chance that an answer works, in per cent. Help for the own team always does.</summary>
    public int ForeseeChance(Character fighter, Choice answer)
    {
        if (fighter.FindSkill(answer.Skill) is not { } skill || !answer.Targets.Contains(Striker.ID)) return Sure;
        var hit = skill.DealsDamage ? Advice.ForeseeHit(fighter, skill, Striker) : Sure;
        var (low, high) = skill.DealsDamage ? skill.skillProcess.Foresee(fighter, Striker) : default;
        var beats = !Striker.FallsTo(high) ? 0 : Striker.FallsTo(low) ? Sure : Sure * (high - Striker.HP + 1) / (high - low + 1);
        var hinders = FindHindrances(skill).Select(effect => Striker.ForeseeBuff(effect)).DefaultIfEmpty().Max() * SkillWords.ChanceOn(Striker, skill) / Sure;
        return hit * Math.Max(beats, hinders) / Sure;
    }

    /// <summary>The team-mate who acts before the blow and can do something about it, and the surest way. Null if there is none.</summary>
    public (Character Mate, Choice Answer)? FindHelper(Character fighter)
    {
        foreach (var mate in fighter.Core.fighterAttackQueueList.TakeWhile(next => next != Striker))
            if (mate != fighter && mate.side == fighter.side && Advice.WillAct(mate) && FindAnswers(mate) is [var answer, ..]) return (mate, answer);
        return null;
    }

    public bool IsHinderedBy(SkillCore.Skill skill) => FindHindrances(skill).Any();

    /// <summary>The effects of a skill that prevent the blow.</summary>
    IEnumerable<Buff.BuffType> FindHindrances(SkillCore.Skill skill) =>
        skill.ComingIcons.Where(icon => icon.Target == Buff.BuffTargetType.Enemy && ComingTurn.IsHindered(Striker, Blow, icon.Type)).Select(static icon => icon.Type);

    /// <summary>The HP that the enemy's target will keep at least after a choice.</summary>
    int Foresee(Character fighter, Choice choice)
    {
        var targets = choice.Targets.Select(fighter.Core.GetCharacterByID).OfType<Character>().ToList();
        return fighter.FindSkill(choice.Skill) is not { } skill ? choice.Type == SkillDecision.DecisionType.MOVE ? ForeseeSwap(fighter, choice.Place) : 0
            : targets.Contains(Striker) ? Stops(fighter, skill) ? All : 0
            : RowOrder.ChangesPlaces(skill) ? ForeseeSwap(fighter, targets[0].positionInTeam)
            : ForeseeHelp(fighter, skill, targets);
    }

    int ForeseeSwap(Character fighter, int place)
    {
        if (fighter.player.fighterList.Find(mate => mate.positionInTeam == place) is not { } mate) return 0;
        // What an enemy holds over its head takes all HP of any fighter in front.
        if (Striker.HeavyBlow > 0) return (fighter.positionInTeam == 0 ? mate : place == 0 ? fighter : Victim).GetsUpAgain ? 1 : 0;
        if (fighter.Core.Foresee(Striker, fighter, mate) is not { } choice || Striker.FindSkill(choice.Skill) is not { DealsDamage: true } blow) return All;
        return choice.Targets.Select(fighter.Core.GetCharacterByID).OfType<Character>().Where(target => target.side == fighter.side)
            .Select(target => Keep(Striker, blow, target)).DefaultIfEmpty(All).Min();
    }

    int ForeseeHelp(Character fighter, SkillCore.Skill skill, List<Character> targets)
    {
        var heal = targets.Contains(Victim) ? skill.skillProcess.ForeseeHeal(fighter, Victim) : 0;
        var shields = skill.ComingIcons.Where(icon => icon.IsShield && (icon.Target == Buff.BuffTargetType.Self ? fighter == Victim : targets.Contains(Victim)));
        return heal + shields.Select(static icon => (Buff.BuffType?)icon.Type).DefaultIfEmpty().Max(shield => Keep(Striker, Blow, Victim, shield));
    }

    bool Stops(Character fighter, SkillCore.Skill skill) =>
        skill.DealsDamage && skill.skillProcess.Foresee(fighter, Striker) is var (low, high) && Striker.FallsTo((low + high) / 2)
        || FindHindrances(skill).Any(effect => Striker.ForeseeBuff(effect) >= Advice.FairChance);

    static int Keep(Character striker, SkillCore.Skill blow, Character victim, Buff.BuffType? gained = null) =>
        blow.DealsDamage && ComingTurn.ForeseeHit(striker, blow, victim) > 0
        && blow.skillProcess.Foresee(striker, victim, gained).High is > 0 and var loss ? Math.Max(victim.GetsUpAgain ? 1 : 0, victim.HP - loss) : All;
}
