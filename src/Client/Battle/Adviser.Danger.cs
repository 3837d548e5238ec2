using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

// What to say while somebody is in danger. The danger of a turn is its threat. It is also a question where the player is asked what this fighter can do about it.
public sealed partial class Adviser
{
    /// <summary>So many cards are named in the line. More of them would be too long for it, and are marked anyway.</summary>
    const int NamedCards = 3;

    /// <summary>The blow that the line above the heads tells. As long as it threatens, the panel says nothing that leads elsewhere.</summary>
    public Danger? Threat { get; private set; }

    /// <summary>The threat is a question, and the panel speaks of nothing else.</summary>
    bool _asks;

    /// <summary>The answers that the player may know of by now.</summary>
    List<Choice> _shown = [];

    /// <summary>Tells of a coming blow in this turn.</summary>
    /// <param name="asks">This fighter has an answer, and the player is asked for it.</param>
    public void Face(Danger threat, bool asks) => (Threat, _asks) = (threat, asks);

    /// <summary>The blow to which the player has to find an answer.</summary>
    public Danger? Question => _asks ? Threat : null;

    /// <summary>What the player has done about such a blow.</summary>
    public enum Reaction { None, Answered, Missed }

    Reaction LastReaction => (Reaction)game.Settings.GetInt(SavedKeys.DangerAnswered(game.Session));

    /// <summary>"Thug Girl lifts a whole crate. It takes all of Rook's HP and costs a star, but any debuff makes it fall." What helps is told until the player has found an answer once. After that, pointing at the enemy tells it.</summary>
    public string SayDanger(Danger danger)
    {
        var (striker, victim, price) = (world.NameOf(danger.Striker), world.NameOf(danger.Victim), _fighter.Core.Kind.IsStage ? " and costs a star" : "");
        return danger.Striker.HeavyBlow > 0 ? $"{striker} {(world.BurdenOf(danger.Striker) is { Length: > 0 } burden ? $"lifts a {burden}" : $"puts all spirit into {danger.Blow.name}")}{(danger.Striker.AimsFirmly ? " and resists all debuffs" : "")}. It takes <color=gold>{(danger.Striker.AimsFirmly ? $"all {danger.Victim.HP} HP that {victim} has left" : $"all of {victim}'s HP")}</color>{price}{(danger.Striker.AimsFirmly || game.Settings.GetInt(SavedKeys.AimAnswered(game.Session)) == 1 ? "" : ", but any debuff makes it fall")}."
            : danger.Victim.lastStand ? $"{striker}'s {danger.Blow.name} is <color=gold>a K.O. for {victim}</color>{price}."
            : $"{striker}'s {danger.Blow.name} takes <color=gold>{victim}'s last HP</color>{price}.";
    }

    string NameBlow(Danger danger) => danger.Striker.HeavyBlow > 0 ? "the " + world.NameOf(danger.Striker, danger.Blow) : danger.Blow.name;

    /// <summary>Whoever has found an answer to such a blow before also gets time to find the next one. A blow for which an enemy takes aim is a question to everybody, each time, unless a line has told already who can answer it.</summary>
    bool ShowsAnswers => IsPromised || IsHelpful && (LastReaction != Reaction.Answered && Question is not { Striker.HeavyBlow: > 0 } || _thought >= Patience);

    /// <summary>Only a choice says whether it stops something huge. Otherwise it would be enough to move the mouse over all skills.</summary>
    bool IsLeftOpen(Danger danger, SkillCore.Skill? looked) => danger.Striker.HeavyBlow > 0 && looked != targets.Skill && !ShowsAnswers;

    /// <summary>Says whether the chosen skill saves the fighter in danger. What else helps is only asked at first, and follows when the player has thought about it.</summary>
    Tip? QuestionTip(SkillCore.Skill? chosen)
    {
        if (Question is not { } danger) return null;
        var answers = danger.FindAnswers(_fighter);
        // Each card in sight with its best target, and whether to change places.
        _shown = ShowsAnswers ? [.. answers.Where(answer => answer.Skill.Length == 0 ? targets.CanMove : Offered.Any(skill => skill.ID == answer.Skill)).DistinctBy(static answer => answer.Skill)] : [];
        _named.UnionWith(_shown.Select(static answer => answer.Skill.Length > 0 ? answer.Skill : Moving));
        if ((SayRescue(danger, answers, chosen) ?? SayWhoGuards(chosen) ?? SayWhoResists(danger, chosen)) is { } outcome) return new(outcome);
        return new($"<color=gold>{(_shown.Count > 0 ? $"What helps: {FighterWords.End(NameAnswers(danger, _shown, chosen))}" : $"What can {world.NameOf(_fighter)} do about it?")}");
    }

    /// <summary>The chance that a skill answers the question, in per cent. 0 if it doesn't, or if the player still has to find that out.</summary>
    public int ForeseeRescue(SkillCore.Skill? skill) => Question is { } danger && _shown.Find(answer => answer.Skill == skill?.ID) is { } answer ? danger.ForeseeChance(_fighter, answer) : 0;

    /// <summary>Says that the chosen skill saves the fighter in danger. Null if it doesn't.</summary>
    string? SayRescue(Danger danger, List<Choice> answers, SkillCore.Skill? chosen)
    {
        var use = IsLeftOpen(danger, chosen) ? null : answers.Find(answer => answer.Skill == chosen?.ID && IsAimed(answer));
        var chance = use is null ? 0 : danger.ForeseeChance(_fighter, use);
        coming.Saved = chance == Danger.Sure ? danger.Victim : null;
        if (use is null) return null;
        var (victim, saves) = (world.NameOf(danger.Victim), chance < Danger.Sure ? $"{chance}% chance to save" : "This saves");
        // A heal or a shield doesn't stop the blow.
        if (!use.Targets.Contains(danger.Striker.ID))
            return danger.Striker.HeavyBlow > 0 ? $"<color=good>This saves {victim}: after any help, {NameBlow(danger)} takes half of the HP at most."
                : $"<color=good>This saves {victim}, who survives {FighterWords.End(NameBlow(danger))}";
        return "<color=good>" + (danger.IsDroppedBy(chosen!) ? $"Any debuff makes {NameBlow(danger)} fall. {saves} {victim}." : $"{saves} {victim} from {FighterWords.End(NameBlow(danger))}");

        bool IsAimed(Choice answer) => targets.Aimed is { } aimed && answer.Targets.SequenceEqual((targets.Together ?? [aimed]).Select(static one => one.ID));
    }

    /// <summary>Says how likely the fighter takes the coming blow for the marked team-mate. Null if the chosen skill isn't for that.</summary>
    string? SayWhoGuards(SkillCore.Skill? chosen) =>
        chosen?.ComingIcons.Any(static icon => icon is { Type: Buff.BuffType.Guarded, Target: not Buff.BuffTargetType.Self }) == true
        && (ComingTurn.FindAimed(_fighter) ?? ComingTurn.FindNext(_fighter)) is { Striker: var striker, Skill: { } blow, Targets: [var victim] } && victim == targets.Aimed
            ? $"<color=good>{PlayCore.GuardingChance}% chance that {world.NameOf(_fighter)} takes {world.NameOf(striker, blow)} for {world.NameOf(victim)}." : null;

    /// <summary>Says that the chosen skill is in vain, because nothing distracts the enemy now. Null if that isn't so.</summary>
    string? SayWhoResists(Danger danger, SkillCore.Skill? chosen) =>
        danger.Striker.AimsFirmly && chosen is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy } && IsAimed(danger.Striker) ? $"<color=yellow>{world.NameOf(danger.Striker)} resists that now. Who can protect {world.NameOf(danger.Victim)}?" : null;

    /// <summary>Points at the item that the fighter has packed if it keeps somebody from losing the last HP in this round. It costs no turn, so nobody has to weigh it up.</summary>
    Tip? ItemTip(SkillCore.Skill? considered)
    {
        if (_fighter.itemSkill is not { } item || item == considered || !Offered.Contains(item) || targets.GetRefusal(item).Length > 0 || ComingTurn.FindAimed(_fighter) is not null) return null;
        var use = Choice.Use(_fighter, item, FirstChoice.FindTargets(_player, _fighter, item, null));
        return Advice.FindSaved(_fighter, use) is { } saved ? new($"<color=gold>{item.name} keeps {world.NameOf(saved)} standing in this round, and costs no turn.", item) : null;
    }

    /// <summary>Says in other fights, or if this fighter can't help, whether the chosen skill saves somebody, or who else can, perhaps once this fighter has cleared the way. Nothing else matters then.</summary>
    Tip? ThreatTip(Danger threat, SkillCore.Skill? chosen)
    {
        var answers = threat.FindAnswers(_fighter);
        if ((SayRescue(threat, answers, chosen) ?? SayWhoGuards(chosen) ?? SayWhoResists(threat, chosen)) is { } outcome) return new(outcome);
        if (answers.Count > 0 || threat.FindHelper(_fighter) is not var (mate, answer, guard, blow)) return null;
        // The second time, the player first looks for the answer.
        if (threat.Striker.AimsFirmly && !IsHelpful) return new($"<color=gold>Who can save {world.NameOf(threat.Victim)}?");
        if (blow is not null) _namedTargets[blow] = guard!;
        _promised = mate;
        var way = mate.FindSkill(answer.Skill) is { } skill ? "with " + FighterWords.End(skill.name) : "by swapping places.";
        return new($"<color=gold>{(guard is null ? "" : $"Once {world.NameOf(guard)} falls, ")}{world.NameOf(mate)} can stop this {way}");
    }

    /// <summary>"Disarm, Smash! (60%) or swapping places with Anvil": the marked cards in their order, and whether to change places.</summary>
    string NameAnswers(Danger danger, List<Choice> answers, SkillCore.Skill? chosen)
    {
        List<string> names = [];
        foreach (var skill in Offered)
        {
            if (answers.Find(answer => answer.Skill == skill.ID) is not { } answer || _fighter.Core.GetCharacterByID(answer.Targets[0]) is not { } target) continue;
            // What is chosen already only needs another target. To aim it there is left to the player.
            if (skill != chosen) _namedTargets[skill] = target;
            var chance = danger.ForeseeChance(_fighter, answer);
            names.Add(skill.name + (skill == chosen ? $" on {world.NameOf(target)}" : "") + (chance < Danger.Sure ? $" ({chance}%)" : ""));
        }
        if (names.Count > NamedCards) names = [$"the {names.Count} marked skills"];
        if (answers.Find(static answer => answer.Skill.Length == 0) is { } move) names.Add($"swapping places with {world.NameOf(_player.fighterList.Find(mate => mate.positionInTeam == move.Place)!)}");
        return names is [.. var first, var last] && first.Count > 0 ? $"{string.Join(", ", first)} or {last}" : names[0];
    }

    /// <summary>Says that a change of places lets somebody take the blow who can. Null if it doesn't.</summary>
    public string? SayWhoTakesIt(Character mate)
    {
        coming.Saved = Question is { } danger && danger.IsAnswered(_fighter, Choice.Move(_fighter, mate.positionInTeam)) ? danger.Victim : null;
        return coming.Saved is { } victim ? $"<color=good>This saves {world.NameOf(victim)} from {FighterWords.End(NameBlow(Question!))}" : null;
    }
}
