using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Ranking;

/// <summary>A row of a leaderboard: rank, picture, name and score. The best three have a trophy.</summary>
sealed class MemberListData : Panel
{
    public const int Wide = 1350, High = 84;
    const int PictureSize = 68;

    static readonly string[] Medals = ["ui/trophy", "ui/trophy/2", "ui/trophy/3"];

    readonly GameHost _game;
    readonly TextView _rank, _name, _score;
    readonly IconView _medal;
    readonly Panel _picture = new Panel { Width = PictureSize, Height = PictureSize }.At(140, 0).Middle();

    public MemberListData(GameHost game)
    {
        var ui = (_game = game).Ui;
        (Width, Height, Padding) = (Wide, High, new Thickness(24, 0));
        _medal = new IconView(ui, 62).At(14, 0).Middle();
        _rank = ui.Text("", TextStyles.Number, TextAlign.Center, 94).Middle();
        _name = ui.Text("", TextStyles.Subtitle).Middle();
        _score = ui.Text("", TextStyles.Number with { Color = Palette.Gold }).FromRight().Middle();
        // Clips long names before the score.
        this.With(_medal, _rank, _picture, new Panel { Width = 840, Height = High, ClipToBounds = true }.At(236, 0).With(_name), _score);
    }

    /// <param name="entry">The entry from the server. Its name and picture are chosen by players, so they can contain anything.</param>
    /// <param name="rank">Counted from 1; 0 for players who aren't on the leaderboard.</param>
    /// <param name="isOwn">Whether it is the player's own row.</param>
    /// <param name="note">Shown after the name. By default it is the player's id, which distinguishes players of the same name.</param>
    public void SetData(UserScore entry, int rank, bool isOwn, string? note = null)
    {
        var hasMedal = rank is > 0 and <= 3;
        _medal.Icon = hasMedal ? Medals[rank - 1] : "";
        _rank.Text = hasMedal ? "" : rank > 0 ? rank.ToString() : "-";
        _name.Text = $"{TextMarkup.PlainLine(entry.player_name)}<size=24><color=quiet>  {note ?? $"#{entry.user}{(BotIds.Contains(entry.user) ? "   bot" : "")}"}";
        _score.Text = $"{entry.score:N0}";
        _picture.Widgets.Clear();
        _picture.Widgets.Add(isOwn ? PlayerPicture.Own(_game, PictureSize) : new PlayerPicture(_game, entry.profile_image, null, PictureSize, entry.user));
        Background = isOwn ? _game.Ui.Frames.ChosenCard : _game.Ui.Frames.Card;
    }
}
