using SkiaSharp;

namespace Dorvane.Art.Figures.Looks;

/// <summary>The areas in which the game expects the face on sheets and cards, by class.</summary>
static class FaceCuts
{
    /// <summary>The lower left corners of the 30 x 30 area on a sheet and the 90 x 90 area on a card, measured from the lower edge.</summary>
    static readonly (int SheetY, int CardX, int CardY)[] Corners =
    [
        (313, 140, 285), (314, 140, 275), (324, 150, 315), (310, 145, 260), (312, 140, 270), (310, 135, 250), (310, 140, 260), (324, 150, 295), (310, 140, 270),
    ];

    /// <summary>The lower edges of the 200 x 200 area on a card.</summary>
    static readonly int[] Busts = [220, 220, 245, 195, 205, 195, 195, 245, 205];

    public static SKPoint Sheet(FigureLook look) => new(65, FigureSheet.Height - Corners[look.ClassId].SheetY - 9);

    public static SKPoint Card(FigureLook look) => new(Corners[look.ClassId].CardX + 45, FighterCard.Height - Corners[look.ClassId].CardY - 42);

    /// <summary>The face on a sheet of any height.</summary>
    public static SKRectI Sheet(int classId, int sheetHeight) => SKRectI.Create(50, sheetHeight - Corners[classId].SheetY - 30, 30, 30);

    /// <summary>Head and shoulders on a card of any height.</summary>
    public static SKRectI Bust(int classId, int cardHeight) => SKRectI.Create(80, cardHeight - Busts[classId] - 200, 200, 200);
}
