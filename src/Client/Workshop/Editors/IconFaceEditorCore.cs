/*
 * Draws the sheet of one fixed fighter, shows it enlarged, and displays the rectangle that the
 * user describes in four fields. Prepare and Start ask for the sheet with the same name and
 * drawing method. The button leads to CreateIconImage, which reads the fields, converts the
 * rectangle to texture coordinates and replaces the content of the picture panel. Nothing is
 * stored; the result is only seen on the screen.
 */
using System.Diagnostics;
using System.Globalization;
using Dorvane.Art.Figures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.TextureAtlases;
using SkiaSharp;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>Shows a fighter's sprite sheet, and cuts out the part that four numbers describe, to find the position of the face.</summary>
public sealed class IconFaceEditorCore(GameHost game) : ToolScene(game, "Face icons", "X and Y are counted from the lower left corner of the sheet.")
{
    const string Sheet = "face editor sheet";
    const int Zoom = 2, Wide = 716, IconHigh = 360;

    readonly Panel _iconImage = new();
    /// <summary>
    /// In the order X, Y, width, height, on which both the labels and the reading of the numbers
    /// depend. Empty until Start.
    /// </summary>
    TextField[] _fields = [];
    Texture2D _texture = null!;

    public override Task Prepare(IProgress<float> progress) =>
        Task.WhenAll(base.Prepare(progress), Game.Pictures.Prepare(Sheet, DrawSheet));

    static SKBitmap DrawSheet() => FigureSheet.Draw(FigureLooks.ForFighter(classId: 1, seed: 1));

    public override void Start()
    {
        base.Start();
        var ui = Game.Ui;
        _texture = Game.Pictures.Get(Sheet, DrawSheet);
        // The start values cover the whole sheet, so cutting out at once shows all of it.
        _fields = [.. new[] { 0, 0, _texture.Width, _texture.Height }.Select(number => ui.Field("0", 200, static letter => char.IsAsciiDigit(letter) || letter is '.' or '-', 8, $"{number}"))];
        var rows = new VerticalStackPanel { Spacing = 14 };
        foreach (var (name, field) in new[] { "X", "Y", "Width", "Height" }.Zip(_fields))
        {
            field.Id = name;
            rows.Widgets.Add(new Panel { Width = Wide }.With(ui.Text(name, TextStyles.Body).Middle(), field.FromRight()));
        }
        rows.Widgets.Add(ui.Button("CUT OUT", CreateIconImage, ButtonRole.Primary, Wide));
        Root.With(
            ui.Panel().At(28, Top).With(ui.Image(_texture, _texture.Width * Zoom)),
            ui.Panel().At(1120, Top).With(rows),
            ui.Panel().At(1120, Top + 480).With(_iconImage.Sized(Wide, IconHigh).With(ui.Text("Here stands what you cut out.", TextStyles.Small).Centered().Middle())));
    }

    /// <summary>Invalid numbers leave the picture unchanged.</summary>
    void CreateIconImage()
    {
        var numbers = new List<float>();
        foreach (var field in _fields)
            if (float.TryParse(field.Text, NumberStyles.Float, CultureInfo.CurrentCulture, out var number)) numbers.Add(number);
        // Text that isn't a number was left out above, so one bad field leaves three numbers and
        // the pattern fails.
        if (numbers is not [var x, var y, var width, var height])
        {
            Fail("Please type four numbers.");
            return;
        }
        // Texture rows count from the top, but Y from the bottom. On a sheet 100 high, Y 10 and
        // height 30 give 100 - 10 - 30 = 60 as the upper edge.
        var part = new Rectangle((int)x, (int)(_texture.Height - y - height), (int)width, (int)height);
        // Checks the whole numbers after the cast: a width of 0.5 has become 0 and is refused. A
        // part may touch the edges of the sheet.
        if (part.Width <= 0 || part.Height <= 0 || !_texture.Bounds.Contains(part)) Fail("This lies outside the sheet.");
        else
        {
            // As large as possible.
            var zoom = Math.Min(Wide / width, IconHigh / height);
            // The smaller ratio keeps the proportions: a part of 100 by 90 gets zoom 4 from 360 /
            // 90, not 7.16 from 716 / 100, and is shown at 400 by 360.
            _iconImage.Widgets.Clear();
            _iconImage.Widgets.Add(new Image { Renderable = new TextureRegion(_texture, part), ResizeMode = ImageResizeMode.Stretch }
                .Sized((int)(part.Width * zoom), (int)(part.Height * zoom)).Centered().Middle());
        }
    }

    /// <summary>
    /// Only reports; the caller itself has to leave the picture alone.
    /// </summary>
    void Fail(string reason)
    {
        Trace.TraceWarning(reason);
        Game.Popups.ShowWarnError(reason);
    }
}
