using System.Numerics;

namespace Dorvane.Art.Figures;

/// <summary>How a figure goes down when it is beaten: it turns backward around a point, and lies then.</summary>
/// <param name="Degrees">How far it turns.</param>
/// <param name="Around">The point, from between its feet.</param>
public readonly record struct FigureFall(float Degrees, Vector2 Around = default);
