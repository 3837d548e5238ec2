namespace Dorvane.Client.Battle.Bodies;

/// <summary>How a beaten fighter flies onto its back and bounces once, and how it gets up again.</summary>
sealed class Fall
{
    /// <summary>When it ends after the second impact.</summary>
    const float End = 1.45f;

    float _way, _lies;

    public bool IsDown { get; private set; }

    public bool IsFlying => IsDown && _way < End;

    /// <summary>From 0 for a standing fighter to 1 for a lying one.</summary>
    public float Way => Math.Min(1, _way);

    /// <summary>The height above the floor.</summary>
    public float Lift => _way < 1 ? 96 * MathF.Sin(_way * MathF.PI) : 15 * MathF.Sin((_way - 1) / (End - 1) * MathF.PI);

    public void Begin() => IsDown = true;

    /// <summary>Gets up, because there are new HP.</summary>
    public void Revive() => IsDown = false;

    /// <summary>Lies like another fighter, and gets up after so many seconds.</summary>
    public void LieLike(Fall other, float seconds) => (_way, _lies) = (other.Way, seconds);

    /// <returns>The part of its way through the air that it has just made.</returns>
    public float Update(float time)
    {
        var before = Ease.Out(Way);
        if (IsDown) _way = Math.Min(End, _way + time / .42f);
        else if ((_lies -= time) <= 0) _way = Math.Max(0, Way - time / .35f);
        return IsDown ? Ease.Out(Way) - before : 0;
    }
}
