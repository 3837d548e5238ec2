using Dorvane.Rules.Battle;

namespace Dorvane.Server.Arena.Relay;

// How the battle was fought. That decides its rewards, and the next opponents of its players.
sealed partial class LiveRecord
{
    /// <summary>
    /// A player who leaves doesn't lose if the opponent's turns have taken this long since the opponent's last blow. Otherwise players could win by only waiting, shielding or healing until the other gives up.
    /// It is longer than a single turn, so that leaving while the opponent thinks is still a defeat.
    /// </summary>
    static readonly TimeSpan LongestIdle = TimeSpan.FromMinutes(1);

    /// <summary>Each turn counts as at least this long. Otherwise a program that passes at once would never seem idle.</summary>
    static readonly TimeSpan ShortestTurn = TimeSpan.FromSeconds(5);

    /// <summary>How long each player's turns have taken since the last blow.</summary>
    readonly TimeSpan[] _idle = new TimeSpan[2];

    /// <summary>What happens after the decision changes nothing any more.</summary>
    bool _isJudged;

    /// <summary>When a player has left, and so decided the battle.</summary>
    DateTimeOffset? _left;

    /// <summary>The battle was decided by moves, which every client gets to see, and not by a player who left.</summary>
    public bool IsFoughtOut { get; private set; }

    /// <summary>The winner's whole team was still standing.</summary>
    public bool IsFlawless { get; private set; }

    /// <summary>There was a real fight: the loser's team has lost a fighter or half of its health.</summary>
    public bool IsFought { get; private set; }

    /// <summary>The loser has left before there was a fight, and the winner had only waited or defended. Such a battle counts for neither player.</summary>
    public bool IsIdleVictory { get; private set; }

    /// <summary>Waits for the end, and returns the player who has prevented a fight. Null if there was one.</summary>
    public async Task<int?> FindLetDown()
    {
        await ((Task)End).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (GetWinner() is not { } winner || IsFoughtOut) return null;
        // A player who has lost by silence is to blame even after a fight.
        if (IsFought && _left is not null) return null;
        return IsIdleVictory ? winner : 3 - winner;
    }

    /// <summary>Notes how the battle was fought, once it is decided.</summary>
    void Judge()
    {
        if (_isJudged || Winner is not { } winner) return;
        _isJudged = true;
        var loser = winner == 1 ? _battle?.player2 : _battle?.player1;
        IsFought = loser is not null && (loser.fighterDeadList.Count > 0 || loser.fighterList.Sum(static fighter => fighter.isDummy ? 0 : 2 * fighter.HP - fighter.maxHP) <= 0);
        var standing = _battle?.GetFighterList(winner).Count(static fighter => fighter is { IsStanding: true, isDummy: false }) ?? _teams[winner - 1].Count;
        IsFlawless = standing >= Team.Size;

        if (IsFought || _left is not { } left) return;
        var idle = _idle[winner - 1];
        if (_battle is { IsWaitingForChoice: true } battle && battle.GetNowTurnFighter()!.side == winner && left > _shown) idle += left - _shown;
        IsIdleVictory = idle >= LongestIdle;
    }

    void CountIdle(PlayCore battle, int side, Choice choice, TimeSpan taken)
    {
        var isBlow = choice.Type == SkillDecision.DecisionType.USE_SKILL && battle.GetCharacterByID(choice.Fighter)?.FindSkill(choice.Skill) is { DealsDamage: true };
        if (isBlow) _idle[side - 1] = TimeSpan.Zero;
        else _idle[side - 1] += taken > ShortestTurn ? taken : ShortestTurn;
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
