/*
 * Lets one of the player's fighters serve as the profile picture and uploads its face. The choice
 * is kept in the settings as a fighter id, which the Fighter property looks up again at each read.
 * Open shows a grid of faces; a click runs Choose, which draws the face, sends it as Base64 and
 * stores the id only once the request has succeeded.
 */
using Dorvane.Art;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Lobby;

/// <summary>One of the player's fighters lends the player its face.</summary>
public sealed class ProfilePicture(GameHost game)
{
    const string Key = "ProfileFighterID";
    const int Size = 128, Columns = 6, TileSize = 140;

    List<Fighter> Fighters => game.Session.fighters ?? [];

    /// <summary>
    /// An id that matches none of the session's fighters falls back to the first one; without
    /// fighters the result is null.
    /// </summary>
    public Fighter? Fighter => Fighters.Find(fighter => fighter.fighter_id == game.Settings.GetInt(Key)) ?? Fighters.FirstOrDefault();

    /// <summary>Lets the player choose. Others see the new face once the server has it.</summary>
    public void Open(Action onChanged)
    {
        var ui = game.Ui;
        var grid = new Grid { ColumnSpacing = 12, RowSpacing = 12 }.Centered();
        foreach (var (index, fighter) in Fighters.Index())
        {
            var tile = ui.Tile(new FaceView(game, FighterLooks.Of(fighter), TileSize - 28), () => Choose(fighter), TileSize, TileSize);
            (tile.Id, tile.Tooltip) = ("Face " + fighter.fighter_id, fighter.name);
            ui.Choose(tile, fighter == Fighter);
            Grid.SetColumn(tile, index % Columns);
            Grid.SetRow(tile, index / Columns);
            grid.Widgets.Add(tile);
        }
        const int width = Columns * (TileSize + 12);
        // Rows are rounded up and at most three show before scrolling: 7 fighters give (7 + 5) / 6
        // = 2 rows, so 304 high.
        game.Screen.Open(ui.Window("YOUR PICTURE", width, ui.Scroll(grid, width, Math.Min(3, (Fighters.Count + Columns - 1) / Columns) * (TileSize + 12)),
            ui.Button("CANCEL", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 84).Centered()));

        async void Choose(Fighter fighter)
        {
            game.Screen.CloseTop();
            using var face = await game.Films.DrawFace(FighterLooks.Of(fighter), Size);
            var picture = Convert.ToBase64String(face.Png());
            _ = game.Popups.Ask(() => game.Backend.User.UpdateUserProfile("", picture), () =>
            {
                game.Settings.SetInt(Key, fighter.fighter_id);
                onChanged();
            });
        }
    }
}
