using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// What the place does to a figure, and the figure to the place.
public sealed partial class FighterBody
{
    /// <summary>How much taller a leader is than others of its kind.</summary>
    const float LeaderSize = 1.18f;

    /// <summary>Whoever stands nearer to the viewer is a little larger, by this for each unit of the field.</summary>
    const float Nearer = .1f;

    /// <summary>As it was drawn last.</summary>
    readonly record struct Shown(FigureFrame Frame, Vector2 Place, float Turn, Vector2 Size, Color Light);

    Shown? _shown;

    /// <summary>It leads its wave.</summary>
    bool IsLeader => _world.Cast.IsLeader(Fighter);

    /// <summary>How large it is drawn, before the camera comes near.</summary>
    float Scale => FigureScale * (IsLeader ? LeaderSize : 1);

    /// <summary>The floor shows it, as it stood a moment ago.</summary>
    public void DrawReflection(SpriteBatch sprites, float strength)
    {
        if (_shown is not { } shown) return;
        // Whoever leaps is as far below the floor as above it.
        var place = new Vector2(shown.Place.X, 2 * Feet.Y - shown.Place.Y);
        Reflection.Draw(sprites, shown.Frame, place, shown.Turn, shown.Size, !LooksRight, shown.Light * strength);
    }
}
