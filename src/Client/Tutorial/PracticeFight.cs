using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// A second battle of the same fighters, played like every other one while the club explains. The player's own are patched up; for each of the others who falls, somebody new comes into the ring.
/// It is seen in place of the real one, which waits untouched for the player's choice.
/// </summary>
public sealed partial class PracticeFight : IBattleView, IDisposable
{
    /// <summary>Seconds in which everybody's turn comes, and then some.</summary>
    const float LongestWait = 60;

    /// <summary>The curtain has parted when the first blow of all lands, and how long somebody of the other side is seen to draw back for his.</summary>
    const float Opening = .5f, Thinks = .55f;

    /// <summary>From that blow until its fighter greets the coach, and until anybody else speaks.</summary>
    const float Greeting = .3f, Meeting = 1.3f;

    /// <summary>Who has been shoved finds his feet before he is asked what to do.</summary>
    const float Stumble = .8f;

    /// <summary>How much faster the waits between two turns pass.</summary>
    const float PaceBetween = 4;

    /// <summary>From which part of his HP on one of the player's own is patched up.</summary>
    const float Safe = .4f;

    /// <summary>The fifth part of a fighter's spirit.</summary>
    const int Point = 20;

    /// <summary>How much larger bars are while they are explained, and how fast they grow.</summary>
    const float Near = 1.9f, NearSpeed = 8;

    /// <summary>As the skill panel marks it.</summary>
    static readonly Color Landing = new(252, 86, 252);

    readonly PlayCore _battle;
    readonly IReadOnlySet<Dialog.Act> _told;
    readonly List<(StageMonster Enemy, Task Drawn)> _challengers = [];
    readonly int _ultimateLevel;
    Character? _asked, _lensed, _first, _aimedAt, _promised;
    float _untilOpening, _meeting, _pause, _lens = 1;
    int _sparred;
    string _part = "";
    bool _isUnseen, _isBetween, _isOpen, _hasStruck, _hasDared, _givesUp;

    /// <param name="scene">The real battle on the screen.</param>
    /// <param name="effects">As there.</param>
    /// <param name="setup">The same as there, with copies of everything that changes.</param>
    /// <param name="told">What has been explained. Nothing else can be used.</param>
    /// <param name="real">Has begun, and this one goes on from there.</param>
    public PracticeFight(PlayScene scene, EffectSheets effects, BattleSetup setup, IReadOnlySet<Dialog.Act> told, PlayCore? real)
    {
        var world = scene.World;
        (_told, _ultimateLevel) = (told, setup.Settings.UltimateLevel);
        World = new(world.Game, effects) { Cast = new(setup.Stage!, 1), Camera = world.Camera, Surroundings = world.Surroundings, Onlookers = world.Onlookers };
        Panel = new(world.Game, World, scene) { HasAuto = false, IsQuiet = true, Occasion = "Practice", IsUntold = IsUntold, ShowsUntold = ShowsAll };
        // What is explained can be tried, whatever level it takes in earnest.
        _battle = new(setup with { View = this, Sound = new BattleSound(world.Game.Sound), Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 } });
        _battle.player2.SetAutoBattle(false);
        _hasStruck = real is not null;
        if (real is null) (_untilOpening, _meeting) = (Opening, Meeting);
        else _first = _battle.player1.fighterList.Find(one => one.ID == real.GetNowTurnFighter()?.ID);
        PassOver();
        if (real is not null) GoOnFrom(real);
        Panel.Begin(_battle);
        Panel.ShowOrder(_battle.fighterAttackQueueList);
        KnockOuts = 0;
        World.Turn = World.Next = _asked;
        foreach (var enemy in Challengers)
            _challengers.Add((enemy, world.Game.Films.Get(FighterLooks.Of(enemy).In(World.Cast.Place.Light)).PrepareAll()));
    }

    public BattleWorld World { get; }

    /// <summary>What lies over it, as over every battle.</summary>
    public UIPlayCore Panel { get; }

    /// <summary>How many the player's team has beaten.</summary>
    public int KnockOuts
    {
        get;
        set
        {
            field = value;
            Panel.Headline.Text = $"Knock-outs {value}";
        }
    }

    /// <summary>The player has let somebody do something.</summary>
    public event Action<Choice>? Acted;

    /// <summary>What the player shall do with his own hands now. Whoever can't is passed over.</summary>
    public Dialog.Act Wanted
    {
        get;
        set
        {
            if (field == value) return;
            (field, _hasDared) = (value, false);
            Panel.Wanted = PartOf(value);
            if (_isOpen) Open(_asked!);
        }
    }

    /// <summary>Who acts in this round, in order.</summary>
    public IReadOnlyList<Character> Order => _battle.fighterAttackQueueList;

    /// <summary>Somebody strikes, or the blow of the player is yet to be seen.</summary>
    public bool IsStriking => World.UntilLastBlow > 0 || IsGreat;

    /// <summary>Whoever comes in sees who fights for him before anybody speaks.</summary>
    public bool IsOpening => _meeting > 0;

    /// <summary>An attack fills the screen.</summary>
    public bool IsGreat { get; private set; }

    /// <summary>The button for something that is wanted.</summary>
    public static string PartOf(Dialog.Act act) => act switch
    {
        Dialog.Act.ATTACK => "strong attack",
        Dialog.Act.BUFF => "buff",
        Dialog.Act.DEBUFF => "debuff",
        Dialog.Act.ULTIMATE => "ultimate",
        Dialog.Act.MOVE => "move",
        _ => "",
    };

    /// <summary>This was what is wanted.</summary>
    public bool IsWanted(Choice choice) => Wanted switch
    {
        Dialog.Act.NONE => true,
        Dialog.Act.MOVE => choice.Type == SkillDecision.DecisionType.MOVE,
        _ => _battle.GetCharacterByID(choice.Fighter) is { } fighter && fighter.FindSkill(choice.Skill) is { } skill && IsFor(fighter, skill),
    };

    bool IsFor(Character fighter, SkillCore.Skill skill) => Wanted == Dialog.Act.ULTIMATE ? skill == fighter.ultimateSkill
        : skill != fighter.ultimateSkill && SkillPanel.IsOfKind(skill, PartOf(Wanted));

    /// <summary>A plain attack needs no words. Everything else can be used once it has been explained.</summary>
    bool IsUntold(SkillCore.Skill? skill) => skill is null ? !_told.Contains(Dialog.Act.MOVE)
        : _battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? !_told.Contains(Dialog.Act.ULTIMATE)
        : SkillPanel.IsOfKind(skill, "strong attack") ? !_told.Contains(Dialog.Act.ATTACK)
        : SkillPanel.IsOfKind(skill, "buff") ? !_told.Contains(Dialog.Act.BUFF)
        : SkillPanel.IsOfKind(skill, "debuff") && !_told.Contains(Dialog.Act.DEBUFF);

    /// <summary>The skills have been shown, if not explained.</summary>
    bool ShowsAll => _part == "skills" || _told.Contains(Dialog.Act.ATTACK);

    /// <summary>Whose ultimate strikes the others.</summary>
    Character Hero => _battle.player1.fighterList.Find(static one => one.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy) ?? _battle.player1.fighterList[0];

    /// <summary>Somebody of the team is able to do what is wanted.</summary>
    public bool CanBeDone => _battle.player1.fighterList.Exists(CanDo);

    bool CanDo(Character fighter) => Wanted switch
    {
        Dialog.Act.NONE => true,
        Dialog.Act.MOVE => _battle.player1.GetSwapPartners(fighter).Count > 0,
        Dialog.Act.ULTIMATE => fighter == Hero,
        _ => _battle.player1.GetOfferedSkills(fighter).Exists(skill => IsFor(fighter, skill) && skill.IsPositionCanUseSkill(fighter.positionInTeam)),
    };

    /// <summary>Somebody who has no turn answers the coach: a blow at the air, and whoever stands opposite draws back.</summary>
    public void Answer()
    {
        if (IsStriking) return;
        var idle = World.Bodies.Where(body => body is { IsActing: false, IsDown: false, HasLeft: false } && body.Fighter != _asked).ToList();
        if (idle.Count == 0) return;
        var one = idle[_sparred++ % idle.Count];
        one.Spar();
        World.Game.Sound.PlaySFX("GAME_MISS");
        World.After(FighterBody.SparTime, () => World.Bodies.FirstOrDefault(other => other.LooksRight != one.LooksRight && other.Slot == one.Slot)?.Flinch());
    }

    public void Advance(float seconds, float time)
    {
        _battle.Advance(_isBetween && World.HasShownAll ? time * PaceBetween : time);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        IsGreat &= World.Star is not null;
        if (_untilOpening <= 0) _meeting -= time;
        _pause -= time;
        if (_asked is not { } fighter || _isOpen || _pause > 0) return;
        if (_untilOpening > 0)
        {
            // Whoever comes in sees them at it.
            if ((_untilOpening -= time) <= 0) Hit(fighter);
        }
        else if (World.IsOwn(fighter)) Open(fighter);
        else Hit(fighter);
    }

    /// <summary>Mouse, keys and the panel.</summary>
    public void Update(float seconds, float time)
    {
        Panel.Update(seconds, time);
        Panel.Listen(seconds);
    }

    public void Draw(SpriteBatch sprites)
    {
        World.Draw();
        World.DrawSigns(Panel.ShowsBars);
        Panel.DrawMarks(sprites);
        LightPlaces();
        if (!IsOpening) return;
        foreach (var body in World.Bodies)
            if (World.IsOwn(body.Fighter)) World.Rings.Add((body, Palette.Gold, 1.15f));
    }

    /// <summary>The part of the screen that somebody talks about.</summary>
    public void Explain(string part, float seconds)
    {
        var showsKinds = _part != part && (_part == "skills" || part == "skills");
        _part = part;
        // They come into the panel, and keep only the colours of what can be used.
        if (showsKinds && _isOpen) Open(_asked!);
        Panel.TellsPlaces = part is "from" or "to";
        var isNear = IsBar(part) && !IsStriking;
        if (isNear && _lens < 1.02f) _lensed = Shown;
        _lens += ((isNear ? Near : 1) - _lens) * Ease.Share(NearSpeed, seconds);
        World.Lens = _lens > 1.02f && _lensed is not null && World.Find(_lensed) is { } body ? (body, _lens) : null;
    }

    // What the fighters do

    /// <summary>The player's turn, as in earnest. Whoever can't do what is wanted leaves it to somebody who can.</summary>
    void Open(Character fighter)
    {
        _isOpen = false;
        if (!CanDo(fighter) && CanBeDone)
        {
            Pass(fighter);
            return;
        }
        if (!_hasDared && Wanted != Dialog.Act.NONE) Dare(fighter);
        if (_pause > 0)
        {
            Panel.ClosePanelSkillAttack();
            return;
        }
        _isOpen = true;
        // One good blow is promised to everybody.
        fighter.isGuaranteeHit |= !_hasStruck || fighter == _promised;
        _promised = null;
        GiveSpirit(fighter);
        if (Wanted == Dialog.Act.ATTACK) MarkAll(fighter);
        World.EndPlan();
        World.EndWords();
        (Panel.ShowsUntold, Panel.TellsKinds) = (ShowsAll, _part == "skills");
        Panel.OpenPanelSkillAttack(_battle.player1, fighter);
    }

    void Pass(Character fighter)
    {
        _isBetween = true;
        _battle.Choose(Choice.Pass(fighter, byScript: true));
    }

    void Hit(Character fighter)
    {
        var skill = fighter.skillList.Find(static skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack);
        if (skill is null || fighter.IsHasBuff(Buff.BuffType.Disarm) || Aim.Of(fighter, skill).Singles is not [var target, ..] targets)
        {
            Pass(fighter);
            return;
        }
        _asked = null;
        // Whoever has been helped shows what that was good for.
        if (_aimedAt is not null && targets.Contains(_aimedAt)) target = _aimedAt;
        _aimedAt = null;
        if (World.IsOwn(target) && target.HP < target.maxHP * Safe) PatchUp(target);
        if (World.Find(fighter) is { } body) World.Plan(body, skill, World.Bodies.Where(other => other.Fighter == target));
        World.After(World.IsOwn(fighter) ? 0 : Thinks, () => _battle.Choose(Choice.Use(fighter, skill, [target], byScript: true)));
    }

    /// <summary>A full spirit would burn out before anybody has explained it.</summary>
    void KeepCool()
    {
        if (Wanted == Dialog.Act.ULTIMATE) return;
        foreach (var fighter in _battle.player1.fighterList) fighter.SP = Math.Min(fighter.SP, fighter.maxSP - Point);
    }

    void PatchUp(Character fighter)
    {
        fighter.HP = fighter.maxHP;
        fighter.Look.Refresh();
        if (World.Find(fighter) is { } body) World.Particles.Throw("spell", body.Middle);
    }

    /// <summary>What has been done in earnest counts here, too.</summary>
    void GoOnFrom(PlayCore real)
    {
        foreach (var fighter in _battle.player1.fighterList.Concat(_battle.player2.fighterList))
            if (real.GetFighterList(fighter.side).Find(one => one.positionInTeam == fighter.positionInTeam) is { HP: > 0 } same) (fighter.HP, fighter.SP) = (same.HP, same.SP);
    }

    /// <summary>Lets time go by that nobody sees, until the first turn.</summary>
    void PassOver()
    {
        _isUnseen = true;
        for (var time = 0f; time < LongestWait && _asked is null; time += PlayCore.StepTime) _battle.Advance(PlayCore.StepTime);
        _isUnseen = false;
    }

    // What is explained

    Character Shown => _isOpen ? _asked! : World.Next is { } next && World.IsOwn(next) ? next : _battle.player1.fighterList[0];

    public static bool IsBar(string part) => part is "bars" or "health" or "fighting spirit";

    /// <summary>Where the bars of somebody of the team are, or one of them. They are seen larger while they are explained.</summary>
    public Rectangle? FindBars(string part)
    {
        if (_lensed is null || World.Find(_lensed) is not { } body) return null;
        var (all, one) = (body.BarPlace, part switch { "health" => body.HealthPlace, "fighting spirit" => body.SpiritPlace, _ => body.BarsPlace });
        return new(all.Center.X + (int)((one.Left - all.Center.X) * _lens), all.Top + (int)((one.Top - all.Top) * _lens), (int)(one.Width * _lens), (int)(one.Height * _lens));
    }

    /// <summary>Rings under everybody who stands where a skill can be used "from", and then also where it goes "to".</summary>
    void LightPlaces()
    {
        if (_part is not ("from" or "to") || !_isOpen || Panel.Chosen is not { } skill) return;
        World.Rings.Clear();
        foreach (var body in World.Bodies)
        {
            var (isOwn, place) = (World.IsOwn(body.Fighter), body.Fighter.positionInTeam);
            if (isOwn && skill.IsPositionCanUseSkill(place)) World.Rings.Add((body, Palette.Gold, 1.15f));
            else if (!isOwn && _part == "to" && skill.IsSkillTargetable(place) > 0) World.Rings.Add((body, Landing, 1.15f));
        }
    }

    public void Dispose() => World.Dispose();
}
