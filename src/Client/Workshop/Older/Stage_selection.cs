/*
 * Shows one street at a time, with two arrow buttons that step through Streets as a ring. The
 * constructor and both buttons go through Show, which wraps the index, sets the name and replaces
 * the picture. Draw builds that picture from the layers of the street's backdrop.
 */
using Dorvane.Art;
using Dorvane.Art.Scenery;
using SkiaSharp;

namespace Dorvane.Client.Workshop.Older;

/// <summary>Pictures of nine streets in an endless loop, one at a time.</summary>
sealed class Stage_selection : Panel
{
    const int Wide = 480, High = 200;

    /// <summary>
    /// The paths are keys for Backdrops.Find and must keep their exact spelling; Draw would throw
    /// on a path that isn't found.
    /// </summary>
    static readonly (string Name, string Path)[] Streets =
    [
        ("Night market", "Stage/STG001 The Streets/BG TheStreet 1"),
        ("Docks", "Stage/STG001 The Streets/BG TheStreet 2"),
        ("Backstreet", "Stage/STG001 The Streets/BG TheStreet 3"),
        ("Platform", "Stage/STG002 Train Staion/BG TrainStation 1"),
        ("Concourse", "Stage/STG002 Train Staion/BG TrainStation 2"),
        ("Tracks", "Stage/STG002 Train Staion/BG TrainStation 3"),
        ("Container homes", "Stage/STG003 District 99/District 99 1"),
        ("Container alley", "Stage/STG003 District 99/District 99 2"),
        ("Concert", "Stage/STG003 District 99/District 99 3"),
    ];

    readonly GameHost _game;
    readonly Panel _picture;
    readonly TextView _name;
    int _street;

    public Stage_selection(GameHost game)
    {
        var ui = (_game = game).Ui;
        (Background, Padding) = (ui.Frames.Panel, new(18));
        _picture = new Panel { Background = ui.Frames.Inset }.Sized(Wide, High);
        _name = ui.Text("", TextStyles.Subtitle).Centered().Middle();
        this.With(new VerticalStackPanel { Spacing = 12, Width = Wide }.With(_picture, new Panel().With(
            ui.IconButton("ui/left", "Street left", () => Show(_street - 1), ButtonRole.Normal, 64), _name,
            ui.IconButton("ui/right", "Street right", () => Show(_street + 1), ButtonRole.Normal, 64).FromRight())));
        Show(0);
    }

    void Show(int street)
    {
        // Adding the length keeps the remainder from being negative: left of the first street is
        // (-1 + 9) % 9 = 8, and right of the last is (9 + 9) % 9 = 0.
        _street = (street + Streets.Length) % Streets.Length;
        var (name, path) = Streets[_street];
        _name.Text = name;
        _picture.Widgets.Clear();
        _picture.Widgets.Add(new PictureView(_game.Pictures, "street " + path, () => Draw(path)).Sized(Wide, High));
    }

    static SKBitmap Draw(string path)
    {
        var picture = Bitmaps.Create(Wide, High);
        using var canvas = new SKCanvas(picture);
        foreach (var layer in Backdrops.Find(path)!.Layers)
        {
            using var sheet = layer.Render();
            // Each layer covers the ones before it. The height follows from the backdrop's
            // proportions, and whatever exceeds the bitmap is cut off at the bottom.
            canvas.DrawBitmap(sheet, SKRect.Create(Wide, Wide * Backdrop.Height / Backdrop.Width), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        return picture;
    }
}
