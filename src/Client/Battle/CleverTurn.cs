using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Something clever that the player has done in a fight, perhaps several times.</summary>
/// <param name="One">"1 blow stopped"</param>
/// <param name="Several">"{0} blows stopped"</param>
/// <param name="Face">The fighter or enemy that it was about the last time.</param>
public sealed record CleverTurn(string One, string Several, FigureLook Face)
{
    public int Count { get; init; } = 1;

    /// <summary>The fighter that would have lost its last HP otherwise. Nothing deserves more praise.</summary>
    public Character? Saved { get; init; }

    public bool IsRescue => Saved is not null;

    public string Words => Tell(Count);

    public string Tell(int count) => count == 1 ? One : string.Format(null, Several, count);
}
