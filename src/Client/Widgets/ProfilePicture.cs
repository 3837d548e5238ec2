using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Uses the face of one of the player's fighters as the profile picture.</summary>
public sealed class ProfilePicture(GameHost game)
{
    const string FighterKey = "ProfileFighterID";

    const int Size = 128, Columns = 6;

    List<Fighter> Fighters => game.Session.fighters ?? [];

    /// <summary>The fighter whose face the player has chosen on this computer. The server only has the picture.</summary>
    public Fighter? Fighter => Fighters.Find(fighter => fighter.fighter_id == game.Settings.GetInt(FighterKey));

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
        // Without a scroll bar, its room is shared by both sides.
        if (Fighters.Count <= rows * Columns) grid.Left = (Scroller.BarRoom + CellGrid.Gap) / 2;
        game.Screen.Open(ui.Window("YOUR PICTURE", width, grid,
            ui.Button("CANCEL", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 84).Centered()));

        void Choose(Fighter fighter)
        {
            game.Screen.CloseTop();
            Take(fighter, onChanged);
        }
    }

    /// <summary>Uploads a fighter's face, and selects the fighter once the server has saved it. Selecting the same fighter again restores the player's first picture.</summary>
    public async void Take(Fighter fighter, Action onChanged)
    {
        var chosen = fighter == Fighter ? null : fighter;
        using var face = await game.Films.DrawFace(chosen is null ? Speakers.Coach : FighterLooks.Of(chosen), Size);
        var picture = Convert.ToBase64String(face.Png());
        _ = game.Popups.Ask(() => game.Backend.User.UpdateUserProfile("", picture), () =>
        {
            game.Settings.SetInt(FighterKey, chosen?.fighter_id ?? 0);
            onChanged();
        });
    }
}
