/*
 * Plays through the older arena of the workshop: fighting an opponent from the list, reading the
 * log, refreshing the list, matching players by address and joining by code. Each test starts in
 * the arena and waits for a scene or a text before its next step, because lists and matches arrive
 * with a delay. SetRefreshed and Reopen belong together: the first moves the stored time of the
 * last refresh into the past, and the second leaves and enters the arena so that the new time
 * shows.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Workshop.Older;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class OlderArenaTests(ScreenFixture screen)
{
    /// <summary>
    /// Arena is both the screen that the tests open and the entry in the workshop that Reopen
    /// clicks. Bot is the address under which Gutter Monk is found.
    /// </summary>
    const string Arena = "Older arena", Bot = "player900000003@dorvane.local";

    /// <summary>
    /// The key starts with the user's id, so each account has its own refresh time. It is local
    /// time in whole seconds.
    /// </summary>
    static void SetRefreshed(GamePlayer player, int secondsAgo) =>
        player.Game.Settings.SetString(player.Game.Session.getUserId() + "ARENA_REFRESH_TIME", DateTime.Now.AddSeconds(-secondsAgo).ToString("s"));

    static void Reopen(GamePlayer player)
    {
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
        player.Click(Arena);
        player.WaitForScene("Arena");
        player.Click("OPPONENTS");
        // A click that comes while the screen still waits for the list could get lost, so the
        // callers get control only afterwards.
        player.WaitFor(() => !player.Game.Screen.IsWaiting);
    }

    [Fact]
    public void An_opponent_from_the_list_can_be_fought_once_and_appears_in_the_log() => screen.Open(Arena, player =>
    {
        player.WaitFor(() => player.Sees("Riko"));
        player.Wait(1);
        player.Picture("workshop older arena board");
        player.Click("OPPONENTS");
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.Wait(1);
        player.Picture("workshop older arena");
        player.Click("FIGHT!");
        player.WaitForScene("BattleArena");
        // The opponent's levels and equipment count on both screens.
        var power = Power.Tell(player.Game, player.Game.Session.opponentData!.fighters);
        Assert.True(player.Sees($"{power} power"));
        // Leaving before the battle has begun must not use up the opponent: the list still offers
        // FIGHT! and nowhere says FOUGHT.
        player.Press(Keys.Escape);
        player.WaitForScene("Arena");
        player.Click("OPPONENTS");
        player.WaitFor(() => player.Sees("FIGHT!"));
        Assert.True(player.Sees($"Power {power}"));
        Assert.False(player.Sees("FOUGHT"));

        // The first FIGHT! chooses the opponent in the list, the second one, in BattleArena,
        // starts the battle.
        player.Click("FIGHT!");
        player.WaitForScene("BattleArena");
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        player.Wait(4);
        // Ends the running battle as a win, which leads to the result and later to FOUGHT in the
        // list and VICTORY in the log.
        player.Fight.Battle.Victory();
        player.WaitForScene("PVPResult");
        player.Click("CONTINUE");
        player.WaitForScene("BattleArena");
        player.Press(Keys.Escape);
        player.WaitForScene("Arena");
        player.Click("OPPONENTS");
        player.WaitFor(() => player.Sees("FOUGHT"));
        player.Click("DEFENSE LOG");
        player.WaitFor(() => player.Sees("VICTORY"));
    });

    [Fact]
    public void The_log_says_how_battles_have_ended_for_its_reader() => screen.Open(Arena, player =>
    {
        player.Click("DEFENSE LOG");
        player.WaitFor(() => player.Sees("You have fought nobody here yet."));
        // The list only lends names, levels and teams to the rows. The loop takes one opponent for
        // each of its six cases, so the list needs at least six.
        var list = player.Game.Backend.Stages.PVPFindMatchList();
        player.WaitFor(list);
        var rows = new VerticalStackPanel().At(468, 228);
        player.Game.Scenes.Current!.Root.Widgets.Add(rows);
        // The reader is player 1. A result of 2 means that the attacker has won, 1 is a draw and 0
        // a defeat of the attacker, so the same 2 reads VICTORY when player 1 attacked and LOST
        // DEFENSES when player 2 did. Without a result there is no word.
        foreach (var (index, (attacker, result, word)) in new (int, int?, string)[]
            { (1, 2, "VICTORY"), (1, 1, "DRAW"), (1, 0, "DEFEAT"), (2, 2, "LOST\nDEFENSES"), (2, 0, "DEFENDED"), (2, null, "") }.Index())
        {
            var opponent = list.Result.opponent_list[index];
            var row = new PrefabDefendedLog(player.Game);
            row.SetData(1, 5000, new()
            {
                attacker_id = attacker,
                defender_id = 3 - attacker,
                battle_result = result,
                opponent_name = opponent.opponent_user_name,
                opponent_level = opponent.opponent_user_lv,
                opponent_pvp_score = opponent.opponent_pvp_score,
                opponent_team = opponent.fighters,
                battle_datetime = "2026-05-04 18:30",
            });
            rows.Widgets.Add(row);
            // The newest row was added last, so its word is the last text on the screen. A row
            // without a word ends with its date instead, which is recognised by 18:30 and counted
            // as an empty word.
            Assert.Equal(word, player.Texts.Last() is var last && last.EndsWith("18:30", StringComparison.Ordinal) ? "" : last);
        }
        player.Wait(1);
        player.Picture("workshop older arena log");
    });

    [Fact]
    public void A_new_list_of_opponents_is_free_after_half_an_hour() => screen.Open(Arena, player =>
    {
        player.Click("OPPONENTS");
        player.WaitFor(() => player.Sees("FIGHT!"));
        // The half hour has just begun, so the text reads 30 : 00 or, a moment later, 29 and some
        // seconds.
        Assert.True(player.Sees("REFRESH   29 : ") || player.Sees("REFRESH   30 : 00"));
        // A refresh before its time costs 10 qel: 9 are refused, and 10 are accepted and leave 0.
        player.Set("qel = 9");
        Reopen(player);
        player.Click("REFRESH");
        player.Picture("workshop older arena refresh");
        player.Click("Confirm");
        Assert.True(player.Sees("your QEL not enough!"));

        player.Set("qel = 10");
        // 1500 of the 1800 seconds have passed, which leaves 05 : 00. The other text, 04 : 5,
        // allows up to ten seconds for reopening the arena.
        SetRefreshed(player, 1500);
        Reopen(player);
        Assert.True(player.Sees("REFRESH   05 : 00") || player.Sees("REFRESH   04 : 5"));
        player.Click("REFRESH");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("REFRESH   29 : "));
        Assert.Equal(0, player.Game.Session.wallet!.qel);

        // 4200 seconds are more than half an hour, so the button shows no time left, and the click
        // refreshes at once, without a confirmation and with an empty wallet.
        SetRefreshed(player, 4200);
        Reopen(player);
        Assert.Contains("REFRESH", player.Texts);
        player.Click("REFRESH");
        player.WaitFor(() => player.Sees("REFRESH   29 : "));
    });

    [Fact]
    public void Two_players_can_be_matched_by_their_addresses() => screen.Open(Arena, player =>
    {
        var own = player.Game.Session.userInfo!.email;
        player.Click("FIND BY E-MAIL");
        player.Type(Bot);
        player.Click("FIND");
        player.WaitForScene("BattleArena");
        Assert.True(player.Sees("Gutter Monk"));
        player.Press(Keys.Escape);
        player.WaitForScene("Arena");
        // Two ways to fail: a word that is no address is refused at once, while a well-formed
        // address that belongs to nobody is only refused after a wait.
        Ask("nobody", own);
        Assert.True(player.Sees("The email address is not valid."));
        Ask("player77@dorvane.local", own);
        player.WaitFor(() => player.Sees("This player"));
        Ask(own, Bot);
        player.WaitForScene("BattleArena");
        player.Wait(1);
        player.Picture("workshop older arena custom match");
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        // The player's own side fights by itself in a custom match, even though the player is the
        // attacker.
        Assert.True(player.Fight.Battle.player1.AI);

        void Ask(string attacker, string defender)
        {
            player.Click("CUSTOM MATCH");
            player.Type(attacker);
            // Tab moves from the attacker's field to the defender's.
            player.Press(Keys.Tab);
            player.Type(defender);
            player.Picture("workshop older arena addresses");
            player.Click("OK");
        }
    });

    [Fact]
    public void A_room_can_be_opened_and_a_stage_joined_by_its_code() => screen.Open(Arena, player =>
    {
        // The room is opened through the relay, so its connection has to stand first.
        player.WaitFor(() => player.Game.Relay.isWSConnected());
        player.Click("OPEN A ROOM");
        player.WaitForScene("BattleArena");
        Assert.NotEqual("", player.Game.Session.pvpRoomID);
        player.Press(Keys.Escape);
        player.WaitForScene("Arena");
        // The field for room codes also takes the id of a stage. An unknown code gives a message
        // and stays in the arena, a known stage starts at once.
        Join("STG_NOWHERE");
        Assert.True(player.Sees("Room code incorrect!"));
        Join("STG001_2");
        player.WaitForScene("Play");
        Assert.Equal("STG001_2", player.Game.Battle!.Stage);

        void Join(string code)
        {
            player.Click("JOIN ROOM");
            player.Type(code);
            player.Click("JOIN");
        }
    });

    /// <summary>
    /// The refused addresses have an ending of one letter, a digit in the ending, no ending, a
    /// space, and a line break at the end. The last one needs its own case because $ in a .NET
    /// pattern also matches before a final line break.
    /// </summary>
    [Theory]
    [InlineData("a.b%c+d-e@game.example.org", true)]
    [InlineData("riko@example.c", false)]
    [InlineData("riko@example.c0m", false)]
    [InlineData("riko@example", false)]
    [InlineData("ri ko@example.org", false)]
    [InlineData("riko@example.org\n", false)]
    public void Email_addresses_are_checked(string email, bool isValid) => Assert.Equal(isValid, ArenaController.IsValidEmail(email));
}
