using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>What the player has chosen for a fighter, and the possible targets. Marks them, lets mouse and keys aim, and carries the choice out.</summary>
public sealed partial class Targeting(GameHost game, BattleWorld world)
{
    /// <summary>How far a hand can tremble during a click, in pixels of the canvas.</summary>
    const float Tremor = 40;

    /// <summary>How long somebody who is no target has to be held for the details, in seconds.</summary>
    const float HoldTime = 1;

    readonly List<Character> _targets = [], _group = [], _hidden = [], _immune = [];
    readonly List<(Texture2D Sign, TextLayout? Count)> _brought = [];

    /// <summary>For targets who may resist what the skill brings, how likely they do.</summary>
    readonly Dictionary<Character, TextLayout> _resistances = [];

    /// <summary>What an attack takes from each target, and the part of that which comes before its last blow.</summary>
    readonly Dictionary<Character, ((int Low, int High) All, (int Low, int High) Before)> _losses = [];

    /// <summary>What stands beside the arrows: how many HP the skill gives back, or the chance that it reaches this one of several enemies.</summary>
    readonly Dictionary<Character, TextLayout> _shares = [];
    SpriteTextPainter? _letters;
    Widget? _refusal;
    Player? _player;
    Character? _fighter, _aimed, _aimedBefore, _pressed, _struck, _spared;

    /// <summary>The skill under the mouse.</summary>
    SkillCore.Skill? _looked;

    /// <summary>The team-mate from whose place something works that the player has just wanted in vain.</summary>
    Character? _wantedPlace;
    Point _pressedAt;
    float _markTime;
    bool _marksAllies, _hasChosenTarget, _hasPointed, _isOnField;

    /// <summary>The mouse still rests where the player has clicked for the last action, so a click would strike whoever is there now.</summary>
    public bool IsResting { get; private set; }

    /// <summary>The player has to choose now.</summary>
    public bool IsOpen => _player is not null;

    /// <summary>The chosen skill; null for a change of places.</summary>
    public SkillCore.Skill? Skill { get; private set; }

    /// <summary>A change of places is chosen, and the team-mate still has to be.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>The marks belong to a skill that the player only looks at.</summary>
    public bool IsPreview { get; private set; }

    /// <summary>The lesson says whom to strike, so only that target is marked.</summary>
    public bool IsGuided { get; set; }

    /// <summary>Whether the lesson hasn't explained a skill yet, or a change of places for null.</summary>
    public Predicate<SkillCore.Skill?> IsUntold { get; set; } = static _ => false;

    /// <summary>The player clicks on a fighter while nobody has to choose.</summary>
    public Action<Character>? Called { get; init; }

    /// <summary>What a fighter is about to do, for its details.</summary>
    public Func<Character, string> TellPlan { private get; init; } = static _ => "";

    /// <summary>The player has clicked on a fighter who can't be the target.</summary>
    public Action? Refused { private get; set; }

    /// <summary>Aims at a fighter who can't be the target of what is chosen, with something else. False if there is nothing.</summary>
    public Predicate<Character> Sought { private get; set; } = static _ => false;

    /// <summary>In the lesson, a click on a fighter who can't be struck isn't refused, because it was meant for the text.</summary>
    public bool IsLenient { get; set; }

    /// <summary>The mouse is over a target, so a click would strike.</summary>
    public bool CanStrike => Under is not null;

    Character? Under => world.FighterAt(game.Input.Position, _targets) is { } under && _targets.Contains(under) ? under : null;

    /// <summary>Uses what is chosen on the target under the mouse, even if that hasn't moved there. False if nobody is there.</summary>
    public bool StrikePointed()
    {
        if (Under is not { } target) return false;
        Confirm(target);
        return true;
    }

    /// <summary>Whether a fighter is marked as a possible target.</summary>
    public bool Marks(Character fighter) => _targets.Contains(fighter);

    /// <summary>The enemy with whom the next attack goes on, as if it had been struck before, wherever the mouse still rests.</summary>
    public Character Prey { set => (_struck, _aimed, _isOnField) = (value, null, false); }

    /// <summary>The team-mate with whom the fighter should change places. Marked like a target, and one click does it.</summary>
    public Character? BetterPlace { get => _wantedPlace ?? field; set; }

    /// <summary>The fighter can't strike from its place. Then a click on that team-mate changes places even if a helping skill is chosen.</summary>
    public bool IsOutOfPlace { private get; set; }

    bool ComesFirst => IsOutOfPlace && !IsMoving && !(Skill is { } skill && RowOrder.ChangesPlaces(skill));

    /// <summary>Otherwise only while what is chosen has no use for that team-mate.</summary>
    bool ShowsBetterPlace => BetterPlace is not null && !IsMoving && !IsPreview && !IsUntold(null) && (ComesFirst || !_targets.Contains(BetterPlace));

    /// <summary>The target at the beginning of the turn.</summary>
    public Character? Suggested { get; set; }

    /// <summary>The skill that the player has picked himself. Pressing it again uses it on the marked target.</summary>
    public SkillCore.Skill? Picked { get; set; }

    /// <summary>The fighter can change places with somebody, and the lesson has come to that.</summary>
    public bool CanMove => !IsUntold(null) && _player?.GetSwapPartners(_fighter!).Count > 0;

    /// <summary>The fighter under the mouse.</summary>
    public Character? Pointed { get; private set; }

    public void Begin(Player player, Character fighter)
    {
        (_player, _fighter, Skill, IsMoving, _hasChosenTarget, _hasPointed) = (player, fighter, null, false, false, false);
        IsResting = _isOnField && (game.Input.Position - _pressedAt).ToVector2().Length() <= Tremor;
    }

    public void End()
    {
        (_player, Skill, _looked, IsMoving, BetterPlace, _wantedPlace) = (null, null, null, false, null, null);
        game.Screen.EndToast(_refusal);
        ClearMarks();
    }

    /// <param name="best">Whom the skill suits best, if that is known.</param>
    public void Choose(SkillCore.Skill? skill, Character? best = null)
    {
        game.Screen.EndToast(_refusal);
        var isMeant = IsMeant;
        // Each skill finds a target of its own. Only free attacks go on with the enemy at whom the player has pointed.
        if (skill != Skill && (!_hasPointed || FindsTarget(skill) || FindsTarget(Skill)) && !isMeant) _aimed = _aimedBefore = null;
        (Skill, IsMoving) = (skill, false);
        ShowChosen();
        if (!isMeant) AimAt(best);
    }

    /// <summary>Aims at a fighter, even if the mouse rests on another one.</summary>
    public void AimAt(Character? best)
    {
        if (best is null || !_targets.Contains(best)) return;
        _aimed = best;
        IsResting &= Under == best;
    }

    /// <summary>The player has chosen the target with the keys, or is pointing at it, so no skill aims at another one. A mouse that only rests there means nobody.</summary>
    bool IsMeant => _hasChosenTarget || _aimed is not null && _aimed == Pointed && !IsResting;

    /// <summary>Skills without damage, cards and ultimates suit other targets than free attacks.</summary>
    bool FindsTarget(SkillCore.Skill? skill) => skill is not null && (skill.maxDamage <= 0 || _fighter!.Spends(skill));

    /// <param name="mate">The team-mate to aim at. Null if no change of places is any good, so that the player has to aim.</param>
    public void ChooseMove(Character? mate)
    {
        game.Screen.EndToast(_refusal);
        (Skill, IsMoving, _aimed, _aimedBefore) = (null, true, mate, mate);
        ShowChosen();
    }

    /// <summary>Marks the targets of another skill while the player looks at it.</summary>
    public void Preview(SkillCore.Skill? skill, Character? best = null)
    {
        _looked = skill;
        if (!IsPreview) _aimedBefore = _aimed;
        if (skill is null) ShowChosen();
        else if (CanAim(skill))
        {
            ShowTargets(skill);
            AimAt(best);
        }
        else ClearMarks();
        IsPreview = skill is not null && skill != Skill;
    }

    /// <summary>Marks the targets anew, because somebody has come or left while the player chooses.</summary>
    public void MarkAnew()
    {
        if (IsOpen) Preview(IsPreview ? _looked : null);
    }

    /// <summary>The skill under the mouse doesn't work from the fighter's place.</summary>
    public bool IsOutOfReach => _player is not null && _looked is { } skill && !skill.IsPositionCanUseSkill(_fighter!.positionInTeam);

    /// <summary>The skill can be used from the fighter's place.</summary>
    bool CanAim(SkillCore.Skill skill) => skill == _fighter!.ultimateSkill ? _fighter.SP >= _fighter.maxSP : skill.IsPositionCanUseSkill(_fighter.positionInTeam);

    // Aiming

    /// <summary>The target that is aimed at.</summary>
    public Character? Aimed => _aimed;

    /// <summary>A skill has a single possible target, or a single group, so that there is nothing to aim at.</summary>
    public bool HasOneAim(SkillCore.Skill skill) =>
        Aim.Of(_fighter!, skill) is var aim && aim.Singles.Count(target => GetNeed(skill, target).Length == 0) + Math.Min(1, aim.Group.Count) == 1;

    /// <summary>All targets that are hit together with the marked one.</summary>
    public List<Character>? Together => _aimed is not null && _group.Contains(_aimed) ? _group : null;

    /// <summary>The targets that another skill would hit if it was chosen now: the marked one, if possible.</summary>
    public List<Character> FindMeant(SkillCore.Skill skill)
    {
        var aim = Aim.Of(_fighter!, skill);
        var reached = aim.Singles.Where(target => GetNeed(skill, target).Length == 0).Concat(aim.Group).OrderBy(static target => Math.Abs(target.positionInTeam)).ToList();
        if (skill.Lists(Buff.BuffType.Heal)) return reached;
        var marked = IsPreview ? _aimedBefore : _aimed;
        var meant = reached.Find(target => target == marked) ?? reached.Find(target => target == _struck) ?? reached.FirstOrDefault();
        return meant is null ? [] : aim.Group.Contains(meant) ? aim.Group : [meant];
    }

    public void AimNext(int step)
    {
        if (_targets.Count == 0) return;
        (_hasChosenTarget, IsResting) = (true, false);
        var ordered = _targets.OrderBy(target => world.Seen(target.Position).X).ToList();
        _aimed = _aimed is null ? ordered[0] : ordered[(ordered.IndexOf(_aimed) + step + ordered.Count) % ordered.Count];
    }

    /// <summary>Carries the choice out on this fighter, or on the whole group that is hit together.</summary>
    public void Confirm(Character target)
    {
        if (_player is not { } player || _fighter is not { } fighter) return;
        if (IsMoving)
        {
            player.SwapFighterToPosition(fighter, target.positionInTeam);
            return;
        }
        if (Skill is not { } skill) return;
        fighter.Core.log?.SaveLog("SelectTargetToAttack");
        var aim = Aim.Of(fighter, skill);
        // Whoever strikes somebody else beside a caller wants it so.
        var spared = world.Caller is { } caller && caller != target && _targets.Contains(caller) ? caller : _spared;
        var refusal = player.UseSkill(fighter, skill, aim.Group.Contains(target) ? aim.Group : [target]);
        if (refusal.Length > 0) Refuse(refusal);
        else if (target.side != fighter.side && skill.maxDamage > 0) (_struck, _spared) = (target, spared);
    }

    /// <summary>Hover aims, a click strikes, and holding the button opens the details.</summary>
    /// <param name="isFree">No widget is between the mouse and the field.</param>
    /// <param name="sought">The fighter whose face in the turn order is under the mouse. It can be held as well.</param>
    public void Listen(float seconds, bool isFree, Character? sought)
    {
        _markTime += seconds;
        var found = isFree ? world.FighterAt(game.Input.Position, _targets) : null;
        Pointed = found;
        // The hand hasn't chosen that fighter, so Space goes on with whom the skill suits best.
        if (IsResting && found is not null && found != _aimed && _player is not null && _targets.Contains(found)
            && (_marksAllies || Skill is { } skill && Advice.FindEnemy(_player, _fighter!, skill, _targets, found) != found)) IsResting = false;
        // Only a moved mouse aims, or one that rests after a click. If the camera moves a fighter under it, that doesn't count.
        if (found is not null && found != _aimed && (game.Input.HasMoved || IsResting) && _targets.Contains(found))
        {
            (_aimed, _hasPointed) = (found, true);
            if (!IsResting) game.Sound.PlaySFX("Button_Hover");
        }
        IsResting &= !game.Input.HasMoved;
        var touched = found ?? sought;
        if (game.Input.WasPressed)
        {
            (_pressed, _pressedAt, _isOnField) = (touched, game.Input.Position, found is not null);
            return;
        }
        // Only the hand can leave a fighter. One who moves away under a resting mouse is still meant.
        if (game.Screen.HasPopup || _pressed != touched && (game.Input.Position - _pressedAt).ToVector2().Length() > Tremor) _pressed = null;
        var isClick = game.Input.WasReleased;
        // Nobody listens while a turn begins, so the end of a click can be missed. It isn't meant for details then.
        if (!isClick && !game.Input.IsDown) _pressed = null;
        if (_pressed is not { } pressed) return;
        // Whoever holds a target wants to know before the blow. All others take a little longer.
        var asksForDetails = _targets.Contains(pressed) ? game.Input.IsHeld : game.Input.PressTime > HoldTime;
        if (!isClick && !asksForDetails) return;
        _pressed = null;
        if (asksForDetails) new FighterDetail(game, pressed) { IsMirrored = !world.IsOwn(pressed), Look = world.Cast.Of(pressed), Plan = TellPlan(pressed) }.Open();
        else if (_player is null) Called?.Invoke(pressed);
        else if (!_isOnField) return;
        else if (pressed == BetterPlace && ShowsBetterPlace) _player.SwapFighterToPosition(_fighter!, pressed.positionInTeam);
        else if (_targets.Contains(pressed)) Confirm(pressed);
        else if (!IsLenient && !Sought(pressed))
        {
            Refuse(GetAimRefusal(pressed));
            world.Find(pressed)?.Refuse();
            Refused?.Invoke();
        }
    }

    /// <summary>The team-mate with whom one click changes places now.</summary>
    public Character? Partner => _player is null || IsPreview ? null : IsMoving || Skill is { } skill && RowOrder.ChangesPlaces(skill) ? _aimed : ShowsBetterPlace && Pointed == BetterPlace ? Pointed : null;

    // Marks

    /// <summary>Marks the possible targets of the current choice.</summary>
    void ShowChosen()
    {
        var aimed = IsPreview ? _aimedBefore : _aimed;
        IsPreview = false;
        if (IsMoving)
        {
            var partners = _player!.GetSwapPartners(_fighter!);
            ShowMarks(partners, [], ally: true);
        }
        else if (Skill is { } skill) ShowTargets(skill);
        else ClearMarks();
        if (aimed is not null && _targets.Contains(aimed)) _aimed = aimed;
        else if (IsMoving && !_fighter!.Core.IsLesson) _aimed = null;
    }

    /// <summary>Marks all possible targets of a skill. Those that it hits together are marked together.</summary>
    void ShowTargets(SkillCore.Skill skill)
    {
        var aim = Aim.Of(_fighter!, skill);
        ShowMarks([.. aim.Singles.Where(target => GetNeed(skill, target).Length == 0), .. aim.Group], aim.Group, skill.useOnSide != SkillCore.SideName.Enemy);
        _hidden.AddRange(Aim.Of(_fighter!, skill, seesStealth: true).Singles.Except(aim.Singles));
        if (!_marksAllies && skill.maxDamage > 0)
            foreach (var target in _targets) _losses[target] = (skill.skillProcess.Foresee(_fighter!, target), skill.skillProcess.ForeseeJoined(_fighter!, target));
        foreach (var target in _marksAllies ? _targets : [])
            if (skill.skillProcess.ForeseeHeal(_fighter!, target) is > 0 and var points)
                _shares[target] = new(points < skill.skillProcess.GetHeal(_fighter!, target) ? $"TO {FighterBody.FullHealth}" : $"+{points}", BattleText.ComingHeal);
        foreach (var target in _targets)
        {
            if (_fighter!.Core.ForeseeAim(_fighter, skill, target) >= 100) continue;
            _shares[target] = new($"{SkillWords.HitChance(skill, _fighter, target)}% HIT", BattleText.Chance);
            // Nobody is promised to fall whom the blow may not reach.
            if (_losses.TryGetValue(target, out var loss)) _losses[target] = ((0, loss.All.High), default);
        }
        foreach (var brought in skill.ComingIcons.Where(static icon => icon.Target != Buff.BuffTargetType.Self))
        {
            var isWithheld = brought.Type == Buff.BuffType.Heal && _targets.TrueForAll(target => skill.skillProcess.WithholdsHeal(_fighter!, target));
            if (!isWithheld && BuffKind.Of(brought.Type) is { Glyph: { } glyph } kind && game.Ui.BuffGlyphs($"{glyph}") is { } sign)
                _brought.Add((sign, brought.Turns > 1 && kind.Expire != Buff.BuffEvent.None ? new($"{brought.Turns}", BattleText.Count) : null));
        }
        foreach (var target in _marksAllies ? [] : _targets)
            if (Advice.ForeseeEffect(skill, target) is < 100 and var chance)
                _resistances[target] = new($"{100 - chance}% RESIST", BattleText.Count);
        if (!_marksAllies && skill.maxDamage <= 0) _immune.AddRange(_targets.Where(target => Advice.IsInVain(skill, target)));
        if (_aimed is null) return;
        if (!_marksAllies) _aimed = Advice.FindEnemy(_player!, _fighter!, skill, _targets, _aimed);
        else if (skill.Lists(Buff.BuffType.Heal)) _aimed = Advice.FindPatient(_fighter!, skill, _targets);
        else if (RowOrder.ChangesPlaces(skill)) _aimed = RowOrder.FindSwap(_fighter!, _targets.Where(mate => Advice.FindTrap(_fighter!, mate) is null)) ?? RowOrder.FindLikeliest(_fighter!, _targets) ?? _aimed;
    }

    /// <inheritdoc cref="Combination.IsKept"/>
    public bool IsKept(Character enemy) => Combination.IsKept(_fighter!, enemy);

    void ShowMarks(List<Character> targets, List<Character> group, bool ally)
    {
        ClearMarks();
        _targets.AddRange(targets.Where(target => world.Find(target) is not { Elsewhere: not null }).OrderBy(target => Math.Abs(target.positionInTeam)));
        _group.AddRange(group);
        if (ComesFirst && _targets.Count > 1) _targets.RemoveAll(target => target == BetterPlace && !group.Contains(target));
        _marksAllies = ally;
        // Players mostly go on with the enemy they have attacked before. But a fight doesn't end while somebody keeps calling others.
        _aimed = world.Caller is { } caller && caller != _spared && _targets.Contains(caller) ? caller
            : _struck is not null && _targets.Contains(_struck) ? _struck : _targets.FirstOrDefault();
    }

    void ClearMarks()
    {
        _targets.Clear();
        _group.Clear();
        _hidden.Clear();
        _immune.Clear();
        _losses.Clear();
        _shares.Clear();
        _brought.Clear();
        _resistances.Clear();
        _aimed = null;
    }
}
