/*
 * Computes the strength of a lamp from the timed events in its Lighting. Update first handles the
 * moments that the latest step has passed, then flickers or fades, and finally ends a hold that
 * has run out.
 */
using Dorvane.Art.Scenery;

namespace Dorvane.Client.Scenery;

/// <summary>The changing light of a lamp.</summary>
public sealed class StageLight(Lighting lighting)
{
    float _time, _change = lighting.Change, _hold = lighting.HoldsFor;
    bool _isHeld = lighting.Holds, _flickers = lighting.Flickers, _dims;

    public float Strength { get; private set; } = 1;

    /// <summary>The visible strength: 0 while the lamp is switched off.</summary>
    public float Shown => IsOn ? Math.Max(0, Strength) : 0;

    bool IsOn => _time >= lighting.DarkFor;

    public void Update(float seconds)
    {
        var before = _time;
        _time += seconds;
        if (Comes(lighting.ReversesAfter)) _change = -_change;
        if (Comes(lighting.HoldsAfter)) _isHeld = true;
        if (Comes(lighting.FlickersFor)) EndFlicker();

        // Outside the flicker, a positive change darkens the lamp, and once at 0 it stays there
        // even if the change is reversed.
        if (_flickers) Flicker(_change * seconds);
        else if (Strength > 0 && IsOn && !_isHeld) Strength = Math.Max(0, Strength - _change * seconds);
        // A hold time of 0 never ends.
        if (_isHeld && _hold > 0 && (_hold -= seconds) <= 0) _isHeld = false;

        // True in just the one update that crosses the moment; 0 switches the event off.
        bool Comes(float moment) => moment > 0 && before < moment && _time >= moment;
    }

    void Flicker(float step)
    {
        Strength += _dims ? -step : step;
        if (_dims ? Strength <= lighting.Least : Strength > lighting.Most) _dims = !_dims;
        Strength = Math.Clamp(Strength, lighting.Least, lighting.Most);
    }

    void EndFlicker()
    {
        _flickers = false;
        if (lighting.ChangeAfterFlicker > 0) (Strength, _change) = (lighting.StrengthAfterFlicker, lighting.ChangeAfterFlicker);
    }
}
