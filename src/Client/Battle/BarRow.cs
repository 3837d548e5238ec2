using Dorvane.Client.Battle.Bodies;

namespace Dorvane.Client.Battle;

/// <summary>Keeps the bars of fighters who stand close together beside each other, so that none covers the icons of another.</summary>
sealed class BarRow
{
    /// <summary>How often neighbours are moved apart. That is enough for a full row.</summary>
    const int Rounds = 12;

    const float Gap = 6, Speed = 8;

    readonly List<FighterBody> _line = [];
    readonly List<float> _places = [];

    /// <param name="onlyActing">The bars of all others are hidden now.</param>
    public void Arrange(List<FighterBody> bodies, bool onlyActing, float seconds)
    {
        _line.Clear();
        _places.Clear();
        foreach (var body in bodies)
            if (body.Bars.AreShown && (!onlyActing || body.IsActing)) _line.Add(body);
        _line.Sort(static (one, other) => one.Feet.X.CompareTo(other.Feet.X));
        foreach (var body in _line) _places.Add(body.Feet.X);
        for (var round = 0; round < Rounds; round++)
            for (var i = 1; i < _line.Count; i++)
            {
                var lacking = FighterBars.Right + Gap + FighterBars.Left - (_places[i] - _places[i - 1]);
                if (lacking <= 0) continue;
                // All bars stay on the screen.
                _places[i - 1] = Math.Max(Math.Min(_places[i - 1], FighterBars.Left), _places[i - 1] - lacking / 2);
                _places[i] = Math.Min(Math.Max(_places[i], Canvas.Width - FighterBars.Right), _places[i] + lacking / 2);
            }
        var share = Ease.Share(Speed, seconds);
        for (var i = 0; i < _line.Count; i++) _line[i].Bars.Aside += (_places[i] - _line[i].Feet.X - _line[i].Bars.Aside) * share;
    }
}
