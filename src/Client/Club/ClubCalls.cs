/*
 * Builds a row of up to three tiles, each of which starts something: training for the fighter that
 * Trainees finds, a friendly match, and a rematch with a boss. The constructor looks for the
 * trainee and calls Build, and Refresh calls Build again only when another trainee is found. Build
 * decides which tiles there are, and Add gives them their common shape.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Arena;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Club;

/// <summary>What is going on in the club today: who trains next, a match against another club, and a beaten boss who wants revenge.</summary>
sealed class ClubCalls : HorizontalStackPanel
{
    const int Wide = 470, High = 100, Face = 80;

    readonly GameHost _game;
    Fighter? _trainee;

    public ClubCalls(GameHost game)
    {
        (_game, Spacing, _trainee) = (game, 18, Trainees.Find(game));
        Build();
    }

    /// <summary>Shows who trains next, if that has changed. Buttons that stay the same can be clicked all the time.</summary>
    public void Refresh()
    {
        var trainee = Trainees.Find(_game);
        // Two nulls are equal as well, so nothing is rebuilt while nobody can train. A change
        // replaces all the tiles, not just the one for training.
        if (trainee == _trainee) return;
        _trainee = trainee;
        Build();
    }

    void Build()
    {
        Widgets.Clear();
        // The click uses this local variable rather than the field, so a tile leads to the fighter
        // it shows. If CatchUp names no level, the next one is offered: level 4 gives 5.
        if (_trainee is { } trainee)
            Add("TRAINING", $"{TextMarkup.Plain(trainee.name.ToUpperInvariant())} IS READY TO TRAIN",
                SkillTraining.IsDue(_game, trainee) ? "A skill can be trained" : $"You can afford level {CatchUp.ToSkill(_game, trainee)?.Level ?? trainee.level + 1}", FighterLooks.Of(trainee), () =>
                {
                    // The choice is saved before the scene changes.
                    SelectedFighter.Save(_game, trainee);
                    _game.SceneChanger.LoadScene("Gym");
                });
        Add("FRIENDLY MATCH", "FRIENDLY MATCH", "Against another club, no energy needed", null, () => FriendlyMatch.Offer(_game));
        // This pattern doesn't match null, so without an avenger there is no tile. The stars are
        // only told if some but not all were won.
        if (BossShelf.FindAvenger(_game) is var (end, stars))
            Add("REVENGE", $"{BossShelf.BossOf(end).monsterName.ToUpperInvariant()} WANTS REVENGE",
                stars is > 0 and < StageResult.AllStars ? $"You won {stars} of {StageResult.AllStars} stars" : "\"Lucky punch! Try me again!\"",
                FighterLooks.Of(BossShelf.BossOf(end)).AsLeader(), () => BossShelf.Go(_game, end));
    }

    void Add(string id, string title, string text, FigureLook? who, Action go)
    {
        var ui = _game.Ui;
        // Title and text are read as markup, which is why the trainee's name goes through
        // TextMarkup.Plain first.
        var words = ui.Text($"{title}\n<size=24><color=quiet>{text}", TextStyles.SmallButton, who is null ? TextAlign.Center : TextAlign.Left);
        var content = new Panel();
        if (who is null) content.With(words.Centered().Middle());
        else content.With(new FaceView(_game, who, Face).At(12, 0).Middle(), words.At(Face + 28, 0).Middle());
        // Without a face the tile is narrower by its width, 390 instead of 470.
        var tile = ui.Tile(content, go, who is null ? Wide - Face : Wide, High);
        (tile.Id, tile.Padding) = (id, default);
        Widgets.Add(tile);
    }
}
