using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// Leaders' glow, the sparks of blows, and reflections in the floor.
public sealed partial class FighterBody
{
    /// <summary>How much taller a leader is than others of its kind.</summary>
    const float LeaderSize = 1.18f;

    /// <summary>Fighters nearer to the viewer are a little larger, by this for each unit of the field.</summary>
    const float Nearer = .1f;

    /// <summary>How the figure was last drawn.</summary>
    readonly record struct Shown(FigureFrame Frame, Vector2 Size, Color Light);

    Shown? _shown;

    /// <summary>Sparks that stay with the fighter while a blow throws it back. Where it stood, they would seem to come from the attacker.</summary>
    Particles? _sparks;

    /// <summary>Where the fighter was on the canvas when the sparks were last moved, and the camera's zoom then.</summary>
    (float X, float Zoom) _sparkedAt;

    /// <summary>The fighter leads its wave, as far as the player can tell.</summary>
    bool IsLeader => _world.Cast.PassesForLeader(Fighter);

    /// <summary>The scale of the figure, without the camera's zoom.</summary>
    float Scale => FigureScale * (_world.Cast.IsTall(Fighter) ? LeaderSize : 1);

    /// <summary>Draws a glow behind a leader, in the light of the place.</summary>
    public void DrawHalo(SpriteBatch sprites)
    {
        if (!IsLeader) return;
        var (light, zoom) = (_world.Cast.Place.Light.Edge, _world.Camera.Zoom);
        // With an alpha of 0, it only adds light to what is behind.
        var color = new Color(light.Red, light.Green, light.Blue, (byte)0) * (_opacity * (.85f + .08f * MathF.Sin(_age * 2.1f)));
        sprites.Draw(_world.Glow, Middle, null, color, 0, new Vector2(Surroundings.GlowSize / 2), new Vector2(4.4f, 4.6f) * zoom, SpriteEffects.None, 0);
    }

    /// <summary>Throws light from the middle of the body, which it follows.</summary>
    public void ThrowSparks(string name, float size)
    {
        (_sparks ??= new(_world.Game.Pictures)).Throw(name, Middle, size);
        _sparkedAt = (Middle.X, _world.Camera.Zoom);
    }

    /// <summary>Moves the sparks as far as the fighter has moved on the canvas.</summary>
    void MoveSparks(float seconds)
    {
        if (_sparks is null) return;
        var (x, nearer) = (Middle.X, _world.Camera.Zoom / _sparkedAt.Zoom);
        _sparks.Update(seconds, nearer, x - MathHelper.Lerp(Canvas.Width / 2f, _sparkedAt.X, nearer));
        _sparkedAt = (x, _world.Camera.Zoom);
    }

    public void DrawSparks(SpriteBatch sprites) => _sparks?.Draw(sprites);

    /// <summary>Draws the reflection in the floor, in the pose of the last frame. A lying fighter covers its own.</summary>
    public void DrawReflection(SpriteBatch sprites, float strength)
    {
        if (_shown is not { } shown) return;
        // In a leap, the reflection is as far below the floor as the figure is above it.
        var place = Feet + new Vector2(0, Lift * _world.Camera.Zoom);
        Reflection.Draw(sprites, shown.Frame, place, shown.Size, !LooksRight, shown.Light * (strength * (1 - Math.Min(1, _fall))));
    }
}
