using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using SkiaSharp;
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Client.Workshop;

/// <summary>Lists for choosing a class and its body parts. Enemies have one part for the whole body, all others have the other five.</summary>
public sealed class PartPicker : VerticalStackPanel
{
    const int RowHigh = 60, CellWide = 300, CellHigh = 220, PictureSize = 150, Columns = 4, MostRows = 3;

    static readonly string[] Names = ["Top", "Face", "Skin", "Costume A", "Costume B", "Whole body"];

    readonly GameHost _game;
    readonly DropDown _classes;
    readonly Button[] _rows;
    readonly TextView[] _labels;

    public PartPicker(GameHost game, int width)
    {
        (_game, Spacing, Width) = (game, 8, width);
        _classes = game.Ui.DropDown(Enum.GetNames<Fighter.Class>(), 0, index => SetClass((Fighter.Class)index), width);
        _labels = [.. Names.Select(_ => game.Ui.Text("", TextStyles.Small with { Color = Palette.Paper }).FromRight().Middle())];
        _rows = [.. Names.Select((name, type) =>
        {
            var row = game.Ui.Tile(new Panel().With(game.Ui.Text(name, TextStyles.Small).Middle(), _labels[type]), () => OpenParts((PartType)type), width, RowHigh);
            (row.Padding, row.Visible) = (new Thickness(20, 6), false);
            return row;
        })];
        this.With(_classes).With(_rows);
    }

    /// <summary>Raised when the class has changed, and no parts are chosen yet.</summary>
    public event Action? ClassChanged;

    /// <summary>Raised when the player has chosen a part. <see cref="Look"/> is set once all parts are chosen.</summary>
    public event Action? PartChosen;

    public Fighter.Class Class { get; private set; }

    /// <summary>A fighter made of the chosen parts. The id of a part that isn't chosen yet is empty.</summary>
    public Character.CharacterData Recruit => Assemble(Class, type => _labels[(int)type].Text);

    /// <summary>The figure made of the chosen parts. Null if one is missing.</summary>
    public FigureLook? Look => FighterLooks.Of(Recruit);

    /// <summary>A fighter of random parts.</summary>
    public static Character.CharacterData Draw(Fighter.Class kind) =>
        Assemble(kind, type => PartsOf((int)kind, type).ToArray() is { Length: > 0 } parts ? Random.Shared.GetItems(parts, 1)[0].ID : "");

    static Character.CharacterData Assemble(Fighter.Class kind, Func<PartType, string> part) => new()
    {
        characterType = kind,
        topID = part(PartType.Top),
        faceID = part(PartType.Face),
        skinID = part(PartType.Skin),
        costumeAID = part(PartType.CostumeA),
        costumeBID = part(PartType.CostumeB),
        allID = part(PartType.All),
    };

    /// <summary>Clears all parts, because they belong to the previous class.</summary>
    public void SetClass(Fighter.Class chosen)
    {
        _classes.Selected = (int)(Class = chosen);
        foreach (var (type, row) in _rows.Index())
        {
            _labels[type].Text = "";
            row.Visible = type == (int)PartType.All == (chosen == Fighter.Class.Monster);
        }
        ClassChanged?.Invoke();
    }

    /// <summary>Shows each part on the current figure. Parts that aren't chosen yet are the first of their kind.</summary>
    void OpenParts(PartType type)
    {
        var ui = _game.Ui;
        var parts = PartsOf((int)Class, type).ToList();
        var rows = Math.Clamp((parts.Count + Columns - 1) / Columns, 1, MostRows);
        var grid = new CellGrid<CharacterPartData, PickCell>(_game, Columns * (CellWide + CellGrid.Gap) + Scroller.BarRoom, rows * (CellHigh + CellGrid.Gap),
            () => new(ui, CellWide, CellHigh), (cell, part) => cell.Show(Picture(part.ID), part.ID, () => Choose(part.ID), part.ID == _labels[(int)type].Text),
            empty: $"{Class} has no parts of this kind.");
        grid.Show(parts);
        _game.Screen.Open(ui.Window(Names[(int)type].ToUpperInvariant(), grid.Width!.Value, grid));

        Widget? Picture(string id)
        {
            var look = FighterLooks.Of(Assemble(Class, other => other == type ? id
                : _labels[(int)other].Text is { Length: > 0 } chosen ? chosen : PartsOf((int)Class, other).FirstOrDefault()?.ID ?? ""));
            return look is null ? null
                : type is PartType.CostumeA or PartType.CostumeB or PartType.All
                    ? new PictureView(_game.Pictures, $"whole {look.Name}", () => DrawWhole(look)).Sized(PictureSize, PictureSize) : new FaceView(_game, look, PictureSize);
        }

        void Choose(string id)
        {
            _game.Screen.CloseTop();
            _labels[(int)type].Text = id;
            PartChosen?.Invoke();
        }
    }

    /// <summary>Draws the whole figure, because there is more to a costume than its collar.</summary>
    static SKBitmap DrawWhole(FigureLook look)
    {
        var picture = Bitmaps.Create(PictureSize, PictureSize);
        using var canvas = new SKCanvas(picture);
        canvas.Translate(PictureSize * .46f, PictureSize * .96f);
        canvas.Scale(PictureSize * .8f / FigurePainter.Height);
        FigurePainter.Draw(canvas, look, FigurePose.OneFrameIdle, 0);
        return picture;
    }
}
