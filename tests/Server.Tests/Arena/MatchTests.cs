using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Arena.Relay;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Arena;

/// <summary>Matchmaking and rooms, on a clock that only tests move.</summary>
public sealed class MatchTests
{
    readonly FakeTimeProvider _time = new();
    readonly RelayHub _relay;

    public MatchTests() => _relay = new(new(new(new ServerOptions { DataFolder = "" }), _time), _time);

    void Pass(double seconds) => _time.Advance(TimeSpan.FromSeconds(seconds));

    /// <summary>Waits for a message that another thread sends.</summary>
    static async Task Hear(Speaker player, string method, int count = 1)
    {
        for (var wait = 0; player.Count(method) < count && wait < 1000; wait++) await Task.Delay(20);
    }

    [Fact]
    public void A_guest_cannot_end_a_room_and_a_stranger_cannot_join_a_match()
    {
        Speaker host = new(_relay, 4), guest = new(_relay, 5), one = new(_relay, 6), two = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        guest.Game = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        guest.Say(new { m = RelayMethod.Join, gameId = guest.Game });
        guest.Say(new { m = RelayMethod.CancelQuickMatch, gameId = guest.Game });
        one.Say(new { m = RelayMethod.Join, gameId = guest.Game });
        Assert.Equal(0, one.Heard<Message>(RelayMethod.Join).Count(message => message.IsRefusal));

        foreach (var player in (Speaker[])[one, two]) player.Search();
        guest.Game = one.Heard<CreateResultMessage>(RelayMethod.Matched).Single().game.id;
        guest.Say(new { m = RelayMethod.Join, gameId = guest.Game });
        Assert.True(guest.Heard<Message>(RelayMethod.Join).Last().IsRefusal);
    }

    /// <summary>Otherwise a player could desert the room for a new opponent, and still win there.</summary>
    [Fact]
    public void A_player_who_returns_to_a_battle_searches_no_longer()
    {
        Speaker host = new(_relay, 3), one = new(_relay, 4), two = new(_relay, 5), back = new(_relay, 4), other = new(_relay, 6);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var player in (Speaker[])[one, two]) player.Say(new { m = RelayMethod.Join, gameId = room });
        foreach (var (player, number) in ((Speaker, int)[])[(one, 1), (two, 2)]) player.Say(new { m = RelayMethod.Ready, gameId = room, playerNo = number, isReady = true });
        back.Search();
        back.Say(new { m = RelayMethod.Return, g = room });
        Assert.False(back.Heard<Message>(RelayMethod.Return).Single().IsRefusal);
        other.Search();
        Assert.Equal(0, other.Count(RelayMethod.Matched));
    }

    /// <summary>Also for clients that still offer them.</summary>
    [Fact]
    public void An_operator_can_close_the_rooms()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane");
        File.WriteAllText(Path.Combine(folder.FullName, "settings.json"), """{ "IS_CUSTOM_PVP_ON": false }""");
        var player = new Speaker(new(new(new(new ServerOptions { DataFolder = folder.FullName }), _time), _time), 4);
        player.Say(new { m = RelayMethod.Create });
        player.Search();
        folder.Delete(recursive: true);
        Assert.Equal((0, 1, 1), (player.Count(RelayMethod.CreateResult), player.Count(RelayMethod.Error), player.Count(RelayMethod.QuickMatch)));
    }

    /// <summary>With fifty codes a second from each address, a stranger would soon find a room. Friends at the stranger's address still get in.</summary>
    [Fact]
    public void A_room_code_cannot_be_guessed()
    {
        Speaker host = new(_relay, 4), friend = new(_relay, 5), stranger = new(_relay, 6), helper = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        // Nine digits, because a stranger can use many addresses with many players each.
        Assert.InRange(int.Parse(room), 100_000_000, 999_999_999);
        for (var tries = 0; tries < 100; tries++) Assert.True(Join(stranger, "1"));
        Assert.True(Join(stranger, room));
        for (var tries = 0; tries < 3; tries++) Assert.True(Join(helper, "1"));
        Assert.True(Join(helper, room));
        Assert.False(Join(friend, room));
        Pass(12);
        Assert.False(Join(stranger, room));

        bool Join(Speaker player, string code)
        {
            player.Say(new { m = RelayMethod.Join, gameId = code });
            return player.Heard<Message>(RelayMethod.Join).Last().IsRefusal;
        }
    }

    /// <summary>Otherwise one person could keep many players waiting at once.</summary>
    [Fact]
    public void Nobody_fights_in_two_matches_at_once()
    {
        Speaker honest = new(_relay, 4), idle = new(_relay, 5), again = new(_relay, 5);
        foreach (var player in (Speaker[])[honest, idle]) player.Search();
        foreach (var player in (Speaker[])[honest, idle]) Accept(player);
        var battle = _relay.FindBattle(Match(honest).id)!;
        Assert.Null(battle.GetWinner());
        again.Search();
        Assert.Equal(1, battle.GetWinner());
    }

    /// <summary>The opponent may have left or come back with another team, so the player has to be ready anew.</summary>
    [Fact]
    public void A_new_opponent_means_being_ready_again()
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        Enter(one, 1);
        Enter(two, 2);
        Assert.Equal(0, one.Count(RelayMethod.Start));
        // The first player's game is told that it isn't ready any more.
        Assert.False(one.Heard<CreateResultMessage>(RelayMethod.Join).Last().game.clients[0].userData!.isReady);
        GetReady(one, 1);
        Assert.Equal(1, one.Count(RelayMethod.Start));

        void Enter(Speaker player, int number)
        {
            player.Say(new { m = RelayMethod.Join, gameId = room });
            GetReady(player, number);
        }

        void GetReady(Speaker player, int number) => player.Say(new { m = RelayMethod.Ready, gameId = room, playerNo = number, isReady = true });
    }

    [Fact]
    public void A_battle_goes_on_when_the_host_of_the_room_leaves()
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6), late = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var player in (Speaker[])[one, two]) player.Say(new { m = RelayMethod.Join, gameId = room });
        one.Say(new { m = RelayMethod.Ready, gameId = room, playerNo = 1, isReady = true });
        two.Say(new { m = RelayMethod.Ready, gameId = room, playerNo = 2, isReady = true });
        host.Say(new { m = RelayMethod.Leave, g = room, playerNo = -1 });
        late.Say(new { m = RelayMethod.Join, gameId = room });
        Assert.Equal(1, late.Count(RelayMethod.Start));
    }

    /// <summary>Each newcomer's team is sent to everybody there. Friends who change places now and then aren't disturbed.</summary>
    [Fact]
    public void Coming_and_going_cant_fill_the_connections_of_a_room()
    {
        Speaker host = new(_relay, 4), restless = new(_relay, 5);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        for (var visit = 0; visit < 100; visit++)
        {
            restless.Say(new { m = RelayMethod.Join, gameId = room });
            restless.Say(new { m = RelayMethod.Leave, g = room, playerNo = visit < 8 ? 1 : 0 });
        }
        Assert.InRange(host.Count(RelayMethod.Join), 8, 20);
    }

    /// <summary>The host watches the battle, and the game offers no way out until its end.</summary>
    [Theory]
    [InlineData(true, 0, 1)]
    [InlineData(false, 60, 0)]
    [InlineData(false, 130, 1)]
    public void Spectators_hear_of_the_end_when_both_players_are_gone(bool haveLeft, double seconds, int ends)
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var player in (Speaker[])[one, two]) player.Say(new { m = RelayMethod.Join, gameId = room });
        foreach (var number in (int[])[1, 2]) (number == 1 ? one : two).Say(new { m = RelayMethod.Ready, gameId = room, playerNo = number, isReady = true });
        if (haveLeft) foreach (var number in (int[])[1, 2]) (number == 1 ? one : two).Say(new { m = RelayMethod.Leave, g = room, playerNo = number });
        Pass(seconds);
        host.Say(new { m = RelayMethod.Missing, g = room, from = 0 });
        Assert.Equal(ends, host.Count(RelayMethod.GameEnd));
    }

    /// <summary>After that, the opponent's game has stopped waiting, and would lose a battle that it doesn't see.</summary>
    [Theory]
    [InlineData(30, 1)]
    [InlineData(31, 0)]
    public void A_match_must_be_accepted_within_half_a_minute(double seconds, int battles)
    {
        Speaker one = new(_relay, 4), late = new(_relay, 5);
        foreach (var player in (Speaker[])[one, late]) player.Search();
        one.Say(new { m = RelayMethod.Ready, gameId = Match(one).id, playerNo = 1, isReady = true });
        Pass(seconds);
        late.Say(new { m = RelayMethod.Ready, gameId = Match(one).id, playerNo = 2, isReady = true });
        Assert.Equal(battles, one.Count(RelayMethod.Start));
    }

    [Fact]
    public void Two_players_find_each_other_while_a_third_searches_again_and_again()
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5), spoiler = new(_relay, 6);
        for (var search = 0; search < 5; search++)
            foreach (var player in (Speaker[])[one, spoiler, two, spoiler]) player.Search();
        var opponents = one.Heard<CreateResultMessage>(RelayMethod.Matched).SelectMany(match => match.game.clients).Select(client => client.userData!.user_id);
        Assert.Contains(two.Number, opponents);
    }

    [Fact]
    public void An_invalid_rank_does_not_prevent_a_match()
    {
        Speaker liar = new(_relay, 4), player = new(_relay, 5);
        liar.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = -int.MaxValue });
        player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = 1 });
        Assert.Equal(1, player.Count(RelayMethod.Matched));
    }

    /// <summary>With all teams in each message, a crowd would be too much for a connection.</summary>
    [Fact]
    public async Task Many_new_spectators_are_announced_once_and_without_teams()
    {
        Speaker host = new(_relay, 4), player = new(_relay, 5);
        host.Say(new { m = RelayMethod.Create });
        player.Game = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var number in Enumerable.Range(5, 92)) (number == 5 ? player : new Speaker(_relay, number)).Say(new { m = RelayMethod.Join, gameId = player.Game });
        Pass(2);
        await Hear(player, RelayMethod.Leave);
        // The answer to the player's own message, and the news of the second player.
        Assert.Equal(2, player.Count(RelayMethod.Join));
        Assert.Equal([91], player.Heard<LeaveMessage>(RelayMethod.Leave).Select(news => news.observers_count));
        Assert.True(player.Texts.Sum(text => text.Length) < 100_000);
    }

    /// <summary>Otherwise each would stay in memory for hours. Defeats against other players stay, because the opponent may still report them.</summary>
    [Fact]
    public void Abandoned_battles_are_forgotten_after_later_ones()
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5), honest = new(_relay, 6), host = new(_relay, 7);
        var lost = Fight(one, honest);
        var left = Enumerable.Range(0, 30).Select(number => number % 2 == 0 ? Fight(one, two) : Fight(two, one)).ToList();
        Assert.Equal([lost, .. left.TakeLast(10)], left.Prepend(lost).Where(game => _relay.FindBattle(game) is not null));
        Pass(3 * 3600);
        var last = Fight(one, two);
        Assert.Equal([last], left.Prepend(lost).Append(last).Where(game => _relay.FindBattle(game) is not null));

        string Fight(Speaker one, Speaker two)
        {
            host.Say(new { m = RelayMethod.Create });
            var game = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Last().game.id;
            foreach (var player in (Speaker[])[one, two]) player.Say(new { m = RelayMethod.Join, gameId = game });
            foreach (var number in (int[])[1, 2]) (number == 1 ? one : two).Say(new { m = RelayMethod.Ready, gameId = game, playerNo = number, isReady = true });
            foreach (var player in (Speaker[])[one, two]) player.Say(new { m = RelayMethod.Leave, g = game });
            return game;
        }
    }

    /// <summary>With a thousand spectators, a few such players could fill the relay's memory. All spectators still know the players before the battle begins.</summary>
    [Fact]
    public void Joining_again_and_again_is_not_announced_to_spectators()
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6), watcher = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var guest in (Speaker[])[one, two, watcher]) guest.Say(new { m = RelayMethod.Join, gameId = room });
        for (var times = 0; times < 10; times++) two.Say(new { m = RelayMethod.Join, gameId = room });
        Assert.Equal((1, 12), (watcher.Count(RelayMethod.Join), host.Count(RelayMethod.Join)));
        foreach (var number in (int[])[1, 2]) (number == 1 ? one : two).Say(new { m = RelayMethod.Ready, gameId = room, playerNo = number, isReady = true });
        Assert.Equal([RelayMethod.Join, RelayMethod.Start], watcher.Texts.TakeLast(2).Select(text => Message.Parse(text)!.method));
    }

    /// <summary>Otherwise thousands of spectators would get a message for each change.</summary>
    [Fact]
    public async Task Spectators_get_several_changes_of_ready_as_one()
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6), watcher = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var guest in (Speaker[])[one, two, watcher]) guest.Say(new { m = RelayMethod.Join, gameId = room });
        await WaitFor(RelayMethod.Leave, 1);
        for (var times = 0; times < 21; times++) one.Say(new { m = RelayMethod.Ready, gameId = room, playerNo = 1, isReady = times % 2 == 0 });
        Assert.Equal((21, 0), (host.Count(RelayMethod.Ready), watcher.Count(RelayMethod.Ready)));
        await WaitFor(RelayMethod.Leave, 2);
        Assert.Equal([(1, true), (2, false)], watcher.Heard<ReadyMessage>(RelayMethod.Ready).Select(static news => (news.playerNo, news.isReady)));

        two.Say(new { m = RelayMethod.Leave, g = room, playerNo = 2, mid = 1 });
        Assert.Equal((3, 2), (host.Count(RelayMethod.Leave), watcher.Count(RelayMethod.Leave)));
        await WaitFor(RelayMethod.Leave, 3);
        Assert.Single(watcher.Heard<CreateResultMessage>(RelayMethod.Join).Last().game.clients);

        Task WaitFor(string method, int count)
        {
            Pass(2);
            return Hear(watcher, method, count);
        }
    }

    /// <summary>Otherwise a thousand matches that are left at the same moment would all be worked out then, and everybody else would wait.</summary>
    [Fact]
    public void A_battle_is_worked_out_when_it_begins()
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5);
        foreach (var player in (Speaker[])[one, two]) player.Search();
        foreach (var player in (Speaker[])[one, two]) Accept(player);
        Assert.Equal(1, _relay.FindBattle(Match(one).id)!.Round);
    }

    /// <summary>Each time, all spectators get whole teams. A few such players in front of full rooms would take up the server's internet connection, so the news come the later the more people are there.</summary>
    [Fact]
    public async Task Spectators_see_players_who_come_and_go_only_now_and_then()
    {
        Speaker host = new(_relay, 4), one = new(_relay, 5), two = new(_relay, 6), watcher = new(_relay, 7);
        host.Say(new { m = RelayMethod.Create });
        var room = host.Heard<CreateResultMessage>(RelayMethod.CreateResult).Single().game.id;
        foreach (var guest in (Speaker[])[one, two, watcher]) guest.Say(new { m = RelayMethod.Join, gameId = room });
        for (var number = 8; number < 168; number++) new Speaker(_relay, number).Say(new { m = RelayMethod.Join, gameId = room });
        for (var change = 0; change < 30; change++)
        {
            if (change % 2 == 0) two.Say(new { m = RelayMethod.Leave, g = room, playerNo = 2, mid = 1 });
            else two.Say(new { m = RelayMethod.Join, gameId = room });
            Pass(2);
            // The news come on another thread.
            await Task.Delay(20);
        }
        // The answer to the spectator's own message, and the news of a minute.
        Assert.InRange(watcher.Count(RelayMethod.Join), 1, 9);
        // The last change is never lost.
        for (var wait = 0; Seen() < 2 && wait < 1000; wait++)
        {
            Pass(2);
            await Task.Delay(20);
        }
        Assert.Equal(2, Seen());

        int Seen() => watcher.Heard<CreateResultMessage>(RelayMethod.Join).Last().game.clients.Count;
    }

    [Fact]
    public void Unreliable_players_are_matched_last()
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5);
        Speaker[] spoilers = [.. Enumerable.Range(10, 3).Select(number => new Speaker(_relay, number))];
        foreach (var spoiler in spoilers) LetDown(new(_relay, 100 + spoiler.Number), spoiler);
        foreach (var spoiler in spoilers) spoiler.Search();
        one.Search();
        Assert.Equal(0, one.Count(RelayMethod.Matched));
        two.Search();
        Assert.Equal([one.Number, two.Number], Match(two).clients.Select(client => client.userData!.user_id));

        // Unreliable players are matched when nobody else comes. A new player first searches for others, however long they have waited.
        Pass(10);
        Speaker late = new(_relay, 6);
        late.Search();
        late.Say(new { m = RelayMethod.Ping });
        Assert.Equal(0, late.Count(RelayMethod.Matched));
        Pass(10);
        late.Say(new { m = RelayMethod.Ping });
        Assert.Equal(1, late.Count(RelayMethod.Matched));
    }

    /// <summary>Otherwise one player could accept and spoil every match.</summary>
    [Fact]
    public async Task Who_leaves_battles_at_once_is_found_last()
    {
        Speaker one = new(_relay, 4), spoiler = new(_relay, 5);
        for (var battle = 0; battle < 2; battle++)
        {
            one.Search();
            spoiler.Search();
            foreach (var player in (Speaker[])[one, spoiler]) Accept(player);
            spoiler.Say(new { m = RelayMethod.Leave, g = Match(one).id, playerNo = 2 });
        }
        Assert.Equal(2, one.Count(RelayMethod.Start));
        spoiler.Search();
        await StopsMeetingOthers();
    }

    /// <summary>Otherwise a few accounts could keep a player from every fight, also from those against bots.</summary>
    [Fact]
    public async Task After_two_battles_without_a_fight_the_next_one_is_against_bots()
    {
        var one = new Speaker(_relay, 4);
        for (byte number = 10; number < 12; number++)
        {
            var spoiler = new Speaker(_relay, number, home: number);
            Meet(spoiler, one);
            foreach (var player in (Speaker[])[one, spoiler]) Accept(player);
            spoiler.Say(new { m = RelayMethod.GameEnd, g = Match(one).id, playerNo = 1, winnerPlayerNo = 2 });
            spoiler.Say(new { m = RelayMethod.Leave, g = Match(one).id, playerNo = 1 });
            Pass(60);
        }
        one.Search();
        await StopsMeetingOthers();
        one.Say(new { m = RelayMethod.CancelQuickMatch });
        FightBots(one);
        one.Search();
        Assert.True(MeetsAnother());
    }

    /// <summary>Otherwise the winner's game would wait a minute for a move of the loser, who has given up but stays connected.</summary>
    [Fact]
    public async Task A_winner_does_not_wait_for_a_loser_who_has_given_up()
    {
        Speaker one = new(_relay, 4), loser = new(_relay, 5);
        Meet(loser, one);
        foreach (var player in (Speaker[])[one, loser]) Accept(player);
        loser.Say(new { m = RelayMethod.GameEnd, g = Match(one).id, playerNo = 1, winnerPlayerNo = 2 });
        Pass(6);
        await Hear(one, RelayMethod.TimeoutPong);
        loser.Game = Match(one).id;
        for (var times = 0; times < 10; times++) Assert.Equal("n", loser.Complain());
        Assert.Equal("y", one.Heard<Message>(RelayMethod.TimeoutPong).Single().e);
    }

    /// <summary>Waits until others who search find nobody. The relay judges a battle only after it has answered, on another thread.</summary>
    async Task StopsMeetingOthers()
    {
        for (var tries = 0; MeetsAnother(); tries++)
        {
            Assert.True(tries < 150);
            await Task.Delay(100);
        }
    }

    /// <summary>Whether another player who searches finds an opponent.</summary>
    bool MeetsAnother()
    {
        var next = new Speaker(_relay, _next, home: _next++);
        next.Search();
        var meets = next.Count(RelayMethod.Matched) > 0;
        next.Say(new { m = RelayMethod.CancelQuickMatch });
        return meets;
    }

    byte _next = 100;

    /// <summary>Searches for as long as the game does before it chooses bots.</summary>
    void FightBots(params Speaker[] players)
    {
        foreach (var player in players) player.Search();
        Pass(8);
        foreach (var player in players) player.Say(new { m = RelayMethod.CancelQuickMatch });
    }

    [Fact]
    public void New_accounts_do_not_hide_an_unreliable_address()
    {
        const byte away = 2;
        Speaker one = new(_relay, 4), two = new(_relay, 5);
        foreach (var number in Enumerable.Range(10, 20)) LetDown(new(_relay, 100 + number), new(_relay, number, away));
        new Speaker(_relay, 40, away).Search();
        one.Search();
        two.Search();
        Assert.Equal([one.Number, two.Number], Match(two).clients.Select(client => client.userData!.user_id));
    }

    /// <summary>Otherwise one player could spoil the address for all neighbours, by letting down accounts of their own there.</summary>
    [Fact]
    public void Neighbours_do_not_spoil_their_address_among_themselves()
    {
        const byte away = 2;
        Speaker neighbour = new(_relay, 4), other = new(_relay, 5, away);
        foreach (var number in Enumerable.Range(10, 20)) LetDown(new(_relay, 100 + number), new(_relay, number));
        neighbour.Search();
        other.Search();
        Assert.Equal(1, other.Count(RelayMethod.Matched));
    }

    /// <summary>Otherwise an opponent who never accepts would put everybody who gets tired of it at the end of the line.</summary>
    [Fact]
    public void Who_was_not_accepted_lets_nobody_down()
    {
        const byte away = 2;
        Speaker one = new(_relay, 4), two = new(_relay, 5), spoiler = new(_relay, 6, away);
        for (var time = 0; time < 2; time++)
        {
            Meet(spoiler, one);
            Accept(one);
            Pass(33);
            one.Say(new { m = RelayMethod.CancelQuickMatch, gameId = Match(one).id });
            spoiler.Say(new { m = RelayMethod.CancelQuickMatch });
            FightBots(one, spoiler);
        }
        one.Search();
        two.Search();
        Assert.Equal([one.Number, two.Number], Match(two).clients.Select(client => client.userData!.user_id));
    }

    /// <summary>Otherwise one person with hundreds of accounts could keep a player waiting for ever. The game's next search ends with bots.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void A_player_is_let_down_only_for_a_while(double seconds)
    {
        var one = new Speaker(_relay, 4);
        one.Search();
        var met = 0;
        for (var isFound = true; isFound && met < 50; met++)
        {
            var spoiler = new Speaker(_relay, 10 + met, home: (byte)(10 + met));
            spoiler.Search();
            Pass(seconds);
            spoiler.Say(new { m = RelayMethod.CancelQuickMatch });
            isFound = spoiler.Count(RelayMethod.Matched) > 0;
        }
        Assert.Equal(3, met);
        FightBots(one);
        // After that the player finds others again, also at those addresses.
        Meet(new(_relay, 5, home: 10), one);
    }

    /// <summary>Otherwise the game, which chooses bots then, would leave an opponent that it doesn't know of yet, and the player would seem unreliable.</summary>
    [Theory]
    [InlineData(6.5, 1)]
    [InlineData(7.9, 0)]
    [InlineData(8.3, 0)]
    public void Nobody_is_matched_in_the_moment_in_which_the_search_ends(double seconds, int matches)
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5);
        one.Search();
        Pass(seconds);
        two.Search();
        Assert.Equal(matches, one.Count(RelayMethod.Matched));
    }

    /// <summary>The news of a match can be on their way while the player stops searching. The opponent would wait for half a minute.</summary>
    [Fact]
    public void A_search_can_be_ended_by_a_player_who_does_not_know_of_the_match_yet()
    {
        Speaker one = new(_relay, 4), two = new(_relay, 5);
        foreach (var player in (Speaker[])[one, two]) player.Search();
        two.Say(new { m = RelayMethod.CancelQuickMatch, gameId = "" });
        Assert.Equal(2, one.Count(RelayMethod.QuickMatch));
    }

    /// <summary>Otherwise the game would wait half a minute for each opponent who has gone.</summary>
    [Theory]
    [InlineData(RelayMethod.CancelQuickMatch)]
    [InlineData(RelayMethod.Leave)]
    public void Another_opponent_is_searched_at_once_when_the_first_one_leaves(string way)
    {
        Speaker one = new(_relay, 4), spoiler = new(_relay, 5), next = new(_relay, 6);
        one.Search();
        spoiler.Search();
        spoiler.Say(new { m = way, g = Match(spoiler).id, gameId = Match(spoiler).id, playerNo = 2 });
        // The second one makes the game show the search again.
        Assert.Equal(2, one.Count(RelayMethod.QuickMatch));
        next.Search();
        Assert.Equal([one.Number, next.Number], Match(one).clients.Select(client => client.userData!.user_id));
    }

    /// <summary>The game searches for eight seconds and sends no ping in that time.</summary>
    [Fact]
    public async Task Neighbours_of_unreliable_players_are_matched_in_time()
    {
        const byte school = 2;
        Speaker one = new(_relay, 4), pupil = new(_relay, 40, school);
        foreach (var number in Enumerable.Range(10, 50).Where(static number => number != 40)) LetDown(new(_relay, 100 + number), new(_relay, number, school));
        var before = one.Count(RelayMethod.Matched);
        one.Search();
        pupil.Search();
        Assert.Equal(before, one.Count(RelayMethod.Matched));
        Pass(6);
        await Hear(one, RelayMethod.Matched, before + 1);
        Assert.Equal(1, pupil.Count(RelayMethod.Matched));

        // Friends at that address don't wait for each other.
        Speaker friend = new(_relay, 60, school), other = new(_relay, 61, school);
        foreach (var player in (Speaker[])[friend, other]) player.Search();
        Assert.Equal(1, friend.Count(RelayMethod.Matched));
    }

    /// <summary>Twice, because the first time counts as an accident.</summary>
    void LetDown(Speaker player, Speaker spoiler)
    {
        for (var time = 0; time < 2; time++)
        {
            Meet(spoiler, player);
            Accept(player);
            // The time to accept is over.
            Pass(33);
            player.Say(new { m = RelayMethod.CancelQuickMatch, gameId = Match(player).id });
            FightBots(player, spoiler);
        }
    }

    /// <summary>Lets two players search until they are matched. Unreliable players are only matched after a while.</summary>
    void Meet(Speaker one, Speaker two)
    {
        for (var before = two.Count(RelayMethod.Matched); two.Count(RelayMethod.Matched) == before;)
        {
            one.Search();
            two.Search();
            if (two.Count(RelayMethod.Matched) > before) return;
            Pass(4);
            two.Say(new { m = RelayMethod.Ping });
        }
    }

    static void Accept(Speaker player)
    {
        var match = Match(player);
        player.Say(new { m = RelayMethod.Ready, gameId = match.id, match.clients.Single(client => client.userData!.user_id == player.Number).playerNo, isReady = true });
    }

    static Game Match(Speaker player) => player.Heard<CreateResultMessage>(RelayMethod.Matched).Last().game;

    [Fact]
    public void A_lone_fighter_who_can_reach_nobody_is_refused()
    {
        Speaker player = new(_relay, 4);
        foreach (var kind in (Fighter.Class[])[Fighter.Class.Trickster, Fighter.Class.Bodyguard])
        {
            player.Data = new() { user_id = 4, fighters = [Fighter.Create(kind, 40)] };
            player.Say(new { m = RelayMethod.Create });
        }
        Assert.EndsWith("can't reach any enemy alone. Add another fighter to your team.", player.Heard<Message>(RelayMethod.Error).Single().message);
        Assert.Equal(1, player.Count(RelayMethod.CreateResult));
    }
}
