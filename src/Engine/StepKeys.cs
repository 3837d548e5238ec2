using Dorvane.Rules.Time;

namespace Dorvane.Engine;

/// <summary>
/// Decides whether Enter or Space means the next step. Both also strike in battles, and the next step may cost energy,
/// so a press that was probably meant for what was there before doesn't count. Neither does one that comes before the player
/// could see everything that the scene shows: it only lets the rest come sooner.
/// </summary>
sealed class StepKeys(Clock clock)
{
    /// <summary>After something has opened, Space only counts once it hasn't been pressed for so many seconds.</summary>
    const float QuietTime = .8f;

    /// <summary>In seconds. Presses that follow each other faster are meant for the battle.</summary>
    const float StrikeTime = 1.6f;

    /// <summary>In seconds. Once the next step has been offered for that long, a key press means that step.</summary>
    const float OfferTime = 2.5f;

    /// <summary>In seconds. After a key has let everything come at once, nobody can have seen it sooner.</summary>
    public const float LookTime = 1;

    /// <summary>After a key press, what still appears passes in steps of so many seconds, up to so many in a frame. It stops as soon as everything is there, so that nothing is gone again.</summary>
    const float Step = 1 / 30f;
    const int MostSteps = 30;

    /// <summary>When something last opened, or a key was last pressed too early.</summary>
    double _lastStir;

    /// <summary>When a key was last pressed.</summary>
    double _lastPress;
    double _offeredAt;
    bool _isStriking;

    /// <summary>Whether something in the scene still appears, and whether a key has been pressed meanwhile.</summary>
    bool _isRevealing, _isHurried;

    /// <summary>When that has begun, and when the player has seen it.</summary>
    double _revealedFrom, _seenAt;

    /// <summary>A new step is offered.</summary>
    public void Offer() => _offeredAt = clock.Now;

    /// <summary>Something has opened.</summary>
    public void Stir() => _lastStir = clock.Now;

    /// <summary>A battle has ended. Neither key counts until the player has paused or has had time to see the next step.</summary>
    public void EndStrikes() => _isStriking = true;

    /// <inheritdoc cref="Screen.Reveal"/>
    public void Reveal(Clock scene, Func<bool> isThere, float look)
    {
        Forget();
        (_isRevealing, _revealedFrom) = (true, clock.Now);
        clock.Start(this, Await());

        IEnumerator<float> Await()
        {
            while (!isThere())
            {
                yield return 0;
                for (var step = 0; _isHurried && step < MostSteps && !isThere(); step++) scene.Advance(Step);
            }
            (_isRevealing, _seenAt) = (false, clock.Now + (_isHurried ? LookTime : look));
            Offer();
        }
    }

    /// <summary>The scene is gone, and everything in it.</summary>
    public void Forget()
    {
        clock.Stop(this);
        (_isRevealing, _isHurried, _seenAt) = (false, false, 0);
    }

    /// <summary>Whether a key can take a step in the scene. If something still appears, the key lets it come at once.</summary>
    public bool HasSeenAll()
    {
        // The press that has begun it is still the same one in this frame.
        _isHurried |= _isRevealing && clock.Now > _revealedFrom;
        return !_isRevealing && clock.Now >= _seenAt;
    }

    /// <param name="isOffered">Whether there is a step on the player's way. It doesn't count before everything is there.</param>
    /// <param name="isTyping">Space belongs to the text then.</param>
    public bool Means(bool isSpace, bool isOffered, bool isTyping)
    {
        var pause = clock.Now - _lastPress;
        _lastPress = clock.Now;
        var isOfferOld = isOffered && !_isRevealing && clock.Now - _offeredAt > OfferTime;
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
