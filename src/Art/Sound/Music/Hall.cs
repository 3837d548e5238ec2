using System.Runtime.CompilerServices;

namespace Dorvane.Art.Sound.Music;

/// <summary>Reverb for the band, with different delays on the left and the right.</summary>
sealed class Hall
{
    // Delays without a common factor, so that no frequency stands out.
    static readonly int[] Walls = [1557, 1617, 1491, 1422], Corners = [556, 341];

    /// <summary>Adds reverb to a track. A loop starts with the reverb of its own end.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void AddTo(float[] left, float[] right, float share, bool loops)
    {
        var tail = loops ? Math.Min(left.Length, Clip.Rate) : 0;
        Hall west = new(0), east = new(23);
        for (var i = left.Length - tail; i < left.Length; i++)
        {
            var played = left[i] + right[i];
            west.Answer(played);
            east.Answer(played);
        }
        for (var i = 0; i < left.Length; i++)
        {
            var played = left[i] + right[i];
            left[i] += west.Answer(played) * share;
            right[i] += east.Answer(played) * share;
        }
    }

    /// <summary>A single sound with its reverb.</summary>
    public static Clip Around(float[] sound, float share)
    {
        const int Tail = Clip.Rate / 3;
        float[] left = [.. sound, .. new float[Tail]], right = [.. left];
        AddTo(left, right, share, loops: false);
        var samples = new short[left.Length * 2];
        for (var i = 0; i < left.Length; i++)
        {
            var fade = Math.Min(1, (left.Length - i) / (float)Tail);
            (samples[i * 2], samples[i * 2 + 1]) = (Clip.Press(left[i] * fade), Clip.Press(right[i] * fade));
        }
        return new(samples, 2);
    }

    readonly float[][] _walls, _corners;
    readonly int[] _at = new int[6];
    readonly float[] _dull = new float[4];

    Hall(int spread) => (_walls, _corners) = ([.. Walls.Select(length => new float[length + spread])], [.. Corners.Select(length => new float[length + spread])]);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    float Answer(float played)
    {
        var sum = 0f;
        for (var i = 0; i < _walls.Length; i++)
        {
            var wall = _walls[i];
            ref var at = ref _at[i];
            var back = wall[at];
            // Each reflection is a little duller than the one before.
            _dull[i] += (back - _dull[i]) * .7f;
            wall[at] = played + _dull[i] * .78f;
            if (++at == wall.Length) at = 0;
            sum += back;
        }
        for (var i = 0; i < _corners.Length; i++)
        {
            var corner = _corners[i];
            ref var at = ref _at[4 + i];
            var back = corner[at];
            corner[at] = sum + back * .5f;
            sum = back - sum;
            if (++at == corner.Length) at = 0;
        }
        return sum * .25f;
    }
}
