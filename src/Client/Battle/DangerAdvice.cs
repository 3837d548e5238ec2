using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// What to say while one of the team is in danger. If this fighter can do something about it, the player is asked what.
/// What helps is marked once the player has thought about it, or has pressed Space.
/// </summary>
public sealed class DangerAdvice(BattleWorld world, Targeting targets, ComingBlow coming)
{
    /// <summary>Seconds for which the player can think. That is enough to read the question, and all skills.</summary>
    const float ThinkingTime = 9;

    Character _fighter = null!;

    /// <summary>What this fighter can do about it, the surest first.</summary>
    List<Choice> _answers = [];
    float _thought;

    /// <summary>The blow that the line above the heads tells about.</summary>
    public Danger? Danger { get; private set; }

    /// <summary>What helps is marked.</summary>
    bool IsSolved => _thought >= ThinkingTime;

    public void Begin(Character fighter) => (_fighter, Danger, _answers, _thought) = (fighter, null, [], 0);

    /// <summary>Warns of a coming blow in this turn.</summary>
    public void WarnOf(Danger danger) => (Danger, _answers) = (danger, danger.FindAnswers(_fighter));

    /// <summary>Counts how long the player has thought. True at the moment when that was long enough.</summary>
    public bool Think(float seconds) => _thought < ThinkingTime && (_thought += seconds) >= ThinkingTime;

    public void EndThought() => _thought = ThinkingTime;

    /// <summary>"Thug Girl's whole crate takes all of Rook's HP and costs a star. Any debuff stops it."</summary>
    public string Tell(Danger danger)
    {
        var (striker, _, victim) = danger;
        var name = world.NameOf(victim);
        var loss = striker.HeavyBlow > 0 ? $"takes <color=gold>all of {name}'s HP" : victim.lastStand ? $"is <color=gold>a K.O. for {name}" : $"takes <color=gold>{name}'s last HP";
        var help = striker.HeavyBlow <= 0 ? "" : striker.ForeseeBuff(Buff.BuffType.Weakened) switch
        {
            0 => " Any heal or shield halves it.",
            Danger.Sure => " Any debuff stops it.",
            var chance => $" A debuff stops it ({chance}%), a heal or shield halves it.",
        };
        return $"{(striker.AimsFirmly ? "Relentless " : "")}{world.NameOf(striker)}'s {world.NameOf(striker, danger.Blow)} {loss}</color>{(danger.CostsStar ? " and costs a star" : "")}.{help}";
    }

    /// <summary>Says how the considered skill saves the fighter in danger, and why where its own text can't tell. Null if it doesn't.</summary>
    /// <param name="how">"Press SPACE" if the skill is chosen. Empty if the player only looks at it.</param>
    public Adviser.Tip? SayWhatItSaves(SkillCore.Skill? skill, string how)
    {
        coming.Saved = null;
        if (skill is null || targets.Aimed is not { } aimed) return null;
        var meant = (targets.Together ?? [aimed]).ConvertAll(static one => one.ID);
        if (_answers.Find(answer => answer.Skill == skill.ID && answer.Targets.SequenceEqual(meant)) is not { } use) return null;
        var (victim, chance) = (Danger!.Victim, Danger.ForeseeChance(_fighter, use));
        if (chance == Danger.Sure) coming.Saved = victim;
        var rescue = chance < Danger.Sure ? $"{(how.Length > 0 ? how + " for a " : "")}{chance}% chance to save" : how.Length > 0 ? how + " to save" : "This can save";
        return new($"<color=good>{rescue} {world.NameOf(victim)}{SayWhy(skill, use)}.");
    }

    /// <summary>Says that the considered skill doesn't save the fighter in danger, though the player could do that now. Null if nobody can be saved.</summary>
    public string? SayWhatItLeaves(SkillCore.Skill skill)
    {
        if (_answers.Count == 0 || targets.Aimed is not { } aimed) return null;
        var chance = Danger!.ForeseeChance(_fighter, Choice.Use(_fighter, skill, targets.Together ?? [aimed]));
        return $"<color=bad>{(chance is > 0 and < Danger.Sure ? $"Only a {chance}% chance to save" : "This doesn't save")} {world.NameOf(Danger.Victim)}.</color>";
    }

    string SayWhy(SkillCore.Skill skill, Choice use) => Danger!.Striker.HeavyBlow <= 0 ? ""
        : !use.Targets.Contains(Danger.Striker.ID) ? ": any heal or shield halves the blow"
        : Danger.IsHinderedBy(skill) ? ": any debuff stops the blow" : "";

    /// <summary>Says that a change of places saves the victim, because the team-mate can take the blow. Null if it doesn't.</summary>
    public string? SayWhoTakesIt(Character mate)
    {
        coming.Saved = _answers.Exists(answer => answer.Type == SkillDecision.DecisionType.MOVE && answer.Place == mate.positionInTeam) ? Danger!.Victim : null;
        return coming.Saved is { } victim ? $"<color=good>Press SPACE to save {world.NameOf(victim)}." : null;
    }

    /// <summary>Asks for an answer, or names a team-mate who can help. Null if there is none.</summary>
    public Adviser.Tip? Ask()
    {
        if (_answers.Count > 0) return new($"<color=gold>What can {world.NameOf(_fighter)} do about it?", IsMove: IsSolved && _answers.TrueForAll(static answer => answer.Skill.Length == 0));
        return Danger?.FindHelper(_fighter) is var (mate, answer) ? new($"<color=gold>{SayWhyNot()}{world.NameOf(mate)} can {SayWhatItDoes(mate, answer)}.") : null;
    }

    /// <summary>Says that the enemy mostly resists what this fighter could try. Empty if the fighter has nothing to try.</summary>
    string SayWhyNot() => Danger.FindChoices(_fighter).Where(choice => choice.Targets.Contains(Danger!.Striker.ID)).Select(choice => Danger!.ForeseeChance(_fighter, choice)).DefaultIfEmpty().Max() is > 0 and var chance
        ? $"{world.NameOf(_fighter)} has only a {chance}% chance. " : "";

    /// <summary>"stop this", or "shield Anvil", because help for the victim doesn't stop the blow.</summary>
    string SayWhatItDoes(Character mate, Choice answer)
    {
        var victim = Danger!.Victim;
        if (answer.Targets.Contains(Danger.Striker.ID)) return "stop this";
        if (mate.FindSkill(answer.Skill) is not { } skill || RowOrder.ChangesPlaces(skill)) return "answer this with a change of places";
        var help = skill.Lists(Buff.BuffType.Heal) ? "heal" : "shield";
        return mate == victim ? $"answer this with a {help}" : $"{help} {world.NameOf(victim)}";
    }

    /// <summary>The target with which a skill saves the victim. Null if it can't.</summary>
    public Character? FindTarget(SkillCore.Skill skill) => FindAnswer(skill) is { } answer ? _fighter.Core.GetCharacterByID(answer.Targets[0]) : null;

    /// <summary>The chance that a skill saves the victim, in per cent. 0 if it doesn't, or if the player still has to find that out.</summary>
    public int ForeseeChance(SkillCore.Skill? skill) => IsSolved && FindAnswer(skill) is { } answer ? Danger!.ForeseeChance(_fighter, answer) : 0;

    Choice? FindAnswer(SkillCore.Skill? skill) => _answers.Find(answer => answer.Skill == skill?.ID);
}
