using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

public sealed partial class PlayCore
{
    public const float AiThinks = .8f;

    readonly IReadOnlyList<Choice> _given;
    List<Choice> _choices = [];

    /// <summary>The fighter that has to choose. The battle stands still meanwhile, so thinking time changes nothing.</summary>
    Character? _chooser;
    float _thought;

    /// <summary>The script's choice for that fighter. The screen shows it until the thinking time is over.</summary>
    Choice? _plan;

    /// <summary>A copy of the fighter's <see cref="Character.Whim"/> from before that plan.</summary>
    Dice? _whimBefore;
    bool _personHasChosen;

    /// <summary>All choices so far. The same setup with these choices gives the same battle.</summary>
    public IReadOnlyList<Choice> Choices => _choices;

    /// <summary>A person has been asked and has not chosen yet.</summary>
    public bool IsWaitingForChoice { get; private set; }

    internal void AwaitChoice(Character fighter) => (_chooser, _thought, _plan) = (fighter, 0, null);

    Choice Plan(Character fighter)
    {
        _whimBefore = fighter.Whim.Copy();
        _plan = fighter.player.Decide(fighter);
        view.Planned(fighter, _plan);
        return _plan;
    }

    /// <summary>Discards the plan and its random draws. Later scripts choose as if it had never been made, so the choices of a person are enough to repeat a battle.</summary>
    void DropPlan()
    {
        if (_plan is null) return;
        (_chooser!.Whim, _plan) = (_whimBefore!, null);
    }

    void Think(Character fighter)
    {
        if (_choices.Count < _given.Count)
        {
            var next = _given[_choices.Count];
            if (Choose(next) is { Length: > 0 } refusal) throw new InvalidOperationException($"Choice {_choices.Count + 1} is none of this battle: {next}. {refusal}");
        }
        else if (fighter.player.AI)
        {
            var plan = _plan ?? Plan(fighter);
            // A script with an impossible choice must not stop the battle.
            if ((_thought += StepTime) >= AiThinks && Choose(plan).Length > 0) Choose(Choice.Pass(fighter, byScript: true));
        }
        else if (!IsWaitingForChoice)
        {
            IsWaitingForChoice = true;
            view.Ask(fighter.player, fighter);
        }
    }

    /// <summary>Asks again, because this side has changed between a person and scripts.</summary>
    internal void AskAgain(Player player)
    {
        if (_chooser?.player != player) return;
        if (IsWaitingForChoice) view.StopAsking();
        DropPlan();
        (IsWaitingForChoice, _thought) = (false, 0);
    }

    internal void StopAsking()
    {
        (_chooser, IsWaitingForChoice) = (null, false);
        player1.StopInteraction();
        player2.StopInteraction();
        view.StopAsking();
    }

    /// <summary>Makes a choice. People, scripts, tests and remote players all use this method. Returns why the choice is refused, or an empty text.</summary>
    public string Choose(Choice choice)
    {
        var refusal = CarryOut(choice);
        if (refusal.Length == 0) view.Chosen(choice);
        return refusal;
    }

    string CarryOut(Choice choice)
    {
        if (_chooser is not { } fighter || fighter.ID != choice.Fighter) return "It isn't this fighter's turn.";
        var isFree = choice.ByScript && !Kind.IsLive;
        switch (choice.Type)
        {
            case SkillDecision.DecisionType.USE_SKILL:
                return ChooseSkill(fighter, choice, isFree);
            case SkillDecision.DecisionType.MOVE:
                if (!isFree && !fighter.player.GetSwapPartners(fighter).Exists(mate => mate.positionInTeam == choice.Place)) return "Nobody there can swap places with this fighter now.";
                Accept(choice);
                TryAct(fighter);
                fighter.TakePlace(choice.Place);
                EndTurn();
                return "";
            case SkillDecision.DecisionType.PASS_TURN:
                Accept(choice);
                TryAct(fighter);
                if (!choice.ByScript) PayForPassing(fighter);
                EndTurn();
                return "";
            default:
                return "There is no such choice.";
        }
    }

    string ChooseSkill(Character fighter, Choice choice, bool isFree)
    {
        if (fighter.FindSkill(choice.Skill) is not { } skill) return "This fighter has no such skill.";
        var reach = GetCandidates(fighter, skill);
        var targets = new List<Character>(choice.Targets.Count);
        foreach (var id in choice.Targets)
            if ((reach.Find(target => target.ID == id) ?? GetCharacterByID(id)) is { } target && !targets.Contains(target)) targets.Add(target);
        if (targets.Count < choice.Targets.Count) return "The target is out of reach.";
        if (!isFree)
        {
            var refusal = fighter.player.GetRefusal(fighter, skill, targets);
            if (refusal.Length > 0) return refusal;
        }
        Accept(choice);
        FighterUseSkillToTargets(fighter, isFree ? targets : Provoke(fighter, skill, targets), skill);
        return "";
    }

    void Accept(Choice choice)
    {
        _choices.Add(choice);
        if (choice.ByScript) return;
        _personHasChosen = true;
        DropPlan();
    }

    /// <summary>Outside the arena, passing costs spirit and ends rage.</summary>
    void PayForPassing(Character fighter)
    {
        if (!Kind.IsArena)
        {
            fighter.DecreaseFS(20);
            fighter.ExistRagingMode();
        }
        GetTally(fighter.side).Quests.skip_turn_count++;
    }

    /// <summary>How often a provoking fighter draws a person's attack on a single target to itself, in per cent.</summary>
    const int DrawingChance = 60;

    /// <summary>The chance that a person's skill reaches its chosen target, and not an enemy who provokes or guards, in per cent.</summary>
    public int ForeseeAim(Character fighter, SkillCore.Skill skill, Character target)
    {
        var together = FindTogether(fighter, skill, target);
        var reach = ForeseeReach(skill, together, target);
        return together.Count == 1 && FindProvoker(fighter, skill) is { } provoking && provoking != target && skill.skillProcess.IsUseable(fighter, [provoking]).Length == 0
            ? reach * (100 - DrawingChance) / 100 : reach;
    }

    /// <summary>A provoking fighter in reach often becomes the target instead of the chosen one.</summary>
    List<Character> Provoke(Character fighter, SkillCore.Skill skill, List<Character> chosen)
    {
        if (chosen.Count != 1 || FindProvoker(fighter, skill) is not { } provoking) return chosen;
        return dice.Next(0, 100) < DrawingChance && skill.skillProcess.IsUseable(fighter, [provoking]).Length == 0 ? [provoking] : chosen;
    }

    /// <summary>The enemy that can draw an attack on a single target to itself.</summary>
    public Character? FindProvoker(Character fighter, SkillCore.Skill skill) => skill.useOnSide != SkillCore.SideName.Enemy ? null
        : fighter.Enemies.FindLast(enemy => enemy.IsHasBuff(Buff.BuffType.Provoked) && skill.IsSkillTargetable(enemy.positionInTeam) > 0);
}
