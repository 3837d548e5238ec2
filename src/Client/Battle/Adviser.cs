using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Knows what to say about a turn of the player: who is in danger, what would be better than the considered skill, and what is new here.
/// It has no widgets. The skill panel asks it whenever the player considers something else.
/// </summary>
public sealed partial class Adviser(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Habits habits)
{
    /// <summary>The word for a change of places among the names of skills.</summary>
    const string Moving = "Move";

    /// <summary>So long the player can think before the game says what it would do, in seconds. That is enough to read a question, and all skills.</summary>
    const float ThinkingTime = 9;

    /// <summary>The same for whoever has answered an announced blow before, when the next one comes, and for blows for which an enemy takes aim. Most of that is reading, too.</summary>
    const float LongThought = 18;

    /// <summary>A piece of advice.</summary>
    /// <param name="Skill">What it recommends, unless that is chosen already.</param>
    /// <param name="IsMove">It recommends the button for a change of places.</param>
    public sealed record Tip(string Text, SkillCore.Skill? Skill = null, bool IsMove = false);

    /// <summary>The skills that the advice of this turn has named, and "Move" if it was that.</summary>
    readonly HashSet<string> _named = [];

    /// <summary>At whom the advice of this turn would aim other skills than the chosen one.</summary>
    readonly Dictionary<SkillCore.Skill, Character> _namedTargets = [];

    Player _player = null!;
    Character _fighter = null!;

    /// <summary>The card or the ultimate that Space uses in this turn.</summary>
    SkillCore.Skill? _spending;

    /// <summary>How long the player has thought since considering something else, in seconds.</summary>
    float _thought;
    bool _isPatient;

    /// <summary>A line has named this team-mate as the one who can still help.</summary>
    Character? _promised;

    /// <summary>The player has read in an earlier turn that this fighter can help against the coming blow.</summary>
    public bool IsPromised { get; private set; }

    /// <summary>The skills that the player sees, in their order.</summary>
    public List<SkillCore.Skill> Offered { private get; set; } = [];

    /// <summary>The team-mate in whose place the fighter strikes much harder, from the beginning of the turn.</summary>
    public Character? WayOut { get; private set; }

    /// <param name="isAgain">The panel opens anew in the same turn.</param>
    public void Begin(Player player, Character fighter, SkillCore.Skill? spending, bool isAgain)
    {
        (_player, _fighter, _spending, Threat, _asks) = (player, fighter, spending, null, false);
        if (!isAgain)
        {
            _named.Clear();
            _namedTargets.Clear();
            _thought = 0;
            (IsPromised, _promised) = (_promised == fighter, null);
        }
        _isPatient = Habits.IsBeginner(fighter.Core) && !fighter.Core.IsLesson && LastReaction != Reaction.Missed;
        (WayOut, _marked) = (FindPlaceToStrike(), FindMarked());
    }

    /// <summary>Finds advice about a better choice than the considered skill, or about that one. Null if there is nothing to say.</summary>
    /// <param name="isLed">The lesson allows no other skill than the one that it explains.</param>
    public Tip? Advise(SkillCore.Skill? considered, bool isLed)
    {
        targets.BetterPlace = WayOut;
        var tip = FindTip(considered, isLed);
        if (targets.BetterPlace is not null || tip is { IsMove: true }) _named.Add(Moving);
        if (tip?.Skill is { } named) _named.Add(named.ID);
        return tip;
    }

    Tip? FindTip(SkillCore.Skill? skill, bool isLed)
    {
        if (QuestionTip(skill) is { } question) return question;
        if (isLed) return null;
        if (Threat is { } threat) return ThreatTip(threat, skill) ?? ItemTip(skill);
        if (ItemTip(skill) is { } item) return item;
        if (CombinationTip(skill) is { } combination) return combination;
        if ((WarnOfMark(skill) ?? WarnInVain(skill) ?? WarnOfProvoker(skill) ?? WarnOfGuard(skill) ?? SayWhoGuards(skill)) is { } known) return new(known);
        // A second piece of advice could contradict the first. Only a full spirit doesn't last.
        if (world.Explanations is { IsShown: true } news && (_fighter.Core.TurnsUntilBurnOut(_fighter) is null || news.Says(SavedKeys.FullSpiritExplained(game.Session)))) return null;
        return Warn(skill) is { } warning ? new(warning) : Teach(skill) ?? (IsBurningOut && skill is { IsFree: true } ? BurnOutTip(FindDear()) : null);
    }

    /// <summary>Whether a tip of this turn has named what the player does now.</summary>
    public bool HasNamed(Choice choice) => _named.Contains(choice.Type == SkillDecision.DecisionType.MOVE ? Moving : choice.Skill);

    /// <summary>The target of a skill that the player picks: whom a tip has named, where it saves somebody, or whom a card protects or pushes out of the way.</summary>
    public Character? FindTarget(SkillCore.Skill skill)
    {
        if (_namedTargets.GetValueOrDefault(skill) is { IsStanding: true } named) return named;
        if (FindRescue(skill) is { } rescued) return rescued;
        if (skill.maxDamage > 0 && !_fighter.Spends(skill) || skill.skillProcess.isTeamCombo) return null;
        return skill.ComingIcons.Any(static icon => (icon.IsShield || icon.Type == Buff.BuffType.Guarded) && icon.Target != Buff.BuffTargetType.Self)
            ? ComingTurn.FindNext(_fighter)?.Targets.MinBy(static mate => mate.HP) : FindGuard(skill)?.Guard;
    }

    /// <summary>At whom a skill has to be aimed to save somebody from the coming blow. Null if it can't.</summary>
    public Character? FindRescue(SkillCore.Skill skill) =>
        Threat?.FindAnswers(_fighter).Find(answer => answer.Skill == skill.ID) is { } answer ? _fighter.Core.GetCharacterByID(answer.Targets[0]) : null;

    /// <summary>In the first two streets, the player first has time to find something, unless he has missed a blow that cost a star.</summary>
    bool IsHelpful => !_isPatient || _thought >= Patience;

    float Patience => Question is not null && !_fighter.Core.IsLesson && (LastReaction == Reaction.Answered || Question.Striker.HeavyBlow > 0 && LastReaction != Reaction.Missed) ? LongThought : ThinkingTime;

    /// <summary>Whoever still looks at one skill after the other hasn't given up, so neither a click nor the mouse brings the answer.</summary>
    public void ThinkAnew()
    {
        if (_thought < Patience) _thought = 0;
    }

    /// <summary>The player would go on without an answer, and has thought long enough.</summary>
    public void EndThought() => _thought = Patience;

    /// <summary>Counts how long the player has thought. True at the moment when that was long enough to say what would help.</summary>
    public bool Think(float seconds) => _thought < Patience && (_thought += seconds) >= Patience;

    /// <summary>Says what a fighter can do for whom nothing is chosen. Few skills are named, because most buttons are dark then.</summary>
    public string SayWhatIsLeft() => (Offered.Where(skill => targets.GetRefusal(skill).Length == 0).Select(static skill => skill.name.TrimEnd('!')).ToList(), targets.CanMove) switch
    {
        ({ Count: > 0 } usable, var canMove) => $"{(usable.Count > NamedCards ? "Choose a skill" : "Use " + string.Join(", ", usable))}{(canMove ? ", MOVE or PASS." : " or PASS.")}",
        (_, true) when Advice.FindWayOut(_player, _fighter) is null => SayWhyToPass() is var why && why.Length == 0 && FindRival() is { } rival
            ? $"Nothing works from here. PASS, or MOVE: then {world.NameOf(rival)} can't strike." : $"Nothing works from here, and MOVE won't help now: PASS.{why}",
        (_, true) => targets.SayPlaces(place => _fighter.skillList.Exists(skill => skill.IsPositionCanUseSkill(place))) is { Length: > 0 } places
            ? $"Nothing works from here, only from {places}: MOVE or PASS." : "Nothing works from here: MOVE or PASS.",
        _ => "Nothing works from here: PASS.",
    };

    /// <summary>The team-mate in whose place the fighter could strike, and who would lose its own blows by that.</summary>
    Character? FindRival() => _player.GetSwapPartners(_fighter).Find(mate => Advice.FindFree(_fighter, mate.positionInTeam) is not null
        && Advice.FindFree(mate, mate.positionInTeam) is not null && Advice.FindFree(mate, _fighter.positionInTeam) is null);

    /// <summary>Who ends the wave without a change of places, which blow would undo one, or else who can make room in its own turn.</summary>
    string SayWhyToPass()
    {
        if (Advice.FindFinisher(_fighter) is { } finisher) return $" {world.NameOf(finisher)} can end this.";
        if (Advice.FindWayOut(_player, _fighter, seesTraps: false) is { } way) return " " + targets.SayWhatComesTo(way);
        foreach (var mate in _player.fighterList.FindAll(mate => mate != _fighter && mate.IsStanding))
            if (Advice.FindRoom(_player, mate) is var (partner, idle) && idle == _fighter) return $" {world.NameOf(mate)} can make room: swap places with {world.NameOf(partner)} then.";
        return "";
    }
}
