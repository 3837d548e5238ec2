namespace Dorvane.Art.Figures;

/// <summary>Who a figure is: everything that the painter needs to draw one fighter or enemy.</summary>
public sealed record FigureLook(string Name);
