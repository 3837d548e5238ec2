using Dorvane.Art.Scenery;

namespace Dorvane.Client.Scenery;

/// <summary>Where something is that crosses a place. It sets out as soon as the place opens.</summary>
/// <param name="play">Lets a sound be heard.</param>
sealed class Crossing(Passage passage, Action<string> play)
{
    float _time;
    int _heard;

    /// <summary>Its left end, counted from the middle of the picture.</summary>
    public float X { get; private set; } = passage.Start;

    public void Update(float seconds)
    {
        _time += seconds;
        X += passage.Speed * seconds;
        while (_heard < passage.Sounds.Length && _time >= passage.Sounds[_heard].After) play(passage.Sounds[_heard++].Name);
        if (passage.Speed > 0 ? X >= passage.End : X <= passage.End) (X, _time, _heard) = (passage.Start, 0, 0);
    }
}
