using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>What to say while somebody is in danger. Where this fighter can do something about it, that is a question to the player.</summary>
sealed class DangerAdvice(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming)
{
    /// <summary>So many cards are named in the line. More of them would be too long for it, and are marked anyway.</summary>
    const int NamedCards = 3;

    Character _fighter = null!;

    /// <summary>The player is asked for an answer.</summary>
    bool _asks;

    /// <summary>A line has named this team-mate as the one who can still help.</summary>
    Character? _promised;

    /// <summary>The answers that the player may know of by now.</summary>
    List<Choice> _shown = [];

    public Danger? Danger { get; private set; }

    /// <summary>The player has read in an earlier turn that this fighter can help.</summary>
    public bool IsPromised { get; private set; }

    /// <summary>What the player has done about the last blow that cost a star.</summary>
    public Adviser.Reaction LastReaction => (Adviser.Reaction)game.Settings.GetInt(SavedKeys.DangerAnswered(game.Session));

    /// <summary>Whoever has found an answer before can find the next one, and something huge is a question to everybody, unless a line has named the helper.</summary>
    public bool MustThink => _asks && !IsPromised && (LastReaction == Adviser.Reaction.Answered || Danger!.Striker.HeavyBlow > 0);

    public void Begin(Character fighter, bool isAgain)
    {
        (_fighter, Danger, _asks, _shown) = (fighter, null, false, []);
        if (!isAgain) (IsPromised, _promised) = (_promised == fighter, null);
    }

    public void Face(Danger danger, bool asks) => (Danger, _asks) = (danger, asks);

    /// <summary>"Thug Girl lifts a whole crate. It takes all of Rook's HP and costs a star, but any debuff makes it fall."</summary>
    public string Tell(Danger danger)
    {
        var (striker, victim, price) = (world.NameOf(danger.Striker), world.NameOf(danger.Victim), danger.Striker.Core.Kind.IsStage ? " and costs a star" : "");
        if (danger.Striker.HeavyBlow <= 0)
            return $"{striker}'s {danger.Blow.name} {(danger.Victim.lastStand ? $"is <color=gold>a K.O. for {victim}" : $"takes <color=gold>{victim}'s last HP")}</color>{price}.";
        var aims = world.BurdenOf(danger.Striker) is { Length: > 0 } burden ? $"lifts a {burden}" : $"puts all spirit into {danger.Blow.name}";
        var help = danger.Striker.AimsFirmly ? $"unless somebody heals or shields {victim}" : "but any debuff makes it fall";
        return $"{striker} {aims}. It takes <color=gold>all of {victim}'s HP</color>{price}, {help}.";
    }

    /// <summary>Says whether the chosen skill saves the fighter in danger, or else what does, or who. Null if nobody can.</summary>
    /// <param name="offered">The skills that the player sees.</param>
    /// <param name="isOpen">The player has thought long enough, or needs no time for that.</param>
    public Adviser.Tip? Advise(SkillCore.Skill? chosen, List<SkillCore.Skill> offered, bool isOpen)
    {
        if (Danger is not { } danger) return null;
        var answers = danger.FindAnswers(_fighter);
        // Each card in sight with its best target, and whether to change places.
        _shown = !_asks || !isOpen ? [] : [.. answers.DistinctBy(static answer => answer.Skill)
            .Where(answer => answer.Skill.Length == 0 ? targets.CanMove : offered.Exists(skill => skill.ID == answer.Skill))];
        if (SayRescue(danger, answers, chosen, isOpen) is { } outcome) return new(outcome);
        if (chosen is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy } && danger.Striker.AimsFirmly && targets.Aimed == danger.Striker)
            return new($"<color=yellow>{world.NameOf(danger.Striker)} resists that now.");
        if (_asks) return new("<color=gold>" + (_shown.Count > 0 ? $"What helps: {FighterWords.End(NameAnswers(offered))}" : $"What can {world.NameOf(_fighter)} do about it?"));
        if (answers.Count > 0 || danger.FindHelper(_fighter) is not var (mate, answer, guard, blow)) return null;
        // The second time, the player first looks for the answer.
        if (danger.Striker.AimsFirmly && !isOpen) return new($"<color=gold>Who can save {world.NameOf(danger.Victim)}?");
        _promised = mate;
        var way = mate.FindSkill(answer.Skill) is { } skill ? "with " + FighterWords.End(skill.name) : "by swapping places.";
        return new($"<color=gold>{(guard is null ? "" : $"Once {world.NameOf(guard)} falls, ")}{world.NameOf(mate)} can stop this {way}", blow, guard);
    }

    /// <summary>Says that the chosen skill saves the fighter in danger. About something huge, it isn't enough to move the mouse over all skills.</summary>
    string? SayRescue(Danger danger, List<Choice> answers, SkillCore.Skill? chosen, bool isOpen)
    {
        var isHidden = danger.Striker.HeavyBlow > 0 && chosen != targets.Skill && !isOpen;
        var use = isHidden ? null : answers.Find(answer => answer.Skill == chosen?.ID && targets.Aimed is { } aimed
            && answer.Targets.SequenceEqual((targets.Together ?? [aimed]).Select(static one => one.ID)));
        var chance = use is null ? 0 : danger.ForeseeChance(_fighter, use);
        coming.Saved = chance == Danger.Sure ? danger.Victim : null;
        if (use is null) return null;
        return $"<color=good>{(chance < Danger.Sure ? $"{chance}% chance to save" : "This saves")} {world.NameOf(danger.Victim)}.";
    }

    /// <summary>"Disarm, Smash! or swapping places": the marked cards in their order, and whether to change places.</summary>
    string NameAnswers(List<SkillCore.Skill> offered)
    {
        var names = offered.FindAll(skill => _shown.Exists(answer => answer.Skill == skill.ID))
            .ConvertAll(skill => skill == targets.Skill ? $"{skill.name} on {world.NameOf(FindTarget(skill)!)}" : skill.name);
        if (names.Count > NamedCards) names = [$"the {names.Count} marked skills"];
        if (_shown.Exists(static answer => answer.Skill.Length == 0)) names.Add("swapping places");
        return names is [.. var first, var last] && first.Count > 0 ? $"{string.Join(", ", first)} or {last}" : names[0];
    }

    /// <summary>At whom a skill has to be aimed to save somebody. Null if it can't.</summary>
    public Character? FindTarget(SkillCore.Skill skill) =>
        Danger?.FindAnswers(_fighter).Find(answer => answer.Skill == skill.ID) is { } answer ? _fighter.Core.GetCharacterByID(answer.Targets[0]) : null;

    /// <summary>The chance that a skill saves somebody, in per cent. 0 if it doesn't, or if the player still has to find that out.</summary>
    public int ForeseeChance(SkillCore.Skill? skill) => _shown.Find(answer => answer.Skill == skill?.ID) is { } answer ? Danger!.ForeseeChance(_fighter, answer) : 0;

    /// <summary>The player has read that this helps.</summary>
    public bool HasNamed(Choice choice) => _shown.Exists(answer => answer.Skill == choice.Skill);

    /// <summary>Says that a change of places lets somebody take the blow who can. Null if it doesn't.</summary>
    public string? SayWhoTakesIt(Character mate)
    {
        coming.Saved = _asks && Danger!.IsAnswered(_fighter, Choice.Move(_fighter, mate.positionInTeam)) ? Danger.Victim : null;
        return coming.Saved is { } victim ? $"<color=good>This saves {world.NameOf(victim)}." : null;
    }
}
