using Dorvane.Rules.Time;

namespace Dorvane.Engine;

/// <summary>
/// Decides whether Enter or Space means the next step. Both also strike in battles, and the next step may cost energy,
/// so a press that was probably meant for what was there before doesn't count.
/// </summary>
sealed class StepKeys(Clock clock)
{
    /// <summary>After something has opened, Space only counts once it hasn't been pressed for so many seconds.</summary>
    const float QuietTime = .8f;

    /// <summary>In seconds. Presses that follow each other faster are meant for the battle.</summary>
    const float StrikeTime = 1.6f;

    /// <summary>In seconds. Once the next step has been offered for that long, a key press means that step.</summary>
    const float OfferTime = 2.5f;

    /// <summary>When something last opened, or a key was last pressed too early.</summary>
    double _lastStir;

    /// <summary>When a key was last pressed.</summary>
    double _lastPress;
    double _offeredAt;
    bool _isStriking;

    /// <summary>A new step is offered.</summary>
    public void Offer() => _offeredAt = clock.Now;

    /// <summary>Something has opened.</summary>
    public void Stir() => _lastStir = clock.Now;

    /// <summary>A battle has ended. Neither key counts until the player has paused or has had time to see the next step.</summary>
    public void EndStrikes() => _isStriking = true;

    /// <param name="isOffered">Whether there is a step on the player's way.</param>
    /// <param name="isTyping">Space belongs to the text then.</param>
    public bool Means(bool isSpace, bool isOffered, bool isTyping)
    {
        var pause = clock.Now - _lastPress;
        _lastPress = clock.Now;
        var isOfferOld = isOffered && clock.Now - _offeredAt > OfferTime;
        if (_isStriking && pause < StrikeTime && !isOfferOld && !isTyping) return false;
        if (!isSpace) return true;
        if (isTyping) return false;
        if (isOfferOld || clock.Now - _lastStir > QuietTime) return true;
        Stir();
        return false;
    }

    /// <param name="isTaken">If there was no step to take yet, the player means something else by this key, and probably by the next press too.</param>
    public void Press(bool isTaken)
    {
        if (isTaken) _isStriking = false;
        else Stir();
    }
}
