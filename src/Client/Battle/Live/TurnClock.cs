using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle.Live;

/// <summary>
/// How long a turn in the arena may take. Who is slow has less time for the next one, and an opponent who has stopped playing doesn't hold up the battle for ever.
/// </summary>
/// <param name="isBetweenPeople">Bots neither wait nor hurry anybody.</param>
public sealed class TurnClock(bool isBetweenPeople)
{
    public const int normalTime = TurnTime.Normal, penaltyLimitTime = 5;

    /// <summary>Seconds that are kept for the way of the messages: the player sees that many less.</summary>
    const int Reserve = 5;

    /// <summary>What a player sees at the beginning of a turn, unless it was slow before.</summary>
    public const int ShownTime = normalTime - Reserve;

    /// <summary>Seconds over the time after which the relay is asked, and after which nobody will answer any more.</summary>
    const int AskAfter = 15, GiveUpAfter = 20, AskAgainAfter = 5;

    float _own = normalTime, _opponents = normalTime;
    bool _isOwnTurn, _hasAsked;

    /// <summary>Somebody has to choose.</summary>
    public bool readyToCount { get; private set; }

    /// <summary>What is left of the turn, with the reserve.</summary>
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

    /// <summary>The opponent is long over its time: the relay may know more.</summary>
    public event Action? OpponentIsLate;

    /// <summary>Nobody has answered.</summary>
    public event Action? NobodyIsThere;

    public void StartTurn(bool isOwn)
    {
        (_isOwnTurn, readyToCount, _hasAsked, MinustimeCount, timeCount) = (isOwn, true, false, 1, normalTime);
        if (!isBetweenPeople) return;
        ref var last = ref isOwn ? ref _own : ref _opponents;
        last = TurnTime.Next(last, isOwn ? isReduceTimeSide_1 : isReduceTimeSide_2);
        timeCount = last;
    }

    /// <summary>The turn's choice is made, here or there.</summary>
    public void EndTurn()
    {
        if (readyToCount && _isOwnTurn) SetSlowPenalty();
        readyToCount = false;
    }

    void SetSlowPenalty() => isReduceTimeSide_1 = IsUsedUp || Shown <= penaltyLimitTime;

    public void UseUp() => IsUsedUp = isReduceTimeSide_1 = true;

    /// <summary>The relay has answered that the opponent still has time: its game may have come late.</summary>
    public void WaitOn() => (_hasAsked, MinustimeCount) = (false, AskAfter - AskAgainAfter);

    public void TimeCountLimit(float seconds)
    {
        if (!readyToCount) return;
        timeCount -= seconds;
        if (!IsOver) return;
        if (_isOwnTurn)
        {
            // The choice that follows ends the turn. Until the battle can take it, the time stays up.
            TimeIsUp?.Invoke();
            return;
        }
        if (!isBetweenPeople) return;
        MinustimeCount += seconds;
        if (MinustimeCount >= AskAfter && !_hasAsked)
        {
            _hasAsked = true;
            OpponentIsLate?.Invoke();
        }
        if (MinustimeCount < GiveUpAfter) return;
        readyToCount = false;
        NobodyIsThere?.Invoke();
    }
}
