namespace Dorvane.Client.Battle;

/// <summary>How time passes on the field: it nearly stops when a blow lands, goes slowly when a fighter falls, and the next turn waits for what has to be seen first.</summary>
public sealed class Tempo
{
    /// <summary>The pace of time while everything nearly stops, and in slow motion.</summary>
    const float StillPace = .12f, SlowPace = .3f;

    float _stillness, _slowness, _grief, _untilTurn;

    /// <summary>The speed that the player has chosen. Moments that have to be read or felt last longer by it.</summary>
    public float Speed { get; private set; } = 1;

    /// <summary>How much faster than usual the battle runs now, at least 1.</summary>
    public float Haste { get; private set; } = 1;

    /// <summary>A blow has landed, and everything stands still for a moment.</summary>
    public bool IsStill => _stillness > 0;

    /// <summary>One of the player's fighters goes down, and nothing hurries on.</summary>
    public bool IsMourning => _grief > 0;

    /// <summary>The next turn waits until something has been seen.</summary>
    public bool HoldsTurn => _untilTurn > 0;

    /// <param name="scale">How fast time passes for the player's speed.</param>
    /// <param name="pace">How much faster it passes while there is little to see.</param>
    public void Run(float scale, float pace) => (Speed, Haste) = (Math.Max(1, scale), Math.Max(1, scale * pace));

    /// <summary>Turns the time of a frame into that of the battle and its fighters.</summary>
    public float ToBattleTime(float seconds)
    {
        var still = Math.Clamp(_stillness, 0, seconds);
        _stillness -= seconds;
        var slow = Math.Clamp(_slowness, 0, seconds - still);
        _slowness -= slow;
        _grief -= seconds;
        return seconds - still * (1 - StillPace) - slow * (1 - SlowPace);
    }

    /// <param name="time">Of the battle.</param>
    public void CountDown(float time) => _untilTurn -= time;

    /// <summary>Everything nearly stops for so many seconds.</summary>
    public void Stop(float seconds) => _stillness = Math.Max(_stillness, seconds);

    /// <summary>A standstill lasts longer, because of the kind of the blow.</summary>
    public void Prolong(float seconds) => _stillness += seconds;

    /// <summary>Shows at least the next seconds in slow motion.</summary>
    public void SlowDown(float seconds) => _slowness = Math.Max(_slowness, seconds);

    /// <summary>The next turn waits for at least so many seconds of the battle.</summary>
    public void HoldTurn(float seconds) => _untilTurn = Math.Max(_untilTurn, seconds);

    /// <summary>The player watches how one of the team falls, for as long at double speed.</summary>
    public void Mourn(float seconds)
    {
        _grief = seconds * Speed;
        HoldTurn(_grief);
    }
}
