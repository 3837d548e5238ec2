using Dorvane.Art.Effects;
using Dorvane.Art.Figures;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.Brushes;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>A tilted strip across the screen that announces a great attack: the faces of those who strike, as large as the strip, and the attack's name.</summary>
public sealed class CutIn
{
    /// <summary>The strip, and how much higher it is for an ultimate or a whole team.</summary>
    const int Top = 104, Height = 312, More = 26, Edge = 10;

    /// <summary>A single face, and the row of a team's faces. Words may begin over a fist, but not over a face.</summary>
    const int FaceWidth = 1000, RowWidth = 1180, Slant = 84, FacePlace = -120, RowPlace = -50, WordsPlace = 800, RowWordsPlace = 1130, WordsEnd = 1880;

    /// <summary>How near the face is in a super move and in an ultimate.</summary>
    const float Far = .84f, Near = 1.04f;

    /// <summary>In degrees, upward to the side of the targets.</summary>
    const float Tilt = 2.6f;

    /// <summary>How much higher or lower than its middle the strip is at its ends.</summary>
    const int Slope = 44;

    /// <summary>Seconds in which the strip appears and disappears, and until the name strikes.</summary>
    const float Arrival = .2f, Leaving = .18f, Strike = .14f;

    /// <summary>How far face and words drift in a second, and two layers of lines behind them.</summary>
    const float Drift = 34, FarLines = 900, NearLines = 2600;

    readonly GameHost _game;
    readonly Panel _strip = new(), _flash = new() { Background = new SolidBrush(Color.White) };
    readonly RushView _far, _near;
    readonly List<PictureView> _faces = [];
    Widget _words = new Panel();
    float _time, _life;

    /// <summary>When all faces were drawn, and set out. Null until then.</summary>
    float? _start;
    int _wordsPlace;
    bool _goesRight;

    public CutIn(GameHost game)
    {
        _game = game;
        (_far, _near) = (new(game.Pictures), new(game.Pictures) { Size = 1.7f });
        _strip.TransformOrigin = new(.5f, .5f);
        Root.With(_strip);
        Root.Visible = false;
    }

    public ShowLayer Root { get; } = new();

    public bool IsShown => Root.Visible;

    /// <summary>The part of the canvas that the strip covers, with its tilt.</summary>
    public Rectangle Covered => new(0, Top - Slope, Canvas.Width, _strip.Height!.Value + 2 * Slope);

    /// <summary>What is announced.</summary>
    /// <param name="Looks">The fighter who is shown, and then those who strike, too.</param>
    /// <param name="Pose">Its blow, as it lands.</param>
    /// <param name="Title">The kind of attack, above the name.</param>
    /// <param name="Name">The attack's name.</param>
    /// <param name="Element">The fighter's element, whose colour fills the strip.</param>
    /// <param name="IsGreatest">An ultimate or a team combination, which is more than a super move.</param>
    public sealed record Attack(IReadOnlyList<FigureLook> Looks, FigurePose Pose, string Title, string Name, string Element, bool IsGreatest);

    /// <param name="goesRight">The fighter stands on the left and attacks to the right.</param>
    /// <param name="seconds">Time of the battle until the strip is gone.</param>
    public void Show(Attack attack, bool goesRight, float seconds)
    {
        (_time, _life, _goesRight, _start) = (0, seconds, goesRight, null);
        var isTeam = attack.Looks.Count > 1;
        var height = HeightOf(attack.IsGreatest);
        var light = LightOf(attack.Element);
        _strip.Sized(Canvas.Width, height).At(0, Top);
        _strip.Widgets.Clear();
        _faces.Clear();
        if (isTeam) AddRow(attack, height);
        else _faces.Add(Face(attack, height));
        _words = Words(attack, _wordsPlace = isTeam ? RowWordsPlace : WordsPlace);
        (_far.Color, _near.Color) = (Color.Lerp(light, Color.White, .35f) * .8f, Color.White * (attack.IsGreatest ? .6f : .35f));
        var edge = goesRight ? attack.IsGreatest ? Palette.Gold : Palette.Orange : Palette.Red;
        _strip.With(Wide(new PictureView(_game.Pictures, "rush ground", static () => Rush.Ground(Canvas.Width, Height)) { IsMirrored = !goesRight, Tint = light }, 0, height), Wide(_far, 0, height), Wide(_near, 0, height))
            .With([.. _faces]).With(Wide(Line(edge), 0, Edge), Wide(Line(edge), height - Edge, Edge), _words, Wide(_flash, 0, height));
        _flash.Visible = attack.IsGreatest;
        (_strip.Rotation, Root.Visible) = (goesRight ? -Tilt : Tilt, true);
        Update(0);
    }

    Color LightOf(string element) =>
        MasterElementData.Find(element) is { } row && SKColor.Parse(row.Colour) is var colour ? new(colour.Red, colour.Green, colour.Blue) : _goesRight ? Palette.Orange : Palette.Red;

    /// <summary>The fighter who has called the others is next to the words.</summary>
    void AddRow(Attack attack, int height)
    {
        var width = (RowWidth - Slant) / attack.Looks.Count + Slant;
        foreach (var look in attack.Looks.Reverse())
            _faces.Add(new PictureView(detail => _game.Films.Slice(look, width * detail, height * detail, Slant * detail, attack.Pose)) { IsMirrored = !_goesRight }.Sized(width, height));
    }

    PictureView Face(Attack attack, int height) =>
        new PictureView(detail => DrawFace(_game, attack.Looks[0], attack.Pose, attack.IsGreatest, detail)) { IsMirrored = !_goesRight }.Sized(FaceWidth, height);

    static int HeightOf(bool isGreatest) => isGreatest ? Height + More : Height;

    static Texture2D? DrawFace(GameHost game, FigureLook look, FigurePose pose, bool isGreatest, int detail) =>
        game.Films.CloseUp(look, FaceWidth * detail, HeightOf(isGreatest) * detail, isGreatest ? Near : Far, pose);

    /// <summary>Begins to draw a fighter's face, because the player considers its attack.</summary>
    public static void Prepare(GameHost game, FigureLook look, FigurePose pose, bool isGreatest) => DrawFace(game, look, pose, isGreatest, Canvas.Detail);

    Panel Words(Attack attack, int place)
    {
        var room = WordsEnd - place;
        var wide = new TextLayout(attack.Name, BattleText.Name).Size.X;
        // The largest style that fits.
        var style = wide * BattleText.Banner.Size <= room * BattleText.Name.Size ? BattleText.Banner
            : wide <= room ? BattleText.Name : BattleText.Name with { Size = BattleText.Name.Size * room / wide };
        var title = (attack.IsGreatest ? BattleText.Skill : TextStyles.Title) with { Color = Palette.Gold };
        return new Panel { TransformOrigin = new(.5f, .5f) }.Sized(room, _strip.Height!.Value)
            .With(new VerticalStackPanel().Centered().Middle().With(_game.Ui.Text(attack.Title, title).Centered(), _game.Ui.Text(attack.Name, style).Centered()));
    }

    /// <summary>A tilted strip has to be wider than the screen. Widgets can't be, so they are scaled.</summary>
    static Widget Wide(Widget widget, int top, int height)
    {
        (widget.TransformOrigin, widget.Scale) = (new(.5f, .5f), new Vector2(1.05f, 1));
        return widget.Sized(Canvas.Width, height).At(0, top);
    }

    static Panel Line(Color color) => new() { Background = new SolidBrush(color) };

    public void Update(float time)
    {
        if (!Root.Visible) return;
        _time += time;
        Root.Visible = _time < _life;
        var (come, go) = (Ease.Out(Math.Min(1, _time / Arrival)), Ease.In(Math.Clamp((_time - _life + Leaving) / Leaving, 0, 1)));
        var high = come * (1 - go);
        // A strip that is nearly flat would only be a jagged line.
        (_strip.Scale, _strip.Opacity) = (new(1, high), Math.Min(1, high * 3));
        var side = _goesRight ? 1 : -1;
        (_far.Way, _near.Way) = (side * _time * FarLines, side * _time * NearLines);
        // The faces come from the fighter's side and the words from the other. All leave toward the targets.
        if (_start is null && _faces.TrueForAll(static face => face.IsDrawn)) _start = _time;
        var left = (_faces.Count > 1 ? RowPlace : FacePlace) + _time * Drift + go * 700;
        for (var at = 0; at < _faces.Count; at++)
        {
            var way = _start is { } start ? Math.Clamp((_time - start - (_faces.Count - 1 - at) * .07f) / Arrival, 0, 1) : 0;
            Place(_faces[at], left - (1 - Ease.Out(way)) * Canvas.Width);
            left += _faces[at].Width!.Value - Slant;
        }
        var struck = Ease.In(Math.Min(1, _time / (Arrival + Strike)));
        _words.Scale = new Vector2(2.2f - 1.2f * struck);
        _words.Opacity = struck;
        Place(_words, _wordsPlace - _time * Drift / 2 + go * 700);
        _flash.Opacity = Math.Clamp(1 - _time / (Arrival + Strike), 0, 1);
    }

    void Place(Widget widget, float place) => widget.Left = (int)(_goesRight ? place : Canvas.Width - place - (widget.Width ?? 0));
}
