using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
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
    readonly record struct Shown(FigureFrame Frame, Vector2 Size, Color Light);

    Shown? _shown;

    /// <summary>It leads its wave.</summary>
    bool IsLeader => _world.Cast.IsLeader(Fighter);

    /// <summary>How large it is drawn, before the camera comes near.</summary>
    float Scale => FigureScale * (IsLeader ? LeaderSize : 1);

    /// <summary>The light of the place gathers behind a leader.</summary>
    public void DrawHalo(SpriteBatch sprites)
    {
        if (!IsLeader) return;
        var (light, zoom) = (_world.Cast.Place.Light.Edge, _world.Camera.Zoom);
        // Without any cover of its own it only adds to what lies behind.
        var color = new Color(light.Red, light.Green, light.Blue, (byte)0) * (_opacity * (.85f + .08f * MathF.Sin(_age * 2.1f)));
        sprites.Draw(_world.Glow, Middle, null, color, 0, new Vector2(Surroundings.GlowSize / 2), new Vector2(4.4f, 4.6f) * zoom, SpriteEffects.None, 0);
    }

    /// <summary>The floor shows it below its feet, in the pose of a moment ago. Whoever lies there hides it.</summary>
    public void DrawReflection(SpriteBatch sprites, float strength)
    {
        if (_shown is not { } shown) return;
        // Whoever leaps is as far below the floor as above it.
        var place = Feet + new Vector2(0, Lift * _world.Camera.Zoom);
        Reflection.Draw(sprites, shown.Frame, place, shown.Size, !LooksRight, shown.Light * (strength * (1 - Math.Min(1, _fall))));
    }
}
