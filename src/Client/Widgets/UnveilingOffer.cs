namespace Dorvane.Client.Widgets;

/// <summary>What an <see cref="Unveiling"/> offers to do at once with the things that it shows.</summary>
public abstract class UnveilingOffer : Panel
{
    public const int Gap = 20;

    /// <summary>Called when the player has taken the offer.</summary>
    public Action Taken { protected get; set; } = static () => { };
}
