namespace Dorvane.Art.Sound;

/// <summary>A finished sound: 16-bit samples at <see cref="Rate"/>, left and right in turn when there are two channels.</summary>
public sealed record Clip(short[] Samples, int Channels)
{
    public const int Rate = 44100;

    public double Seconds => Samples.Length / (double)Channels / Rate;
}
