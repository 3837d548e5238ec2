namespace Dorvane.Client.Battle.Bodies;

/// <summary>How a body moves on the spot: it slides, leans, leaves the floor, turns around, or trembles.</summary>
sealed class Posture
{
    public const float TurnTime = .36f;

    /// <summary>How fast it comes back to its place after a slide, per second, and how fast if it is about to go further back anyway.</summary>
    const float Return = 5.5f, SlowReturn = 1.6f;

    float _now, _push, _return, _height, _turns;
    int _somersault;
    Beat _hop, _turn, _whirl, _grip, _slip, _stagger, _bow, _lookBack, _refusal;

    /// <summary>How far it has slid back, in pixels of the canvas.</summary>
    public float Slid { get; private set; }

    /// <summary>How far it leans back, in radians.</summary>
    public float Lean { get; set; }

    /// <summary>By how much it is pressed together.</summary>
    public float Squash { get; set; }

    /// <summary>It loses its turn.</summary>
    public bool IsStaggering => _stagger.IsOn(_now);

    /// <summary>It has stood still for a moment.</summary>
    public bool IsRested => _hop.Left(_now) < -.14f;

    public bool IsTurningOver => _somersault != 0 && _hop.IsOn(_now);

    /// <summary>The lean with a somersault, in radians.</summary>
    public float Turn => Lean - (IsTurningOver ? _somersault * MathHelper.TwoPi * _hop.Share(_now) : 0);

    /// <summary>Which way it faces: 1 ahead, -1 back.</summary>
    public float Side
    {
        get
        {
            if (_whirl.IsOn(_now)) return MathF.Cos(_now * 24);
            if (!_turn.IsOn(_now)) return _lookBack.IsOn(_now) ? -1 : 1;
            var way = _turn.Share(_now);
            // Half a turn goes back the same way.
            return MathF.Cos(_turns < 1 ? MathF.PI * Math.Min(1, 2 * MathF.Sin(way * MathF.PI)) : MathHelper.TwoPi * MathHelper.SmoothStep(0, 1, way));
        }
    }

    /// <summary>How high it gets in its present leap.</summary>
    public float Leap => _hop.IsOn(_now) ? _height : 0;

    /// <summary>The height above the floor.</summary>
    public float Lift => MathF.Sin(_hop.Share(_now) * MathF.PI) * _height;

    /// <summary>How far it has got out of the way of a blow, from 0 to 1.</summary>
    float Slip => Math.Clamp(Math.Min(_slip.Age(_now), _slip.Left(_now)) / .11f, 0, 1);

    /// <summary>How far it is beside its place on the canvas.</summary>
    /// <param name="away">Where its back is: 1 on the right, -1 on the left.</param>
    /// <param name="tremble">Which way it trembles, from -1 to 1, and how far anyway.</param>
    public float FindAside(float away, float zoom, (float Way, float Strength) tremble) => away * (Slid + 150 * Slip * zoom)
        + zoom * (tremble.Way * (_refusal.IsOn(_now) ? 9 : tremble.Strength) + (_grip.IsOn(_now) ? 17 * MathF.Sin(_grip.Left(_now) * 42) : 0));

    /// <param name="back">How far it slides, in pixels. Forward if negative.</param>
    /// <param name="stays">It hardly comes back.</param>
    public void Push(float back, float squash = 0, bool stays = false) => (_push, _return, Squash) = (back, stays ? SlowReturn : Return, Math.Max(squash, Squash));

    /// <summary>Leaves the floor, unless it is in a higher leap already.</summary>
    /// <param name="somersault">1 forward, -1 backward.</param>
    public void Hop(float height = 46, float seconds = .2f, int somersault = 0)
    {
        if (_hop.IsOn(_now) && height < _height) return;
        (_hop, _height, _somersault) = (new(_now, seconds), height, somersault);
    }

    /// <summary>Turns around, or only half and back.</summary>
    public void TurnAround(float turns = 1) => (_turn, _turns) = (new(_now, TurnTime), turns);

    /// <summary>Turns around so fast that it is hardly more than a whirl.</summary>
    public void Whirl(float seconds) => _whirl = new(_now, seconds);

    /// <summary>It is pulled to and fro, because one fighter holds on to another.</summary>
    public void Tug(float seconds) => _grip = new(_now, seconds);

    /// <summary>Gets out of the way of a blow for so many seconds.</summary>
    public void SlipBlow(float seconds) => _slip = new(_now, seconds);

    public void Stagger(float seconds) => _stagger = new(_now, seconds);
    public void Bow(float seconds) => _bow = new(_now, seconds);
    public void LookBack(float seconds) => _lookBack = new(_now, seconds);

    /// <summary>Shakes for a moment, because the fighter can't be chosen now.</summary>
    public void Refuse() => _refusal = new(_now, .35f);

    /// <summary>A fall ends what a blow has begun.</summary>
    public void Fall() => (_turn, _grip) = (default, default);

    public void Update(float time)
    {
        _now += time;
        // Victims are pushed back once the blow no longer stands still.
        _push *= MathF.Exp(-_return * time);
        Slid += (_push - Slid) * Ease.Share(34, time);
        Squash *= MathF.Exp(-10 * time);
        Lean = _slip.IsOn(_now) ? .5f * Slip
            : _stagger.IsOn(_now) ? .13f * MathF.Sin(_stagger.Left(_now) * 13)
            : _bow.IsOn(_now) ? -.3f * MathF.Sin(_bow.Share(_now) * MathF.PI)
            : Lean * MathF.Exp(-6 * time);
    }
}
