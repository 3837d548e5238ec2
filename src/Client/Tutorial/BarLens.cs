using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>Enlarges the bars of a fighter while a page of the lesson explains them.</summary>
sealed class BarLens(BattleWorld world)
{
    /// <summary>How much larger the bars get, from which size on they count as enlarged, and how fast they grow.</summary>
    const float Near = 1.7f, Least = 1.02f, Speed = 8;

    Character? _fighter;
    float _size = 1;

    /// <summary>Whether a page's part of the screen is one of the bars, or all of them.</summary>
    public static bool Shows(string part) => part is "bars" or "health" or "fighting spirit";

    /// <param name="part">What the text is about now.</param>
    /// <param name="fighter">Whose bars are to grow. Those of another one first get small again.</param>
    public void Update(string part, Character fighter, float seconds)
    {
        var isNear = Shows(part);
        if (isNear && _size < Least) _fighter = fighter;
        _size += ((isNear ? Near : 1) - _size) * Ease.Share(Speed, seconds);
        world.Lens = _size > Least && _fighter is not null && world.Find(_fighter) is { } body ? (body, _size) : null;
    }

    /// <summary>The place of the enlarged bars, or of one of them.</summary>
    public Rectangle? Find(string part)
    {
        if (_fighter is null || world.Find(_fighter) is not { } body) return null;
        var (root, one) = (body.Bars.LensRoot, part switch { "health" => body.Bars.HealthPlace, "fighting spirit" => body.Bars.SpiritPlace, _ => body.Bars.WholePlace });
        return new(root.X + (int)((one.Left - root.X) * _size), root.Y + (int)((one.Top - root.Y) * _size), (int)(one.Width * _size), (int)(one.Height * _size));
    }
}
