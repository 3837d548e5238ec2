using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>A moving fighter or enemy among the widgets of a screen. The feet are at the middle of the lower edge.</summary>
public sealed class FighterView : Widget
{
    /// <summary>In battle, texts and effects are made for a fighter of 300 pixels. Between widgets the effects are a little larger.</summary>
    const float TextSize = FigureFilm.Height / 300, LightSize = 1.35f * TextSize;

    /// <summary>The height of the view relative to the fighter. There is room above the head for hats and jumps.</summary>
    public const float Headroom = 1.2f;

    /// <summary>The height in pixels of the window from which a battle's pictures would look blurred.</summary>
    const int LargeHeight = 640;

    /// <summary>The final distance of "LEVEL UP" from the head, how far it rises to there, and its least distance from the top of the screen.</summary>
    const int AboveHead = 28, LevelRise = 40, TopRoom = 56;

    /// <summary>The difference between the movements of two fighters who joined one after the other, in seconds.</summary>
    const float Beat = .37f;

    /// <summary>The seconds for walking to another place.</summary>
    public const float WalkTime = .9f;

    /// <summary>The space below the feet when it stands on a row.</summary>
    const int FootRoom = 6;

    /// <summary>The words for a new level.</summary>
    public static readonly TextStyle LevelText = new(FontFace.Headline, 60, new(255, 244, 170)) { Outline = 5, LowerColor = new(255, 140, 40) };

    static readonly TextStyle
        WeakText = new(FontFace.Headline, 60, new(214, 208, 232)) { Outline = 5 },
        ExperienceText = new(FontFace.Headline, 52, new(214, 250, 255)) { Outline = 5, LowerColor = new(60, 170, 255) };

    readonly GameHost _game;
    readonly FigureAnimation _animation;
    readonly int? _fighterId;
    FigureLight? _aura, _growth;
    FloatingText? _text;
    double _last;
    FigureFinish _finish;
    SKRect? _room;
    int _detail;
    List<Fighter>? _roster;

    /// <summary>Whether the pictures of a changed look have been drawn and should replace the old ones.</summary>
    bool _hasNewLook;

    public FighterView(GameHost game, FigureLook look, int height)
    {
        (_game, Look, Height, Width) = (game, look, height, height);
        _animation = new(game.Films.Get(look));
        ChooseFilms();
        _animation.Skip(look.Name.Sum(letter => letter) % 97 / 60f);
        _last = game.Clock.Now;
    }

    public FighterView(GameHost game, Fighter fighter, int height) : this(game, FighterLooks.Of(fighter), height)
    {
        // Fighters who look alike shouldn't move in step.
        _animation.Skip(fighter.fighter_id * Beat % 1);
        (_fighterId, _roster) = (fighter.fighter_id, game.Session.fighters);
        if (FighterLooks.AuraOf(fighter) is { } aura) _aura = new(game, aura, loops: true);
    }

    public FigureLook Look { get; private set; }

    /// <summary>Whether it is shown so large that it needs larger pictures than in a battle.</summary>
    public bool IsLarge
    {
        get;
        init
        {
            field = value;
            ChooseFilms();
        }
    }

    /// <summary>Whether it looks to the left.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>How strongly the floor reflects it, from 0 to 1.</summary>
    public float Reflected { get; set; }

    /// <summary>Whether a figure that is wider than the view is reduced and centred.</summary>
    public bool FitsWidth { get; set; }

    /// <summary>Whether changed gear stays hidden for now.</summary>
    public bool KeepsLook { get; set; }

    /// <summary>Whether clicks reach the widgets behind it.</summary>
    public bool LetsMouseThrough { get; set; }

    public override bool InputFallsThrough(Point localPos) => LetsMouseThrough;

    /// <summary>Whether it is drawn as a dark shape.</summary>
    public bool IsShadow { get; set; }

    /// <summary>The colour of that shape. The lighter it is, the more details are visible.</summary>
    public Color Darkness { get; init; } = new(9, 5, 20);

    public FigureFinish Finish
    {
        set
        {
            _finish = value;
            ChooseFilms();
        }
    }

    /// <summary>The size of its pictures, see <see cref="FilmLibrary.Get"/>. A large window needs larger ones.</summary>
    int SizeStep => (IsLarge ? 1 : 0) + (Canvas.Detail > 1 && (IsLarge || Height * Canvas.Scale > LargeHeight) ? 1 : 0);

    float Scaling => ActualBounds.Height / (FigureFilm.Height * Headroom);

    void ChooseFilms()
    {
        _detail = Canvas.Detail;
        (_animation.Film, _animation.OtherFilm) = (_game.Films.Get(Look, _finish), SizeStep is > 0 and var step ? _game.Films.Get(Look, _finish, step) : null);
    }

    /// <summary>Shows gear that the player's fighter has put on or taken off since the last frame.</summary>
    async void Dress()
    {
        _roster = _game.Session.fighters;
        if (_game.Session.getFighterById(_fighterId) is not { } fighter) return;
        var look = FighterLooks.Of(fighter);
        // A fighter of another player can have the same id as one of this player's.
        if (look.Name == Look.Name || look.Bare.Name != Look.Bare.Name) return;
        (Look, _room) = (look, null);
        await Task.WhenAll(_game.Films.Prepare([look], _finish, FigurePose.OneFrameIdle, Pose), _game.Films.Get(look, _finish, SizeStep).Prepare(Pose));
        _hasNewLook |= Look == look;
    }

    /// <summary>The name of a light effect around the figure.</summary>
    public string Aura { set => _aura = new(_game, value, loops: true); }

    /// <summary>The greatest height that a figure reaches in a pose, with its hat and weapon, as a share of the view's height.</summary>
    public static float ReachOf(FigureLook look, FigurePose pose)
    {
        var top = 0f;
        foreach (var moment in FigureMotion.Moments(pose)) top = Math.Min(top, FigurePainter.Measure(look, pose, moment).Top);
        return -top / FigurePainter.Height / Headroom;
    }

    /// <summary>The scale at which the raised hands of a fighter stay below the words above it.</summary>
    /// <param name="wordsEnd">The row where the words end.</param>
    /// <param name="floor">The row of its feet.</param>
    public float ScaleBelow(int wordsEnd, int floor) => Math.Min(1, (floor - wordsEnd) / (ReachOf(Look, FigurePose.Cheer) * Height!.Value));

    /// <summary>Lets the fighter walk to another place on the screen.</summary>
    /// <param name="clock">The clock of the scene.</param>
    /// <param name="floor">The row of its feet then.</param>
    /// <param name="scale">Its size then.</param>
    public void Walk(Clock clock, int left, int floor, float scale)
    {
        var (from, high, near, top) = (Left, Top, Scale.X, floor - FootRoom - Height!.Value);
        TransformOrigin = new(.5f, 1);
        Play(FigurePose.Walk);
        clock.Animate(this, WalkTime, t =>
        {
            (Left, Top) = ((int)MathHelper.Lerp(from, left, t), (int)MathHelper.Lerp(high, top, t));
            Scale = new(MathHelper.Lerp(near, scale, t));
        }, Ease.Out, () => Play(FigurePose.Taunt));
    }

    /// <summary>How far the standing figure reaches behind its feet, in pixels.</summary>
    public int ReachBack => (int)(-Room.Left * Height!.Value / FigurePainter.Height / Headroom);

    /// <summary>The area of the standing figure, relative to its feet.</summary>
    SKRect Room => _room ??= FigurePainter.Measure(Look, FigurePose.Idle, 0);

    public FigurePose Pose => _animation.Pose;

    /// <summary>The pose between two movements.</summary>
    public FigurePose Rest { set => _animation.Rest = value; }

    public void Play(FigurePose pose) => _animation.Play(pose);

    /// <summary>Draws the effects of the methods below before they are needed.</summary>
    public static Task PrepareGrowth(GameHost game) => Task.WhenAll(FigureLight.Prepare(game, "level up"), FigureLight.Prepare(game, "experience"));

    /// <param name="hasText">Whether "LEVEL UP" appears above the head.</param>
    public void AnimateLevelUp(bool hasText = true)
    {
        Play(FigurePose.Taunt);
        _growth = new(_game, "level up", loops: false);
        if (hasText) _game.Clock.After(this, 1.5f, () => _text = new("LEVEL UP", LevelText, new(0, LevelRise - FindHead()), 0, 1.6f, LevelRise));
    }

    /// <summary>The height above the feet at which a text hides neither head nor hat, but is still on the screen.</summary>
    float FindHead() => _animation.Frame is { } frame ? Math.Min(frame.FootY / frame.Size / TextSize + AboveHead, (this.Place().Bottom - TopRoom) / (Scaling * TextSize)) : 0;

    /// <summary>Shows an attack, for a skill that has been trained.</summary>
    public void AnimateTraining() => Celebrate(FigurePose.AtkMid);

    /// <summary>Celebrates new gear, or a place in the team.</summary>
    public void AnimateJoy() => Celebrate(FigurePose.Taunt);

    void Celebrate(FigurePose pose)
    {
        Play(pose);
        _growth = new(_game, "experience", loops: false);
    }

    /// <summary>Lets a number jump off the body, as in battle.</summary>
    /// <param name="isGreat">Whether the number is larger, with a light around the body.</param>
    public void ShowDamage(int damage, bool isGreat)
    {
        if (isGreat) _growth = new(_game, "experience", loops: false);
        _text = new($"{damage}", isGreat ? LevelText with { Size = 110 } : WeakText, new(0, -250), 0, isGreat ? 1.6f : .8f, 60);
    }

    /// <summary>Plays an effect of a battle on the fighter.</summary>
    public void ShowEffect(string name, Color color) => _growth = new(_game, name, loops: false) { Color = color, IsMirrored = !IsMirrored };

    public void AnimateExpRecieved(int exp)
    {
        _growth = new(_game, "experience", loops: false);
        _text = new($"+{exp}EXP", ExperienceText, new(0, -280), 0, 1.4f, 40);
    }

    public override void InternalRender(RenderContext context)
    {
        var passed = (float)(_game.Clock.Now - _last);
        _last = _game.Clock.Now;
        if (_detail != Canvas.Detail) ChooseFilms();
        if (_fighterId is not null && _roster != _game.Session.fighters) Dress();
        if (_hasNewLook && !KeepsLook)
        {
            _hasNewLook = false;
            ChooseFilms();
        }
        _animation.Update(passed);
        if (_animation.Frame is not { } frame) return;
        var scale = Scaling;
        var feet = new Vector2(ActualBounds.Center.X, ActualBounds.Bottom - 12 * scale);
        if (FitsWidth && Room.Width * FigureFilm.Height / FigurePainter.Height * scale is var wide && wide > ActualBounds.Width)
        {
            scale *= ActualBounds.Width / wide;
            feet.X -= Room.MidX / Room.Width * ActualBounds.Width * (IsMirrored ? -1 : 1);
        }
        _aura?.Draw(context, feet, scale * LightSize, ActualBounds.Width);
        var size = scale / frame.Size;
        if (Reflected > 0 && !IsShadow) Reflection.Draw(context, frame, feet, size, IsMirrored, Color.White * Reflected);
        context.DrawSmooth(_game.Films.Shadow,
            new Rectangle((int)(feet.X - 130 * scale), (int)(feet.Y - 26 * scale), (int)(260 * scale), (int)(56 * scale)), Color.White);
        var (width, height) = ((int)(frame.Texture.Width * size), (int)(frame.Texture.Height * size));
        var left = IsMirrored ? frame.Texture.Width - frame.FootX : frame.FootX;
        var place = new Rectangle((int)(feet.X - left * size), (int)(feet.Y - frame.FootY * size), width, height);
        context.DrawSmooth(frame.Texture, place, frame.Texture.Area(IsMirrored), IsShadow ? Darkness : Color.White);
        if (_growth is { IsOver: false } growth) growth.Draw(context, feet, scale * LightSize);
        if (_text is null) return;
        _text.Update(passed);
        if (!_text.IsOver) _text.Draw(WidgetTextPainter.On(context), feet, scale * TextSize);
    }
}
