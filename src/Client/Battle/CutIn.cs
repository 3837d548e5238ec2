using Dorvane.Art.Figures;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>A tilted strip across the screen that announces a great attack: the faces of those who strike, and beside it the attack's name.</summary>
public sealed class CutIn
{
    const int Top = 108, Height = 310, Edge = 10, BustWidth = 640, WordsRoom = 1080;

    /// <summary>The least width of the words, so that the title fits above a short name.</summary>
    const int LeastWords = 340;

    /// <summary>In degrees, upward to the side of the targets.</summary>
    const float Tilt = 2.6f;

    /// <summary>Seconds in which the strip appears and disappears, and how far everything drifts in a second meanwhile.</summary>
    const float Arrival = .2f, Leaving = .18f, Drift = 34;

    /// <summary>Where face and words rest, from the side on which the fighter stands.</summary>
    const int BustPlace = 40, WordsPlace = BustPlace + BustWidth + 130;

    readonly GameHost _game;
    readonly Panel _strip = new(), _ground = new();
    Widget _bust = new Panel(), _words = new Panel();
    float _time, _life;
    bool _goesRight;

    public CutIn(GameHost game)
    {
        _game = game;
        _strip.TransformOrigin = new(.5f, .5f);
        // A tilted strip has to be wider than the screen. Widgets can't be, so this one is scaled.
        (_ground.TransformOrigin, _ground.Scale) = (new(.5f, .5f), new Vector2(1.15f, 1));
        Root.With(_strip.Sized(Canvas.Width, Height).At(0, Top));
        Root.Visible = false;
    }

    public ShowLayer Root { get; } = new();

    public bool IsShown => Root.Visible;

    /// <param name="looks">The fighter who is shown, and then those who strike, too.</param>
    /// <param name="pose">Its blow, as it lands.</param>
    /// <param name="goesRight">The fighter stands on the left and attacks to the right.</param>
    /// <param name="title">The kind of attack, above the name.</param>
    /// <param name="name">The attack's name.</param>
    /// <param name="seconds">Time of the battle until the strip is gone.</param>
    public void Show(IReadOnlyList<FigureLook> looks, FigurePose pose, bool goesRight, string title, string name, float seconds)
    {
        (_time, _life, _goesRight) = (0, seconds, goesRight);
        var color = goesRight ? Palette.Orange : Palette.Red;
        var wide = new TextLayout(name, BattleText.Name).Size.X;
        // The largest style that fits.
        var style = wide * BattleText.Banner.Size <= WordsRoom * BattleText.Name.Size ? BattleText.Banner
            : wide <= WordsRoom ? BattleText.Name : BattleText.Name with { Size = BattleText.Name.Size * WordsRoom / wide };
        _words = new VerticalStackPanel { Width = Math.Max(LeastWords, new TextLayout(name, style).Size.X) }.Middle().With(
            _game.Ui.Text(title, TextStyles.Title with { Color = goesRight ? Palette.Gold : Palette.Red }),
            _game.Ui.Text(name, style));
        // Whoever has called the others is next to the words.
        var busts = looks.Select(look => Bust(look, pose, BustWidth / looks.Count));
        _bust = new HorizontalStackPanel().Sized(BustWidth, Height - 2 * Edge).At(0, Edge).With([.. goesRight ? busts.Reverse() : busts]);
        _ground.Background = new SolidBrush(Palette.Ink * .9f);
        _ground.Widgets.Clear();
        _strip.Widgets.Clear();
        _strip.With(_ground.With(Line(color, 0), Line(color, Height - Edge)), _bust, _words);
        (_strip.Rotation, Root.Visible) = (goesRight ? -Tilt : Tilt, true);
        Update(0);
    }

    PictureView Bust(FigureLook look, FigurePose pose, int width) =>
        new PictureView(detail => _game.Films.Bust(look, width * detail, (Height - 2 * Edge) * detail, pose)) { IsMirrored = !_goesRight }.Sized(width, Height - 2 * Edge);

    static Panel Line(Color color, int top) => new Panel { Background = new SolidBrush(color) }.Sized(Canvas.Width, Edge).At(0, top);

    public void Update(float time)
    {
        if (!Root.Visible) return;
        _time += time;
        Root.Visible = _time < _life;
        var (come, go) = (Ease.Out(Math.Min(1, _time / Arrival)), Ease.In(Math.Clamp((_time - _life + Leaving) / Leaving, 0, 1)));
        _strip.Scale = new Vector2(1, come * (1 - go));
        // The face comes from the fighter's side and the words from the other. Both leave toward the targets.
        Place(_bust, BustPlace - (1 - come) * 900 + _time * Drift + go * 700, BustWidth);
        Place(_words, WordsPlace + (1 - come) * 900 - _time * Drift + go * 700, _words.Width!.Value);
    }

    void Place(Widget widget, float place, int width) => widget.Left = (int)(_goesRight ? place : Canvas.Width - place - width);
}
