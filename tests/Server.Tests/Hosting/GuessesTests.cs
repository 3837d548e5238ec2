/*
 * Checks when Guesses keeps an address or player out after wrong passwords and codes, and when it
 * lets them in again. Each test reports outcomes through the Count methods, then asks the Check
 * methods, which throw a Refusal to keep somebody out. Where a check has to pass, it stands
 * without an assertion, since the exception itself would fail the test.
 */
using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Hosting;

public class GuessesTests
{
    static readonly IPAddress Home = IPAddress.Parse("10.0.0.1");

    [Fact]
    public void A_known_player_can_sign_in_while_a_neighbour_guesses_passwords()
    {
        var guesses = new Guesses(TimeProvider.System);
        guesses.CheckPasswords(Home, "pupil");
        guesses.CountRightPassword(Home, "pupil");
        var guess = 0;
        Assert.Throws<Refusal>(() =>
        {
            // The bound ends the loop if no refusal comes, so the test fails instead of hanging.
            // Each guess names another player, so only the address collects wrong passwords.
            for (; guess < 1000; guess++)
            {
                guesses.CheckPasswords(Home, "victim" + guess);
                guesses.CountWrongPassword(Home, "victim" + guess);
            }
        });
        guesses.CheckPasswords(Home, "pupil");
    }

    /// <summary>Somebody could collect them with accounts of their own, and go.</summary>
    [Fact]
    public void Wrong_passwords_dont_keep_neighbours_out_for_long()
    {
        var clock = new FakeTimeProvider();
        var guesses = new Guesses(clock);
        for (var account = 0; account < 60; account++) guesses.CountRightPassword(Home, $"own{account}");
        for (var account = 0; account < 60; account++)
            for (var times = 0; times < 20; times++) guesses.CountWrongPassword(Home, $"own{account}");
        Assert.Throws<Refusal>(() => guesses.CheckPasswords(Home, "neighbour"));
        clock.Advance(TimeSpan.FromSeconds(10));
        guesses.CheckPasswords(Home, "neighbour");
    }

    /// <summary>As when the computer's clock ran ahead and was put right.</summary>
    [Fact]
    public void Setting_the_clock_back_keeps_nobody_out()
    {
        var clock = new WallClock();
        var guesses = new Guesses(clock);
        guesses.CountWrongPassword(Home, "owner");
        guesses.CountWrongCode(Home, 1);
        // Both wrong tries now lie five hours in the future, so a wait reckoned from their time
        // would last for hours.
        clock.Date = clock.Date.AddHours(-5);
        guesses.CheckPasswords(Home, "owner");
        guesses.CheckCodes(Home, 1);
    }
}
