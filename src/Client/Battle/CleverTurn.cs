using Dorvane.Art.Figures;

namespace Dorvane.Client.Battle;

/// <summary>Something clever that the player has done in a fight, perhaps several times.</summary>
/// <param name="One">"1 blow stopped"</param>
/// <param name="Several">"{0} blows stopped"</param>
/// <param name="Face">Whom it was about the last time.</param>
public sealed record CleverTurn(string One, string Several, FigureLook Face)
{
    public int Count { get; init; } = 1;

    /// <summary>Somebody would have fallen otherwise. Nothing deserves more praise.</summary>
    public bool IsRescue { get; init; }

    public string Words => Tell(Count);

    public string Tell(int count) => count == 1 ? One : string.Format(null, Several, count);
}
