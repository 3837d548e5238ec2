using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>Finds what to say beside the skills: first about a danger, then what can't be seen about the considered skill.</summary>
public sealed class Adviser(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming)
{
    /// <summary>A piece of advice.</summary>
    /// <param name="Skill">What it recommends, unless that is chosen already.</param>
    /// <param name="IsMove">It recommends the button for a change of places.</param>
    public sealed record Tip(string Text, SkillCore.Skill? Skill = null, bool IsMove = false);

    Character _fighter = null!;

    /// <summary>The enemy whose mark makes a team combination possible in this turn.</summary>
    (Character Enemy, SkillCore.Skill Combination)? _marked;

    /// <summary>The skills that the player sees, in their order.</summary>
    public List<SkillCore.Skill> Offered { get; set; } = [];

    public DangerAdvice Danger { get; } = new(world, targets, coming);

    /// <inheritdoc cref="_marked"/>
    public (Character Enemy, SkillCore.Skill Combination)? Marked => targets.IsOpen ? _marked : null;

    public void Begin(Character fighter)
    {
        _fighter = fighter;
        Danger.Begin(fighter);
        _marked = !fighter.Core.IsLesson && Combination.FindOwn(fighter) is { } combination
            ? (FirstChoice.FindTargets(fighter.player, fighter, combination, null)[0], combination) : null;
    }

    /// <summary>Finds advice about the considered skill, or about a better one. Null if there is nothing to say.</summary>
    /// <param name="how">How the considered skill is used. Empty if it isn't chosen.</param>
    /// <param name="isLed">The lesson allows no other skill than the one that it explains.</param>
    public Tip? Advise(SkillCore.Skill? considered, string how, bool isLed)
    {
        if (Danger.SayWhatItSaves(considered, how) is { } rescue) return rescue;
        if (isLed) return null;
        if (considered is null) return Danger.Ask();
        var doubt = SayWhatIsUncertain(considered);
        if (Danger.SayWhatItLeaves(considered) is { } loss) return new($"{loss} {doubt?.Text}".TrimEnd());
        return doubt ?? Danger.Ask() ?? HealTip() ?? CombinationTip(considered) ?? PlaceTip();
    }

    /// <summary>The best target of a skill that the player picks: the fighter that it saves, or protects from the next blow.</summary>
    public Character? FindTarget(SkillCore.Skill skill)
    {
        if (Danger.FindTarget(skill) is { } rescued) return rescued;
        var protects = skill.ComingIcons.Any(static icon => (icon.IsShield || icon.Type == Buff.BuffType.Guarded) && icon.Target != Buff.BuffTargetType.Self);
        return protects ? ComingTurn.FindNext(_fighter)?.Targets.MinBy(static mate => mate.HP) : null;
    }

    /// <summary>Says what the fighter can do while nothing is chosen.</summary>
    public string SayWhatIsLeft()
    {
        if (!Offered.Exists(skill => targets.GetRefusal(skill).Length == 0)) return $"Nothing works from here: {(targets.CanMove ? "MOVE or PASS" : "PASS")}.";
        return targets.CanMove ? "Choose a skill, MOVE or PASS." : "Choose a skill or PASS.";
    }

    /// <summary>In the first streets, names a free skill that brings back a team-mate without HP. Nothing else is as urgent.</summary>
    Tip? HealTip()
    {
        if (!FirstStreets.Include(_fighter.Core) || _fighter.player.fighterList.Find(static mate => mate is { IsStanding: true, lastStand: true }) is not { } patient) return null;
        return Offered.Find(skill => skill.IsFree && skill.Lists(Buff.BuffType.Heal) && targets.Reaches(skill, patient)) is { } heal
            ? new($"<color=good>{world.NameOf(patient)} has no HP left. {heal.name} heals.", heal) : null;
    }

    /// <summary>Names the team combination that is possible now, or that only needs a mark. For the first one in the first streets, it also names the skill that marks.</summary>
    Tip? CombinationTip(SkillCore.Skill chosen)
    {
        if (_marked is var (enemy, combination))
            return chosen == combination ? new($"<color=gold>NOW: {combination.name.ToUpperInvariant()}!</color> Press SPACE.")
                : chosen.DealsDamage && IsAimed(enemy) ? new($"<color=yellow>{combination.name} is ready.", combination) : null;
        if (Combination.FindMark(_fighter) is not var (mark, mate, opened)) return null;
        var isFirst = FirstStreets.Include(_fighter.Core) && game.Settings.GetInt(SavedKeys.CombinationMade(game.Session)) == 0;
        if (isFirst || mark == chosen) return new($"<color=spirit>{mark.name} marks an enemy for {world.NameOf(mate)}'s {opened.name}!", mark == chosen ? null : mark);
        return Combination.IsWorthMark(_fighter, mark, mate, opened) ? new($"{world.NameOf(mate)}'s {opened.name} only needs a mark.") : null;
    }

    bool IsAimed(Character target) => targets.Aimed == target || targets.Together?.Contains(target) == true;

    /// <summary>In the first district, names the places where a fighter is at its best, if it stands elsewhere.</summary>
    Tip? PlaceTip()
    {
        if (!targets.CanMove || _fighter.fighter?.IsMisplacedAt(_fighter.positionInTeam) != true || StagePlace.Find(_fighter.Core.currentStage?.stageId ?? "") is not { Zone: 1 }) return null;
        var places = _fighter.fighter.GetClassPosition().Index().Where(static place => place.Item == 'o').Select(static place => place.Index + 1);
        return new($"{world.NameOf(_fighter)} fights best in place {string.Join(" or ", places)}.", IsMove: true);
    }

    /// <summary>What a choice would spoil, or why it may do nothing.</summary>
    Tip? SayWhatIsUncertain(SkillCore.Skill chosen)
    {
        if (targets.Aimed is not { } aimed || aimed.side == _fighter.side) return null;
        var (name, together) = (world.NameOf(aimed), targets.Together ?? [aimed]);
        if (chosen is { DealsDamage: true, skillProcess.isTeamCombo: false } && together.Exists(targets.IsKept)
            && Combination.FindCaller(_fighter) is var (mate, combination) && Combination.FindOpened(_fighter, chosen) is null)
            return new($"<color=yellow>This uses up the mark for {world.NameOf(mate)}'s {FighterWords.End(combination.name)}");
        if (together.TrueForAll(enemy => Advice.IsInVain(chosen, enemy))) return new("<color=yellow>" + SayWhyInVain(chosen, name));
        // Among several targets, the enemy who has taken aim matters most.
        if (together.Find(enemy => enemy.HeavyBlow > 0 && Advice.IsInVain(chosen, enemy)) is { } firm) return new("<color=yellow>" + SayWhyInVain(chosen, world.NameOf(firm)));
        if (together.Count > 1) return null;
        if (PlayCore.FindGuard(aimed) is { } guard && 100 - _fighter.Core.ForeseeAim(_fighter, chosen, aimed) is > 0 and var taken)
            return new($"<color=yellow>{world.NameOf(guard)} may take it: {taken}%.");
        return !chosen.DealsDamage && Advice.ForeseeEffect(chosen, aimed) is < 100 and var chance ? new($"<color=yellow>Works: {chance}%. {name} may resist.") : null;
    }

    static string SayWhyInVain(SkillCore.Skill chosen, string target) =>
        chosen.ComingIcons.Where(static icon => icon.Target == Buff.BuffTargetType.Enemy).Select(static icon => icon.Type).Distinct().ToList() switch
        {
            [Buff.BuffType.Purge] => $"{target} has no buffs to lose.",
            [Buff.BuffType.FightingSpiritDown] => $"{target} has no spirit to lose.",
            [Buff.BuffType.SetCombo] => "This mark only helps a team-mate with Team Combination.",
            _ => $"{target} RESISTS DEBUFFS now.",
        };
}
