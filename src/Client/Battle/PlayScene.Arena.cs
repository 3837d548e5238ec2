using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// What only arena battles have: a time limit for turns, and the connection to the other player in live ones.
public sealed partial class PlayScene
{
    LiveBattle? _live;
    TurnClock? _turns;
    ArenaStatus? _arena;

    /// <summary>The live battle that is fought or watched here; null in all others.</summary>
    public LiveMatch? Match => _isWarmUp ? null : _encounter.Live;

    /// <summary>The player only watches.</summary>
    public bool IsWatched => Match is { IsWatched: true };

    public LiveBattle? Live => _live;

    /// <summary>On a slow computer, a live battle moves in larger steps instead of more slowly: the time of the player's next turn goes on at the relay.</summary>
    public override float LongestFrame => Match is null ? base.LongestFrame : 2;

    void StartArena()
    {
        if (_isWarmUp || !_battle.Kind.IsArena) return;
        if (!IsWatched)
        {
            _turns = new(isBetweenPeople: Match is not null);
            _turns.TimeIsUp += PassTurn;
            _turns.OpponentIsLate += Game.Relay.SendTimeoutPing;
            _turns.NoAnswer += () => _live?.LoseConnection();
        }
        if (Match is { } match)
        {
            _live = new(Game.Relay, Game.Clock, match);
            _live.Moved += move => _turns?.isReduceTimeSide_2 = move.isReduceTime;
            _live.Delayed += () => _turns?.WaitOn();
            _live.TimeUsedUp += () => _turns?.UseUp();
        }
        _arena = new(Game, _panel.Status.Headline, _turns, _live, Match);
        _panel.Root.Widgets.Insert(0, _arena.Details);
        _panel.Root.Widgets.Add(_arena.Root);
        if (_live is null) return;
        _live.Begin(_battle);
        if (IsWatched) Game.Relay.OnDisconnected = LoseSight;
        // The connection may have been lost on the way here.
        if (!Game.Relay.isWSConnected()) Clock.After(this, 1, () => Game.Relay.OnDisconnected?.Invoke());
    }

    /// <summary>Leaves a watched battle when the connection is lost, because no more moves arrive.</summary>
    void LoseSight()
    {
        if (_battle.gameEnd || Game.Scenes.IsChanging) return;
        Game.Popups.ShowWarnError("The connection was lost.");
        Game.SceneChanger.PreviousScene();
    }

    void PassTurn()
    {
        if (_battle.IsWaitingForChoice && _battle.GetNowTurnFighter() is { } fighter && _world.IsOwn(fighter)) _battle.Choose(Choice.Pass(fighter));
    }

    void UpdateArena(float seconds)
    {
        if (_arena is null || _battle.gameEnd) return;
        _live?.Update();
        // The relay's time goes on even if this computer is slow. But as long as the relay doesn't answer, the opponent may not have seen the last move yet.
        if (_live is null || _panel.IsOpen || !Game.Relay.IsStalled) _turns?.TimeCountLimit(_live is null ? seconds : Game.FrameTime);
        _arena.Update(_panel.IsOpen, hasBegun: _battle.round > 0);
    }

    void TellOthers(Choice choice)
    {
        _turns?.EndTurn();
        if (_live is null) return;
        _live.IsPenalty = _turns is { isReduceTimeSide_1: true };
        _live.Tell(choice);
    }

    /// <summary>Why the battle has ended although both sides could still stand. Empty if a side was beaten.</summary>
    string ReasonOfEnd
    {
        get
        {
            if (_battle.Stranded is { } last) return $"{TextMarkup.Plain(last.fighterName)} was alone at the front and has no attack that works there.";
            return _battle.HasStoodStill ? "Nobody is getting hurt anymore. The team in better shape wins." : _live?.Reason ?? "";
        }
    }

    /// <summary>Gives up, or leaves a battle that is only watched.</summary>
    public void Quit()
    {
        if (_live is not null) _live.GiveUp();
        else _battle.GiveUp(_world.OwnSide);
        if (IsWatched) Game.SceneChanger.PreviousScene();
    }
}
