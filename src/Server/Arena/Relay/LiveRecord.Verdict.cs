using Dorvane.Rules.Battle;

namespace Dorvane.Server.Arena.Relay;

// How the battle was fought. That decides what it pays, and whom its players meet next.
sealed partial class LiveRecord
{
    /// <summary>A player whose turns have taken this long without a blow may only be waiting for the other to give up, and gets nothing for it.</summary>
    static readonly TimeSpan LongIdle = TimeSpan.FromSeconds(15);

    /// <summary>Whoever has used no skill for so long has stopped playing, and nobody loses to that player. A single turn is shorter, so that nobody can avoid a defeat by leaving while the other thinks.</summary>
    static readonly TimeSpan LongestIdle = TimeSpan.FromSeconds(TurnTime.Normal);

    /// <summary>Nobody loses either to a player who has only shielded and healed for so long, and for more turns than a team has in a round. That can last for half an hour, and the other would have to give up.</summary>
    static readonly TimeSpan LongestDefence = TimeSpan.FromSeconds(60);

    /// <summary>Live battles can't be sped up. The factor only allows for inaccurate clocks.</summary>
    const int SlowestHurry = 2;

    readonly IdleTime[] _idle = [new(), new()];

    /// <summary>The last move came before any client could have shown the battle so far: a program has played.</summary>
    bool _isHurried;

    /// <summary>What happens after a player has left changes nothing any more.</summary>
    bool _isCounted;

    /// <summary>The battle was decided by moves, which every client gets to see, and not by a player who left.</summary>
    public bool IsFoughtOut { get; private set; }

    /// <summary>When a player has left, and so decided the battle.</summary>
    public DateTimeOffset? Left { get; private set; }

    /// <summary>The winner's whole team was still standing.</summary>
    public bool IsFlawless { get; private set; }

    /// <summary>There was a real fight: the loser's team has lost a fighter or half of its health, and no faster than clients can show it.</summary>
    public bool IsFought { get; private set; }

    /// <summary>Somebody has left before there was a fight, while the other did nothing, or only defended. Such a battle counts for nobody.</summary>
    public bool IsIdleVictory => WinnerTook(static idle => idle.SinceSkill, _turn.Shown) >= LongestIdle
        || Winner is { } winner && _idle[winner - 1].TurnsSinceBlow > Team.Size && WinnerTook(static idle => idle.SinceBlow, _turn.Shown) >= LongestDefence;

    /// <summary>The winner may only have waited for the other to leave, and gets nothing for it.</summary>
    public bool IsUnearned => WinnerTook(static idle => idle.SinceBlow, _turn.Seen) >= LongIdle;

    TimeSpan WinnerTook(Func<IdleTime, TimeSpan> before, DateTimeOffset since) => Winner is { } winner && !IsFought && Left is { } left
        ? before(_idle[winner - 1]) + (_turn.Player == winner && left > since ? left - since : TimeSpan.Zero) : TimeSpan.Zero;

    /// <summary>Waits for the end, and returns the player who has prevented a fight. Null if there was a real fight, or if both have played to the end.</summary>
    /// <returns>Whoever has stopped playing is to blame, and not the other who gets tired of it.
    /// IsClear is false if one may have been impatient, and the other may only have thought.</returns>
    public async Task<(int Player, bool IsClear)?> FindLetDown()
    {
        await ((Task)End).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (Winner is not { } winner) return null;
        lock (_lock)
        {
            Fight();
            CountStanding(winner);
            // A player who has lost by silence is to blame even after a fight.
            return IsFoughtOut || IsFought && Left is not null ? null : IsIdleVictory ? (winner, true) : (3 - winner, !IsUnearned);
        }
    }

    /// <summary>
    /// How long a player has waited for a fight that never came. If both have played for longer than that, it counts as little as if one had left at once: a connection can break before anybody was in danger.
    /// But it does count, because somebody with many accounts could leave every fight like that.
    /// </summary>
    /// <param name="blamed">Who has prevented the fight.</param>
    /// <param name="began">When the player has begun to search.</param>
    public TimeSpan FindLostTime(int blamed, DateTimeOffset began, DateTimeOffset end)
    {
        if (IsFought) return TimeSpan.Zero;
        // Each battle takes the players some seconds to open.
        var waited = SlowTimeOf(blamed) + (end - LastMove);
        var lost = Started - began + (waited < ShortestEntrance ? ShortestEntrance : waited);
        return end - began < 2 * lost ? lost : ShortestEntrance;
    }

    void CountStanding(int winner)
    {
        if (_isOver || _isCounted) return;
        _isCounted = Left is not null;
        var loser = winner == 1 ? _battle?.player2 : _battle?.player1;
        IsFought = !_isHurried && loser is not null
            && (loser.fighterDeadList.Count > 0 || loser.fighterList.Sum(static fighter => fighter.isDummy ? 0 : 2 * fighter.HP - fighter.maxHP) <= 0);
        var standing = _battle?.GetFighterList(winner).Count(static fighter => fighter is { IsStanding: true, isDummy: false }) ?? _teams[winner - 1].Count;
        IsFlawless = standing >= Team.Size;
    }

    void CountIdle(PlayCore battle, int side, Choice choice, TimeSpan taken)
    {
        var isSkill = choice.Type == SkillDecision.DecisionType.USE_SKILL;
        var isBlow = isSkill && battle.GetCharacterByID(choice.Fighter)?.FindSkill(choice.Skill) is { maxDamage: > 0 };
        _idle[side - 1].EndTurn(taken, isSkill, isBlow);
    }

    // Rewards. Only requests inside their write transaction read these, and change them after the commit.

    /// <summary>Those who had too little energy when the opponent was found. Getting some later changes nothing.</summary>
    readonly HashSet<int> _tired = [.. new[] { first, second }.Where(static player => player.isTired).Select(static player => player.user_id)];
    readonly HashSet<int> _entered = [];

    /// <summary>What each player has got. The first report pays both; null before that.</summary>
    public IReadOnlyDictionary<int, Reward>? Rewards { get; set; }

    /// <summary>The player only practises.</summary>
    public bool IsTired(int userId) => _tired.Contains(userId);

    /// <summary>The player's client has opened the battle.</summary>
    public void Enter(int userId) => _entered.Add(userId);

    /// <summary>True when the battle is paid and this user has nothing left to do with it. A game may still name its last battle when it begins another.</summary>
    public bool IsPast(int userId) => Rewards is not null && (PlayerOf(userId) == 0 || _entered.Contains(userId));
}
