using Dorvane.Art;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Uses the face of one of the player's fighters as the profile picture.</summary>
public sealed class ProfilePicture(GameHost game)
{
    const string Key = "ProfileFighterID";
    const int Size = 128, Columns = 6;

    List<Fighter> Fighters => game.Session.fighters ?? [];

    public Fighter? Fighter => Fighters.Find(fighter => fighter.fighter_id == game.Settings.GetInt(Key)) ?? Fighters.FirstOrDefault();

    /// <summary>Opens the selection. The picture changes once the server has saved it.</summary>
    public void Open(Action onChanged)
    {
        var ui = game.Ui;
        var width = Math.Clamp(Fighters.Count, 3, Columns) * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom;
        var rows = Math.Clamp((Fighters.Count + Columns - 1) / Columns, 1, 3);
        var grid = new CellGrid<Fighter, FighterThumbnail>(game, width, rows * (FighterThumbnail.High + CellGrid.Gap), () => new(game, Choose), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter == Fighter;
        });
        grid.Show(Fighters);
        game.Screen.Open(ui.Window("YOUR PICTURE", width, grid,
            ui.Button("CANCEL", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 84).Centered()));

        void Choose(Fighter fighter)
        {
            game.Screen.CloseTop();
            Take(fighter, onChanged);
        }
    }

    /// <summary>Uploads a fighter's face, and selects the fighter once the server has saved it.</summary>
    public async void Take(Fighter fighter, Action onChanged)
    {
        using var face = await game.Films.DrawFace(FighterLooks.Of(fighter), Size);
        var picture = Convert.ToBase64String(face.Png());
        _ = game.Popups.Ask(() => game.Backend.User.UpdateUserProfile("", picture), () =>
        {
            game.Settings.SetInt(Key, fighter.fighter_id);
            onChanged();
        });
    }
}
