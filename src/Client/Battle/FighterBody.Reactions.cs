using Dorvane.Art.Figures;

namespace Dorvane.Client.Battle;

// What the kind of a blow does to the body of its victim.
public sealed partial class FighterBody
{
    /// <summary>How long a victim is doubled up or limp.</summary>
    const float CringeTime = .44f;

    /// <summary>Lighter blows neither double their victim up nor lift it off the floor.</summary>
    const float LimpWeight = .24f;

    /// <summary>Their victim only flinches: it shows the end of the movement with which a harder blow throws it back, from here on. The less it hurts, the later.</summary>
    const float FlinchStart = .62f, LatestFlinch = .88f, FlinchTime = .1f;

    /// <summary>How far the lightest and the heaviest blow push their victim back, if the <see cref="Impact"/> doesn't change that.</summary>
    const float LightPush = 84, HeavyPush = 320;

    /// <summary>From this weight on a bat lets its victim turn over in the air.</summary>
    const float TumbleWeight = .4f;

    /// <summary>The most that a blow pushes each of several victims.</summary>
    const float SharedPush = 110;

    /// <summary>How long a blow takes to turn its victim around.</summary>
    const float TurnTime = .36f;

    /// <summary>Above 1, because a victim is seen from the front when the blow lands, and turns only then.</summary>
    const float TurnStart = 1.25f;

    /// <summary>How far an attacker who holds on pulls its victim to and fro, in pixels, and how fast.</summary>
    const float TugWay = 17, TugSpeed = 42;

    /// <summary>How high a victim must be thrown for the longer flight.</summary>
    const float HighLift = 50, LongHop = .36f;

    /// <summary>How much of its victim's way an attacker goes with it.</summary>
    const float FollowShare = .45f;

    /// <summary>How long before a blow lands its target begins to slip it, for how long it stays away, and how long it takes to be there.</summary>
    const float SlipStart = .14f, SlipTime = .62f, SlipRise = .11f;

    /// <summary>How far the target moves back and bends, or how high it leaps.</summary>
    const float SlipWay = 150, SlipLean = .5f, SlipHeight = 200;

    float _cringe, _turn, _turns, _grip, _slipped, _slipEnd, _glowTime = .2f;
    Color _glow = Color.White;

    /// <summary>Takes the pose that fits the blow.</summary>
    void Cringe()
    {
        var weight = WeightOf(_whole);
        var isLight = weight < LimpWeight;
        var pose = Part == FighterPart.Suffers && _look.IsPerson && !isLight ? Blow.Pose : FigurePose.Damaged;
        // Nobody goes limp who holds something huge over the head.
        if (pose == FigurePose.Beaten && IsLifting) pose = FigurePose.Damaged;
        _cringe = pose == FigurePose.Damaged ? 0 : CringeTime;
        _animation.Play(pose, holds: _cringe > 0);
        if (!isLight) return;
        _animation.Skip(MathHelper.Lerp(LatestFlinch, FlinchStart, weight / LimpWeight) * _animation.Film.Seconds(pose));
        _animation.Linger(FlinchTime);
    }

    /// <summary>Lets the body feel a blow: it slides, leans, turns around, leaves the floor or is held.</summary>
    void Feel(Impact impact, float weight)
    {
        _push = impact.Push * MathHelper.Lerp(LightPush, HeavyPush, weight * MathF.Sqrt(weight));
        // Whoever is hit together with others keeps its place: sliding further, it would end on or behind the next one.
        if (_blow is { IsArea: true }) _push = Math.Min(_push, SharedPush);
        _world.Star?.Follow(_push);
        (_squash, _pressed) = (impact.Squash + MathHelper.Lerp(.05f, .18f, weight), impact.Weighs * weight);
        Shine(impact.Light, impact.Glow);
        if (impact.Lean == 0) Reel(weight);
        else _tilt = impact.Lean * MathHelper.Lerp(.8f, 1.2f, weight);
        if (impact.IsStorm) _storm = Impact.StormTime;
        if (impact.Lift > 0) Hop(impact.Lift, impact.Lift > HighLift ? LongHop : HopTime);
        if (impact.Tumbles && weight > TumbleWeight && _look.IsPerson) (_flip, _flipsBack, _tilt) = (1, true, 0);
        if (impact.Turns > 0 && _look.IsPerson) (_turn, _turns) = (TurnStart, impact.Turns);
        if (impact.Grip > 0) HoldOn(impact.Grip);
        if (!impact.Breaks) return;
        _world.Game.Sound.PlaySFXFromPath("Sound/Boss_SFX/bottle-smash");
        _world.Star?.Break();
    }

    /// <summary>Gets out of the way of a blow that misses, and of those that follow it.</summary>
    void SlipBlow()
    {
        if (_isFalling) return;
        _world.Game.Sound.PlaySFX("GAME_LEAP");
        if (Impact.Of(_blow).IsLow) Hop(SlipHeight, SlipTime);
        else (_slipped, _slipEnd) = (0, SlipTime + _world.UntilLastBlow);
    }

    /// <summary>How far the fighter has bent back to slip a blow, from 0 to 1.</summary>
    float Slip => Math.Clamp(Math.Min(_slipped, _slipEnd - _slipped) / SlipRise, 0, 1);

    /// <summary>Steps after a victim that a blow pushes back.</summary>
    void Follow(float push)
    {
        if (Part == FighterPart.Strikes) _push = -FollowShare * push;
    }

    /// <summary>Lights the whole figure up for a moment.</summary>
    void Shine(Color color, float seconds = .2f, float strength = 1) => (_flash, _glow, _glowTime) = (strength, color, seconds);

    /// <summary>The attacker stays in its blow, and both are pulled to and fro.</summary>
    void HoldOn(float seconds)
    {
        _grip = seconds;
        if (_world.Star is not { Part: FighterPart.Strikes } striker) return;
        striker._grip = seconds;
        striker._animation.Linger(seconds);
    }

    /// <summary>How far the fighter is pulled aside now, in pixels.</summary>
    float Tug => _grip > 0 ? MathF.Sin(_grip * TugSpeed) * TugWay : 0;

    /// <summary>Which way the fighter faces while it turns around: 1 ahead, -1 back.</summary>
    float Side => _isWhirling || _storm > 0 ? MathF.Cos(_age * WhirlSpeed)
        // Half a turn goes back the same way.
        : _turn is > 0 and < 1 ? MathF.Cos(_turns < 1 ? MathF.PI * Math.Min(1, 2 * MathF.Sin(_turn * MathF.PI)) : MathHelper.TwoPi * _turns * MathHelper.SmoothStep(0, 1, _turn)) : _age < _looksBackUntil && !IsActing ? -1 : 1;

    /// <summary>Advances the reactions to a blow, and lets the fighter stand up straight again.</summary>
    void Recover(float time)
    {
        _grip -= time;
        _turn -= time / TurnTime;
        _slipped += time;
        if (Slip > 0) _tilt = SlipLean * Slip;
        if ((_staggering -= time) > 0) _tilt = SwayWay * MathF.Sin(_staggering * SwaySpeed);
        if ((_bowing -= time) > 0) _tilt = -BowLean * MathF.Sin(_bowing / BowTime * MathF.PI);
        if (_cringe <= 0 || (_cringe -= time) > 0) return;
        if (!_isFalling && _animation is { Holds: true, Pose: FigurePose.Tired or FigurePose.Beaten }) _animation.Play(FigurePose.Idle);
    }
}
