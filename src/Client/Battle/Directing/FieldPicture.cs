/*
 * Paints the battlefield from back to front, out of state that the battle world holds. Update
 * advances the dust timer and the turn light; Draw then lays down the scene in one normal batch
 * and the glows in an additive one; DrawSigns adds bars and words in a batch of its own. They
 * share one SpriteBatch, so no Begin may come before the previous End.
 */
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle.Directing;

/// <summary>Draws the battlefield: the street, the fighters in their light, and the signs over them.</summary>
sealed class FieldPicture : IDisposable
{
    readonly BattleWorld _world;
    readonly SpriteBatch _sprites;
    readonly SpriteTextPainter _letters;
    readonly TurnLight _turnLight;
    readonly Texture2D _ring;
    readonly List<(Texture2D Texture, Vector2 Place, float Turn, Vector2 Origin, Vector2 Size, SpriteEffects Effects, Color Color)> _glows = [];
    readonly Random _dust = new(3);
    Haze? _haze;
    float _untilDust;

    public FieldPicture(BattleWorld world)
    {
        (_world, _sprites, _turnLight) = (world, new(world.Game.Device), new(world.Game.Pictures));
        _letters = new(_sprites);
        // A black disc of radius 33 under a white one of 27 leaves a dark rim 6 pixels wide.
        Coin = world.Game.Pictures.Get("coin", 68, 68, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.Black };
            canvas.DrawCircle(34, 34, 33, paint);
            paint.Color = SKColors.White;
            canvas.DrawCircle(34, 34, 27, paint);
        });
        // The ovals are centred on 110, 35, which Draw uses as origin to put the ring around a
        // fighter's feet. Change both together.
        _ring = world.Game.Pictures.Get("mark ring", 220, 70, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, Color = SKColors.White };
            canvas.DrawOval(110, 35, 98, 27, paint);
            paint.StrokeWidth = 3;
            canvas.DrawOval(110, 35, 80, 19, paint);
        });
    }

    /// <summary>A fighter acts or is introduced, so the bars of all others are hidden.</summary>
    bool HasActors => _world.Star is not null || _world.Moments.Boss is not null;

    /// <summary>A small white disc.</summary>
    public Texture2D Coin { get; }

    /// <summary>
    /// Needs an open batch, since it draws at once.
    /// </summary>
    public void Fill(Rectangle place, Color color) => _sprites.Draw(_world.Game.Pictures.White, place, color);

    /// <summary>
    /// Only queues the glow, because additive light needs another blend state than the batch that
    /// is open while bodies are drawn.
    /// </summary>
    public void Shine(Texture2D texture, Vector2 place, float turn, Vector2 origin, Vector2 size, SpriteEffects effects, Color color) =>
        _glows.Add((texture, place, turn, origin, size, effects, color));

    public void Update(float seconds)
    {
        // Dust in the light of the lamps.
        if ((_untilDust -= seconds) < 0)
        {
            // Set anew, not added up, so a long frame still throws only one grain.
            _untilDust = .12f;
            _world.Particles.Throw("air", new(Canvas.Width * _dust.NextSingle(), Canvas.Height * (.25f + .6f * _dust.NextSingle())));
        }
        // Null while somebody acts, a boss is introduced or a side has won. The light's colour
        // then falls back to gold.
        var first = !HasActors && _world.Triumph is null && _world.First is { } next ? _world.Find(next) : null;
        _turnLight.Update(seconds, first, first?.LooksRight == false ? Palette.Red : Palette.Gold);
    }

    public void Draw()
    {
        var (light, films, bodies, cast, camera) = (_world.Light, _world.Films, _world.Bodies, _world.Cast, _world.Camera);
        _world.Surroundings.Draw(_sprites, camera, before: false, light.OnStreet);
        (_haze ??= new(_world.Game.Pictures, cast.Place.Haze)).Draw(_sprites, camera, 1 - light.Darkness);
        light.DrawGround(_sprites);

        // Cleared before the bodies are drawn, so a glow queued earlier is lost, and one queued
        // during this pass lasts until the additive batch.
        _glows.Clear();
        _sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        // A deciding blow shows the fighters as silhouettes on a plain colour for a moment.
        light.DrawFlash(_sprites);
        _world.Onlookers?.Draw(_sprites, camera, Color.Lerp(light.OnOthers, Palette.Ink, light.Flash) * (1 - light.GroundLight));
        // A loop of its own, so that no halo covers a neighbouring fighter.
        foreach (var body in bodies) body.Picture.DrawHalo(_sprites);
        _turnLight.Draw(_sprites, camera.Zoom);
        if (cast.Place.Mirror > 0)
            foreach (var body in bodies) body.Picture.DrawReflection(_sprites, cast.Place.Mirror * (1 - light.Flash));
        films.DrawPools(_sprites, _world.Glow, camera.Zoom);
        // The ring is as large as its fighter.
        foreach (var (body, color, size) in _world.Rings)
            _sprites.Draw(_ring, body.Feet, null, color, 0, new Vector2(110, 35), size * camera.Zoom * (1 + .35f * (body.Fighter.size - 1)), SpriteEffects.None, 0);
        foreach (var body in bodies)
        {
            films.Draw(_sprites, camera.Zoom, behind: body);
            // Those who act, stagger or are introduced keep their full colours. Flash pulls
            // everybody towards ink: at 1 even they are pure silhouettes.
            body.Picture.Draw(_sprites, Color.Lerp(body == _world.Star || body == _world.Moments.Boss || body.IsActing || body.Posture.IsStaggering ? Color.White : light.OnOthers, Palette.Ink, light.Flash));
        }
        films.Draw(_sprites, camera.Zoom);
        _sprites.End();

        _sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        foreach (var (texture, place, turn, origin, size, effects, color) in _glows) _sprites.Draw(texture, place, null, color, turn, origin, size, effects, 0);
        _world.Particles.Draw(_sprites);
        _sprites.End();

        _world.Surroundings.Draw(_sprites, camera, before: true, light.OnFront);
    }

    /// <summary>Bars and words, over everything that stands on the field.</summary>
    public void DrawSigns(bool bars)
    {
        _sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        if (bars)
            foreach (var body in _world.Bodies)
                if (!HasActors || body.IsActing) body.Bars.Draw(_sprites, _letters);
        // Words follow in a second loop, after all bars, so that no bar hides them.
        _world.Headroom.BeginWords();
        foreach (var body in _world.Bodies) body.Texts.Draw(_letters, _sprites);
        _sprites.End();
    }

    /// <summary>
    /// Coin and the ring come from the game's pictures and aren't released here.
    /// </summary>
    public void Dispose() => _sprites.Dispose();
}
