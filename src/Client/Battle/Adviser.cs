using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Knows what to say beside the skills: how to save somebody, what speaks against the considered skill, and in the first two streets what is better.
/// It has no widgets. The skill panel asks it whenever the player considers something else.
/// </summary>
public sealed class Adviser
{
    /// <summary>So long the player can think before the game says what it would do, in seconds. That is enough to read a question, and all skills.</summary>
    const float ThinkingTime = 9;

    /// <summary>A tip recommends spirit for a blow only if that is harder by this factor.</summary>
    const float ClearGain = 1.25f;

    /// <summary>Below this share of its HP, a fighter needs help.</summary>
    const float BadlyHurt = .45f;

    /// <summary>What the player has done about a blow that cost a star.</summary>
    public enum Reaction { None, Answered, Missed }

    /// <summary>A piece of advice.</summary>
    /// <param name="Skill">What it recommends, unless that is chosen already.</param>
    /// <param name="Target">At whom to aim that.</param>
    /// <param name="IsMove">It recommends the button for a change of places.</param>
    public sealed record Tip(string Text, SkillCore.Skill? Skill = null, Character? Target = null, bool IsMove = false);

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly ComingBlow _coming;
    readonly DangerAdvice _danger;
    readonly FirstMeetings _news;

    /// <summary>What to recommend to whoever hasn't done it a few times yet, the most important first.</summary>
    readonly (Habit Habit, Func<SkillCore.Skill, Tip?> Find)[] _lessons;
    readonly Habits _habits;

    /// <summary>The skills that the advice of this turn has named, with their targets.</summary>
    readonly Dictionary<SkillCore.Skill, Character?> _named = [];
    bool _hasNamedMove;

    Player _player = null!;
    Character _fighter = null!;

    /// <summary>The card or the ultimate that Space uses in this turn.</summary>
    SkillCore.Skill? _spending;

    /// <summary>The enemy whose mark makes a team combination possible in this turn.</summary>
    (Character Enemy, SkillCore.Skill Combination)? _marked;

    /// <summary>How long the player has thought since considering something else, in seconds.</summary>
    float _thought;

    /// <summary>In the first two streets, the player first has time to find something, unless he has missed a blow that cost a star.</summary>
    bool _isPatient;

    public Adviser(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Habits habits)
    {
        (_game, _world, _targets, _coming, _habits) = (game, world, targets, coming, habits);
        (_danger, _news) = (new(game, world, targets, coming), new(game, world, targets));
        _lessons = [(Habit.Finish, FinishTip), (Habit.Combine, MarkTip), (Habit.Spend, SpiritTip), (Habit.Stop, StopTip), (Habit.Move, _ => PlaceTip())];
    }

    /// <summary>The skills that the player sees, in their order.</summary>
    public List<SkillCore.Skill> Offered { private get; set; } = [];

    /// <summary>The team-mate in whose place a fighter can strike who can't here, from the beginning of the turn.</summary>
    public Character? WayOut { get; private set; }

    /// <inheritdoc cref="_marked"/>
    public (Character Enemy, SkillCore.Skill Combination)? Marked => _targets.IsOpen ? _marked : null;

    /// <inheritdoc cref="DangerAdvice.IsPromised"/>
    public bool IsPromised => _danger.IsPromised;

    /// <summary>The blow that the line above the heads tells. As long as it threatens, the panel says nothing that leads elsewhere.</summary>
    public Danger? Threat => _danger.Danger;

    /// <param name="isAgain">The panel opens anew in the same turn.</param>
    public void Begin(Player player, Character fighter, SkillCore.Skill? spending, bool isAgain)
    {
        (_player, _fighter, _spending) = (player, fighter, spending);
        if (!isAgain)
        {
            _named.Clear();
            (_hasNamedMove, _thought) = (false, 0);
        }
        _danger.Begin(fighter, isAgain);
        _isPatient = Habits.IsBeginner(fighter.Core) && !fighter.Core.IsLesson && _danger.LastReaction != Reaction.Missed;
        WayOut = _targets.CanMove && spending is null && (_news.ExplainsPlaces(fighter) || Lacks(Habit.Move)) ? Advice.FindWayBack(player, fighter) : null;
        _marked = fighter.Core.IsLesson || Combination.FindOwn(fighter) is not { } combination ? null : (Combination.FindTarget(fighter, combination,
            fighter.Enemies.FindAll(enemy => enemy.IsStanding && combination.skillProcess.IsUseable(fighter, [enemy]).Length == 0)), combination);
    }

    /// <summary>Tells of a coming blow in this turn.</summary>
    /// <param name="asks">This fighter has an answer, and the player is asked for it.</param>
    public void Face(Danger threat, bool asks) => _danger.Face(threat, asks);

    /// <summary>Finds advice about a better choice than the considered skill, or about that one. Null if there is nothing to say.</summary>
    /// <param name="isLed">The lesson allows no other skill than the one that it explains.</param>
    public Tip? Advise(SkillCore.Skill? considered, bool isLed)
    {
        _targets.BetterPlace = WayOut;
        var tip = FindTip(considered, isLed);
        _hasNamedMove |= _targets.BetterPlace is not null;
        if (tip?.Skill is { } named) _named[named] = tip.Target;
        return tip;
    }

    Tip? FindTip(SkillCore.Skill? skill, bool isLed)
    {
        if (_danger.Advise(skill, Offered, IsHelpful) is { } rescue) return rescue;
        if (isLed) return null;
        if (ItemTip(skill) is { } item) return item;
        if (Threat is not null || skill is null) return null;
        if ((CombinationTip(skill) ?? SayWhatIsUncertain(skill)) is { } known) return known;
        // A second piece of advice could contradict the first.
        if (_world.Explanations is { IsShown: true }) return null;
        return SpendingTip(skill) ?? SayWhoIsMovedAway(skill) ?? PriceTip(skill) ?? TrialTip(skill) ?? Teach(skill);
    }

    Tip? Teach(SkillCore.Skill chosen)
    {
        if (WayOut is not null) return PlaceTip();
        // At first, the player only reads what the choice is good for.
        if (!IsHelpful) return Lacks(Habit.Stop) && _targets.Aimed != _targets.Suggested ? SayWhetherItStops(chosen) : null;
        foreach (var (habit, find) in _lessons)
            if (Lacks(habit) && find(chosen) is { } tip) return tip;
        return null;
    }

    bool Lacks(Habit habit) => _habits.Lacks(habit, _fighter.Core);

    bool IsHelpful => !_isPatient && !_danger.MustThink || _thought >= ThinkingTime;

    /// <summary>Whoever still looks at one skill after the other hasn't given up, so neither a click nor the mouse brings the answer.</summary>
    public void ThinkAnew()
    {
        if (_thought < ThinkingTime) _thought = 0;
    }

    /// <summary>The player would go on without an answer, and has thought long enough.</summary>
    public void EndThought() => _thought = ThinkingTime;

    /// <summary>Counts how long the player has thought. True at the moment when that was long enough to say what would help.</summary>
    public bool Think(float seconds) => _thought < ThinkingTime && (_thought += seconds) >= ThinkingTime;

    /// <summary>Whether a tip of this turn has named what the player does now.</summary>
    public bool HasNamed(Choice choice) => choice.Type == SkillDecision.DecisionType.MOVE && _hasNamedMove
        || _danger.HasNamed(choice) || _named.Keys.Any(skill => skill.ID == choice.Skill);

    /// <summary>The target of a skill that the player picks: whom a tip has named, where it saves somebody, or whom a card protects from the next blow.</summary>
    public Character? FindTarget(SkillCore.Skill skill) => _named.GetValueOrDefault(skill) is { IsStanding: true } named ? named
        : FindRescue(skill) is { } rescued ? rescued
        : skill.ComingIcons.Any(static icon => (icon.IsShield || icon.Type == Buff.BuffType.Guarded) && icon.Target != Buff.BuffTargetType.Self)
            ? ComingTurn.FindNext(_fighter)?.Targets.MinBy(static mate => mate.HP) : null;

    /// <inheritdoc cref="DangerAdvice.FindTarget"/>
    public Character? FindRescue(SkillCore.Skill skill) => _danger.FindTarget(skill);

    /// <inheritdoc cref="DangerAdvice.ForeseeChance"/>
    public int ForeseeRescue(SkillCore.Skill? skill) => _danger.ForeseeChance(skill);

    /// <inheritdoc cref="DangerAdvice.Tell"/>
    public string SayDanger(Danger danger) => _danger.Tell(danger);

    /// <inheritdoc cref="DangerAdvice.SayWhoTakesIt"/>
    public string? SayWhoTakesIt(Character mate) => _danger.SayWhoTakesIt(mate);

    /// <inheritdoc cref="FirstMeetings.Explain"/>
    public SkillCore.Skill? ExplainNews(Func<SkillCore.Skill, string> keyOf) => _news.Explain(_player, _fighter, Offered, _spending, keyOf);

    /// <summary>Says what a fighter can do for whom nothing is chosen.</summary>
    public string SayWhatIsLeft() =>
        Offered.Exists(skill => _targets.GetRefusal(skill).Length == 0) ? _targets.CanMove ? "Choose a skill, MOVE or PASS." : "Choose a skill or PASS."
        : _targets.CanMove ? "Nothing works from here: MOVE or PASS." : "Nothing works from here: PASS.";

    // What the player can't see

    /// <summary>Points at the packed item if it keeps somebody from losing the last HP in this round. It costs no turn, so nobody has to weigh it up.</summary>
    Tip? ItemTip(SkillCore.Skill? considered)
    {
        if (_fighter.itemSkill is not { } item || item == considered || !Offered.Contains(item) || _targets.GetRefusal(item).Length > 0
            || ComingTurn.FindAimed(_fighter) is not null) return null;
        var use = Choice.Use(_fighter, item, FirstChoice.FindTargets(_player, _fighter, item, null));
        return Advice.FindSaved(_fighter, use) is { } saved ? new($"<color=gold>{item.name} saves {_world.NameOf(saved)} and costs no turn.", item) : null;
    }

    /// <summary>Names the team combination that is possible now, also beside another blow at the marked enemy.</summary>
    Tip? CombinationTip(SkillCore.Skill chosen) => _marked is not var (enemy, combination) ? null
        : chosen == combination ? new($"<color=gold>NOW: {combination.name.ToUpperInvariant()}!</color> Press SPACE.")
        : chosen.maxDamage > 0 && IsAimed(enemy) ? new($"<color=yellow>{combination.name} is ready.", combination) : null;

    /// <summary>What a choice would spoil, or why it may do nothing.</summary>
    Tip? SayWhatIsUncertain(SkillCore.Skill chosen)
    {
        if (_targets.Aimed is not { } aimed) return null;
        var (name, together) = (_world.NameOf(aimed), _targets.Together ?? [aimed]);
        if (aimed.side == _fighter.side)
            return chosen.ComingIcons.Any(static icon => icon is { Type: Buff.BuffType.Guarded, Target: not Buff.BuffTargetType.Self })
                && (ComingTurn.FindAimed(_fighter) ?? ComingTurn.FindNext(_fighter)) is { Striker: var striker, Skill: { } blow, Targets: [var victim] } && victim == aimed
                    ? new($"<color=good>{PlayCore.GuardingChance}% chance to take {_world.NameOf(striker, blow)} for {name}.") : null;
        if (chosen is { maxDamage: > 0, skillProcess.isTeamCombo: false } && together.Exists(_targets.IsKept)
            && Combination.FindCaller(_fighter) is var (mate, combination) && Combination.FindOpened(_fighter, chosen) is null)
            return new($"<color=yellow>This uses up the mark for {_world.NameOf(mate)}'s {FighterWords.End(combination.name)}");
        if (together.TrueForAll(enemy => Advice.IsInVain(chosen, enemy))) return new("<color=yellow>" + SayWhyInVain(chosen, name));
        if (together.Count > 1) return null;
        var (chance, why) = PlayCore.FindGuard(aimed) is { } guard ? (_fighter.Core.ForeseeAim(_fighter, chosen, aimed), $"{_world.NameOf(guard)} guards {name}")
            : (chosen.maxDamage > 0 ? 100 : Advice.ForeseeEffect(chosen, aimed), $"{name} resists");
        return chance < 100 && why.Length > 0 ? new($"<color=yellow>{why}: {chance}% chance.") : null;
    }

    static string SayWhyInVain(SkillCore.Skill chosen, string target) =>
        chosen.ComingIcons.Where(static icon => icon.Target == Buff.BuffTargetType.Enemy).Select(static icon => icon.Type).Distinct().ToList() switch
        {
            [Buff.BuffType.Purge] => $"{target} has no buffs to lose.",
            [Buff.BuffType.FightingSpiritDown] => $"{target} has no spirit to lose.",
            [Buff.BuffType.SetCombo] => "Nobody in your team can use this mark.",
            _ => $"{target} RESISTS DEBUFFS now.",
        };

    /// <summary>Says why Space uses a card or the ultimate, or what is lost by another choice.</summary>
    Tip? SpendingTip(SkillCore.Skill chosen)
    {
        if (_spending is not { } use || !FirstChoice.LosesSpirit(_fighter)) return null;
        return chosen == use ? new("<color=spirit>Full spirit burns out now, so SPACE uses it.")
            : _fighter.Spends(chosen) ? null : new($"<color=yellow>Full spirit burns out now: use {FighterWords.End(use.name)}", use);
    }

    /// <summary>Says that a push or a pull costs the marked enemy its next blow, or the fighter itself.</summary>
    Tip? SayWhoIsMovedAway(SkillCore.Skill chosen) => chosen.maxDamage > 0 && _targets.Aimed is { } aimed && aimed.side != _fighter.side
        && Advice.FindMovedAway(_fighter, chosen, _targets.Together ?? [aimed]) is [.., var moved]
            ? new($"<color={(moved == _fighter ? "yellow" : "good")}>{_world.NameOf(moved)} can't strike after that.") : null;

    /// <summary>Says that a free blow takes more from the same enemies than a card that only pushes them about.</summary>
    Tip? PriceTip(SkillCore.Skill chosen) => Advice.FindHarder(_fighter, chosen, _targets.FindMeant(chosen)) is { } free && free.Targets.TrueForAll(IsAimed)
        ? new($"<color=yellow>{free.Skill.name} hits harder, for free.") : null;

    bool IsAimed(Character target) => _targets.Aimed == target || _targets.Together?.Contains(target) == true;

    // What is better than the chosen skill

    /// <summary>Leads to what somebody whom the player tries out hasn't shown yet: first the cards, the hardest before the others.</summary>
    Tip? TrialTip(SkillCore.Skill chosen) => _fighter.Core.Soloist is null || !chosen.IsFree ? null
        : Offered.Where(skill => _targets.GetRefusal(skill).Length == 0 && !_world.Deeds.Exists(deed => deed.Skill == skill.name))
            .OrderBy(static skill => skill.IsFree).ThenByDescending(static skill => skill.maxDamage).FirstOrDefault() is { } card && card != chosen
                ? new($"<color=spirit>Spirit is always full here. Try {FighterWords.End(card.name)}", card) : null;

    /// <summary>Says how to bring an enemy down, or into last stand, without spending spirit.</summary>
    Tip? FinishTip(SkillCore.Skill chosen)
    {
        if (Advice.FindFinish(_fighter, chosen, _targets.Aimed) is not var (skill, target, falls) || skill == chosen && !IsAimed(target)) return null;
        var chance = skill.skillProcess.ForeseeHit(_fighter, target) is < 100 and var share ? $" ({share}%)" : "";
        var text = $"<color=good>One hit takes {_world.NameOf(target)} {(falls ? "down" : "to last stand")}{chance}";
        return skill == chosen ? new(text + ".") : new($"{text}: {FighterWords.End(skill.name)}", skill, target);
    }

    /// <summary>Recommends a skill that marks an enemy for a team-mate's combination. To find that in the first turn of a wave is the player's own idea.</summary>
    Tip? MarkTip(SkillCore.Skill chosen) => _isPatient && _fighter.Core.round == 1 || Combination.FindMark(_fighter) is not var (mark, mate, combination) ? null
        : new($"<color=spirit>{mark.name} marks an enemy for {_world.NameOf(mate)}'s {combination.name}!", mark == chosen ? null : mark);

    /// <summary>Recommends using spirit: for a blow that takes more than any free one could, or to help a fighter in need.</summary>
    Tip? SpiritTip(SkillCore.Skill chosen)
    {
        if (!chosen.IsFree) return null;
        var paid = Offered.FindAll(skill => !skill.IsFree && _targets.GetRefusal(skill).Length == 0);
        if (paid.Count == 0) return null;
        var blow = paid.ConvertAll(skill => Advice.Weigh(skill, _fighter, _targets.FindMeant(skill))).MaxBy(static blow => blow.Worth);
        if (blow.Worth > ClearGain * (Advice.FindFree(_fighter, _fighter.positionInTeam)?.Worth ?? 0))
            return new($"<color=spirit>Enough spirit for {blow.Skill.name}: {blow.Damage}.", blow.Skill);
        foreach (var heal in paid.Where(static skill => skill.Lists(Buff.BuffType.Heal)))
            if (_targets.FindMeant(heal).MinBy(static mate => mate.HP / (float)mate.maxHP) is { } mate && mate.HP < BadlyHurt * mate.maxHP
                && !heal.skillProcess.WithholdsHeal(_fighter, mate))
                return new($"<color=spirit>Enough spirit to heal {_world.NameOf(mate)}: {FighterWords.End(heal.name)}", heal, mate);
        return null;
    }

    /// <summary>Says whether the chosen attack can stop the coming blow, or else which other free one can. To aim the chosen one there is for the player to find out.</summary>
    Tip? StopTip(SkillCore.Skill chosen)
    {
        if (SayWhetherItStops(chosen) is { } tip) return tip;
        if (FindBlow() is not { } blow || _targets.IsKept(blow.Striker) || _fighter.Core.FindProvoker(_fighter, chosen) is not null) return null;
        var best = Offered.Where(skill => skill != chosen && skill.IsFree && _targets.Reaches(skill, blow.Striker)).MaxBy(skill => ForeseeStop(blow, skill));
        return best is not null && ForeseeStop(blow, best) > 0
            ? new($"<color=good>{best.name} can stop {FighterWords.End(_world.NameOf(blow.Striker, blow.Blow))}", best, blow.Striker) : null;
    }

    Tip? SayWhetherItStops(SkillCore.Skill chosen) => FindBlow() is { } blow && IsAimed(blow.Striker) && ForeseeStop(blow, chosen) is > 0 and var chance
        ? new($"<color=good>{(chance < Danger.Sure ? $"{chance}% chance to stop" : "This stops")} {FighterWords.End(_world.NameOf(blow.Striker, blow.Blow))}") : null;

    /// <summary>The next enemy's blow, though it leaves everybody standing.</summary>
    Danger? FindBlow() => _coming.Next is { Striker: var striker, Skill: { } skill, Targets: [var victim, ..] } ? new(striker, skill, victim) : null;

    int ForeseeStop(Danger blow, SkillCore.Skill skill) =>
        skill.useOnSide == SkillCore.SideName.Enemy ? blow.ForeseeChance(_fighter, Choice.Use(_fighter, skill, [blow.Striker])) : 0;

    /// <summary>Recommends a change of places to strike much harder, and marks the team-mate. Only if a click on it would do something else, the button is the way.</summary>
    Tip? PlaceTip()
    {
        if (!_targets.CanMove || Advice.FindBetterPlace(_player, _fighter) is not var (mate, blow)) return null;
        _targets.BetterPlace = mate;
        return new($"<color=yellow>{blow.Skill.name} works from {_world.NameOf(mate)}'s place: swap places.", IsMove: _targets.Marks(mate));
    }
}
