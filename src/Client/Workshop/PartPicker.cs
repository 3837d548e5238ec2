using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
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

    /// <summary>The id of the chosen part, or an empty text.</summary>
    public string this[PartType type] => _labels[(int)type].Text;

    /// <summary>The figure made of the chosen parts. Null if one is missing.</summary>
    public FigureLook? Look => Assemble(type => this[type]);

    /// <summary>The id of a random part, or an empty text if the class has none of this type.</summary>
    public static string AnyPart(Fighter.Class owner, PartType type) => PartsOf((int)owner, type).ToArray() is { Length: > 0 } parts ? Random.Shared.GetItems(parts, 1)[0].ID : "";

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

    FigureLook? Assemble(Func<PartType, string> part) => CreateCharacter((int)Class,
        part(PartType.Top), part(PartType.Face), part(PartType.Skin), part(PartType.CostumeA), part(PartType.CostumeB), part(PartType.All));

    /// <summary>Shows each part on the current figure.</summary>
    void OpenParts(PartType type)
    {
        var ui = _game.Ui;
        var parts = PartsOf((int)Class, type).ToList();
        var rows = Math.Clamp((parts.Count + Columns - 1) / Columns, 1, MostRows);
        var (width, height) = (Columns * (CellWide + CellGrid.Gap) + Scroller.BarRoom, rows * (CellHigh + CellGrid.Gap));
        var showsWhole = type is PartType.CostumeA or PartType.CostumeB or PartType.All;
        var grid = new CellGrid<CharacterPartData, PartCell>(_game, width, height, () => new(_game, showsWhole, Choose),
            (cell, part) => cell.Show(part.ID, Assemble(other => other == type ? part.ID : PartOf(other)), part.ID == this[type]),
            empty: $"{Class} has no parts of this kind.");
        grid.Show(parts);
        _game.Screen.Open(ui.Window(Names[(int)type].ToUpperInvariant(), grid.Width!.Value, grid));

        string PartOf(PartType other) => this[other] is { Length: > 0 } chosen ? chosen : PartsOf((int)Class, other).FirstOrDefault()?.ID ?? "";

        void Choose(string id)
        {
            _game.Screen.CloseTop();
            _labels[(int)type].Text = id;
            PartChosen?.Invoke();
        }
    }

    /// <summary>A part in the list.</summary>
    sealed class PartCell : Panel
    {
        readonly GameHost _game;
        readonly bool _showsWhole;
        readonly Panel _picture = new Panel().Sized(PictureSize, PictureSize).Centered();
        readonly TextView _id;
        readonly Button _tile;

        public PartCell(GameHost game, bool showsWhole, Action<string> onClick)
        {
            (_game, _showsWhole, Width, Height) = (game, showsWhole, CellWide, CellHigh);
            _id = game.Ui.Text("", TextStyles.Small with { Color = Palette.Paper }).Centered().FromBottom();
            _tile = game.Ui.Tile(new Panel().With(_picture, _id), () => onClick(_id.Text), CellWide, CellHigh);
            Widgets.Add(_tile);
        }

        public void Show(string id, FigureLook? look, bool isChosen)
        {
            _id.Text = id;
            _picture.Widgets.Clear();
            if (look is not null) _picture.Widgets.Add(_showsWhole
                ? new PictureView(_game.Pictures, $"whole {look.Name}", () => DrawWhole(look)).Sized(PictureSize, PictureSize) : new FaceView(_game, look, PictureSize));
            _game.Ui.Choose(_tile, isChosen);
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
}
