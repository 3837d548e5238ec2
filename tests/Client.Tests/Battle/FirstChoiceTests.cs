using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Client.Tests.Battle;

public sealed class FirstChoiceTests
{
    /// <summary>The second street has enemies who push fighters out of their places.</summary>
    [Theory]
    [InlineData("STG001_1", 5)]
    [InlineData("STG001_2", 5)]
    [InlineData("STG001_3", 2)]
    public void With_Space_alone_hardly_anybody_waits_three_turns_for_a_blow(string stage, int most)
    {
        var waits = Enumerable.Range(1, 100).Count(seed =>
        {
            var space = new Space();
            var battle = new PlayCore(new() { Seed = (ulong)seed, Content = ContentTable.Content, Team = [.. BattleScreenTests.Team(2).OfType<Fighter>()], Stage = StageLibrary.Create(stage)!, View = space });
            battle.Run();
            return space.LongestWait > 2;
        });
        Assert.InRange(waits, 0, most);
    }

    /// <summary>William has 400 HP and calls others only once. Whoever strikes him first mostly loses.</summary>
    [Theory]
    [InlineData(0, "ENE007", "ENE007")]
    [InlineData(60, "ENE007", "ENE007_G")]
    [InlineData(0, "ENE011", "ENE007")]
    public void In_the_arena_a_blow_goes_where_it_hurts_much_more_but_not_to_the_star_of_the_show(int protection, string meant, string target)
    {
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = ContentTable.Content,
            Team = [.. BattleScreenTests.Team(2).OfType<Fighter>()],
            Stage = StageLibrary.Create("STG_AIPVP29")!,
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            View = new Undecided(),
        });
        battle.Run(longest: 60);
        var (fighter, enemies) = (battle.GetNowTurnFighter()!, battle.player2.fighterList);
        foreach (var enemy in enemies) (enemy.characterElement, enemy.maxHP, enemy.HP) = (enemies[0].characterElement, 400, 400);
        enemies[0].protection = protection;
        var blow = fighter.skillList.Find(static skill => skill is { maxDamage: > 0, IsArea: false })!;
        Assert.Equal(target, Advice.FindEnemy(fighter.player, fighter, blow, enemies.FindAll(static enemy => enemy.monsterID != "ENE001_BB"), Find(meant)).monsterID);

        Character Find(string id) => enemies.Find(enemy => enemy.monsterID == id)!;
    }

    sealed class Undecided : IBattleView;

    /// <summary>Takes the first choice in every turn, and counts for how many turns somebody hasn't struck while the team is complete.</summary>
    sealed class Space : IBattleView
    {
        readonly Dictionary<Character, int> _waits = [];
        Character? _struck;

        public int LongestWait { get; private set; }

        void IBattleView.Ask(Player player, Character fighter)
        {
            var choice = FirstChoice.Find(player, fighter, _struck) ?? Choice.Pass(fighter);
            var strikes = fighter.FindSkill(choice.Skill) is { maxDamage: > 0 };
            if (strikes) _struck = fighter.Core.GetCharacterByID(choice.Targets[0]);
            _waits[fighter] = strikes ? 0 : _waits.GetValueOrDefault(fighter) + 1;
            if (player.fighterDeadList.Count == 0) LongestWait = Math.Max(LongestWait, _waits[fighter]);
            var before = CountStrikers();
            Assert.Equal("", fighter.Core.Choose(choice));
            if (choice.Type == SkillDecision.DecisionType.MOVE) Assert.True(CountStrikers() >= before);

            int CountStrikers() => player.fighterList.Count(static one => Advice.FindFree(one, one.positionInTeam) is not null);
        }
    }
}
