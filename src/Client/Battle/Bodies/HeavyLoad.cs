using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework.Graphics;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Something huge that a fighter holds over its head while it takes aim for a heavy blow. It bursts where it comes down: on its victim, or on the fighter's own foot.</summary>
sealed class HeavyLoad(FighterBody body)
{
    static readonly FigurePose[] Poses = [FigurePose.Idle, FigurePose.Ready, FigurePose.Tired, FigurePose.Damaged, FigurePose.Taunt, FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard];

    Texture2D? _picture;
    Texture2D[] _pieces = [];
    FlyingThing? _falling;

    /// <summary>Where and when it has burst.</summary>
    (FieldPoint Place, Beat Time) _debris;

    BattleWorld World => body.World;
    FigureLook Look => body.Figure.Look;

    /// <summary>The figure that holds it, once the fighter can need that.</summary>
    public FigureFilm? Film { get; private set; }

    /// <summary>The fighter holds it over its head, with all its spirit in the next blow.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>The blow has landed, though the rules haven't ended the turn yet.</summary>
    bool _hasLetGo;

    public bool IsShown => IsHeld || _hasLetGo && FigureMotion.IsBlow(body.Figure.Pose);

    /// <summary>How far it is behind the feet, also while the fighter draws back with it.</summary>
    public float Behind => Math.Max(Film!.Find(FigurePose.Idle, 0)?.FootX ?? 0, Film.Find(FigurePose.Ready, 0)?.FootX ?? 0);

    /// <summary>Draws the fighter with it before it takes aim.</summary>
    public void Prepare()
    {
        if (Film is not null || !Look.CanLift) return;
        Film = World.Game.Films.Get(Look.Lifting());
        _ = Film.Prepare(Poses);
        _picture = body.Figure.Paint(Look.LiftedAlone());
        _pieces = [.. Look.Debris.Select(body.Figure.Paint)];
    }

    /// <summary>Lifts it when the fighter takes aim, and drops it when the aim is spoiled.</summary>
    public void Refresh()
    {
        _hasLetGo &= body.Fighter.IsTakingAim;
        var lifts = body.Fighter is { IsTakingAim: true, HP: > 0 } && !_hasLetGo && !body.IsDown && Look.CanLift;
        if (lifts == IsHeld) return;
        IsHeld = lifts;
        if (!lifts)
        {
            Drop();
            return;
        }
        Prepare();
        body.Posture.Squash = .24f;
        World.Films.Play("shockwave", body, 1.5f);
        World.Camera.Shake(14);
        World.Game.Sound.PlaySFX("GAME_COMBINATIONSTART", touch: BattleSound.Aside);
    }

    void Drop()
    {
        const float time = .34f;
        body.Bars.BurnOut();
        _falling = new(_picture!, body.Ground, body.Height, Rise: 0, Turns: -.08f * body.Away, new(body.Time, time));
        World.After(time, () =>
        {
            Burst(body);
            if (body.IsDown || body.HasLeft || body.Fighter.HP < 1) return;
            if (!body.IsActing) body.Figure.Animation.Play(FigurePose.Damaged);
            body.Posture.Hop();
            body.Texts.Speak("Ow! My foot!");
        });
    }

    public void Crush(FighterBody victim)
    {
        if (!IsHeld) return;
        (IsHeld, _hasLetGo) = (false, true);
        body.Bars.BurnOut();
        Burst(victim);
        World.Particles.Throw("critical", victim.Middle, 1.3f);
    }

    void Burst(FighterBody victim)
    {
        (_falling, _debris) = (null, (victim.Ground, new(body.Time, 2.2f)));
        if (Look.LiftsBomb)
        {
            World.Blows.Explode(victim);
            return;
        }
        World.Films.Play("dust", victim, 1.8f);
        World.Camera.Shake(30);
        World.Game.Sound.PlaySFXFromPath("Sound/Boss_SFX/bottle-smash");
        World.Game.Sound.PlaySFX("GAME_HIT_WOOD", touch: BattleSound.Aside);
    }

    /// <summary>Draws it on its way to the floor, and its pieces until they fade there.</summary>
    public void Draw(SpriteBatch sprites, Color light)
    {
        const int pieces = 11;
        const float gravity = 2300;
        var (now, zoom, scale) = (body.Time, World.Camera.Zoom, body.Figure.Scale);
        _falling?.Draw(sprites, World.Camera, body.Ground, light, scale, now);
        if (!_debris.Time.IsOn(now)) return;
        for (var i = 0; i < pieces; i++)
        {
            // Each piece has a way of its own, which needs no memory: it flies up in an arc and stays where it lands.
            var (piece, up) = (_pieces[i % _pieces.Length], 418 + 342 * MathF.Abs(MathF.Sin(i * 2.4f)));
            var flight = Math.Min(_debris.Time.Age(now), 2 * up / gravity);
            var way = new Vector2((i - pieces / 2) * 82 * flight, i % 3 * 9 - 12 - up * flight + gravity / 2 * flight * flight);
            sprites.Draw(piece, World.Camera.ToScreen(_debris.Place) + way * zoom, null, light * Math.Min(1, 3 * _debris.Time.Left(now)), i * 1.3f + flight * (i % 2 == 0 ? 9 : -11),
                new Vector2(piece.Width, piece.Height) / 2, scale * zoom * 1.25f, SpriteEffects.None, 0);
        }
    }
}
