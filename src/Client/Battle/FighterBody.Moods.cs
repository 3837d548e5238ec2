using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// How a fighter reacts to what others do.
public sealed partial class FighterBody
{
    /// <summary>With less than this share of its HP, a fighter looks exhausted.</summary>
    public const float Weak = .35f;

    const float JoyTime = .56f;

    /// <summary>Seconds from one little hop to the next while a fighter waits to act, and how high it hops.</summary>
    const float BouncePause = .34f, BounceHeight = 16;

    const float RefusalTime = .35f;

    /// <summary>How long a fighter lets its head hang when its leader has fallen. Longer would look like a lasting effect.</summary>
    const float ShockTime = 4;

    /// <summary>How long a fighter turns round to its fallen leader.</summary>
    const float LookTime = 1.5f;

    /// <summary>Seconds that a blow into the air takes.</summary>
    public const float SparTime = .22f;

    /// <summary>How long a stunned fighter is seen to lose its turn, how far it sways and how fast.</summary>
    const float StaggerTime = .6f, SwayWay = .13f, SwaySpeed = 13;

    /// <summary>How long a bow to the opponents takes, and how low it is.</summary>
    public const float BowTime = .9f;
    const float BowLean = .3f;

    /// <summary>How far a fighter steps up to one whose fist it meets.</summary>
    const float GreetStep = 230;

    /// <summary>Seconds from the end of the battle until a fighter without attacks gives up, and how far it steps up to its enemies before.</summary>
    const float YieldDelay = .9f, YieldStep = 170;

    static readonly Color Daze = new(190, 130, 255);

    bool _isWeak, _hasYielded, _hasBowed;
    float _staggering, _bowing;
    float _refusesUntil, _shockedUntil, _looksBackUntil;

    /// <summary>What circles the head: stars while the fighter is stunned and loses its turn, a swirl while it is dazed and acts last.</summary>
    string? _dizziness;

    /// <summary>The pose between actions. Disarmed fighters let their arms hang.</summary>
    FigurePose Mood =>
        _hasWon || _joy > 0 || _world.Triumph == LooksRight && !IsActing ? FigurePose.Cheer
        : _isWeak || _isDisarmed || _age < _shockedUntil && _world.Turns.Next != Fighter || _world.HasGivenUp && _world.IsOwn(Fighter) ? FigurePose.Tired
        : _world.Turns.Next == Fighter || IsThreatened ? FigurePose.Ready : FigurePose.Idle;

    /// <summary>The fighter has lost half of its HP.</summary>
    public bool IsHalfBeaten => Fighter.HP * 2 <= Fighter.maxHP;

    /// <summary>An enemy is about to act.</summary>
    bool IsThreatened => _world.Turns.Threat is { } other && other.side != Fighter.side;

    /// <summary>The place of the hands, from which they throw light.</summary>
    public Vector2 Hands => Feet + new Vector2((LooksRight ? 62 : -62) * _world.Camera.Zoom, -Height * .66f * _world.Camera.Zoom);

    /// <summary>Lets the fighter hop while it waits to act.</summary>
    void Bounce()
    {
        if (_hop > BouncePause && _world.Turns.Next == Fighter && !_world.IsAsking && !IsActing && !_isFalling && FigureMotion.Loops(_animation.Pose))
            Hop(BounceHeight);
    }

    /// <summary>Taunts the enemies.</summary>
    public void Threaten()
    {
        if (!IsActing && !_isFalling && _animation.Pose != FigurePose.Taunt) _animation.Play(FigurePose.Taunt);
    }

    /// <summary>Strikes at the air, to keep warm.</summary>
    public void Spar()
    {
        if (IsActing || _isFalling || HasLeft) return;
        _animation.Strike(Blows[Slot % Blows.Length], SparTime);
        _world.After(SparTime, _animation.Land);
    }

    /// <summary>Steps up to the opponent, so that their fists meet.</summary>
    public void Greet()
    {
        if (IsActing || _isFalling || HasLeft) return;
        _push = -GreetStep;
        Spar();
    }

    /// <summary>Bows to the opponents.</summary>
    public void Bow()
    {
        if (!IsActing && !_isFalling) _bowing = BowTime;
    }

    /// <summary>The fighter draws back for a planned blow, and hasn't set out yet.</summary>
    public bool IsWindingUp { get; private set; }

    /// <summary>Draws back for a skill that it will use after so many seconds.</summary>
    public void WindUp(SkillCore.Skill skill, float seconds)
    {
        if (IsActing || _isFalling || NextMotion(skill) is var pose && !FigureMotion.IsBlow(pose)) return;
        IsWindingUp = true;
        _animation.Strike(pose, seconds + skill.actionList[0].timeStart + FigureMotion.HitSeconds);
    }

    /// <summary>Ends <see cref="WindUp"/>, because the fighter sets out or has decided otherwise.</summary>
    public void EndWindUp(bool strikes)
    {
        if (IsWindingUp && !strikes) _animation.Play(FigurePose.Idle);
        IsWindingUp = false;
    }

    /// <summary>Jumps once: a team-mate has struck a great blow.</summary>
    public void Rejoice()
    {
        if (!IsActing && !_isFalling) _joy = JoyTime;
    }

    /// <summary>Shrinks back at a blow against a team-mate.</summary>
    public void Flinch()
    {
        if (!IsActing && !_isFalling) (_push, _squash) = (26, .07f);
    }

    /// <summary>Gives ground and looks at its leader, who has fallen.</summary>
    public void ShrinkBack(FighterBody leader)
    {
        if (IsActing || _isFalling || HasLeft) return;
        if (LooksRight ? leader.Ground.X < Ground.X : leader.Ground.X > Ground.X) _looksBackUntil = _age + LookTime;
        (_push, _squash, _shockedUntil) = (150, .14f, _age + ShockTime);
        _world.Films.Play("dust", this);
    }

    /// <summary>Turns round for a moment, because something is behind it.</summary>
    public void LookBack()
    {
        if (!IsActing && !_isFalling) _looksBackUntil = _age + LookTime;
    }

    /// <summary>What a leader says when it has lost half of its HP, and how long nobody else acts then.</summary>
    static readonly string[] Threats = ["Playtime's over!", "Now you've made me mad!", "You think that's all I've got?"];
    const float FuryTime = 1.5f, LastActTime = 2.6f;

    /// <summary>How long the last master is shown when his double has fallen.</summary>
    public const float UnmaskingTime = 2.6f;

    /// <summary>Seconds from the blow of an act until its master takes a bow.</summary>
    const float BowDelay = .7f;

    /// <summary>The fighter has shown its anger already.</summary>
    public bool IsSerious { get; private set; }

    /// <summary>For the last master of the story and for his double, each blow is an act of a show: announced, lit and felt like an ultimate.</summary>
    public bool PlaysActs => _world.Cast.IsLastMaster(Fighter) || _world.Cast.IsMasked(Fighter);

    /// <summary>Laughs about its own blow, and takes a bow after the first.</summary>
    void TakeBow()
    {
        if (_isFalling || Fighter.HP <= 0) return;
        _world.Game.Sound.PlaySFX("GAME_LAUGH1");
        if (!_hasBowed) Speak(Cast.FirstBow);
        _hasBowed = true;
    }

    /// <summary>Threatens everybody, because the fight goes against it. Only once in a fight.</summary>
    public void GetSerious()
    {
        if (IsSerious || _isFalling || IsActing || Fighter.HP <= 0) return;
        IsSerious = true;
        _world.Tempo.HoldTurn(FuryTime);
        if (PlaysActs) _world.PlayLastAct(this, LastActTime);
        else if (!_world.IsAsking) _world.Meet(this, FuryTime);
        Threaten();
        Speak(PlaysActs ? Cast.LastAct : _look.HasJaws ? "Grrrrr!" : Threats[Fighter.fighterName.Length % Threats.Length]);
        _world.Films.Play("shockwave", this, 1.8f);
        _world.Particles.Throw("rage", Middle, 1.2f);
        _world.Camera.Shake(22);
        _world.Game.Sound.PlaySFX("GAME_ENTERING");
    }

    /// <summary>Steps into the light and laughs at those who have only beaten its double.</summary>
    public void Unmask()
    {
        if (_isFalling || Fighter.HP <= 0) return;
        _world.MeetBoss(this, UnmaskingTime);
        _world.Particles.Throw("victory", Middle, 1.2f);
        _world.Game.Sound.PlaySFX("GAME_LAUGH1");
    }

    /// <summary>What an enemy says who is left alone.</summary>
    public static readonly string[] Pleas = ["All of you against me?!", "Guys? ... Guys?!", "Can't we talk about this?"];

    /// <param name="plea">The index in <see cref="Pleas"/>.</param>
    public void Plead(int plea)
    {
        if (!_isFalling && Fighter.HP > 0) Speak(_look.HasJaws ? "Whiiine ..." : Pleas[plea]);
    }

    /// <summary>What a gang says when its leader has fallen, and why it fights on.</summary>
    static readonly string[] Oaths = ["Boss?! ... You'll pay for that!", "The boss is down! Get them!", "No ... No! This is for the boss!"];

    /// <summary>Swears revenge for a fallen leader.</summary>
    public void Mourn() => Speak(_look.HasJaws ? "Howooooo!" : Oaths[Slot % Oaths.Length]);

    /// <summary>Shakes for a moment, because the fighter can't be chosen now.</summary>
    public void Refuse() => _refusesUntil = _age + RefusalTime;

    /// <summary>Sways on its feet for a moment, because it is stunned and can't use its turn.</summary>
    void Stagger()
    {
        if (IsActing || _isFalling) return;
        (_staggering, _cringe, _squash) = (StaggerTime, StaggerTime, .14f);
        _animation.Play(FigurePose.Tired, holds: true);
        Shine(Daze, StaggerTime);
        _world.Dwell(StaggerTime);
        _world.Game.Sound.PlaySFX("GAME_DEBUFF", touch: BattleSound.Aside);
    }

    /// <summary>Gives up: steps up to strike and only hits the air, drops what it holds, falls on its knees and says why.</summary>
    /// <param name="words">Empty if somebody else speaks.</param>
    public void Yield(string words)
    {
        if (_isFalling || HasLeft) return;
        _push = -YieldStep;
        Spar();
        var pose = _look.IsPerson ? FigurePose.Yield : FigurePose.Tired;
        PrepareToDisarm(pose);
        ShowDizziness(null);
        _world.After(YieldDelay, () =>
        {
            (_hasYielded, _weaponTime, _squash) = (true, 0, .22f);
            ShowHands();
            _animation.Play(pose, holds: true);
            _world.Films.Play("dust", this);
            _world.Game.Sound.PlaySFX("GAME_LEAP");
            if (words.Length > 0) Speak(_look.HasJaws ? "Whiiine ..." : words);
        });
    }

    /// <summary>Hops because the floor shakes.</summary>
    public void Toss(float height)
    {
        if (_isFalling || HasLeft) return;
        _squash = .1f;
        Hop(height);
        _world.Films.Play("dust", this);
    }

    /// <summary>Jumps until the end of a battle that is won.</summary>
    public void Celebrate()
    {
        _hasWon = !_isFalling && !_leaves;
        if (_hasWon) ShowDizziness(null);
    }

    void ShowDizziness(string? film)
    {
        if (film == _dizziness) return;
        ClearHead();
        _dizziness = film;
    }

    /// <summary>During an action nothing circles round a head: whoever strikes for a team-mate pulls itself together, and a blow has more to show.</summary>
    void ClearHead()
    {
        if (_dizziness is not null) _world.Films.Stop(_dizziness, this);
        _dizzy = 0;
    }
}
