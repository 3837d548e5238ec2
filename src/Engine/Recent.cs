namespace Dorvane.Engine;

/// <summary>What takes time to make and much room to keep, by name. The next scene finds what this one has used; what no scene has used for long goes.</summary>
/// <param name="kept">How many stay although the scene doesn't need them.</param>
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

    /// <summary>What is asked for from now on belongs to the next scene.</summary>
    public void BeginScene() => _scene++;

    /// <summary>Lets go of what only scenes before this one have used, as soon as the last of them has ended.</summary>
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
