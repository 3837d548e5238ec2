namespace Dorvane.Engine;

/// <summary>Caches large objects by name. Objects of the current scene are kept for the next one; the oldest are disposed when there are too many.</summary>
/// <param name="kept">How many objects are kept even if the current scene doesn't use them.</param>
public sealed class Recent<T>(int kept) : IDisposable where T : IDisposable
{
    readonly List<(string Name, T Thing, int Scene)> _things = [];
    int _scene;

    public T Get(string name, Func<T> make)
    {
        var at = _things.FindIndex(one => one.Name == name);
        var thing = at < 0 ? make() : _things[at].Thing;
        if (at >= 0) _things.RemoveAt(at);
        _things.Add((name, thing, _scene));
        return thing;
    }

    /// <summary>Objects requested from now on belong to the next scene.</summary>
    public void BeginScene() => _scene++;

    /// <summary>Disposes objects that only earlier scenes have used. Call it once those scenes have ended.</summary>
    public void Trim()
    {
        while (_things.Count > kept && _things[0].Scene < _scene)
        {
            _things[0].Thing.Dispose();
            _things.RemoveAt(0);
        }
    }

    public void Dispose()
    {
        foreach (var (_, thing, _) in _things) thing.Dispose();
        _things.Clear();
    }
}
