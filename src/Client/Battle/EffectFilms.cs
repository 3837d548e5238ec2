using Dorvane.Art.Effects;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The drawn effects of blows and spells that play on the field at the moment.</summary>
public sealed class EffectFilms(EffectSheets sheets)
{
    /// <summary>Films beyond this number take the place of the oldest.</summary>
    const int Most = 24;

    /// <summary>Films are drawn smaller than they are seen.</summary>
    public const float Size = 1.35f;

    /// <summary>As far as its light goes to each side.</summary>
    const float Reach = 420;

    /// <summary>What burns, splashes or whirls around a body is seen behind it, and once more before its legs: smaller, and nearer by so many pixels.</summary>
    static readonly string[] Surrounding = ["fire", "water", "wind", "hurricane", "fortress"];

    const float NearSize = .55f, NearStep = 10;

    readonly record struct Showing(EffectSheet Film, PackedPicture[] Moments, FighterBody Body, Vector2 Place,
        float Size, Color Color, VFXCore.VFXLayer Layer, float Seconds);

    readonly (Showing? Film, float Age)[] _all = new (Showing?, float)[Most];
    int _next;

    /// <summary>What a film that goes round and round shows at a time in it.</summary>
    public PackedPicture At(string name, float time)
    {
        var film = Effects.Find(name)!;
        return sheets[name][(int)(time / film.Seconds * film.Frames) % film.Frames];
    }

    /// <summary>Plays a film once and returns its seconds. It goes where the fighter goes.</summary>
    /// <param name="height">Above the floor. By itself a film is on the floor or in the middle of the body.</param>
    /// <param name="ahead">Of the middle of the body.</param>
    public float Play(string name, FighterBody body, float size = Size, float? height = null, float ahead = 0)
    {
        var film = Effects.Find(name)!;
        var layer = VFXCore.GetVFXEffect(name)?.layer ?? VFXCore.VFXLayer.Front;
        Show(new(film, sheets[name], body, new(ahead, height ?? HeightOf(film, body.Height)), size, Color.White, layer, film.Seconds));
        return film.Seconds;
    }

    /// <summary>Ends a film early, because what it shows is over.</summary>
    public void Stop(string name, FighterBody body)
    {
        foreach (ref var one in _all.AsSpan())
            if (one.Film is { } showing && showing.Body == body && showing.Film == Effects.Find(name)) one.Film = null;
    }

    /// <summary>Ends whatever is seen around somebody who leaves.</summary>
    public void Stop(FighterBody body)
    {
        foreach (ref var one in _all.AsSpan())
            if (one.Film?.Body == body) one.Film = null;
    }

    /// <summary>Plays what a skill shows on somebody.</summary>
    /// <param name="effect">What its table says.</param>
    /// <param name="body">On whom.</param>
    /// <param name="larger">Compared with that.</param>
    public void Play(SkillCore.VFXEffectData effect, FighterBody body, float larger = 1)
    {
        if (VFXCore.GetVFXEffect(effect.vfxEffectID) is not { } row || Effects.Find(row.pathPrefab) is not { } film) return;
        var place = PlaceOf(effect, film, body.Height, body.HitPlace);
        var color = new Color((byte)(row.colour >> 16), (byte)(row.colour >> 8), (byte)row.colour);
        var showing = new Showing(film, sheets[row.pathPrefab], body, place, Size * effect.scale * larger, color, effect.layer, Math.Min(film.Seconds, effect.duration));
        Show(showing);
        if (Surrounding.Contains(effect.vfxEffectID))
            Show(showing with
            {
                Size = showing.Size * NearSize,
                Place = new(place.X, IsOnFloor(film) ? place.Y - NearStep : place.Y * NearSize),
                Layer = VFXCore.VFXLayer.Front,
            });
    }

    /// <summary>Where a skill's effect is seen on a body: forward and up from its feet.</summary>
    public static Vector2 PlaceOf(SkillCore.VFXEffectData effect, EffectSheet film, float bodyHeight, Vector2 hitPlace)
    {
        var place = new Vector2(effect.position.X, effect.position.Y + HeightOf(film, bodyHeight));
        return effect.vfxType == VFXCore.VFXType.Hit && !IsOnFloor(film) ? place + hitPlace : place;
    }

    static bool IsOnFloor(EffectSheet film) => film.Anchor.Y > film.Height * .6f;

    static float HeightOf(EffectSheet film, float bodyHeight) => IsOnFloor(film) ? -8 : bodyHeight / 2;

    void Show(Showing showing)
    {
        _all[_next] = (showing, 0);
        _next = (_next + 1) % Most;
    }

    /// <summary>What the films of the moment throw on a place, the more the nearer they are.</summary>
    public Color LightOn(Vector2 place, float zoom)
    {
        var light = Vector3.Zero;
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (one.Film is not { Film.Light: { Alpha: > 0 } color } showing) continue;
            var far = Math.Abs(showing.Body.Feet.X - place.X) / (Reach * zoom);
            if (far < 1) light += new Vector3(color.Red, color.Green, color.Blue) / 255 * ((1 - far) * Strength(one.Age / showing.Seconds));
        }
        // Without any cover of its own it only adds.
        return new Color(light * .5f) with { A = 0 };
    }

    /// <summary>Up at once, then slowly gone.</summary>
    static float Strength(float share) => Math.Min(1, share * 8) * (1 - share);

    /// <summary>Pools of light on the floor, under everybody.</summary>
    public void DrawPools(SpriteBatch sprites, Texture2D glow, float zoom)
    {
        foreach (ref readonly var one in _all.AsSpan())
            if (one.Film is { Film.Light: { Alpha: > 0 } color } showing)
                sprites.Draw(glow, showing.Body.Feet, null, new Color(color.Red, color.Green, color.Blue, (byte)0) * (.7f * Strength(one.Age / showing.Seconds)), 0,
                    new Vector2(glow.Width, glow.Height) / 2, new Vector2(4.6f, 1.1f) * zoom, SpriteEffects.None, 0);
    }

    /// <summary>Draws a film that goes round and round, at what time it is in it.</summary>
    public void Draw(SpriteBatch sprites, string name, Vector2 place, float time, float size, Color color)
    {
        var film = Effects.Find(name)!;
        sprites.Draw(At(name, time).Texture, place, null, color, 0, new Vector2(film.Anchor.X, film.Anchor.Y), size, SpriteEffects.None, 0);
    }

    public void Update(float seconds)
    {
        foreach (ref var one in _all.AsSpan())
        {
            if (one.Film is not { } showing) continue;
            one.Age += seconds;
            if (one.Age >= showing.Seconds) one.Film = null;
        }
    }

    /// <summary>Draws what is to be seen before all fighters, or right behind one of them.</summary>
    public void Draw(SpriteBatch sprites, float zoom, FighterBody? behind = null)
    {
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (!one.Film.HasValue) continue;
            ref readonly var showing = ref Nullable.GetValueRefOrDefaultRef(in one.Film);
            if (behind != (showing.Layer == VFXCore.VFXLayer.Back ? showing.Body : null)) continue;
            var film = showing.Film;
            var moment = showing.Moments[Math.Min((int)(one.Age / film.Seconds * film.Frames), film.Frames - 1)].Texture;
            // Sheets are drawn for blows to the right, which hit the other side.
            var ahead = showing.Body.LooksRight ? 1 : -1;
            sprites.Draw(moment, showing.Body.Feet + new Vector2(showing.Place.X * ahead, -showing.Place.Y) * zoom, null, showing.Color, 0,
                new Vector2(showing.Body.LooksRight ? moment.Width - film.Anchor.X : film.Anchor.X, film.Anchor.Y), showing.Size * zoom,
                showing.Body.LooksRight ? SpriteEffects.FlipHorizontally : SpriteEffects.None, 0);
        }
    }
}
