using System.Collections.Concurrent;
using System.Diagnostics;
using Dorvane.Art.Sound;

namespace Dorvane.Engine.Sound;

/// <summary>Computes each clip once, in the background, and keeps it ready for the loudspeakers.</summary>
sealed class ClipShelf(ILoudspeakers? loudspeakers, GameThread thread)
{
    readonly ConcurrentDictionary<string, Task<Clip?>> _clips = new();

    /// <summary>The clip is null if the name is unknown or the clip can't be made: that sound stays silent.</summary>
    public Task<Clip?> Prepare(string name, Func<string, Clip?> make) => _clips.GetOrAdd(name, key => Task.Run(() => Load(key, make)));

    public void Forget(string name) => _clips.TryRemove(name, out _);

    /// <summary>Uses a clip on the game's thread as soon as it is ready.</summary>
    public void Fetch(Task<Clip?> clip, Action<Clip> use)
    {
        if (clip.IsCompletedSuccessfully) Use();
        else clip.ContinueWith(_ => thread.Post(Use));

        void Use()
        {
            if (clip.Result is { } ready) use(ready);
        }
    }

    Clip? Load(string name, Func<string, Clip?> make)
    {
        try
        {
            var clip = make(name);
            if (clip is not null) loudspeakers!.Load(clip);
            return clip;
        }
        catch (Exception fault)
        {
            // Nobody waits for this, so only the log can tell why.
            Trace.TraceError($"The sound \"{name}\" is missing. {fault}");
            return null;
        }
    }
}
