using Dorvane.Art.Scenery;

namespace Dorvane.Client.Scenery;

/// <summary>Something that crosses a place, such as a train. It starts when the place opens, or after a pause.</summary>
/// <param name="play">Plays a sound.</param>
sealed class Crossing(Passage passage, Action<string> play)
{
    float _time, _pause = PauseOf(passage);
    int _heard;

    /// <summary>Which one of several kinds crosses the place at the moment.</summary>
    public int Kind { get; private set; } = Random.Shared.Next(passage.Kinds);

    /// <summary>The left end, relative to the middle of the picture.</summary>
    public float X { get; private set; } = passage.Start;

    public void Update(float seconds)
    {
        if ((_pause -= seconds) > 0) return;
        _time += seconds;
        X += passage.Speed * seconds;
        while (_heard < passage.Sounds.Length && _time >= passage.Sounds[_heard].After) play(passage.Sounds[_heard++].Name);
        if (passage.Speed > 0 ? X < passage.End : X > passage.End) return;
        (X, _time, _heard, _pause) = (passage.Start, 0, 0, PauseOf(passage));
        // Never the same kind twice in a row.
        if (passage.Kinds > 1) Kind = (Kind + Random.Shared.Next(1, passage.Kinds)) % passage.Kinds;
    }

    static float PauseOf(Passage passage) => float.Lerp(passage.Pause.Least, passage.Pause.Most, Random.Shared.NextSingle());
}
