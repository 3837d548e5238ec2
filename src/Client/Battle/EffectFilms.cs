using Dorvane.Art.Effects;
using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The drawn effects of blows and spells that play on the field at the moment.</summary>
public sealed class EffectFilms(PictureLibrary pictures) : IDisposable
{
    /// <summary>Films beyond this number take the place of the oldest.</summary>
    const int Most = 24;

    readonly record struct Showing(EffectSheet Film, Texture2D Texture, FighterBody Body, float Height, float Size, Color Color);

    readonly (Showing? Film, float Age)[] _all = new (Showing?, float)[Most];
    readonly Dictionary<string, Texture2D> _sheets = [];
    int _next;

    /// <summary>Draws all sheets, so that none keeps a blow waiting. They take much room, and go with the battle.</summary>
    public Task Prepare() => Task.WhenAll(Effects.Names.Select(async name => _sheets[name] = await pictures.Make(Effects.Find(name)!.Render)));

    public Texture2D Sheet(string name) => _sheets[name];

    /// <summary>Plays an effect once and returns its seconds. It goes where the fighter goes.</summary>
    /// <param name="height">Above the floor. By itself an effect is on the floor or in the middle of the body.</param>
    public float Play(string name, FighterBody body, float size = 1.35f, Color? color = null, float? height = null)
    {
        var film = Effects.Find(name)!;
        var isOnFloor = film.Anchor.Y > film.Height * .6f;
        _all[_next] = (new(film, Sheet(name), body, height ?? (isOnFloor ? -8 : body.Height / 2), size, color ?? Color.White), 0);
        _next = (_next + 1) % Most;
        return film.Seconds;
    }

    /// <summary>Draws a film that goes round and round, at what time it is in it.</summary>
    public void Draw(SpriteBatch sprites, string name, Vector2 place, float time, float size, Color color)
    {
        var film = Effects.Find(name)!;
        var frame = film[(int)(time / film.Seconds * film.Frames) % film.Frames];
        sprites.Draw(Sheet(name), place, new Rectangle(frame.Left, frame.Top, frame.Width, frame.Height), color, 0, new Vector2(film.Anchor.X, film.Anchor.Y), size, SpriteEffects.None, 0);
    }

    public void Update(float seconds)
    {
        foreach (ref var one in _all.AsSpan())
        {
            if (one.Film is not { } showing) continue;
            one.Age += seconds;
            if (one.Age >= showing.Film.Seconds) one.Film = null;
        }
    }

    public void Draw(SpriteBatch sprites, float zoom)
    {
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (one.Film is not { } showing) continue;
            var film = showing.Film;
            var frame = film[(int)(one.Age / film.Seconds * film.Frames)];
            // Sheets are drawn for blows to the right, which hit the other side.
            sprites.Draw(showing.Texture, showing.Body.Feet - new Vector2(0, showing.Height * zoom), new Rectangle(frame.Left, frame.Top, frame.Width, frame.Height), showing.Color, 0,
                new Vector2(film.Anchor.X, film.Anchor.Y), showing.Size * zoom, showing.Body.Fighter.side == 1 ? SpriteEffects.FlipHorizontally : SpriteEffects.None, 0);
        }
    }

    public void Dispose()
    {
        foreach (var sheet in _sheets.Values) sheet.Dispose();
    }
}
