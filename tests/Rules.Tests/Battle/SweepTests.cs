using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Tests.Tables;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Many whole battles. One that fails prints what is needed to see it again.</summary>
[Collection(SharedTables.Name)]
public sealed class SweepTests : IDisposable
{
    public SweepTests()
    {
        ContentTables.TakeArtifacts(Content("artifacts.csv"));
        ContentTables.TakeStones(Content("stones.csv"));
    }

    public void Dispose() => (MasterArtifact.masterArtifacts, MasterSpiritStone.masterSpiritStones) = ([], []);

    static string Content(string name)
    {
        using var reader = new StreamReader(typeof(SweepTests).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }

    static void Sweep(int battles, Action<RandomBattle> play)
    {
        for (var seed = 0; seed < battles; seed++)
        {
            var battle = new RandomBattle((ulong)seed);
            try
            {
                play(battle);
            }
            catch (Exception wrong)
            {
                Assert.Fail($"{wrong.Message}\n{battle}\n{wrong.StackTrace}");
            }
        }
    }

    [Fact]
    public void A_thousand_random_battles_come_to_an_end() => Sweep(1000, static battle => battle.Run());

    [Fact]
    public void A_battle_is_its_set_up_and_its_choices_however_long_somebody_thinks() => Sweep(400, static battle =>
    {
        battle.Dawdle();
        var (again, log) = battle.Repeat();
        Assert.Equal(battle.Log, log);
        Assert.Equal(Outcome(battle.Core), Outcome(again));
    });

    static string Outcome(PlayCore core) => JsonSerializer.Serialize(new[] { core.GetTally(1), core.GetTally(2) }, new JsonSerializerOptions { IncludeFields = true });

    [Fact]
    public void Another_seed_is_another_battle() => Assert.NotEqual(new RandomBattle(1).Run().Log, new RandomBattle(5).Run().Log);
}
