using SkiaSharp;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>What makes somebody the leader whom nobody mistakes for one of the others.</summary>
static class Leaders
{
    static readonly Piece[] Cloak = [new Tail(Behind, Cape, -.3f, 0, -96, 262, 96, 190) { Notched = true, Bow = 18, Swing = 1.1f }];

    public static FigureLook Make(FigureLook look) => look with { Name = look.Name + " leader", Costume = look.Costume with { Pieces = [.. Cloak, .. look.Costume.Pieces] } };
}
