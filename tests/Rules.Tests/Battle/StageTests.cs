/*
 * Checks the stage library from three sides: each stage by name, with its references and a
 * complete automatic battle; the table through which players reach the stages; and single rules
 * for visitors and seeded dungeons. Battles run on PlayCore directly or through the Fight helper,
 * which can take a small stage such as Visit.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Events;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

public sealed class StageTests
{
    /// <summary>
    /// Feeds the theory below, so a new stage in the library is tested without a change here.
    /// </summary>
    public static TheoryData<string> Names => [.. StageLibrary.Names];

    [Theory]
    [MemberData(nameof(Names))]
    public void Every_stage_has_valid_references_and_can_be_finished(string name)
    {
        var stage = StageLibrary.Create(name)!;
        foreach (var enemy in stage.eventBlockList.SelectMany(wave => wave.enemyList))
        {
            Assert.All(enemy.skills, id => Assert.NotNull(GameContent.BuiltIn.GetSkill(id)));
            // An empty script name is allowed, and any other must be known to PlayerAI.
            if (enemy.enemyAi.Length > 0) Assert.Contains(enemy.enemyAi, PlayerAI.ScriptNames);
        }

        var battle = new PlayCore(new BattleSetup
        {
            Seed = 7,
            Content = GameContent.BuiltIn,
            Stage = stage,
            Team = [.. new[] { Fighter.Class.Brawler, Fighter.Class.Duelist, Fighter.Class.Destroyer, Fighter.Class.Trickster }
                .Select((kind, slot) => Fighter.Create(kind, 1001 + slot, level: 6))],
            AutoBattle = true,
        });
        Assert.True(battle.Run());
        // Either side may win, but the loser must have no fighter left. A win also has to have
        // gone through all the waves, so a battle can't pass by ending early.
        Assert.Empty((battle.HasWon ? battle.player2 : battle.player1).fighterList);
        if (battle.HasWon) Assert.Equal(stage.eventBlockList.Count, battle.wave);
    }

    [Fact]
    public void The_tutorial_counts_as_the_first_stage_and_unknown_names_give_no_stage()
    {
        Assert.Equal("STG001_1", StageLibrary.Create("STG000_0")!.stageId);
        // The name belongs to an existing .NET type, so this shows that naming a type isn't enough
        // to create a stage.
        Assert.Null(StageLibrary.Create("System.String"));
    }

    /// <summary>Without a row in the table no player would ever see the stage.</summary>
    [Fact]
    public void Every_stage_is_in_the_table_of_stages()
    {
        // Earlier versions can only be opened by their names.
        Assert.Equal(["STG001_5_P"],
            StageLibrary.Names.Where(name => StageLibrary.Create(name)!.stageId == name && StagePlace.Find(name) is null
                && name.Split('_')[^1] is not ("Legacy" or "Backup")));
        // Within each difficulty the indexes must run from 1 without gaps or repeats, in the order
        // of the table. Events are left out of this numbering.
        foreach (var story in StagePlace.All.Where(place => !place.IsEvent).GroupBy(place => place.Difficulty))
        {
            Assert.All(story, place => Assert.NotNull(StageLibrary.Create(place.Stage)));
            Assert.Equal(Enumerable.Range(1, story.Count()), story.Select(place => place.Index));
        }
    }

    /// <summary>A wave of one enemy.</summary>
    sealed class Visit(StageMonster enemy) : StoryStage("TEST", 1, 1, "Visit", "", "")
    {
        protected override EventBlock[] Waves => [Wave(enemy)];
    }

    [Fact]
    public void A_visitor_helps_the_team_and_leaves()
    {
        var fight = new Fight(stage: new Visit(EventEnemies.Cop(500, "Let's Get Thing Right")));
        var hero = fight.Hero();
        // Low HP leaves room for the visitor's healing, a fifth of the maximum, to count in full.
        hero.HP = 10;
        fight.Until(() => fight.Core.gameEnd);
        Assert.True(fight.Core.HasWon);
        Assert.Equal((10 + hero.maxHP / 5, 20), (hero.HP, hero.SP));
    }

    [Fact]
    public void The_waves_of_a_dungeon_depend_on_its_seed()
    {
        // The seed is set before the waves are read, so it can decide which enemies they contain.
        static string Enemies(ulong seed) =>
            string.Join(", ", new STGHell_1 { Seed = seed }.eventBlockList.SelectMany(wave => wave.enemyList).Select(enemy => enemy.monsterID));
        Assert.Equal(Enemies(1), Enemies(1));
        // Different seeds may give the same enemies, so more than 10 different results from 20
        // seeds are enough.
        Assert.True(Enumerable.Range(0, 20).Select(seed => Enemies((ulong)seed)).Distinct().Count() > 10);
    }
}
