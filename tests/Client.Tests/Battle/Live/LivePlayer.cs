/*
 * Plays one side of a live battle for tests, with dice in place of a person. The constructor
 * connects and asks for a game; Hear follows the relay's messages until Start, when Begin builds
 * the battle with this object as its view and ties the battle, the live link and the turn clock
 * together by events. The test then calls Play repeatedly, which moves these parts on. The battle
 * asks for a choice through Ask, which only stores an answer and its time; a later Play carries it
 * out.
 */
using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Tests.Battle.Live;

/// <summary>A game without a screen, from the search for an opponent to the end of the battle. Chooses random actions after random times.</summary>
sealed class LivePlayer : IBattleView
{
    const float LongestThought = 12;

    readonly Clock _clock;
    readonly Dice _person;
    /// <summary>
    /// Set up for two people, so the clock also reports an opponent who is late or gone.
    /// </summary>
    readonly TurnClock _turns = new(isBetweenPeople: true);
    readonly float _speed;
    Rules.Messages.Game _game = new();
    LiveMatch? _match;
    double _answerAt;
    Action? _answer;

    public LivePlayer(WebSocketClient relay, Clock clock, MatchData data, Dice person, float speed = 1, string room = "")
    {
        (Relay, _clock, _person, _speed) = (relay, clock, person, speed);
        // The handler is in place before connecting, so that the first replies already reach Hear.
        Relay.OnWebSocketMessageReceived = Hear;
        Relay.ConnectWebSocket();
        if (room.Length > 0) Relay.SendJoinGame(room, data);
        else Relay.SendQuickMatch(data, 1);
    }

    public WebSocketClient Relay { get; }
    public PlayCore? Battle { get; private set; }
    public LiveBattle? Live { get; private set; }

    /// <summary>Whether the relay is looking for an opponent.</summary>
    public bool IsSearching { get; private set; }

    /// <summary>Whether the player has stopped acting, and its clock has stopped as well.</summary>
    public bool IsAsleep { get; set; }

    /// <summary>Whether the player has to make a choice.</summary>
    public bool IsAsked => _answer is not null;

    void Hear(Message message)
    {
        switch (message.method)
        {
            case RelayMethod.QuickMatch:
                IsSearching = true;
                break;
            case RelayMethod.Matched:
                _game = message.Read<CreateResultMessage>()!.game;
                Relay.gameId = _game.id;
                // The client must be in the list here, while an observer who isn't found under
                // Join keeps its present number.
                Relay.SetPlayerNo(_game.clients.Find(client => client.clientId == Relay.clientId)!.playerNo);
                Relay.SendReady(true);
                break;
            case RelayMethod.Join:
                _game = message.Read<CreateResultMessage>()!.game;
                Relay.SetPlayerNo(_game.observers.Find(client => client.clientId == Relay.clientId)?.playerNo ?? Relay.playerNo);
                break;
            case RelayMethod.Start:
                // Uses the game stored by Matched or Join, so one of these has to arrive first.
                Begin(LiveMatch.Meet(Relay, _game, message.Read<StartMessage>()!)!);
                break;
        }
    }

    void Begin(Client.Battle.Encounter encounter)
    {
        _match = encounter.Live!;
        Battle = new(new()
        {
            Seed = (ulong)_match.Seed,
            Content = GameContent.BuiltIn,
            Team = encounter.Team!,
            Opponents = encounter.Opponents,
            Stage = StageLibrary.Create(encounter.Stage),
            Kind = encounter.Kind,
            Settings = _match.Settings,
            View = this,
        });
        Live = new(Relay, _clock, _match);
        // When the own time runs out, the fighter whose turn it is passes, as if the player had
        // chosen that.
        _turns.TimeIsUp += () => Battle.Choose(Choice.Pass(Battle.GetNowTurnFighter()!));
        _turns.OpponentIsLate += Relay.SendTimeoutPing;
        _turns.NoAnswer += Live.LoseConnection;
        // The opponent's move brings its own slowness flag, the counterpart of the IsPenalty that
        // Chosen sends.
        Live.Moved += move => _turns.isReduceTimeSide_2 = move.isReduceTime;
        Live.Delayed += _turns.WaitOn;
        Live.TimeUsedUp += _turns.UseUp;
        // Comes after the subscriptions, so that nothing raised from here on is missed.
        Live.Begin(Battle);
        // Some players use automatic fighting.
        if (!_match.IsWatched && _person.Next(0, 3) == 0) (_match.Side == 1 ? Battle.player1 : Battle.player2).SetAutoBattle(true);
    }

    public void Play(float seconds)
    {
        if (Battle is null) return;
        // Only the battle is sped up. With a speed of 2 and a step of 0.05, the battle moves by
        // 0.1 and the turn clock by 0.05.
        Battle.Advance(seconds * _speed);
        Live!.Update();
        // A sleeping player still lets the battle run and receives moves; only its turn clock and
        // its answers stand still.
        if (IsAsleep || _match!.IsWatched) return;
        _turns.TimeCountLimit(seconds);
        if (_clock.Now < _answerAt || _answer is not { } answer) return;
        // Cleared before the call, because the answer can make the battle ask again at once, and
        // clearing afterwards would wipe out the new question.
        _answer = null;
        answer();
    }

    int IBattleView.Side => _match!.Side;

    /// <summary>
    /// The battle knows this view before Live has been created, hence the null check.
    /// </summary>
    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order) => Live?.TellRound();
    void IBattleView.TurnStarted(Character fighter) => _turns.StartTurn(fighter.side == _match!.Side);
    /// <summary>
    /// On side 1 the result is passed on unchanged, on the other side it is reversed: won = false
    /// on side 2 gives true.
    /// </summary>
    void IBattleView.Ended(bool won) => Live!.TellEnd(won == (_match!.Side == 1));
    void IBattleView.StopAsking() => _answer = null;

    void IBattleView.Ask(Player player, Character fighter)
    {
        if (player.side != _match!.Side || _match.IsWatched) return;
        // A roll of 0.5 puts the answer 6 after the clock's present time.
        _answerAt = _clock.Now + LongestThought * _person.NextFloat();
        _answer = () => Choose(player, fighter);
    }

    void IBattleView.Chosen(Choice choice)
    {
        _turns.EndTurn();
        // Read after EndTurn, so that the message carries the flag as the finished turn has left
        // it.
        Live!.IsPenalty = _turns.isReduceTimeSide_1;
        Live.Tell(choice);
    }

    void Choose(Player player, Character fighter)
    {
        // UseSkill returns an empty text on success. Random skills and aims can be refused, so
        // after ten failures the fighter swaps places, or passes if it has no partner, and the
        // turn still gets a choice.
        for (var tries = 0; tries < 10; tries++)
        {
            var skill = _person.Pick(player.GetOfferedSkills(fighter));
            if (player.UseSkill(fighter, skill, Aim.Of(fighter, skill).Choose(_person)).Length == 0) return;
        }
        if (player.GetSwapPartners(fighter) is { Count: > 0 } partners) player.SwapFighterToPosition(fighter, _person.Pick(partners).positionInTeam);
        else player.Pass(fighter);
    }
}
