namespace Dorvane.Art.Sound;

/// <summary>A finished sound: 16-bit samples at <see cref="Rate"/>, interleaved if there are two channels.</summary>
public sealed record Clip(short[] Samples, int Channels)
{
    public const int Rate = 44100;

    public double Seconds => Samples.Length / (double)Channels / Rate;

    /// <summary>Converts a value between -1 and 1 to a sample. Louder values are compressed instead of clipped.</summary>
    internal static short Press(float value)
    {
        const float Free = .6f, Room = .32f;
        var over = MathF.Abs(value) - Free;
        if (over > 0) value = MathF.CopySign(Free + Room * MathF.Tanh(over / Room), value);
        return (short)(value * short.MaxValue);
    }
}
