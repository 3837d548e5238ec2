using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>A fighter or an enemy that stands alive between the widgets of a screen, its feet at the middle of the lower edge.</summary>
public sealed class FighterView : Widget
{
    /// <summary>In battle, texts and effects are made for a fighter of 300 pixels. Between widgets the effects are a little larger.</summary>
    const float TextSize = FigureFilm.Height / 300, LightSize = 1.35f * TextSize;

    /// <summary>So much higher than a fighter is a view of it: there is room above the head for hats and jumps.</summary>
    public const float Headroom = 1.2f;

    /// <summary>Pixels of the screen from which on the pictures of a battle are too small.</summary>
    const int LargeHeight = 640;

    /// <summary>From the head to the middle of the words for a new level, how far they rise to there, and the same from the top of the screen.</summary>
    const int AboveHead = 28, LevelRise = 40, TopRoom = 56;

    /// <summary>The difference between the movements of two fighters who joined one after the other, in seconds.</summary>
    const float Beat = .37f;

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

    /// <summary>What it has put on can be drawn.</summary>
    bool _isDressed;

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

    /// <summary>Who is seen, as soon as it is drawn.</summary>
    public FigureLook Look { get; private set; }

    /// <summary>The whole screen is about this one, so it is drawn for the size in which it stands there.</summary>
    public bool IsLarge
    {
        get;
        init
        {
            field = value;
            ChooseFilms();
        }
    }

    /// <summary>Looks to the left.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>How much of it the floor shows, from 0 to 1.</summary>
    public float Reflected { get; set; }

    /// <summary>Whoever is longer than the view is wide is smaller, and stands in its middle.</summary>
    public bool IsWhole { get; set; }

    /// <summary>What it has put on isn't seen yet.</summary>
    public bool KeepsLook { get; set; }

    /// <summary>The mouse reaches what lies behind it.</summary>
    public bool IsOpen { get; set; }

    public override bool InputFallsThrough(Point localPos) => IsOpen;

    /// <summary>Drawn as a dark shape: not owned, or not chosen.</summary>
    public bool IsShadow { get; set; }

    /// <summary>What is left of the colours in that shape. The lighter it is, the more can be made out.</summary>
    public Color Darkness { get; init; } = new(9, 5, 20);

    /// <summary>Grey, with a bright line around it, or a mere shape.</summary>
    public FigureFinish Finish
    {
        set
        {
            _finish = value;
            ChooseFilms();
        }
    }

    /// <summary>A finely drawn canvas needs larger pictures.</summary>
    int SizeStep => (IsLarge ? 1 : 0) + (Canvas.Detail > 1 && (IsLarge || Height * Canvas.Scale > LargeHeight) ? 1 : 0);

    float Scaling => ActualBounds.Height / (FigureFilm.Height * Headroom);

    void ChooseFilms()
    {
        _detail = Canvas.Detail;
        (_animation.Film, _animation.OtherFilm) = (_game.Films.Get(Look, _finish), SizeStep is > 0 and var step ? _game.Films.Get(Look, _finish, step) : null);
    }

    /// <summary>The player's fighters show at once what they have put on or taken off, on every screen.</summary>
    async void Dress()
    {
        _roster = _game.Session.fighters;
        if (_game.Session.getFighterById(_fighterId) is not { } fighter) return;
        var look = FighterLooks.Of(fighter);
        // Numbers of fighters from elsewhere can be those of the player's own.
        if (look.Name == Look.Name || look.Bare.Name != Look.Bare.Name) return;
        (Look, _room) = (look, null);
        await Task.WhenAll(_game.Films.Prepare([look], _finish, FigurePose.OneFrameIdle, Pose), _game.Films.Get(look, _finish, SizeStep).Prepare(Pose));
        _isDressed |= Look == look;
    }

    /// <summary>The name of a light effect that burns around it from now on.</summary>
    public string Aura { set => _aura = new(_game, value, loops: true); }

    /// <summary>How far a figure with its hat ends above the floor in the course of a movement, as a share of its view.</summary>
    public static float ReachOf(FigureLook look, FigurePose pose)
    {
        var top = 0f;
        foreach (var moment in FigureMotion.Moments(pose)) top = Math.Min(top, FigurePainter.Measure(look, pose, moment).Top);
        return -top / FigurePainter.Height / Headroom;
    }

    /// <summary>How far it reaches behind its feet as it stands, in pixels.</summary>
    public int ReachBack => (int)(-Room.Left * Height!.Value / FigurePainter.Height / Headroom);

    /// <summary>The area that it takes as it stands, relative to its feet.</summary>
    SKRect Room => _room ??= FigurePainter.Measure(Look, FigurePose.Idle, 0);

    public FigurePose Pose => _animation.Pose;

    /// <summary>The pose between two movements.</summary>
    public FigurePose Rest { set => _animation.Rest = value; }

    public void Play(FigurePose pose) => _animation.Play(pose);

    /// <summary>Draws ahead what shows that a fighter grows.</summary>
    public static Task PrepareGrowth(GameHost game) => Task.WhenAll(FigureLight.Prepare(game, "level up"), FigureLight.Prepare(game, "experience"));

    /// <summary>The fighter enjoys a new level in a pillar of light.</summary>
    /// <param name="isCalled">Words above its head say so.</param>
    public void AnimateLevelUp(bool isCalled = true)
    {
        Play(FigurePose.Taunt);
        _growth = new(_game, "level up", loops: false);
        if (isCalled) _game.Clock.After(this, 1.5f, () => _text = new("LEVEL UP", LevelText, new(0, LevelRise - FindHead()), 0, 1.6f, LevelRise));
    }

    /// <summary>How high above the feet words leave the whole figure free, with its hat, and are still on the screen.</summary>
    float FindHead() => _animation.Frame is { } frame ? Math.Min(frame.FootY / frame.Size / TextSize + AboveHead, (this.Place().Bottom - TopRoom) / (Scaling * TextSize)) : 0;

    /// <summary>It shows a blow that has got better.</summary>
    public void AnimateTraining()
    {
        Play(FigurePose.AtkMid);
        _growth = new(_game, "experience", loops: false);
    }

    /// <summary>It is glad of something new to wear.</summary>
    public void AnimateJoy()
    {
        Play(FigurePose.Taunt);
        _growth = new(_game, "experience", loops: false);
    }

    /// <summary>A number jumps off the body, as in battle.</summary>
    /// <param name="isGreat">It is larger, with a light around the body.</param>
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
        if (_isDressed && !KeepsLook)
        {
            _isDressed = false;
            ChooseFilms();
        }
        _animation.Update(passed);
        if (_animation.Frame is not { } frame) return;
        var scale = Scaling;
        var feet = new Vector2(ActualBounds.Center.X, ActualBounds.Bottom - 12 * scale);
        if (IsWhole && Room.Width * FigureFilm.Height / FigurePainter.Height * scale is var wide && wide > ActualBounds.Width)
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
