using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the player has chosen for a fighter, and the possible targets. Carries the choice out.</summary>
public sealed class Targeting
{
    readonly GameHost _game;
    readonly BattleWorld _world;
    Widget? _refusal;
    Player? _player;

    SkillCore.Skill? _previewed;

    /// <summary>The target before the player pointed at another skill, and the enemy who was struck last.</summary>
    Character? _aimedBefore, _struck;
    bool _hasChosenTarget, _hasPointed;

    public Targeting(GameHost game, BattleWorld world)
    {
        (_game, _world) = (game, world);
        (Signs, Refusals, Mouse) = (new(game, world, this), new(world, this), new(game, world, this));
    }

    public TargetMarks Signs { get; }

    public Refusals Refusals { get; }

    public FieldMouse Mouse { get; }

    /// <summary>The fighter whose turn it is, or was last.</summary>
    public Character Fighter { get; private set; } = null!;

    /// <summary>All possible targets, and those who are hit together.</summary>
    public List<Character> All { get; } = [];
    public List<Character> Group { get; } = [];

    /// <summary>The targets are of the own team.</summary>
    public bool IsForTeam { get; private set; }

    /// <summary>The player has to choose now.</summary>
    public bool IsOpen => _player is not null;

    /// <summary>The chosen skill; null for a change of places.</summary>
    public SkillCore.Skill? Skill { get; private set; }

    /// <summary>The player has chosen MOVE, and still has to choose the team-mate.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>The marks belong to a skill that the player only looks at.</summary>
    public bool IsPreview { get; private set; }

    /// <summary>The lesson asks for one target, so only that one is marked.</summary>
    public bool IsGuided { get; set; }

    /// <summary>Whether the lesson hasn't explained a skill yet, or a change of places for null.</summary>
    public Predicate<SkillCore.Skill?> IsUntold { get; set; } = static _ => false;

    public bool Marks(Character fighter) => All.Contains(fighter);

    /// <summary>The next attack goes to this enemy, wherever the mouse still rests.</summary>
    public Character Prey
    {
        set
        {
            (_struck, Aimed) = (value, null);
            Mouse.EndClick();
        }
    }

    /// <inheritdoc cref="Refusals.WantedPlace"/>
    public Character? BetterPlace => Refusals.WantedPlace;

    /// <summary>That team-mate is marked, and one click changes places, unless the chosen skill could be used on it.</summary>
    public bool ShowsBetterPlace => BetterPlace is not null && !IsMoving && !IsPreview && !IsUntold(null) && !All.Contains(BetterPlace);

    /// <summary>The fighter can change places with a team-mate, and the lesson has explained that.</summary>
    public bool CanMove => !IsUntold(null) && _player?.GetSwapPartners(Fighter).Count > 0;

    public void Begin(Player player, Character fighter)
    {
        (_player, Fighter, Skill, IsMoving, _hasChosenTarget, _hasPointed) = (player, fighter, null, false, false, false);
    }

    public void End()
    {
        (_player, Skill, _previewed, IsMoving) = (null, null, null, false);
        Refusals.Forget();
        _game.Screen.EndToast(_refusal);
        ClearMarks();
    }

    /// <param name="best">The best target, if it is known.</param>
    public void Choose(SkillCore.Skill? skill, Character? best = null)
    {
        _game.Screen.EndToast(_refusal);
        var isMeant = IsMeant;
        // Each skill finds a target of its own. Only free attacks keep the enemy that the player has pointed at.
        if (skill != Skill && (!_hasPointed || FindsTarget(skill) || FindsTarget(Skill)) && !isMeant) Aimed = _aimedBefore = null;
        (Skill, IsMoving) = (skill, false);
        ShowChosen();
        if (!isMeant) AimAt(best);
    }

    /// <summary>Aims at a fighter, even if the mouse rests on another one.</summary>
    public void AimAt(Character? best)
    {
        if (best is not null && All.Contains(best)) Aimed = best;
    }

    /// <summary>The player has chosen the target with the keys, or has moved the mouse to it, so another skill keeps that target.</summary>
    bool IsMeant => _hasChosenTarget || _hasPointed && Aimed is not null && Aimed == Mouse.Pointed;

    /// <summary>Skills without damage, cards and ultimates suit other targets than free attacks.</summary>
    bool FindsTarget(SkillCore.Skill? skill) => skill is not null && (!skill.DealsDamage || Fighter.Spends(skill));

    /// <param name="mate">The team-mate to aim at. Null if no change of places is any good, so that the player has to aim.</param>
    public void ChooseMove(Character? mate)
    {
        _game.Screen.EndToast(_refusal);
        (Skill, IsMoving, Aimed, _aimedBefore) = (null, true, mate, mate);
        ShowChosen();
    }

    /// <summary>Marks the targets of another skill while the player looks at it.</summary>
    public void Preview(SkillCore.Skill? skill, Character? best = null)
    {
        _previewed = skill;
        if (!IsPreview) _aimedBefore = Aimed;
        if (skill is null) ShowChosen();
        else if (CanAim(skill))
        {
            ShowTargets(skill);
            AimAt(best);
        }
        else ClearMarks();
        IsPreview = skill is not null && skill != Skill;
    }

    /// <summary>Marks the targets anew, because a fighter has come or left while the player chooses.</summary>
    public void MarkAnew()
    {
        if (IsOpen) Preview(IsPreview ? _previewed : null);
    }

    /// <summary>The skill can be used from the fighter's place.</summary>
    bool CanAim(SkillCore.Skill skill) => skill == Fighter.ultimateSkill ? Fighter.SP >= Fighter.maxSP : skill.IsPositionCanUseSkill(Fighter.positionInTeam);

    // Aiming

    public Character? Aimed { get; private set; }

    /// <summary>A skill has a single possible target, or a single group, so that there is nothing to aim at.</summary>
    public bool HasOneAim(SkillCore.Skill skill) =>
        Aim.Of(Fighter, skill) is var aim && aim.Singles.Count(target => Refusals.OfTarget(skill, target).Length == 0) + Math.Min(1, aim.Group.Count) == 1;

    /// <summary>All targets that are hit together with the marked one.</summary>
    public List<Character>? Together => Aimed is not null && Group.Contains(Aimed) ? Group : null;

    public void AimNext(int step)
    {
        if (All.Count == 0) return;
        _hasChosenTarget = true;
        var ordered = All.OrderBy(target => _world.Seen(target.Position).X).ToList();
        Aimed = Aimed is null ? ordered[0] : ordered[(ordered.IndexOf(Aimed) + step + ordered.Count) % ordered.Count];
    }

    /// <summary>Carries the choice out on this fighter, or on the whole group that is hit together.</summary>
    public void Confirm(Character target)
    {
        if (_player is not { } player) return;
        var fighter = Fighter;
        if (IsMoving)
        {
            ChangePlaces(target);
            return;
        }
        if (Skill is not { } skill) return;
        fighter.Core.log?.SaveLog("SelectTargetToAttack");
        var aim = Aim.Of(fighter, skill);
        var refusal = player.UseSkill(fighter, skill, aim.Group.Contains(target) ? aim.Group : [target]);
        if (refusal.Length > 0) Refuse(refusal);
        else if (target.side != fighter.side && skill.DealsDamage) _struck = target;
    }

    public void PointAt(Character target)
    {
        if (target != Aimed) _game.Sound.PlaySFX("Button_Hover");
        (Aimed, _hasPointed) = (target, true);
    }

    public void ChangePlaces(Character mate) => _player?.SwapFighterToPosition(Fighter, mate.positionInTeam);

    /// <summary>The team-mate with whom one click changes places now.</summary>
    public Character? Partner => _player is null || IsPreview ? null
        : IsMoving || Skill is { } skill && RowOrder.ChangesPlaces(skill) ? Aimed : ShowsBetterPlace && Mouse.Pointed == BetterPlace ? BetterPlace : null;

    // Marks

    /// <summary>Marks the possible targets of the current choice.</summary>
    void ShowChosen()
    {
        var aimed = IsPreview ? _aimedBefore : Aimed;
        IsPreview = false;
        if (IsMoving) ShowMarks(_player!.GetSwapPartners(Fighter), [], isForTeam: true);
        else if (Skill is { } skill) ShowTargets(skill);
        else ClearMarks();
        if (aimed is not null && All.Contains(aimed)) Aimed = aimed;
        else if (IsMoving && !Fighter.Core.IsLesson) Aimed = null;
    }

    /// <summary>Marks all possible targets of a skill, and aims at the best one.</summary>
    void ShowTargets(SkillCore.Skill skill)
    {
        var (fighter, aim) = (Fighter, Aim.Of(Fighter, skill));
        ShowMarks([.. aim.Singles.Where(target => Refusals.OfTarget(skill, target).Length == 0), .. aim.Group], aim.Group, skill.useOnSide != SkillCore.SideName.Enemy);
        Signs.Foresee(skill);
        if (Aimed is null) return;
        if (!IsForTeam) Aimed = Advice.FindEnemy(fighter, skill, All, Aimed);
        else if (skill.Lists(Buff.BuffType.Heal)) Aimed = Advice.FindPatient(fighter, skill, All);
        else if (RowOrder.ChangesPlaces(skill))
            Aimed = RowOrder.FindSwap(fighter, All.Where(mate => !Advice.IsTrap(fighter, mate))) ?? RowOrder.FindLikeliest(fighter, All) ?? Aimed;
    }

    void ShowMarks(List<Character> targets, List<Character> group, bool isForTeam)
    {
        ClearMarks();
        All.AddRange(targets.Where(target => _world.Find(target) is not { Elsewhere: not null }).OrderBy(target => Math.Abs(target.positionInTeam)));
        Group.AddRange(group);
        IsForTeam = isForTeam;
        // Players mostly go on with the enemy they have attacked before. But a fight doesn't end while an enemy keeps calling others.
        Aimed = _world.Caller is { } caller && All.Contains(caller) ? caller
            : _struck is not null && All.Contains(_struck) ? _struck : All.FirstOrDefault();
    }

    void ClearMarks()
    {
        All.Clear();
        Group.Clear();
        Signs.Clear();
        Aimed = null;
    }

    // Refusals

    /// <summary>The words that refuse a choice are still on the screen.</summary>
    public bool IsRefusing => _refusal is { Desktop: not null };

    public void Refuse(string reason)
    {
        _game.Sound.PlaySFX("Button_Unavaliable");
        _refusal = _game.Screen.Toast(reason);
    }

    /// <inheritdoc cref="Refusals.Of"/>
    public string GetRefusal(SkillCore.Skill skill) => Refusals.Of(skill);

    /// <inheritdoc cref="Combination.IsKept"/>
    public bool IsKept(Character enemy) => Combination.IsKept(Fighter, enemy);

    /// <summary>The fighter can use the skill on this target now.</summary>
    public bool Reaches(SkillCore.Skill skill, Character target) => GetRefusal(skill).Length == 0 && Aim.Of(Fighter, skill) is var aim
        && (aim.Group.Contains(target) || aim.Singles.Contains(target) && Refusals.OfTarget(skill, target).Length == 0);
}
