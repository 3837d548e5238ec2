using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Draws a fighter on the canvas, and knows what it covers there.</summary>
sealed class BodyPicture(FighterBody body)
{
    readonly string? _aura = body.Fighter.fighter is { } rare ? FighterLooks.AuraOf(rare) : null;

    /// <summary>How the figure was last drawn, and how far the middle of its body was beside its feet.</summary>
    (FigureFrame Frame, Vector2 Feet, Vector2 Size, Color Light, float Middle)? _drawn;
    float _opacity = 1;
    (Color Color, Beat Time) _glow;

    BattleWorld World => body.World;

    /// <summary>Full spirit makes the fighter glow.</summary>
    public bool IsRaging { private get; set; }

    public bool IsGone => _opacity <= 0;

    /// <summary>Fighters nearer to the viewer are a little larger.</summary>
    float Scale => World.Camera.Zoom * body.Figure.Scale * (1 + .1f * body.Ground.Y);

    /// <summary>Above the head, for marks.</summary>
    public Vector2 Top => body.Feet - new Vector2(0, (body.Figure.Animation.Frame?.FootY ?? FigureFilm.Height) * Scale);

    /// <summary>The floor below the middle of the body: far from the feet when the fighter lies.</summary>
    public Vector2 Below => body.Feet + new Vector2(_drawn?.Middle ?? 0, 0);

    /// <summary>Roughly the figure's area on the canvas.</summary>
    public Rectangle Place
    {
        get
        {
            var (feet, top, zoom) = (body.Feet, (int)Math.Min(Top.Y, body.Feet.Y - 200), World.Camera.Zoom);
            return new((int)(feet.X - 78 * zoom), top, (int)(156 * zoom), (int)feet.Y - top + 20);
        }
    }

    /// <summary>The area of the figure, its bars and the element's icon. Animals are longer than the usual place of a figure.</summary>
    public Rectangle PlaceWithBars
    {
        get
        {
            var (unit, figure, place, bars) = (BattleCamera.Unit * World.Camera.Zoom, body.Figure, Place, body.Bars.Place);
            var (left, right) = body.LooksRight ? (figure.Behind, figure.Before) : (figure.Before, figure.Behind);
            bars.Inflate(FighterBars.ElementSize, 0);
            return Rectangle.Union(Rectangle.Union(place, bars), place with { X = (int)(body.Feet.X - left * unit), Width = (int)((left + right) * unit) });
        }
    }

    /// <summary>The head with what it wears, which no sign should cover. Empty once the fighter is gone.</summary>
    public Rectangle Face
    {
        get
        {
            const int half = 45;
            if (body.IsDown || body.HasLeft) return default;
            var (x, y) = body.Head.ToPoint();
            var top = body.IsLifting ? y - half : Place.Top;
            return new(x - half, top, 2 * half, Math.Max(0, y + half - top));
        }
    }

    /// <summary>Whether the figure is at most <paramref name="near"/> pixels from this place of the canvas.</summary>
    public bool Covers(Point place, int near)
    {
        if (_drawn is not var (frame, feet, _, _, _) || body.IsDown) return false;
        var way = (place.ToVector2() - feet) / Scale;
        return frame.Picture.Shows(frame.FootX - body.Away * way.X, frame.FootY + way.Y, (int)(near / Scale));
    }

    /// <summary>Lights the whole figure up for a moment.</summary>
    public void Shine(Color color, float seconds) => _glow = (color, new(body.Age, seconds));

    public void Appear() => _opacity = 1;
    public void Vanish() => _opacity = 0;

    public void Update(float seconds)
    {
        if (body.HasLeft) _opacity -= 2 * seconds;
    }

    /// <summary>Draws a glow behind a leader, in the light of the place.</summary>
    public void DrawHalo(SpriteBatch sprites)
    {
        if (!World.Cast.IsLeader(body.Fighter)) return;
        var light = World.Cast.Place.Light.Edge;
        // With an alpha of 0, it only adds light to what is behind.
        var color = new Color(light.Red, light.Green, light.Blue, (byte)0) * (_opacity * (.85f + .08f * MathF.Sin(body.Age * 2.1f)));
        sprites.Draw(World.Glow, body.Middle, null, color, 0, new Vector2(Surroundings.GlowSize / 2), new Vector2(4.4f, 4.6f) * World.Camera.Zoom, SpriteEffects.None, 0);
    }

    /// <summary>Draws the reflection in the floor, in the pose of the last frame. A lying fighter covers its own.</summary>
    public void DrawReflection(SpriteBatch sprites, float strength)
    {
        if (_drawn is not var (frame, _, size, light, _)) return;
        // In a leap, the reflection is as far below the floor as the figure is above it.
        Reflection.Draw(sprites, frame, body.Feet + new Vector2(0, body.Lift * World.Camera.Zoom), size, !body.LooksRight, light * (strength * (1 - body.Fall.Way)));
    }

    public void Draw(SpriteBatch sprites, Color light)
    {
        if (body.Figure.Animation.Frame is not { } frame || IsGone) return;
        var (zoom, scale, posture, lying, side) = (World.Camera.Zoom, Scale, body.Posture, body.Fall.Way, body.Posture.Side);
        body.LastStand.Draw(sprites, light);
        if (_aura is not null) World.Films.Draw(sprites, _aura, body.Feet, body.Age, 1.35f * zoom, Color.Lerp(light, Color.White, .4f) * (_opacity * (1 - lying)));
        // A body is thinner from the side, but not as thin as a sheet of paper.
        var size = new Vector2((1 + posture.Squash) * MathHelper.Lerp(.68f, 1, Math.Abs(side)), 1 - posture.Squash) * scale;
        // Beaten fighters turn over backward. Others lean on their feet, or turn over in the air.
        var fall = body.Figure.Animation.Film.Fall;
        var around = lying > 0 ? new Vector2(-body.Away * fall.Around.X, fall.Around.Y) : new(0, posture.IsTurningOver ? -frame.FootY / 2 : 0);
        var turn = body.Away * (lying > 0 ? MathHelper.ToRadians(fall.Degrees) * Ease.Out(lying) : posture.Turn);
        var isMirrored = !body.LooksRight ^ side < 0;
        var effects = isMirrored ? SpriteEffects.FlipHorizontally : SpriteEffects.None;
        var origin = new Vector2(isMirrored ? frame.Texture.Width - frame.FootX : frame.FootX, frame.FootY) + around;
        var feet = body.Feet - new Vector2(0, body.Lift * zoom);
        // The shadow stays below the middle of the body, which is longer than wide when it lies.
        var middle = (Vector2.Transform(new Vector2(0, -frame.FootY / 2) - around, Matrix.CreateRotationZ(turn)).X + around.X) * scale;
        sprites.Draw(World.Game.Films.Shadow, body.Feet + new Vector2(middle, 0), null, Color.White * (.8f * _opacity), 0, new Vector2(100, 22), new Vector2(1 + .4f * lying, 1) * (scale * 1.35f), SpriteEffects.None, 0);
        if (body.Fighter.isPanic) light = Color.Lerp(light, new(110, 120, 255), .4f + .2f * MathF.Sin(body.Age * 9));
        if (body.State.IsHiding) light *= .5f;
        Paint(light);
        if (World.Films.LightOn(body.Feet, zoom) is { PackedValue: > 0 } thrown) Paint(thrown);
        body.Weapon.Draw(sprites, light);
        body.Load.Draw(sprites, light);
        _drawn = (frame, feet, size, light * _opacity, middle);
        if (FindGlow() is { } glow) World.Picture.Shine(frame.Texture, feet + around * size, turn, origin, size, effects, glow * _opacity);

        void Paint(Color color) => sprites.Draw(frame.Texture, feet + around * size, null, color * _opacity, turn, origin, size, effects, 0);
    }

    Color? FindGlow() => _glow.Time.IsOn(body.Age) ? _glow.Color * (.9f * (1 - _glow.Time.Share(body.Age)))
        : body.IsInLastStand ? new Color(255, 30, 50) * (.42f + .3f * MathF.Sin(body.Age * 6))
        : IsRaging || body.IsLifting ? new Color(255, 120, 30) * (.28f + .14f * MathF.Sin(body.Age * 7)) : null;
}
