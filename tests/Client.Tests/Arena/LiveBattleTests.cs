namespace Dorvane.Client.Tests.Arena;

public sealed class LiveBattleTests
{
    /// <summary>A thousand of them are fought by `dotnet run -c Release --project benchmarks -- live`.</summary>
    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 25)]
    public void Both_sides_and_the_relay_see_the_same_battle_however_the_messages_travel(bool isBadNetwork, int battles) => Parallel.For(0, battles, seed =>
    {
        var play = new LivePlay((ulong)seed, isBadNetwork);
        play.Run(4 * 3600);
        Assert.True(play.IsOver, $"Seed {seed} hangs: {play}");
        Assert.Equal(LivePlay.Describe(play.One), LivePlay.Describe(play.Two));
        play.Run(30);
        Assert.Equal(play.One.Battle!.HasWon ? 1 : 2, play.Winner);
    });
}
