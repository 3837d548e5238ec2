using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the player chooses for a fighter, and what Space does as long as nothing is chosen.</summary>
public sealed class PlayerChoice
{
    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly Adviser _adviser;
    readonly SkillButtons _buttons;

    /// <summary>The skill that is chosen for the player at the beginning of the turn.</summary>
    SkillCore.Skill? _first;

    /// <summary>The player has chosen something other than <see cref="_first"/>, or what the lesson asks for.</summary>
    bool _isOwnChoice;

    /// <summary>The player has pressed a button since the lesson last explained or asked for one. The panel then shows what was chosen.</summary>
    bool _hasPressed;

    /// <summary>The fighter can save one of the team from a coming blow, but Space would do something else. So no skill is chosen in advance.</summary>
    bool _needsAnswer;
    Widget? _question;

    /// <summary>The target that is chosen for the player at the beginning of the turn.</summary>
    Character? _suggestedTarget;

    /// <summary>The skill that the player has picked himself. Pressing it again uses it on the marked target.</summary>
    SkillCore.Skill? _picked;

    internal PlayerChoice(GameHost game, BattleWorld world, Targeting targets, Adviser adviser, SkillButtons buttons)
    {
        (_game, _world, _targets, _adviser, _buttons) = (game, world, targets, adviser, buttons);
        (targets.Mouse.Refused, targets.Mouse.AimsOtherwise) = (Stay, TurnTo);
    }

    /// <summary>Something else is chosen, or explained by the lesson.</summary>
    internal Action Changed { private get; set; } = static () => { };

    /// <summary>The player has pressed a skill that can't be used, and why.</summary>
    internal Action<SkillCore.Skill, string> Refused { private get; set; } = static (_, _) => { };

    /// <summary>The fighter whose turn it is.</summary>
    public Character Fighter { get; private set; } = null!;

    /// <summary>The card or the ultimate that Space uses in this turn, with its targets.</summary>
    (SkillCore.Skill Skill, List<Character> Targets)? _spending;

    /// <inheritdoc cref="_spending"/>
    public SkillCore.Skill? Spending => _spending?.Skill;

    /// <summary>What Space would do in this turn. Better choices are praised.</summary>
    public Choice? SpaceChoice { get; private set; }

    /// <summary>True while Space carries out what was chosen for the player when the turn began.</summary>
    public bool IsSuggested { get; private set; }

    /// <summary>The player wanted something that was refused. Space still uses what was chosen before.</summary>
    public bool IsRefused { get; private set; }

    /// <summary>A fighter is in danger, and the player hasn't chosen anything yet.</summary>
    public bool IsLeftToPlayer => _needsAnswer && _targets is { Skill: null, IsMoving: false };

    /// <summary>What Space uses as long as the player chooses nothing else.</summary>
    SkillCore.Skill? Ready => _needsAnswer ? null : _first;

    // What the lesson asks for

    /// <summary>Skills that aren't shown, because the tutorial hasn't mentioned them yet.</summary>
    public Predicate<SkillCore.Skill> IsHidden { get; set; } = static _ => false;

    /// <summary>True while the lesson explains the panel. Nothing is chosen then until the player presses it.</summary>
    public bool IsGuided
    {
        get;
        set
        {
            if (field == value) return;
            field = _targets.IsGuided = value;
            if (_targets.IsOpen) Choose(value ? null : _first);
        }
    }

    /// <summary>The button that the tutorial asks for: "buff", "debuff", "ultimate" or "move". Space uses it at once.</summary>
    public string Wanted
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            AskAnew();
        }
    } = "";

    /// <summary>True while the lesson explains the places under the skills. The panel then shows what their colours mean.</summary>
    public bool TellsPlaces
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            AskAnew();
        }
    }

    void AskAnew()
    {
        _hasPressed = false;
        if (_targets.IsOpen) Changed();
    }

    /// <summary>The colours are explained in place of a skill, until the player chooses one.</summary>
    public bool IsOnPlaces => TellsPlaces && !_hasPressed;

    /// <summary>True while the lesson lets the player find out what helps against the coming blow. The panel then only tells of that blow.</summary>
    public bool LeavesChoice { get; set; }

    public SkillCore.Skill? WantedSkill => Wanted is "" or "move" ? null : _buttons.OfKind(Wanted)?.Skill;

    /// <summary>The tutorial asks for another button than the chosen one, this fighter has it, and the player hasn't decided otherwise.</summary>
    public bool HasToChoose => !_hasPressed && (Wanted == "move" ? !_targets.IsMoving
        : WantedSkill is not null && !(_targets.Skill is { } chosen && (Wanted == "ultimate" ? chosen == Fighter.ultimateSkill : SkillButtons.IsOfKind(chosen, Wanted))));

    /// <summary>The next click belongs to a card, not to a target.</summary>
    public bool IsAwaited => HasToChoose || !IsGuided && NeedsPress(_targets.Skill);

    // A turn

    /// <returns>False if the same turn only goes on: in the lesson it does so with each page. What would have been chosen at first stays the same then.</returns>
    public bool Begin(Player player, Character fighter)
    {
        var isNew = !_targets.IsOpen || Fighter != fighter || !fighter.Core.IsLesson;
        (Fighter, _needsAnswer) = (fighter, false);
        if (isNew) (_isOwnChoice, _hasPressed, _picked, SpaceChoice) = (false, false, null, null);
        _targets.Begin(player, fighter);
        _spending = IsGuided ? null : FirstChoice.FindSpending(player, fighter);
        _adviser.Begin(fighter);
        return isNew;
    }

    /// <summary>Chooses what Space uses, if possible an attack. Cards and the ultimate are left to the player, unless the spirit is lost otherwise or nothing else works.</summary>
    public void Prepare(bool isNew)
    {
        _first = Spending ?? FirstChoice.Order(Fighter.player, Fighter).FirstOrDefault(skill => Fighter.skillList.Contains(skill) && !IsHidden(skill)
            && _targets.GetRefusal(skill).Length == 0 && FirstChoice.FindTargets(Fighter.player, Fighter, skill, null).Count > 0);
        // A fighter who can't strike changes places first. In the lesson, the player has to find that out.
        if (Spending is null && !Fighter.Core.IsLesson && FirstChoice.FindSwap(Fighter.player, Fighter) is { } mate) ChooseMove(mate);
        else Choose(IsGuided ? null : _first, _spending?.Targets[0]);
        if (isNew) _suggestedTarget = _targets.Aimed;
    }

    /// <summary>Lets Space do what saves a fighter.</summary>
    public void Prepare(Choice rescue)
    {
        _needsAnswer = false;
        if (Fighter.FindSkill(rescue.Skill) is { } skill)
        {
            Choose(_first = skill);
            _targets.AimAt(Fighter.Core.GetCharacterByID(rescue.Targets[0]));
        }
        else ChooseMove(Fighter.player.fighterList.Find(mate => mate.positionInTeam == rescue.Place));
        _suggestedTarget = _targets.Aimed;
    }

    public void End()
    {
        // The turn can time out while this question is open.
        if (_question is not null) _game.Screen.Close(_question);
        _targets.End();
    }

    /// <summary>A coming blow can take a fighter's last HP. If Space would do nothing about it, the player has to choose.</summary>
    public void WarnOf(Danger threat)
    {
        _adviser.Danger.WarnOf(threat);
        _needsAnswer = threat.FindAnswers(Fighter).Count > 0 && !(SpaceChoice is { } usual && threat.IsAnswered(Fighter, usual));
        if (_needsAnswer) Choose(null);
        else Changed();
    }

    /// <summary>Chooses a skill, or says why it can't be used. Pressing it again uses it.</summary>
    public void Press(SkillCore.Skill skill)
    {
        if (!_targets.IsOpen) return;
        if (_targets.GetRefusal(skill) is { Length: > 0 } refusal)
        {
            // The refusal asks for a change of places, so a click on that team-mate has to make it.
            if (_targets.Refusals.WantPlaceFor(skill) is { } mate) ChooseMove(mate);
            Refused(skill, refusal);
            Stay();
            return;
        }
        _game.Sound.PlaySFX("Button_Click");
        if (IsPicked(skill) && Strike()) return;
        (_isOwnChoice, _hasPressed, _picked) = (_isOwnChoice || HasToChoose || skill != Ready, true, skill);
        Choose(skill, _adviser.FindTarget(skill));
        // A skill that saves a fighter isn't wasted on a target where the mouse happens to be.
        _targets.AimAt(_adviser.Danger.FindTarget(skill));
        if (skill.skillProcess.IsForFallen) _game.Screen.Open(_question = FallenQuestion.Create(_game, _world, Fighter.player.fighterDeadList, _targets.Confirm));
        // A dummy has only one possible place, so nothing is left to choose.
        else if (skill.skillProcess.BringsFighter) _targets.Confirm(Fighter);
    }

    /// <summary>The player has picked this skill, and one more press uses it.</summary>
    bool IsPicked(SkillCore.Skill skill) => skill == _picked && skill == _targets.Skill && !skill.skillProcess.IsForFallen;

    /// <summary>The player has picked this skill, and there is nothing to aim at.</summary>
    public bool NeedsPress(SkillCore.Skill? skill) => skill is not null && IsPicked(skill) && _targets.HasOneAim(skill);

    /// <summary>What was chosen before the refusal stays chosen.</summary>
    void Stay() => IsRefused = !HasToChoose && !IsLeftToPlayer;

    /// <summary>After a click on an enemy that the chosen skill doesn't reach, prepares a free attack that does. False if there is none, or if the player has picked the chosen skill.</summary>
    bool TurnTo(Character enemy)
    {
        if (_picked is not null || _targets.IsMoving && _isOwnChoice || enemy.side == Fighter.side) return false;
        var blow = FirstChoice.Order(Fighter.player, Fighter).FirstOrDefault(skill => skill is { IsFree: true, DealsDamage: true } && _targets.Reaches(skill, enemy));
        if (blow is null) return false;
        _game.Sound.PlaySFX("Button_Click");
        _isOwnChoice = _hasPressed = true;
        Choose(blow);
        _targets.AimAt(enemy);
        return true;
    }

    /// <param name="best">The best target, if it is known.</param>
    void Choose(SkillCore.Skill? skill, Character? best = null)
    {
        _targets.Choose(skill, best);
        TellChange();
        if (skill is not null && (skill == Fighter.ultimateSkill || skill.skillProcess is { isSuperMove: true, isTeamCombo: false }))
            CutIn.Prepare(_game, _world.Cast.Of(Fighter), FighterBody.PoseOf(skill), skill == Fighter.ultimateSkill);
    }

    /// <param name="mate">The team-mate whose place the fighter takes, if that is decided.</param>
    void ChooseMove(Character? mate = null)
    {
        _targets.ChooseMove(mate ?? FirstChoice.FindSwap(Fighter.player, Fighter)
            ?? (Fighter.Core.IsLesson ? null : RowOrder.FindLikeliest(Fighter, Fighter.player.GetSwapPartners(Fighter).Where(_targets.Refusals.IsWorthMoving))));
        TellChange();
    }

    void TellChange()
    {
        IsRefused = false;
        SpaceChoice ??= _targets.Aimed is not { } aimed ? null
            : _targets.Skill is { } skill ? Choice.Use(Fighter, skill, _targets.Together ?? [aimed]) : Choice.Move(Fighter, aimed.positionInTeam);
        Changed();
    }

    /// <summary>Takes the player's last choice back. False if there was none.</summary>
    public bool TakeBack()
    {
        if (IsGuided || !_targets.IsOpen || !_targets.IsMoving && _targets.Skill == Ready) return false;
        _game.Sound.PlaySFX("Button_Click");
        _picked = null;
        Choose(Ready);
        return true;
    }

    /// <summary>Lets the player choose a team-mate for a change of places.</summary>
    public void Move()
    {
        if (!_targets.IsOpen) return;
        if (!_targets.CanMove)
        {
            _targets.Refuse("Nobody can swap places with this fighter now.");
            Stay();
            return;
        }
        _isOwnChoice = _hasPressed = true;
        ChooseMove();
    }

    public void Pass()
    {
        if (_targets.IsOpen) Fighter.player.Pass(Fighter);
    }

    public void AimNext(int step)
    {
        EndPreview();
        _targets.AimNext(step);
        IsRefused = false;
    }

    /// <summary>Goes on with what is chosen, though the mouse still rests on another skill.</summary>
    void EndPreview()
    {
        if (!_targets.IsPreview) return;
        Changed();
        _targets.Preview(null);
    }

    /// <summary>Uses what is chosen, or what the lesson asks for, or else finds a way on.</summary>
    public void Act()
    {
        if (!_targets.IsOpen) return;
        if (HasToChoose)
        {
            if (Wanted == "move") Move();
            else Press(WantedSkill!);
        }
        if (!Strike()) FindWayOn();
    }

    /// <summary>Uses the chosen skill on the marked target, even if the mouse rests on another skill. False if nothing was used.</summary>
    public bool Strike()
    {
        EndPreview();
        if (_targets.Aimed is not { } aimed) return false;
        IsSuggested = !_isOwnChoice && aimed == _suggestedTarget;
        _targets.Confirm(aimed);
        IsSuggested = false;
        return true;
    }

    /// <summary>Prepares the first choice or a change of places when nothing is aimed at. The fighter passes if neither is possible.</summary>
    void FindWayOn()
    {
        if (!_targets.IsOpen || _targets.IsUntold(null)) return;
        if (_targets.IsMoving)
        {
            AimNext(1);
            return;
        }
        if (_first != _targets.Skill) Choose(_first);
        if (_targets.Aimed is null && _targets.CanMove && Advice.FindWayOut(Fighter.player, Fighter) is { } way) ChooseMove(way);
        if (_targets.Aimed is null) Pass();
    }
}
