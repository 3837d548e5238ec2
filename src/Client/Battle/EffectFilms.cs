using Dorvane.Art.Effects;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The drawn effects of blows and spells that are playing on the field.</summary>
public sealed class EffectFilms(EffectSheets sheets)
{
    /// <summary>Films beyond this number take the place of the oldest.</summary>
    const int Most = 24;

    /// <summary>Films are drawn smaller than they are shown, and scaled by this.</summary>
    public const float Size = 1.35f;

    /// <summary>How far the light of a film reaches to each side.</summary>
    const float Reach = 420;

    /// <summary>These effects surround a body: they are seen behind it, and once more before its legs, smaller and nearer by so many pixels.</summary>
    static readonly string[] Surrounding = ["fire", "water", "wind", "hurricane", "fortress"];

    /// <summary>These surround a body as well, but are opaque, so only a small part is drawn before it.</summary>
    static readonly string[] Clouds = ["smoke", "toxic", "sand"];

    /// <summary>By how much a blow from straight above widens what rises from the floor.</summary>
    const float Stretch = .3f;

    const float NearSize = .55f, CloudSize = .3f, NearStep = 10;

    readonly record struct Showing(EffectSheet Film, PackedPicture[] Moments, FighterBody Body, Vector2 Place,
        Vector2 Size, Color Color, VFXCore.VFXLayer Layer, float Seconds, float Turn, bool Sticks = false);

    readonly (Showing? Film, float Age)[] _all = new (Showing?, float)[Most];
    int _next;

    /// <summary>The picture of a looping film at a certain time.</summary>
    public PackedPicture At(string name, float time)
    {
        var film = Effects.Find(name)!;
        return sheets[name][(int)(time / film.Seconds * film.Frames) % film.Frames];
    }

    /// <summary>Plays a film once and returns its seconds. It goes where the fighter goes.</summary>
    /// <param name="height">Above the floor. Without it, the film is on the floor or in the middle of the body.</param>
    /// <param name="ahead">Distance in front of the body's middle.</param>
    /// <param name="degrees">Turns a blow: 90 for one that comes from above.</param>
    public float Play(string name, FighterBody body, float size = Size, float? height = null, float ahead = 0, float degrees = 0)
    {
        var film = Effects.Find(name)!;
        var layer = VFXCore.GetVFXEffect(name)?.layer ?? VFXCore.VFXLayer.Front;
        Show(new(film, sheets[name], body, new(ahead, height ?? HeightOf(film, body.Height)), new(size), Color.White, layer, film.Seconds, MathHelper.ToRadians(degrees)));
        return film.Seconds;
    }

    /// <summary>Ends a film early, because what it shows is over.</summary>
    public void Stop(string name, FighterBody body)
    {
        foreach (ref var one in _all.AsSpan())
            if (one.Film is { } showing && showing.Body == body && showing.Film == Effects.Find(name)) one.Film = null;
    }

    /// <summary>Ends all films around a fighter who leaves.</summary>
    public void Stop(FighterBody body)
    {
        foreach (ref var one in _all.AsSpan())
            if (one.Film?.Body == body) one.Film = null;
    }

    /// <summary>Plays the effect of a skill on a fighter.</summary>
    /// <param name="effect">The effect as the skill's table describes it.</param>
    /// <param name="larger">Relative to the size in the table.</param>
    /// <param name="bend">By how many degrees the blow comes from higher up than usual. What rises from the floor is higher after a blow from below, and wider after one from above.</param>
    public void Play(SkillCore.VFXEffectData effect, FighterBody body, float larger = 1, float bend = 0)
    {
        if (VFXCore.GetVFXEffect(effect.vfxEffectID) is not { } row || Effects.Find(row.pathPrefab) is not { } film) return;
        var place = PlaceOf(effect, film, body.Height, body.HitPlace);
        var color = new Color((byte)(row.colour >> 16), (byte)(row.colour >> 8), (byte)row.colour);
        var turn = MathHelper.ToRadians(bend);
        var wider = IsOnFloor(film) ? Stretch * MathF.Sin(turn) : 0;
        var showing = new Showing(film, sheets[row.pathPrefab], body, place, new Vector2(1 + wider, 1 - wider) * (Size * effect.scale * larger), color, effect.layer,
            Math.Min(film.Seconds, effect.duration), IsOnFloor(film) ? 0 : turn, Sticks: effect is { vfxType: VFXCore.VFXType.Hit, layer: VFXCore.VFXLayer.Front } && !IsOnFloor(film));
        Show(showing);
        var near = Clouds.Contains(effect.vfxEffectID) ? CloudSize : Surrounding.Contains(effect.vfxEffectID) ? NearSize : 0;
        if (near > 0) Show(showing with
        {
            Size = showing.Size * near,
            Place = new(place.X, IsOnFloor(film) ? place.Y - NearStep : place.Y * near),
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

    /// <summary>The light that the current films throw on a place. It is stronger near them, but doesn't add up: fighters who are struck together keep their colours.</summary>
    public Color LightOn(Vector2 place, float zoom)
    {
        var light = Vector3.Zero;
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (one.Film is not { Film.Light: { Alpha: > 0 } color } showing) continue;
            var far = Math.Abs(showing.Body.Feet.X - place.X) / (Reach * zoom);
            if (far < 1) light = Vector3.Max(light, new Vector3(color.Red, color.Green, color.Blue) / 255 * ((1 - far) * Strength(one.Age / showing.Seconds)));
        }
        // With an alpha of 0, it only adds light.
        return new Color(light * .5f) with { A = 0 };
    }

    /// <summary>Rises at once and fades slowly.</summary>
    static float Strength(float share) => Math.Min(1, share * 8) * (1 - share);

    /// <summary>Draws pools of light on the floor, under all fighters.</summary>
    public void DrawPools(SpriteBatch sprites, Texture2D glow, float zoom)
    {
        foreach (ref readonly var one in _all.AsSpan())
            if (one.Film is { Film.Light: { Alpha: > 0 } color } showing)
                sprites.Draw(glow, showing.Body.Feet, null, new Color(color.Red, color.Green, color.Blue, (byte)0) * (.7f * Strength(one.Age / showing.Seconds)), 0,
                    new Vector2(glow.Width, glow.Height) / 2, new Vector2(4.6f, 1.1f) * zoom, SpriteEffects.None, 0);
    }

    /// <summary>Draws a looping film as it is at a certain time.</summary>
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

    /// <summary>Draws the films before all fighters, or those right behind one of them.</summary>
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
            var (place, lean) = (new Vector2(showing.Place.X * ahead, -showing.Place.Y) * zoom, showing.Sticks ? showing.Body.Leaning : 0);
            if (showing.Sticks) place = Vector2.Transform(place, Matrix.CreateRotationZ(lean)) - new Vector2(0, showing.Body.Lift * zoom);
            sprites.Draw(moment, showing.Body.Feet + place, null, showing.Color, showing.Turn * -ahead + lean,
                new Vector2(showing.Body.LooksRight ? moment.Width - film.Anchor.X : film.Anchor.X, film.Anchor.Y), showing.Size * zoom,
                showing.Body.LooksRight ? SpriteEffects.FlipHorizontally : SpriteEffects.None, 0);
        }
    }
}
