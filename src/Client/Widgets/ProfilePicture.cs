using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Records;
using SkiaSharp;

namespace Dorvane.Client.Widgets;

/// <summary>Uses the face of one of the player's fighters as the profile picture.</summary>
public sealed class ProfilePicture(GameHost game)
{
    /// <summary>The fighter whose face was found in a picture, and that picture.</summary>
    const string FighterKey = "ProfileFighterID", PictureKey = "USER_PROFILE_PIC_BASE64";

    const int Size = 128, Columns = 6;

    List<Fighter> Fighters => game.Session.fighters ?? [];

    string Picture => game.Session.userInfo?.profileImage ?? "";

    bool IsKnown => game.Settings.GetString(PictureKey) == Picture;

    Fighter? Remembered => Fighters.Find(fighter => fighter.fighter_id == game.Settings.GetInt(FighterKey));

    /// <summary>Whose face the picture shows. Null until the player chooses one, for a face that nobody in the club has, and before <see cref="Find"/>.</summary>
    public Fighter? Fighter => IsKnown ? Remembered : null;

    /// <summary>Finds that fighter if the picture was chosen on another computer, because the server only has the picture.</summary>
    public async Task Find()
    {
        var picture = Picture;
        if (picture.Length == 0 || IsKnown) return;
        using var shown = await PictureLibrary.Paint(() => PlayerPicture.Read(picture));
        var found = Remembered;
        foreach (var fighter in shown is null ? [] : Fighters)
        {
            using var face = await game.Films.DrawFace(FighterLooks.Of(fighter), Size);
            if (!IsSame(face, shown!)) continue;
            found = fighter;
            break;
        }
        // The player may have chosen another picture meanwhile.
        if (picture == Picture) Remember(found, picture);
    }

    /// <summary>Two computers may draw the edges of a face a little differently.</summary>
    static bool IsSame(SKBitmap face, SKBitmap other)
    {
        ReadOnlySpan<byte> one = face.GetPixelSpan(), two = other.GetPixelSpan();
        if (one.Length != two.Length) return false;
        var difference = 0;
        for (var i = 0; i < one.Length; i++) difference += Math.Abs(one[i] - two[i]);
        return difference < one.Length / 16;
    }

    void Remember(Fighter? fighter, string picture)
    {
        game.Settings.SetInt(FighterKey, fighter?.fighter_id ?? 0);
        game.Settings.SetString(PictureKey, picture);
    }

    /// <summary>Opens the selection. The picture changes once the server has saved it.</summary>
    public async void Open(Action onChanged)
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
        await Find();
        grid.Refresh();

        void Choose(Fighter fighter)
        {
            game.Screen.CloseTop();
            Take(fighter, onChanged);
        }
    }

    /// <summary>Uploads a fighter's face, and selects the fighter once the server has saved it. Whoever is selected already makes room for the player's first face.</summary>
    public async void Take(Fighter fighter, Action onChanged)
    {
        var chosen = fighter == Fighter ? null : fighter;
        using var face = await game.Films.DrawFace(chosen is null ? Speakers.Coach : FighterLooks.Of(chosen), Size);
        var picture = Convert.ToBase64String(face.Png());
        _ = game.Popups.Ask(() => game.Backend.User.UpdateUserProfile("", picture), () =>
        {
            Remember(chosen, Picture);
            onChanged();
        });
    }
}
