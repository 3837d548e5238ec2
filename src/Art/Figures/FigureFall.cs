using System.Numerics;

namespace Dorvane.Art.Figures;

/// <summary>How a beaten figure falls: it rotates backward around a point, and stays there.</summary>
/// <param name="Degrees">The angle of the rotation.</param>
/// <param name="Around">The centre of the rotation, relative to the point between the feet.</param>
public readonly record struct FigureFall(float Degrees, Vector2 Around = default);
