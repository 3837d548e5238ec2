using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>The player's place among the scores of a stage. While the score counts up, the player passes one rival after the other; the next one stays above.</summary>
sealed class ScoreLadder : Panel
{
    public const int RowHigh = 44;
    const int Gap = 4, Face = 38, ScoreEdge = 16;

    readonly GameHost _game;
    readonly List<UserScore> _others;
    readonly StageResult _result;
    int _above = -1;

    /// <summary>Counts up in the player's own row.</summary>
    readonly TextView _counted;

    /// <param name="board">The best scores, the highest first.</param>
    /// <param name="result">This victory.</param>
    public ScoreLadder(GameHost game, IEnumerable<UserScore> board, StageResult result, int width)
    {
        (_game, _result, Width, Height) = (game, result, width, 2 * RowHigh + Gap);
        _counted = game.Ui.Text("", StyleOf(isOwn: true)).FromRight(ScoreEdge).Middle();
        // The player's own best score is a rival, too, unless it is this one.
        _others = [.. board.Where(row => !IsOwn(row) || row.score > result.score)];
        Show(0);
    }

    /// <summary>The rival to pass next; null for the best score of all.</summary>
    UserScore? Next => _above > 0 ? _others[_above - 1] : null;

    bool IsOwn(UserScore row) => row.user.ToString() == _game.Session.getUserId();

    /// <summary>What it takes to pass the next rival.</summary>
    public string Goal
    {
        get
        {
            if (Next is not { } next) return "<color=gold>The best score of all!";
            var name = IsOwn(next) ? "your own best" : TextMarkup.PlainLine(next.player_name);
            var more = _result.isFlawlessVictory ? "Each turn less brings 20." : "Each fighter who still stands brings 500.";
            return $"{next.score - _result.score:N0} behind {name}. <color=gold>{more}";
        }
    }

    /// <summary>Climbs to the place of the final score.</summary>
    public void Climb(Clock clock, float seconds, Action then) => clock.Animate(this, seconds, t => Show((int)(_result.score * t)), Ease.Out, then);

    void Show(int score)
    {
        _counted.Text = $"{score:N0}";
        var above = _others.Count(row => row.score > score || row.score == score && !BotIds.Contains(row.user));
        if (above == _above) return;
        _above = above;
        Widgets.Clear();
        if (Next is { } next) Widgets.Add(Row(next, above, isOwn: false));
        Widgets.Add(Row(new() { player_name = _game.Session.userInfo?.playerName ?? "" }, above + 1, isOwn: true).At(0, Next is null ? 0 : RowHigh + Gap));
        if (Next is null && _others.Count > 0) Widgets.Add(Row(_others[0], 2, isOwn: false).At(0, RowHigh + Gap));
    }

    static TextStyle StyleOf(bool isOwn) => TextStyles.Small with { Size = 25, Color = isOwn ? Palette.Gold : Palette.Paper };

    Panel Row(UserScore entry, int rank, bool isOwn)
    {
        var ui = _game.Ui;
        var style = StyleOf(isOwn);
        return new Panel { Background = isOwn ? ui.Frames.ChosenCard : ui.Frames.Inset }.Sized(Width!.Value, RowHigh).With(
            ui.Text($"{rank}", style, TextAlign.Center, 52).At(4, 0).Middle(),
            (isOwn || IsOwn(entry) ? PlayerPicture.Own(_game, Face) : new PlayerPicture(_game, entry.profile_image, null, Face, entry.user)).At(58, 0).Middle(),
            // Clips long names before the score.
            new Panel { Height = RowHigh, ClipToBounds = true }.Sized(Width.Value - 200, RowHigh).At(106, 0).With(ui.Text(TextMarkup.PlainLine(entry.player_name), style).Middle()),
            isOwn ? _counted : ui.Text($"{entry.score:N0}", style).FromRight(ScoreEdge).Middle());
    }
}
