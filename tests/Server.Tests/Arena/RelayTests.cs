using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Arena.Relay;

namespace Dorvane.Server.Tests.Arena;

/// <summary>Two players in a live battle, on a clock that only tests move. One of them waits for the other's first move.</summary>
public sealed class RelayTests
{
    const long Seed = 7;

    readonly SetClock _time = new();
    readonly RelayHub _relay;
    readonly Speaker[] _players;
    Speaker _asked, _waiting;
    PlayCore _battle;

    public RelayTests()
    {
        _relay = new(new(new(new ServerOptions { DataFolder = "" }), _time), _time, () => Seed);
        _players = [new(_relay, 1), new(_relay, 2)];
        Meet();
    }

    /// <summary>Begins a battle. It is the same each time until the first move.</summary>
    [MemberNotNull(nameof(_asked), nameof(_waiting), nameof(_battle))]
    void Meet()
    {
        foreach (var player in _players) player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, mid = 1 });
        foreach (var player in _players)
        {
            player.Game = player.Heard<CreateResultMessage>(RelayMethod.Matched).Last().game.id;
            player.Say(new { m = RelayMethod.Ready, gameId = player.Game, playerNo = player.Number, isReady = true });
        }
        var teams = _players[0].Heard<CreateResultMessage>(RelayMethod.Matched).Last().game.clients;
        _battle = new(new()
        {
            Seed = (ulong)Seed,
            Content = GameContent.BuiltIn,
            Team = teams[0].userData!.fighters,
            Opponents = teams[1].userData!.fighters,
            Stage = StageLibrary.Create($"STG00{_players[0].Heard<StartMessage>(RelayMethod.Start).Last().stageId}_1"),
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
        });
        for (var seconds = 0; !_battle.IsWaitingForChoice; seconds++)
            Assert.False(_battle.Run(1) || seconds > 100, $"Nobody is asked in round {_battle.round}, over: {_battle.gameEnd}.");
        var side = _battle.GetNowTurnFighter()!.side;
        (_asked, _waiting) = (_players[side - 1], _players[2 - side]);
    }

    string NextFighter => _battle.GetNowTurnFighter()!.ID;

    [Fact]
    public void The_relay_forwards_a_move_when_it_is_its_turn()
    {
        _asked.Pass(1, "whoever");
        _asked.Pass(900, "whoever");
        _waiting.Pass(0, NextFighter);
        // Each player has only got its own move back, as a confirmation. A move that is far too early isn't confirmed and has to be sent again.
        Assert.Equal([(_waiting.Number, 0)], Moves(_waiting));
        Assert.Equal([(_asked.Number, 1)], Moves(_asked));
        _asked.Pass(0, NextFighter);
        Assert.Contains((_asked.Number, 0), Moves(_waiting));

        static IEnumerable<(int Player, int Number)> Moves(Speaker player) =>
            player.Heard<MoveMessage>(RelayMethod.Move).Select(move => (move.playerNo, move.decision!.choice!.number));
    }

    /// <summary>The relay computes a move's effects itself. Reading thousands of fighters and buffs from a message would keep it busy.</summary>
    [Fact]
    public void The_relay_reads_only_the_choice_of_a_move()
    {
        _asked.Say(new { m = RelayMethod.Move, g = _asked.Game, p = _asked.Number, d = new { a = 2, t = 7, b = 7, c = new { no = 0, f = NextFighter } } });
        Assert.Equal(1, _waiting.Count(RelayMethod.Move));
    }

    /// <summary>Messages can overtake each other, and the winner's game needs the last move to finish the battle.</summary>
    [Fact]
    public void The_last_move_is_forwarded_even_after_the_loser_has_reported_the_end()
    {
        _asked.Say(new { m = RelayMethod.GameEnd, g = _asked.Game, playerNo = _asked.Number, winnerPlayerNo = _waiting.Number });
        _asked.Pass(0, NextFighter);
        Assert.Equal((1, _waiting.Number), (_waiting.Count(RelayMethod.Move), _relay.FindBattle(_asked.Game)!.GetWinner()));
    }

    /// <summary>Otherwise two accounts could play dozens of moves with one message, and others would wait until thousands of spectators have got them all.</summary>
    [Fact]
    public void Nobody_can_answer_a_move_that_has_not_come()
    {
        _waiting.Pass(1, "whoever");
        Assert.Equal(0, _waiting.Count(RelayMethod.Move));
    }

    /// <summary>They could also send ahead by turns, each when it is asked.</summary>
    [Fact]
    public void Moves_that_were_sent_before_the_others_last_one_are_forgotten()
    {
        List<(Speaker Player, int Number, string Fighter)> turns = [];
        for (var isOthers = false; !isOthers || _battle.GetNowTurnFighter()!.side != _asked.Number;)
        {
            turns.Add((_players[_battle.GetNowTurnFighter()!.side - 1], _battle.Choices.Count, NextFighter));
            Assert.Equal("", _battle.Choose(Choice.Pass(_battle.GetNowTurnFighter()!)));
            while (!_battle.IsWaitingForChoice) _battle.Run(1);
            isOthers |= turns[^1].Player == _waiting;
        }
        _asked.Pass(_battle.Choices.Count, NextFighter);
        foreach (var (player, number, fighter) in turns) player.Pass(number, fighter);
        Assert.Equal(turns.Count(turn => turn.Player == _asked), _waiting.Heard<MoveMessage>(RelayMethod.Move).Count(move => move.playerNo == _asked.Number));
    }

    [Fact]
    public void Invented_future_moves_arent_forwarded()
    {
        for (var number = 1; number < 2_300; number++) _asked.Pass(number, "whoever");
        _waiting.Say(new { m = RelayMethod.Missing, g = _waiting.Game, from = 0 });
        Assert.Equal(0, _waiting.Count(RelayMethod.Move));
    }

    [Fact]
    public void An_opponent_is_late_only_after_the_time_of_a_turn()
    {
        // A quarter of a minute is for slow computers to load the battle.
        _time.Pass(50);
        Assert.Null(_waiting.Complain());
        // The relay has only confirmed the message, so the game goes on waiting.
        Assert.Equal(1, _waiting.Count(RelayMethod.TimeoutPing));
        _time.Pass(15);
        Assert.Equal("y", _waiting.Complain());
    }

    [Fact]
    public void A_player_who_was_cut_off_learns_on_return_that_the_battle_is_decided()
    {
        _time.Pass(65);
        Assert.Equal("y", _waiting.Complain());
        // The verdict went to the old connection, which is dead.
        var back = new Speaker(_relay, _asked.Number);
        back.Say(new { m = RelayMethod.Return, g = _asked.Game });
        Assert.Equal("n", back.Heard<Message>(RelayMethod.TimeoutPong).SingleOrDefault()?.e);
    }

    /// <summary>Lets both sides attack whom they can, or pass all their turns.</summary>
    /// <param name="pace">How much time passes for each second of the battle.</param>
    void Fight(Func<bool> isEnough, double pace = 0, bool strikes = true, bool defends = false)
    {
        var (person, shown) = (new Dice(1), 0d);
        while (!_battle.gameEnd && !isEnough())
        {
            _time.Pass((_battle.clock.Now - shown) * pace);
            shown = _battle.clock.Now;
            var (fighter, number) = (_battle.GetNowTurnFighter()!, _battle.Choices.Count);
            var skills = fighter.player.GetOfferedSkills(fighter).Where(skill => skill.useOnSide != SkillCore.SideName.Enemy == defends);
            if (!strikes || !skills.Any(skill => fighter.player.UseSkill(fighter, skill, Aim.Of(fighter, skill).Choose(person)).Length == 0)) fighter.player.Pass(fighter);
            var (choice, player) = (_battle.Choices[number], fighter.side == _asked.Number ? _asked : _waiting);
            player.Say(new
            {
                m = RelayMethod.Move,
                g = player.Game,
                p = player.Number,
                d = new { s = choice.Skill, a = (int)choice.Type, c = new { no = number, f = choice.Fighter, t = choice.Targets } },
            });
            while (!_battle.IsWaitingForChoice && !_battle.Run(1)) { }
        }
    }

    /// <summary>Friends could give victories away.</summary>
    [Theory]
    [InlineData("nothing", 1, false)]
    [InlineData("a blow", 1, false)]
    [InlineData("rounds of nothing", 1, false)]
    [InlineData("the first fall", 1, true)]
    [InlineData("the end", 1, true)]
    public void A_battle_counts_as_fought_only_after_real_fighting(string until, double pace, bool isFought)
    {
        Fight(() => until switch
        {
            "nothing" => true,
            "a blow" => _battle.Choices.Count > 0,
            "rounds of nothing" => _battle.round > 5,
            "the first fall" => _battle.player1.fighterDeadList.Count > 0,
            _ => false,
        }, pace, strikes: until != "rounds of nothing");
        var loser = _asked.Number == 1 ? _asked : _waiting;
        loser.Say(new { m = RelayMethod.GameEnd, g = loser.Game, playerNo = 1, winnerPlayerNo = 2 });
        var record = _relay.FindBattle(_asked.Game)!;
        Assert.NotNull(record.GetWinner());
        Assert.Equal(isFought, record.IsFought);
    }

    [Fact]
    public void No_timeout_is_reported_while_the_last_blow_is_shown()
    {
        Fight(static () => false);
        Assert.NotNull(_waiting.Complain());
        Assert.Equal(0, _asked.Count(RelayMethod.TimeoutPong));
        Assert.NotNull(_asked.Complain());
    }

    [Fact]
    public void Only_the_relays_own_account_of_a_move_is_forwarded()
    {
        var (fighter, player) = (_battle.GetNowTurnFighter()!, _battle.GetNowTurnFighter()!.player);
        var choice = player.GetOfferedSkills(fighter).Select(skill => (skill, targets: Aim.Of(fighter, skill).Choose(new(1))))
            .Where(pair => pair.skill.useOnSide == SkillCore.SideName.Enemy && player.GetRefusal(fighter, pair.skill, pair.targets).Length == 0)
            .Select(pair => Choice.Use(fighter, pair.skill, pair.targets)).First();
        _time.Pass(80);
        _asked.Say(new
        {
            m = RelayMethod.Move,
            g = _asked.Game,
            p = _asked.Number,
            d = new { s = choice.Skill, t = choice.Targets.Select(id => new { id, hp = 1 }), c = new { no = 0, f = choice.Fighter, t = choice.Targets } },
            mid = 10_000 * _waiting.Number,
            e = 1,
            df = 5,
            penalty = false,
            text = new string('x', 20_000),
        });
        Assert.Equal("", _battle.Choose(choice));
        var move = _waiting.Heard<MoveMessage>(RelayMethod.Move).Single();
        Assert.Equal(GameJson.Write(LiveMoves.Write(_battle, choice)), GameJson.Write(move.decision));
        Assert.True(move.isReduceTime);
        Assert.DoesNotContain(_waiting.Texts, text => text.Contains("xxx"));
    }

    [Fact]
    public void Repeated_requests_cause_no_messages_to_the_opponent()
    {
        var before = _asked.Texts.Count;
        for (var times = 0; times < 100; times++)
        {
            _waiting.Say(new { m = RelayMethod.Missing, g = _waiting.Game, from = 0 });
            _waiting.Say(new { m = RelayMethod.Ready, gameId = _waiting.Game, playerNo = _waiting.Number, isReady = times % 2 == 0 });
        }
        Assert.Equal(before, _asked.Texts.Count);
    }

    /// <summary>The relay keeps all moves for late spectators, so hundreds of endless battles would fill its memory.</summary>
    [Fact]
    public void A_battle_in_which_both_players_only_pass_ends()
    {
        Speaker watcher = new(_relay, 3) { Game = _asked.Game };
        watcher.Say(new { m = RelayMethod.Join, gameId = watcher.Game });
        while (!_battle.gameEnd)
        {
            (_battle.GetNowTurnFighter()!.side == _asked.Number ? _asked : _waiting).Pass(_battle.Choices.Count, NextFighter);
            Assert.Equal("", _battle.Choose(Choice.Pass(_battle.GetNowTurnFighter()!)));
            while (!_battle.IsWaitingForChoice && !_battle.Run(1)) { }
        }
        Assert.True(watcher.Texts.Sum(text => text.Length) < 1_000_000);
        Speaker late = new(_relay, 4) { Game = _asked.Game };
        late.Say(new { m = RelayMethod.Join, gameId = late.Game });
        late.Say(new { m = RelayMethod.Missing, g = late.Game, from = 0 });
        Assert.Equal(MovesOf(watcher), MovesOf(late));
        _time.Pass(100_000);
        Assert.NotNull(_waiting.Complain());

        // Only the first ones, because late spectators get them in portions.
        static IEnumerable<string> MovesOf(Speaker speaker) => speaker.Heard<Message>(RelayMethod.Move).Select(static move => move.Text).Take(80);
    }

    /// <summary>Finds players who accept every match but never play, or leave as soon as the opponent thinks.</summary>
    [Theory]
    [InlineData(30, true)]
    [InlineData(100, false)]
    public async Task Who_leaves_lets_the_other_down_unless_the_other_did_nothing(double seconds, bool isLeaver)
    {
        var battle = _relay.FindBattle(_asked.Game)!;
        _time.Pass(seconds);
        _waiting.Say(new { m = RelayMethod.Leave, g = _waiting.Game, playerNo = _waiting.Number });
        Assert.Equal((isLeaver ? _waiting : _asked).Number, await battle.FindLetDown());
    }

    /// <summary>Otherwise a player who never moves would win as soon as the opponent gets tired of waiting.</summary>
    [Theory]
    [InlineData("nothing", 100, false)]
    [InlineData("nothing", 30, true)]
    [InlineData("a pass", 100, true)]
    [InlineData("a pass and another turn", 100, false)]
    [InlineData("three passes at once", 0, true)]
    [InlineData("fourteen passes at once", 0, false)]
    [InlineData("a blow", 100, true)]
    [InlineData("a blow and another turn", 100, false)]
    public void A_victory_does_not_count_if_the_winner_only_let_the_other_wait(string until, double seconds, bool counts)
    {
        Fight(IsEnough, strikes: !until.Contains("pass"));
        _time.Pass(seconds);
        _waiting.Say(new { m = RelayMethod.Leave, g = _waiting.Game, playerNo = _waiting.Number });
        // Too late.
        var made = _battle.Choices.Count;
        Fight(() => _battle.Choices.Count > made);
        var battle = _relay.FindBattle(_asked.Game)!;
        Assert.Equal((_asked.Number, counts), (battle.GetWinner(), !battle.IsIdleVictory));

        bool IsEnough() => until switch
        {
            "nothing" => true,
            "three passes at once" => CountTurns() == 3,
            "fourteen passes at once" => CountTurns() == 14,
            _ => _battle.Choices.Count > 0 && _battle.GetNowTurnFighter()!.side == (until.EndsWith("another turn") ? _asked : _waiting).Number,
        };

        int CountTurns() => _battle.Choices.Count(choice => _battle.GetCharacterByID(choice.Fighter)!.side == _asked.Number);
    }

    /// <summary>Otherwise a player who is about to lose could leave without a defeat as soon as the opponent thinks for long.</summary>
    [Theory]
    [InlineData(59, false)]
    [InlineData(61, true)]
    public void Nobody_can_leave_for_nothing_while_the_other_uses_the_time_of_a_turn(double seconds, bool isFree)
    {
        const int entrance = 15;
        _time.Pass(entrance + _battle.clock.Now + seconds);
        _waiting.Say(new { m = RelayMethod.Leave, g = _waiting.Game, playerNo = _waiting.Number });
        var battle = _relay.FindBattle(_asked.Game)!;
        Assert.Equal((_asked.Number, isFree), (battle.GetWinner(), battle.IsIdleVictory));
    }

    /// <summary>Otherwise a player could win by shielding and healing until the opponent gets tired.</summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(14, true)]
    public void Leaving_an_opponent_who_only_defends_costs_nothing_after_a_while(int turns, bool isFree)
    {
        Fight(() => _battle.Choices.Where(choice => _battle.GetCharacterByID(choice.Fighter)!.side == _asked.Number).ToList() is var own
            && own.Count >= turns && own[^1].Type == SkillDecision.DecisionType.USE_SKILL, defends: true);
        _waiting.Say(new { m = RelayMethod.Leave, g = _waiting.Game, playerNo = _waiting.Number });
        var battle = _relay.FindBattle(_asked.Game)!;
        Assert.Equal((_asked.Number, isFree), (battle.GetWinner(), battle.IsIdleVictory));
    }

    /// <summary>Otherwise a player could spoil one fight after the other by falling silent as soon as the own team is hurt.</summary>
    [Fact]
    public async Task Who_loses_by_silence_lets_the_other_down_even_after_a_fight()
    {
        Character? silent = null;
        Fight(() => (silent = _battle.GetNowTurnFighter()!).player.fighterDeadList.Count > 0, pace: 1);
        _time.Pass(100);
        Assert.Equal("y", (silent!.side == _asked.Number ? _waiting : _asked).Complain());
        Assert.Equal(silent.side, await _relay.FindBattle(_asked.Game)!.FindLetDown());
    }

    [Fact]
    public void Who_leaves_when_asked_for_a_move_has_lost()
    {
        _time.Pass(40);
        _asked.Say(new { m = RelayMethod.Leave, g = _asked.Game, playerNo = _asked.Number });
        var battle = _relay.FindBattle(_asked.Game)!;
        Assert.Equal((_waiting.Number, false), (battle.GetWinner(), battle.IsIdleVictory));
    }

    /// <summary>When the server has no network for a minute, both connections are lost, but not at the same time.</summary>
    [Theory]
    [InlineData(20, true)]
    [InlineData(50, false)]
    public void Nobody_wins_because_the_server_has_no_network(double silence, bool counts)
    {
        _time.Pass(silence);
        _asked.Lose();
        Assert.Equal(counts ? _waiting.Number : null, _relay.FindBattle(_asked.Game)?.GetWinner());
    }

    [Fact]
    public void Invented_moves_dont_extend_a_players_time()
    {
        for (var number = 1; number <= 10; number++)
        {
            _time.Pass(8);
            _asked.Pass(number, "whoever");
        }
        Assert.Equal("y", _waiting.Complain());
    }

    /// <summary>
    /// The other's game still shows them one after the other before it asks its player. If that one lets the time run out, the move may arrive a little late.
    /// </summary>
    [Fact]
    public void Moves_sent_all_at_once_dont_shorten_the_opponents_time()
    {
        const int badLine = 5;
        _time.Pass(30 + _battle.clock.Now);
        _time.Pass(PassAllTurns(_asked));
        _time.Pass(PassAllTurns(_waiting) + TurnTime.Normal + badLine - .5);
        Assert.Null(_waiting.Complain());
        _time.Pass(1);
        Assert.Equal("y", _waiting.Complain());

        // Passes until the other player is asked. Returns the seconds that a game takes to show that.
        double PassAllTurns(Speaker player)
        {
            var began = _battle.clock.Now;
            while (_battle.GetNowTurnFighter()!.side == player.Number)
            {
                // A slow player only shortens the own next turn.
                player.Pass(_battle.Choices.Count, NextFighter, isSlow: player == _waiting);
                Assert.Equal("", _battle.Choose(Choice.Pass(_battle.GetNowTurnFighter()!)));
                while (!_battle.IsWaitingForChoice) _battle.Run(1);
            }
            return _battle.clock.Now - began;
        }
    }

    /// <summary>The game passes when its player's time is over. Another program can wait until shortly before the relay would end the battle.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(false, 3)]
    public void Total_thinking_time_in_a_battle_is_limited(bool isLie, int line)
    {
        var (turns, waited, time, isUsedUp) = (0, 0.0, (float)TurnTime.Normal, false);
        _time.Pass(30 + _battle.clock.Now);
        while (!_battle.gameEnd && _asked.Count(RelayMethod.TimeoutPong) == 0)
        {
            var isDawdling = _battle.GetNowTurnFighter()!.side == _asked.Number;
            // A slow but honest player answers just before the clock turns red, as long as the time allows.
            var thought = !isDawdling ? 0 : isLie ? (isUsedUp ? 19 : 34) : time - (isUsedUp ? 5 : 10.5) + line;
            _time.Pass(thought);
            (isDawdling ? _asked : _waiting).Pass(_battle.Choices.Count, NextFighter);
            if (isDawdling) (turns, waited) = (turns + 1, waited + thought);
            isUsedUp |= _asked.Heard<MoveMessage>(RelayMethod.Move).Any(move => move.playerNo == _asked.Number && move.isReduceTime);
            time = TurnTime.Next(time, isUsedUp);
            Assert.Equal("", _battle.Choose(Choice.Pass(_battle.GetNowTurnFighter()!)));
            var began = _battle.clock.Now;
            while (!_battle.IsWaitingForChoice && !_battle.Run(1)) { }
            _time.Pass(_battle.clock.Now - began);
        }
        Assert.True(isUsedUp);
        Assert.InRange(waited, 180, 15 * turns + 180 + 30);
        Assert.Equal(isLie ? (1, 1) : (0, 0), (_asked.Count(RelayMethod.TimeoutPong), _waiting.Count(RelayMethod.TimeoutPong)));
    }

    /// <summary>The game learns from the relay that the time is used up. By then its player's next turn may have begun, and would end at the relay while the screen still shows time.</summary>
    [Fact]
    public void Turns_become_shorter_only_after_the_game_knows_that_the_time_is_used_up()
    {
        var time = new ThinkingTime();
        time.BeginTurn();
        while (!time.EndTurn(30, saysSlow: false)) Assert.Equal(TurnTime.Normal, time.BeginTurn());
        Assert.Equal(TurnTime.Normal, time.BeginTurn());
        time.EndTurn(5, saysSlow: false);
        Assert.True(time.BeginTurn() < TurnTime.Normal);
    }

    [Fact]
    public void Messages_of_spectators_dont_reach_the_players()
    {
        var (stranger, before) = (new Speaker(_relay, 3) { Game = _asked.Game }, (_asked.Texts.Count, _waiting.Texts.Count));
        stranger.Say(new { m = RelayMethod.Join, gameId = stranger.Game });
        Assert.Equal(1, stranger.Count(RelayMethod.Start));
        stranger.Say(new { m = RelayMethod.Missing, g = stranger.Game, from = 0, text = new string('x', 15_000) });
        stranger.Say(new { m = RelayMethod.CancelQuickMatch, gameId = stranger.Game });
        stranger.Say(new { m = RelayMethod.Leave, g = stranger.Game });
        Assert.Equal(before, (_asked.Texts.Count, _waiting.Texts.Count));
    }

    /// <summary>Thousands of spectators would get the moves of a program so fast that everybody else on the server waits.</summary>
    [Fact]
    public void Moves_that_no_game_can_have_shown_wait_in_front_of_spectators()
    {
        new Speaker(_relay, 3).Say(new { m = RelayMethod.Join, gameId = _asked.Game });
        _asked.Pass(0, NextFighter);
        Assert.Equal(0, _asked.Count(RelayMethod.Move));
        // It is sent again, because nobody has confirmed it.
        _time.Pass(30);
        _asked.Pass(0, NextFighter);
        Assert.Equal(1, _asked.Count(RelayMethod.Move));
    }

    /// <summary>A connection takes a moment to close, and a program can open dozens meanwhile.</summary>
    [Fact]
    public void A_player_cant_have_more_connections_by_opening_them_at_once()
    {
        var closed = new SortedSet<int>();
        foreach (var line in Enumerable.Range(0, 8)) _relay.Connect(9, IPAddress.Loopback, static _ => { }, () => closed.Add(line), mostLines: 5);
        Assert.Equal([0, 1, 2], closed);
    }

    [Fact]
    public void Each_round_is_forwarded_once_and_long_messages_are_refused()
    {
        var (first, second) = _asked.Number == 1 ? (_asked, _waiting) : (_waiting, _asked);
        for (var round = 1; round < 100; round++)
            for (var times = 0; times < 3; times++)
            {
                first.Say(new { m = RelayMethod.RoundStart, g = first.Game, playerNo = 1, round });
                second.Say(new { m = RelayMethod.TurnOrderReceived, g = first.Game, playerNo = 2 });
            }
        Assert.Equal((1, 1), (second.Heard<RoundStartMessage>(RelayMethod.RoundStart).Single().round, first.Count(RelayMethod.TurnOrderReceived)));
        Assert.Throws<JsonException>(() => _asked.Pass(0, NextFighter, new string('x', 100_000)));
    }
}
