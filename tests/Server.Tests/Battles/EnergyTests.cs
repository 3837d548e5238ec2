/*
 * Checks how battles use up energy and how time restores it, up to a maximum of 120. Fight only
 * opens a battle and returns the refusal, or null if it was allowed; Left reads the remaining
 * points.
 */
using Dorvane.Rules.Messages;

namespace Dorvane.Server.Tests.Battles;

/// <summary>A battle takes 10 points, and a minute brings one back.</summary>
public class EnergyTests
{
    static readonly GameStartRequest Battle = new(1, "STG001_1", 0, 0, 0, "");

    static async Task<string?> Fight(LonePlayer player) => (await (await player.Http.Start(Battle)).Read<CommonResponse>()).error;

    static async Task<int> Left(LonePlayer player) => (await player.Get<UserStatusResponse>("game/user/status")).user_status!.current_energy;

    [Fact]
    public async Task A_battle_doesnt_restart_the_minute_until_energy_returns()
    {
        await using var player = await LonePlayer.SignIn();
        Assert.Null(await Fight(player));
        player.Time.Pass(50);
        Assert.Null(await Fight(player));
        Assert.Equal(100, await Left(player));
        // Two battles leave 100 of 120. The minute runs from the first one, so the point returns
        // at second 60, not at 110.
        player.Time.Pass(10);
        Assert.Equal(101, await Left(player));
    }

    [Fact]
    public async Task Energy_runs_out_and_recovers_up_to_its_maximum()
    {
        await using var player = await LonePlayer.SignIn();
        for (var battle = 0; battle < 12; battle++) Assert.Null(await Fight(player));
        Assert.Equal("You need 10 energy for a battle.", await Fight(player));
        // Ten and a half minutes bring ten whole points, just enough for one battle.
        player.Time.Pass(10.5 * 60);
        Assert.Null(await Fight(player));
        player.Time.Pass(3 * 24 * 3600);
        Assert.Equal(120, await Left(player));
    }

    [Fact]
    public async Task Energy_recovers_after_the_clock_was_set_back()
    {
        await using var player = await LonePlayer.SignIn();
        for (var battle = 0; battle < 12; battle++) Assert.Null(await Fight(player));
        // The last change of energy now lies seven hours ahead. Recovery must go on from the new
        // time instead of waiting for the old one.
        player.Time.Pass(-7 * 3600);
        player.Time.Pass(10.5 * 60);
        Assert.Null(await Fight(player));
    }
}
