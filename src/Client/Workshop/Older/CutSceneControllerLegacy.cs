/*
 * Plays the lines of one DialogLegacy in order, as routines on the scene's clock. ShowDialog
 * starts TypeDialog for the current line; the routine sets up speakers, raises BackgroundChanged
 * if the line names a stage, and reveals the letters. Clicks, the input polled in Update and the
 * timer of an intro all end in HandleUpdate, which moves to the next line or darkens the screen
 * and raises Finished. _isTyping is the gate between them: the routine clears it when a line is
 * complete, and HandleUpdate sets it before it moves on. The owner calls ShowDialog once and
 * Update regularly.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Myra.Graphics2D.Brushes;
using static Dorvane.Client.Workshop.Older.DialogLegacy;

namespace Dorvane.Client.Workshop.Older;

/// <summary>Shows a dialogue letter by letter. A click speeds up the current line, or opens the next one if the line is complete.</summary>
sealed class CutSceneControllerLegacy : Panel
{
    const int FirstPace = 40, Pace = 120, FigureHigh = 800, BoxWide = 1360, BoxHigh = 150, Foot = 36;
    const float Rest = .25f, AutoTime = 4, FadeTime = .6f, EndTime = 1.5f;

    /// <summary>The look ids of enemies who speak.</summary>
    static readonly Dictionary<string, string> Enemies = new() { ["Boss Thug"] = "ENE002_BossT", ["Thug Girl"] = "ENE003" };

    readonly GameHost _game;
    readonly DialogLegacy _dialog;
    readonly Clock _clock;
    readonly Panel _pictures = new(), _dark = new ShowLayer { Background = new SolidBrush(Palette.Ink), Opacity = 0 }, _plate;
    readonly VerticalStackPanel _talk;
    readonly TextView _dialogText, _nameTag;
    Routine? _auto;
    float _letterPerSec = FirstPace;
    /// <summary>
    /// Starts as true, so that no input can skip the first line before it has been typed.
    /// </summary>
    bool _isTyping = true;
    int _currentLine;

    /// <param name="clock">The clock of the scene.</param>
    public CutSceneControllerLegacy(GameHost game, DialogLegacy dialog, Clock clock)
    {
        (_game, _dialog, _clock) = (game, dialog, clock);
        var ui = game.Ui;
        _dialogText = ui.Text("", TextStyles.Body with { Size = 36 }, wraps: BoxWide - 80);
        _plate = ui.Panel(ui.Frames.Strip, 14).At(40, 0).With(_nameTag = ui.Text("", TextStyles.Button));
        _talk = new VerticalStackPanel { Width = BoxWide, Spacing = -8 }.Centered().With(_plate, ui.Panel(ui.Frames.Window, 34).Sized(BoxWide, BoxHigh).With(_dialogText));
        // With a brush, even a transparent one, the panel itself takes clicks between its
        // children; without one they would fall through.
        Background = new SolidBrush(Color.Transparent);
        this.With(_pictures, _talk, _dark);
        TouchUp += (_, _) => HandleUpdate();
    }

    /// <summary>Raised with the stage whose background a line needs.</summary>
    public event Action<string>? BackgroundChanged;

    /// <summary>Raised after the last line, when the screen is dark.</summary>
    public event Action? Finished;

    /// <summary>
    /// Valid only while a line is left: after the last one _currentLine equals the length, and
    /// reading this would throw.
    /// </summary>
    Line Current => _dialog.Lines[_currentLine];

    /// <summary>The looks of all figures in the dialogues.</summary>
    public static IEnumerable<FigureLook> Looks => DialogLegacy.All.SelectMany(static dialog => dialog.Lines).SelectMany(static line => Cast(line)).OfType<string>().Distinct().Select(LookOf);

    public void ShowDialog() => _clock.Start(this, TypeDialog());

    public void Update()
    {
        if (_game.Input.WantsToGoOn) HandleUpdate();
    }

    /// <summary>After the last line, <see cref="_isTyping"/> stays true, so that further clicks do nothing.</summary>
    void HandleUpdate()
    {
        // Nothing lowers the pace again, so only the first line can run at 40 letters per second;
        // all later ones run at 120.
        _letterPerSec = Pace;
        if (_isTyping) return;
        _isTyping = true;
        // Otherwise the timer of a line that was clicked away would go off during the next one.
        _auto?.Stop();
        if (++_currentLine < _dialog.Lines.Length) ShowDialog();
        else
        {
            _clock.Animate(_dark, FadeTime, t => _dark.Opacity = t);
            // Counted from the same moment as the fade, so the screen stays fully dark for 1.5 -
            // 0.6 = 0.9 seconds before the event.
            _clock.After(this, EndTime, () => Finished?.Invoke());
        }
    }

    IEnumerator<float> TypeDialog()
    {
        ShowSpeakers();
        if (Current.Background.Length > 0)
        {
            _clock.Animate(_dark, FadeTime, t => _dark.Opacity = 1 - t);
            BackgroundChanged?.Invoke(Current.Background);
        }
        // The timer starts with the line, not after it. A line of 60 letters needs 1.5 seconds at
        // the first pace plus the rest, well below 4. If it went off during typing, it would only
        // raise the pace, and the line would wait for a click.
        if (_dialog.IsIntro) _auto = _clock.After(this, AutoTime, HandleUpdate);
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _dialogText.Text = Current.Text;
        // The fraction is kept between steps and only cut off for display: at 60 steps a second
        // and 40 letters per second, the first steps show 0, 0 and 1 letters.
        for (var letters = 0f; letters < _dialogText.Count; letters += _clock.Delta * _letterPerSec)
        {
            _dialogText.Shown = (int)letters;
            yield return 0;
        }
        // The loop ends before it has shown the full count, so the last letters appear only here.
        _dialogText.Shown = int.MaxValue;
        yield return Rest;
        _game.Sound.StopSFX();
        _isTyping = false;
    }

    void ShowSpeakers()
    {
        _nameTag.Text = Current.Type switch
        {
            LineType.Character => TextMarkup.Plain(_game.Session.userInfo?.playerName ?? ""),
            LineType.System or LineType.All => $"{Current.Type}",
            _ => Current.Name,
        };
        _plate.Visible = !_dialog.IsIntro;
        if (Current.Type == LineType.System && !_dialog.IsIntro) _talk.Middle().Top = 0;
        else _talk.FromBottom(Foot);

        _pictures.Widgets.Clear();
        var cast = Cast(Current);
        if (cast[0] is { } left) _pictures.Widgets.Add(Figure(left).At(60, 0).FromBottom(Foot));
        if (cast[1] is { } middle) _pictures.Widgets.Add(Figure(middle).Centered().FromBottom(Foot));
        if (cast[2] is { } right) _pictures.Widgets.Add(Figure(right, isMirrored: true).FromRight(60).FromBottom(Foot));
    }

    FighterView Figure(string name, bool isMirrored = false) => new(_game, LookOf(name), FigureHigh) { IsMirrored = isMirrored };

    /// <summary>The figures on the left, in the middle and on the right.</summary>
    static string?[] Cast(Line line) => line.Type switch
    {
        LineType.Player => [line.Name, null, null],
        LineType.Enemy => [null, null, line.Name],
        LineType.Character => [null, "Stalker", null],
        LineType.All => ["AllRounder", "Trickster", "Brawler"],
        _ => [null, null, null],
    };

    /// <summary>
    /// A name that is no fighter class must be a key of Enemies, or the lookup throws. "Boss Thug"
    /// becomes "ENE002_BossT Boss Thug". Looks runs through all dialogues, so one missing entry
    /// breaks preparing them all.
    /// </summary>
    static FigureLook LookOf(string name) => Enum.TryParse<Fighter.Class>(name, out var type) ? FigureLooks.ForFighter((int)type, 1) : FigureLooks.ForMonster($"{Enemies[name]} {name}");
}
