using Dorvane.Art.Figures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>What a fighter holds. A disarmed fighter loses it, or has its teeth or fists bound.</summary>
sealed class HeldWeapon(FighterBody body)
{
    const int ChainSize = 96;

    FlyingThing? _flying;

    FigureLook Look => body.Figure.Look;

    /// <summary>How the figure looks with what is left, or null if nothing is missing.</summary>
    public FigureLook? FindLook() => Look.IsArmed && body.State.IsDisarmed ? Look.Disarmed() : null;

    /// <summary>Draws the figure with empty hands, before it has them.</summary>
    public void PrepareToLose(params ReadOnlySpan<FigurePose> poses)
    {
        if (!Look.IsArmed) return;
        body.Figure.Prepare(Look.Disarmed(), poses);
        body.Figure.Paint(Look.Weapon());
    }

    public void Lose()
    {
        if (Look.IsArmed) _flying = new(body.Figure.Paint(Look.Weapon()), body.Ground, body.Height / 2, Rise: 380, Turns: 3.25f * body.Away, new(body.Time, 1.1f));
    }

    public void Draw(SpriteBatch sprites, Color light)
    {
        _flying?.Draw(sprites, body.World.Camera, body.Ground + new System.Numerics.Vector2(3.4f * body.Away, 0), light, body.Figure.Scale, body.Time);
        if (body.State.IsDisarmed && !Look.IsArmed && !body.IsDown && !body.HasLeft) DrawChain(sprites);
    }

    /// <summary>Draws a chain around the teeth or between the wrists. The picture leads from the upper left to the lower right.</summary>
    void DrawChain(SpriteBatch sprites)
    {
        var chain = body.World.Game.Pictures.Get("battle chain", static () => Art.Icons.IconLibrary.Draw("ui/chain", ChainSize)!);
        var (zoom, turn, size) = (body.World.Camera.Zoom, .1f * MathF.Sin(body.Age * 5), .8f);
        var place = body.Head + new Vector2(-26 * body.Away, 14) * zoom;
        if (body.Figure.Animation.Film.WristsIn(body.Figure.Pose) is var (near, far))
        {
            var forward = new Vector2(-body.Away, 1) * body.Figure.Scale;
            var way = (far - near) * forward;
            (place, turn, size) = (body.Feet + (near + far) / 2 * forward * zoom, turn + MathF.Atan2(way.Y, way.X) - MathHelper.PiOver4, Math.Clamp(way.Length() / ChainSize, size, 2 * size));
        }
        sprites.Draw(chain, place, null, Color.White, turn, new Vector2(ChainSize / 2f), size * zoom, SpriteEffects.None, 0);
    }
}
