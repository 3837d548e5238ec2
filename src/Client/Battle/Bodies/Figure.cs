using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>The drawn figure of a fighter: its look, its pose, and how much room it takes.</summary>
sealed class Figure
{
    /// <summary>Half of the room that its bars take, in units of the field.</summary>
    const float LeastWide = 1.17f;

    /// <summary>The height of a common fighter in pixels. Creatures below the other one hide no face.</summary>
    public const float Tall = 300;
    const float Low = 200;

    readonly FighterBody _body;

    /// <summary>Until when it stays in a pose.</summary>
    float _holdsUntil;

    public Figure(FighterBody body)
    {
        _body = body;
        Look = Light(body.World.Cast.Of(body.Fighter));
        Animation = new(Films.Get(Look));
        Animation.Skip(body.Fighter.positionInTeam * .31f + body.Fighter.side * .17f);
    }

    public FigureLook Look { get; private set; }
    public FigureAnimation Animation { get; }
    public FigurePose Pose => Animation.Pose;

    FilmLibrary Films => _body.World.Game.Films;
    FigureFilm Film => Animation.Film;
    FigureFrame? Standing => Film.Find(FigurePose.Idle, 0);

    /// <summary>The scale of the figure, without the camera's zoom. Leaders are taller than others of their kind.</summary>
    public float Scale => FighterBody.FigureScale * (_body.World.Cast.IsLeader(_body.Fighter) ? 1.18f : 1);

    /// <summary>From the floor to the top of the head, in pixels without the camera's zoom.</summary>
    public float StandingHeight => (Standing?.FootY ?? FigureFilm.Height) * Scale;

    /// <summary>The same in its present pose.</summary>
    public float Height => _body.IsLifting ? StandingHeight : (Animation.Frame?.FootY ?? FigureFilm.Height) * Scale;

    /// <summary>From the floor to the top of what it lifts.</summary>
    public float LiftedHeight => (_body.Load.Film!.Find(FigurePose.Idle, 0)?.FootY ?? 0) * Scale;

    /// <summary>From its feet to the middle of its face.</summary>
    public Vector2 Face => (_body.IsLifting ? _body.Load.Film!.FaceIn(Pose, Animation.Progress) : Film.Face) * Scale;

    /// <summary>Units of the field from its feet to the end of what it carries on its back or shoulder or lifts, or of its bars.</summary>
    public float Behind => Math.Max(LeastWide, (_body.IsLifting ? _body.Load.Behind : Standing?.FootX ?? 0) * Scale / BattleCamera.Unit);

    /// <summary>The same without capes and tails, which others can hide: a giant has broad shoulders.</summary>
    public float Back => Math.Min(Behind, LeastWide * Math.Max(1, StandingHeight / Tall));

    /// <summary>Units of the field from its feet to its nose or fists, or to the end of its bars.</summary>
    public float Before => Math.Max(LeastWide, Standing is { } frame ? (frame.Picture.Width - frame.FootX) * Scale / BattleCamera.Unit : 0);

    /// <summary>The same without the snout of a low creature, which can be before the legs of others.</summary>
    public float Front => IsLow ? LeastWide : Before;

    /// <summary>A creature over which others are seen.</summary>
    public bool IsLow => StandingHeight < Low;

    /// <summary>Units of the field from its feet to where a blow ends.</summary>
    public float ReachOf(FigurePose pose) => (_body.IsLifting ? _body.Load.Film! : Film).Reach(pose) * Scale / BattleCamera.Unit;

    public void ChangeLook(FigureLook look)
    {
        Look = Light(look);
        Animation.Film = Films.Get(Look);
    }

    FigureLook Light(FigureLook look) => look.In(_body.World.Cast.Place.Light);

    /// <summary>Draws the figure in another look before that is seen.</summary>
    public void Prepare(FigureLook look, params ReadOnlySpan<FigurePose> poses) => _ = Films.Get(look).Prepare(poses);

    /// <summary>The picture of something that belongs to the figure, such as its weapon.</summary>
    public Texture2D Paint(FigureLook part) => _body.World.Game.Pictures.Get(part.Name, () => FigurePainter.Render(part, FigurePose.Idle, 0, FigureFilm.Height).Bitmap);

    public void Hold(FigurePose pose, float seconds)
    {
        Animation.Play(pose, holds: true);
        _holdsUntil = _body.Time + seconds;
    }

    public void Update(float time)
    {
        Animation.Rest = _body.Mood.Pose;
        Animation.Update(time);
        if (_holdsUntil > 0 && _body.Time >= _holdsUntil)
        {
            _holdsUntil = 0;
            if (!_body.IsDown && Animation is { Holds: true, Pose: FigurePose.Tired or FigurePose.Beaten }) Animation.Play(FigurePose.Idle);
        }
        Animation.OtherFilm = _body.Load.IsShown ? _body.Load.Film : _body.Weapon.FindLook() is { } look ? Films.Get(look) : null;
    }
}
