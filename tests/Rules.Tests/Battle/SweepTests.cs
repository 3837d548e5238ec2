using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Tests.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Whole battles of random teams, with and without items, in all stages and in the arena, played by chance and by the game's own players.</summary>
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

    /// <summary>Somebody who clicks on anything the game offers.</summary>
    sealed class RandomPerson(ulong seed) : IBattleView
    {
        readonly Dice _dice = new(seed);

        void IBattleView.Ask(Player player, Character fighter)
        {
            for (var tries = 0; tries < 10; tries++)
            {
                var skill = _dice.Pick(player.GetOfferedSkills(fighter));
                var aim = Aim.Of(fighter, skill);
                if (aim.Count > 0 && player.UseSkill(fighter, skill, aim.Choose(_dice)).Length == 0) return;
            }
            if (player.GetSwapPartners(fighter) is { Count: > 0 } partners) player.SwapFighterToPosition(fighter, _dice.Pick(partners).positionInTeam);
            else player.Pass(fighter);
        }
    }

    static readonly Trait.TraitType[] Traits = Enum.GetValues<Trait.TraitType>();
    static readonly string[] Stages = [.. StageLibrary.Names.Order()];

    static (PlayCore Core, List<string> Log) Play(ulong seed)
    {
        var dice = new Dice(seed);
        Fighter[] Team(int firstId) => [.. Enumerable.Range(firstId, dice.Next(1, 5)).Select(id =>
        {
            var fighter = Fighter.Create((Fighter.Class)dice.Next(1, 9), id, dice.Next(1, 7));
            if (dice.Next(0, 2) == 0)
                for (var slot = 0; slot <= Fighter.FirstCardSlot + 1; slot++)
                    fighter.SetEquipment(slot, new() { item_id = slot < Fighter.FirstSkillSlot ? dice.Pick(MasterSpiritStone.masterSpiritStones).id : dice.Pick(MasterArtifact.masterArtifacts).id });
            return fighter;
        })];

        var log = new List<string>();
        var kind = dice.Next(0, 5);
        var setup = new BattleSetup
        {
            Seed = seed,
            Team = Team(1),
            Kind = kind <= 1 ? BattleKind.Story : new(PlayCore.GameMode.PVP, (PvpType)(kind - 2)),
            Stage = kind <= 2 ? StageLibrary.Create(dice.Pick(Stages)) : null,
            Opponents = kind > 2 ? Team(11) : null,
            AutoBattle = dice.Next(0, 2) == 0,
            Settings = new() { ULTIMATE_SKILL_UNLOCK_LEVEL = 1 },
            View = new RandomPerson(seed),
            Log = new((_, line) => log.Add(line)),
        };
        var core = new PlayCore(setup);
        if (dice.Next(0, 4) == 0)
            foreach (var fighter in core.GetFighterList(1).Concat(core.GetFighterList(2))) fighter.traits = [dice.Pick(Traits), dice.Pick(Traits)];
        Assert.True(core.Run(), $"Not over after an hour: {core.currentStage?.GetType().Name} wave {core.wave}, round {core.round}; {string.Join("; ", log.TakeLast(6))}");
        return (core, log);
    }

    [Fact]
    public void A_thousand_random_battles_come_to_an_end()
    {
        for (var seed = 0ul; seed < 1000; seed++)
            try
            {
                Play(seed);
            }
            catch (Exception wrong)
            {
                Assert.Fail($"Seed {seed}: {wrong}");
            }
    }

    [Fact]
    public void The_same_seed_is_the_same_battle()
    {
        for (var seed = 0ul; seed < 20; seed++) Assert.Equal(Play(seed).Log, Play(seed).Log);
        Assert.NotEqual(Play(1).Log, Play(5).Log);
    }
}
