using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// A second battle of the same fighters, played like every other one while the club explains. Nothing is lost in it: the player's own are patched up, and whoever is knocked out gets up again.
/// It is seen in place of the real one, which waits untouched for the player's choice.
/// </summary>
public sealed class PracticeFight : IBattleView, IDisposable
{
    /// <summary>Seconds in which everybody's turn comes, and then some.</summary>
    const float LongestWait = 60;

    /// <summary>The curtain has parted when the first blow of all lands, and how long somebody of the other side is seen to draw back for his.</summary>
    const float Opening = .5f, Thinks = .55f;

    /// <summary>How much faster the waits between two turns pass.</summary>
    const float PaceBetween = 4;

    /// <summary>How much more an enemy takes than in earnest, and from which part of his HP on one of the player's own is patched up.</summary>
    const float Padding = 1.5f, Safe = .4f;

    /// <summary>The fifth part of a fighter's spirit.</summary>
    const int Point = 20;

    /// <summary>How much larger bars are while they are explained, and how fast they grow.</summary>
    const float Near = 1.9f, NearSpeed = 8;

    /// <summary>As the skill panel marks it.</summary>
    static readonly Color Landing = new(252, 86, 252);

    readonly PlayCore _battle;
    readonly IReadOnlyList<StageMonster> _enemies;
    Character? _asked, _lensed;
    FighterBody? _fallen;
    float _untilOpening = Opening, _lens = 1;
    int _answers;
    string _part = "";
    bool _isUnseen, _isBetween, _isOpen, _isSeeking, _hasStruck;

    /// <param name="scene">The real battle on the screen.</param>
    /// <param name="effects">As there.</param>
    /// <param name="setup">The same as there, with copies of everything that changes.</param>
    public PracticeFight(PlayScene scene, EffectSheets effects, BattleSetup setup)
    {
        var real = scene.World;
        _enemies = setup.Stage!.eventBlockList[0].enemyList;
        World = new(real.Game, effects) { Cast = new(setup.Stage, 1), Camera = real.Camera, Surroundings = real.Surroundings, Onlookers = real.Onlookers };
        Panel = new(real.Game, World, scene) { HasAuto = false, IsQuiet = true };
        // What is explained can be tried, whatever level it takes in earnest.
        _battle = new(setup with { View = this, Sound = new BattleSound(real.Game.Sound), Settings = new() { SKILL4_UNLOCK_LEVEL = 1, ULTIMATE_SKILL_UNLOCK_LEVEL = 1 } });
        _battle.player2.SetAutoBattle(false);
        foreach (var enemy in _battle.player2.fighterList) Pad(enemy);
        PassOver();
        Panel.Begin(_battle);
        Panel.ShowOrder(_battle.fighterAttackQueueList);
        World.Turn = World.Next = _asked;
    }

    public BattleWorld World { get; }

    /// <summary>What lies over it, as over every battle.</summary>
    public UIPlayCore Panel { get; }

    /// <summary>The player has let somebody do something.</summary>
    public event Action<Choice>? Acted;

    /// <summary>What the player shall do with his own hands now. Whoever can't is passed over.</summary>
    public Dialog.Act Wanted
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Panel.Wanted = PartOf(value);
            if (_isOpen && value == Dialog.Act.ULTIMATE && _asked == Hero) Open(_asked);
        }
    }

    /// <summary>Who acts in this round, in order.</summary>
    public IReadOnlyList<Character> Order => _battle.fighterAttackQueueList;

    /// <summary>Somebody strikes, or the blow of the player is yet to be seen.</summary>
    public bool IsStriking => World.UntilLastBlow > 0 || IsGreat;

    /// <summary>An attack fills the screen.</summary>
    public bool IsGreat { get; private set; }

    /// <summary>The button for something that is wanted.</summary>
    public static string PartOf(Dialog.Act act) => act switch
    {
        Dialog.Act.ATTACK => "attack",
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

    bool IsFor(Character fighter, SkillCore.Skill skill) => Wanted == Dialog.Act.ULTIMATE ? skill == fighter.ultimateSkill : SkillPanel.IsOfKind(skill, PartOf(Wanted));

    /// <summary>Whose ultimate strikes the others.</summary>
    Character Hero => _battle.player1.fighterList.Find(static one => one.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy) ?? _battle.player1.fighterList[0];

    /// <summary>Somebody of the team is able to do what is wanted.</summary>
    public bool CanBeDone => _battle.player1.fighterList.Exists(CanDo);

    bool CanDo(Character fighter) => Wanted switch
    {
        Dialog.Act.NONE => true,
        Dialog.Act.MOVE => _battle.player1.GetSwapPartners(fighter).Count > 0,
        Dialog.Act.ULTIMATE => fighter == Hero,
        _ => _battle.player1.GetOfferedSkills(fighter).Exists(skill => IsFor(fighter, skill) && _battle.player1.GetRefusal(fighter, skill).Length == 0),
    };

    /// <summary>Uses what is chosen on whoever is marked. A click on the words does as much.</summary>
    public void Strike()
    {
        if (_isOpen) Panel.Strike();
    }

    public void Advance(float seconds, float time)
    {
        _battle.Advance(_isBetween && World.HasShownAll ? time * PaceBetween : time);
        World.Between = _battle.Between;
        World.Update(seconds, time);
        IsGreat &= World.Star is not null;
        if (_asked is not { } fighter || _isOpen) return;
        if (_untilOpening > 0)
        {
            // Whoever comes in sees them at it.
            if ((_untilOpening -= time) <= 0) Hit(fighter);
        }
        else if (!World.IsOwn(fighter)) Answer(fighter);
        else if (CanDo(fighter) || !CanBeDone) Open(fighter);
        else Seek(fighter);
    }

    /// <summary>Mouse, keys and the panel.</summary>
    public void Update(float seconds, float time)
    {
        if (_isOpen && !CanDo(_asked!) && CanBeDone) Seek(_asked!);
        Panel.Update(seconds, time);
        Panel.Listen(seconds);
    }

    public void Draw(SpriteBatch sprites)
    {
        World.Draw();
        World.DrawSigns(Panel.ShowsBars);
        Panel.DrawMarks(sprites);
        LightPlaces();
    }

    /// <summary>The part of the screen that somebody talks about.</summary>
    public void Explain(string part, float seconds)
    {
        _part = part;
        Panel.TellsPlaces = part is "from" or "to";
        var isNear = IsBar(part) && !IsStriking;
        if (isNear && _lens < 1.02f) _lensed = Shown;
        _lens += ((isNear ? Near : 1) - _lens) * Ease.Share(NearSpeed, seconds);
        World.Lens = _lens > 1.02f && _lensed is not null && World.Find(_lensed) is { } body ? (body, _lens) : null;
    }

    // What the fighters do

    /// <summary>The player's turn, as in earnest.</summary>
    void Open(Character fighter)
    {
        (_isOpen, _isSeeking) = (true, false);
        // One good blow is promised to everybody.
        fighter.isGuaranteeHit |= !_hasStruck;
        if (Wanted == Dialog.Act.ULTIMATE) FillSpirit(fighter);
        World.EndPlan();
        World.EndWords();
        Panel.OpenPanelSkillAttack(_battle.player1, fighter);
    }

    /// <summary>The next one of the team shall do what this one can't.</summary>
    void Seek(Character fighter)
    {
        _isSeeking = true;
        Pass(fighter);
    }

    void Pass(Character fighter)
    {
        _isBetween = true;
        _battle.Choose(Choice.Pass(fighter, byScript: true));
    }

    /// <summary>One of the others strikes back in each round. Who waits for somebody's turn needn't wait for theirs.</summary>
    void Answer(Character enemy)
    {
        if (_isSeeking || _answers++ % 2 == 1) Pass(enemy);
        else Hit(enemy);
    }

    void Hit(Character fighter)
    {
        var skill = fighter.skillList.Find(static skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack);
        if (skill is null || fighter.IsHasBuff(Buff.BuffType.Disarm) || Aim.Of(fighter, skill) is not { Singles: [var target, ..] })
        {
            Pass(fighter);
            return;
        }
        _asked = null;
        if (World.IsOwn(target) && target.HP < target.maxHP * Safe) PatchUp(target);
        if (World.Find(fighter) is { } body) World.Plan(body, skill, World.Bodies.Where(other => other.Fighter == target));
        World.After(World.IsOwn(fighter) ? 0 : Thinks, () => _battle.Choose(Choice.Use(fighter, skill, [target], byScript: true)));
    }

    /// <summary>Nobody has to save for the ultimate that he shall try.</summary>
    void FillSpirit(Character fighter)
    {
        if (fighter.SP == fighter.maxSP) return;
        fighter.IncreaseFS(fighter.maxSP);
        if (World.Find(fighter) is { } body) World.Particles.Throw("spell", body.SpiritPlace.Center.ToVector2(), 1.2f);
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

    static void Pad(Character enemy) => enemy.HP = enemy.maxHP = (int)(enemy.maxHP * Padding);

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

    // What the battle tells

    void IBattleView.Step(float seconds)
    {
        if (!_isUnseen) World.Step(seconds);
    }

    IFighterLook IBattleView.CreateLook(Character fighter)
    {
        var body = World.Add(fighter);
        if (_fallen is not null) body.GetUpFrom(_fallen);
        return body;
    }

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        if (_isUnseen) return;
        KeepCool();
        World.EndPlan();
        Panel.ShowOrder(order);
        World.Next = order.Count > 0 ? order[0] : null;
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        if (_isUnseen) return;
        _isBetween = false;
        World.Turn = World.Next = fighter;
        Panel.ShowTurn(fighter);
    }

    void IBattleView.Ask(Player player, Character fighter) => _asked = fighter;

    void IBattleView.StopAsking()
    {
        (_asked, _isOpen) = (null, false);
        if (!_isUnseen) Panel.ClosePanelSkillAttack();
    }

    void IBattleView.Chosen(Choice choice)
    {
        _isBetween = true;
        if (choice.ByScript) return;
        if (!_hasStruck && World.Star is not null)
        {
            _hasStruck = true;
            Applause.For(World);
        }
        Acted?.Invoke(choice);
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (World.Find(fighter) is not { } body) return;
        (World.Next, World.Following) = (null, _battle.fighterAttackQueueList.Skip(1).FirstOrDefault(static other => other.IsStanding));
        World.Focus(body, show);
        IsGreat = show.IsGreat;
        Panel.ShowAction(fighter, show);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        World.Rest();
        Panel.EndAction();
    }

    /// <summary>It was only practice: he gets up and wants to go on. The rules know nobody who does, so from now on it is somebody like him.</summary>
    void IBattleView.FighterLeft(Character fighter)
    {
        _fallen = World.Find(fighter);
        var place = fighter.positionInTeam;
        var data = World.IsOwn(fighter) ? fighter.characterData : _enemies.First(enemy => enemy.monsterID == fighter.monsterID).ConvertToCharacterData(_battle.dice);
        var same = _battle.AddFighter(fighter.player, place, data, revived: World.IsOwn(fighter));
        _fallen = null;
        Pad(same);
        same.Look.Refresh();
        same.Look.Speak("Again!");
    }
}
