using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// What a fighter feels about what others do.
public sealed partial class FighterBody
{
    /// <summary>With less of its HP a fighter is out of breath.</summary>
    const float Weak = .35f;

    const float JoyTime = .56f;

    /// <summary>From one little hop to the next of somebody who waits for its moment.</summary>
    const float BouncePause = .34f, BounceHeight = 16;

    const float RefusalTime = .35f;

    /// <summary>Until a blow at the air is where it goes.</summary>
    public const float SparTime = .22f;

    bool _isWeak;
    float _refusesUntil;

    /// <summary>How it stands when it does nothing. Whoever can't strike lets his arms hang.</summary>
    FigurePose Mood =>
        _hasWon || _joy > 0 || _world.Triumph == LooksRight && !IsActing ? FigurePose.Cheer
        : _isWeak || _isDisarmed || _world.Disheartened == LooksRight && _world.Next != Fighter || _world.HasGivenUp && _world.IsOwn(Fighter) ? FigurePose.Tired
        : _world.Next == Fighter || IsThreatened ? FigurePose.Ready : FigurePose.Idle;

    /// <summary>Somebody on the other side is about to strike.</summary>
    bool IsThreatened => _world.Threat is { } other && other.side != Fighter.side;

    /// <summary>Where its hands are, for the light that they throw.</summary>
    public Vector2 Hands => Feet + new Vector2((LooksRight ? 62 : -62) * _world.Camera.Zoom, -Height * .66f * _world.Camera.Zoom);

    /// <summary>Whoever is about to act can't stand still.</summary>
    void Bounce()
    {
        if (_hop > BouncePause && _world.Next == Fighter && !_world.IsAsking && !IsActing && !_isFalling && FigureMotion.Loops(_animation.Pose))
            (_hop, _hopHeight) = (0, BounceHeight);
    }

    /// <summary>Shows the others what is coming.</summary>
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

    /// <summary>It draws back for a blow that it has decided on, and has not set out.</summary>
    public bool IsWindingUp { get; private set; }

    /// <summary>Draws back for a skill that it will use after so many seconds.</summary>
    public void WindUp(SkillCore.Skill skill, float seconds)
    {
        if (IsActing || _isFalling || skill.actionList.Count == 0 || (FigurePose)skill.actionList[0].animationType is var pose && !FigureMotion.IsBlow(pose)) return;
        IsWindingUp = true;
        _animation.Strike(pose, seconds + skill.actionList[0].timeStart + FigureMotion.HitSeconds);
    }

    /// <summary>Has set out, or thought better of it.</summary>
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

    /// <summary>Shrinks back: that could have been me.</summary>
    public void Flinch()
    {
        if (!IsActing && !_isFalling) (_push, _squash) = (26, .07f);
    }

    /// <summary>Its leader lies there: it gives ground, and has lost heart.</summary>
    public void ShrinkBack()
    {
        if (IsActing || _isFalling || HasLeft) return;
        (_push, _squash) = (150, .14f);
        _world.Films.Play("dust", this);
    }

    /// <summary>Nobody can choose it now: it shakes for a moment.</summary>
    public void Refuse() => _refusesUntil = _age + RefusalTime;

    /// <summary>The floor has thrown it up, so high.</summary>
    public void Toss(float height)
    {
        if (_isFalling || HasLeft) return;
        (_hop, _hopHeight, _squash) = (0, height, .1f);
        _world.Films.Play("dust", this);
    }

    /// <summary>The battle is won, and it jumps until the curtain falls.</summary>
    public void Celebrate()
    {
        _hasWon = !_isFalling && !_leaves;
        if (_hasWon) _world.Films.Stop("stun", this);
    }
}
