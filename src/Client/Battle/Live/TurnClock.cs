using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Live;

/// <summary>
/// The time limit of turns in the arena. A slow player has less time for the next turn, and an opponent who has stopped playing can't hold up the battle for ever.
/// </summary>
/// <param name="isBetweenPeople">False against bots: then the limit never gets shorter, and no opponent can be late.</param>
public sealed class TurnClock(bool isBetweenPeople)
{
    public const int normalTime = TurnTime.Normal, penaltyLimitTime = 5;

    /// <summary>Seconds reserved for the delay of messages. The player sees that much less time.</summary>
    const int Reserve = 5;

    /// <summary>What a player sees at the beginning of a turn, unless it was slow before.</summary>
    public const int ShownTime = normalTime - Reserve;

    /// <summary>Seconds after the limit: when the relay is asked, when the opponent counts as gone, and until the relay is asked again.</summary>
    const int AskAfter = 15, GiveUpAfter = 20, AskAgainAfter = 5;

    /// <summary>A longer frame doesn't count in full against a late opponent: this computer may have been asleep, and the opponent's move waits to be read.</summary>
    const float LongestFrame = 1;

    float _own = normalTime, _opponents = normalTime;
    bool _isOwnTurn, _hasAsked;

    /// <summary>The time of a turn is running.</summary>
    public bool readyToCount { get; private set; }

    /// <summary>Seconds left in the turn, with the reserve.</summary>
    public float timeCount { get; private set; } = normalTime;

    /// <summary>Seconds that the opponent is over its time.</summary>
    public float MinustimeCount { get; private set; } = 1;

    /// <summary>The player here was slow in its last turn, or the opponent was.</summary>
    public bool isReduceTimeSide_1 { get; private set; }
    public bool isReduceTimeSide_2 { get; set; }

    /// <summary>The player here has no time left for the whole battle: the relay counts every turn as slow.</summary>
    public bool IsUsedUp { get; private set; }

    public float Shown => timeCount - Reserve;
    public bool IsOver => timeCount < Reserve;

    /// <summary>The player here has let its time run out.</summary>
    public event Action? TimeIsUp;

    /// <summary>The opponent is so late that the relay should be asked.</summary>
    public event Action? OpponentIsLate;

    /// <summary>Neither the opponent nor the relay has answered.</summary>
    public event Action? NoAnswer;

    public void StartTurn(bool isOwn)
    {
        (_isOwnTurn, readyToCount, _hasAsked, MinustimeCount, timeCount) = (isOwn, true, false, 1, normalTime);
        if (!isBetweenPeople) return;
        ref var last = ref isOwn ? ref _own : ref _opponents;
        last = TurnTime.Next(last, isOwn ? isReduceTimeSide_1 : isReduceTimeSide_2);
        timeCount = last;
    }

    /// <summary>Stops the time, because the choice of this turn has been made.</summary>
    public void EndTurn()
    {
        if (readyToCount && _isOwnTurn) SetSlowPenalty();
        readyToCount = false;
    }

    void SetSlowPenalty() => isReduceTimeSide_1 = IsUsedUp || Shown <= penaltyLimitTime;

    public void UseUp() => IsUsedUp = isReduceTimeSide_1 = true;

    /// <summary>Gives the opponent more time: the relay has answered that there is some left, perhaps because the turn began later there.</summary>
    public void WaitOn() => (_hasAsked, MinustimeCount) = (false, AskAfter - AskAgainAfter);

    public void TimeCountLimit(float seconds)
    {
        if (!readyToCount) return;
        timeCount -= seconds;
        if (!IsOver) return;
        if (_isOwnTurn)
        {
            // The choice that follows ends the turn. Until the battle can take it, this is repeated in every frame.
            TimeIsUp?.Invoke();
            return;
        }
        if (!isBetweenPeople) return;
        MinustimeCount += Math.Min(seconds, LongestFrame);
        if (MinustimeCount >= AskAfter && !_hasAsked)
        {
            _hasAsked = true;
            OpponentIsLate?.Invoke();
        }
        if (MinustimeCount < GiveUpAfter) return;
        readyToCount = false;
        NoAnswer?.Invoke();
    }
}
