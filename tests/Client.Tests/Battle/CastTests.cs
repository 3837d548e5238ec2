/*
 * Checks which looks a Cast gives to the enemies of a stage, and when automatic play hands the
 * fight back to the player. Most tests build a Cast straight from a stage and a wave number, and
 * only the first and the last need a running game. Looks are compared by name, where the ending "
 * leader" marks the one who stands out.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class CastTests(ScreenFixture screen)
{
    /// <summary>The wave consists of a dog, a thug, and two girls with bottles. The first girl is the leader.</summary>
    [Fact]
    public void Only_one_of_two_equal_enemies_looks_like_the_leader() => screen.Fight("STG001_1", (_, scene) =>
    {
        var enemies = scene.Battle.player2.fighterList;
        var cast = scene.World.Cast;
        Assert.Equal([false, false, true, false], enemies.Select(cast.IsLeader));
        Assert.Equal("ENE003_Bottle leader", cast.Of(enemies[2]).Name);
        Assert.Equal("ENE003_Bottle afro", cast.Of(enemies[3]).Name);
    }, wave: 2);

    /// <summary>Otherwise a new player fights the same thug and the same dog all evening.</summary>
    [Fact]
    public void Each_of_the_first_streets_has_a_gang_of_its_own()
    {
        // Repeats within one gang are removed first, so only a look shared between streets fails:
        // {a, a, b} and {b, c} clash over b.
        var gangs = Enumerable.Range(1, 3).Select(static street => new Cast(StageLibrary.Create($"STG001_{street}")!, wave: 1).Enemies.Select(static look => look.Name).Distinct());
        Assert.Distinct(gangs.SelectMany(static gang => gang));
    }

    [Fact]
    public void Two_of_a_kind_beside_each_other_look_different_in_every_stage() => Assert.All(StagePlace.All, static place =>
    {
        if (StageLibrary.Create(place.Stage) is not { } stage) return;
        // Looks are matched to enemies by position, so Enemies has to list them wave by wave in
        // the stage's order. The wave is part of the key, so equal neighbours across a wave border
        // don't count.
        var enemies = stage.eventBlockList.SelectMany(static (wave, at) => wave.enemyList.Select(enemy => (Wave: at, Kind: enemy.monsterID)))
            .Zip(new Cast(stage, wave: 1).Enemies, static (enemy, look) => (enemy, look.Name)).ToList();
        // Pairs each enemy with the next one. Two of a kind in one wave pass if their looks
        // differ, and fail only if wave, kind and name are all equal.
        Assert.All(enemies.Zip(enemies.Skip(1)), static pair => Assert.False(pair.First == pair.Second, $"{pair.First} stands there twice."));
    });

    /// <summary>So a crown stands only over a boss.</summary>
    [Fact]
    public void Enemies_are_introduced_with_the_faces_that_they_have_in_the_battle() => Assert.All(StagePlace.All, static place =>
    {
        if (StageLibrary.Create(place.Stage) is not { } stage) return;
        var faces = new Cast(stage, wave: 1).Enemies.Select(static look => look.Name).ToList();
        // Introduce gets only the stage and the enemy, not the Cast, so its choice could drift
        // from the one made for the battle.
        Assert.All(stage.eventBlockList[^1].enemyList, enemy => Assert.Contains(Cast.Introduce(stage, enemy).Name, faces));
    });

    /// <summary>
    /// Exactly one distinct leader look may appear in the last wave of each zone's last normal
    /// stage. Which stage is last follows from the order of StagePlace.All.
    /// </summary>
    [Fact]
    public void Every_district_ends_with_an_enemy_who_stands_out() =>
        Assert.All(StagePlace.All.Where(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).GroupBy(static place => place.Zone), static district =>
            Assert.Single(new Cast(StageLibrary.Create(district.Last().Stage)!, wave: 1).LastWave.Select(static look => look.Name).Distinct(), static name => name.EndsWith(" leader", StringComparison.Ordinal)));

    /// <summary>
    /// The cases come in pairs around the border: wave 11 of STG_FSOR doesn't call but wave 12
    /// does, and the last two rows differ only in mastery.
    /// </summary>
    [Theory]
    [InlineData("STG_FSOR", 3, false, false)]
    [InlineData("STG_FSOR", 11, false, false)]
    [InlineData("STG_FSOR", 12, false, true)]
    [InlineData("STG001_9_Hard", 2, false, false)]
    [InlineData("STG001_9_Hard", 4, false, true)]
    [InlineData("STG010_1", 1, false, false)]
    [InlineData("STG010_1", 4, false, true)]
    [InlineData("STG010_1", 4, true, false)]
    public void Automatic_play_leaves_only_the_last_boss_of_a_stage_and_none_of_a_mastered_one_to_the_player(string stage, int wave, bool isMastered, bool calls) =>
        Assert.Equal(calls, new Cast(StageLibrary.Create(stage)!, wave) { IsMastered = isMastered }.CallsPlayer);

    /// <summary>
    /// With the battle at index 9, the call stops on normal between 13 and 14, that is, at five
    /// stages ahead. On hard, 14 still calls.
    /// </summary>
    [Theory]
    [InlineData(StagePlace.Normal, 13, true)]
    [InlineData(StagePlace.Normal, 14, false)]
    [InlineData(StagePlace.Hard, 14, true)]
    public void Automatic_play_leaves_no_leader_to_a_player_who_is_far_beyond_the_stage(int difficulty, int won, bool calls) => screen.Play(player =>
        Assert.Equal(calls, player.AwaitChoice().World.Cast.CallsPlayerLater), scene: "Play", before: game =>
    {
        BattleScreenTests.Prepare(game, "STG001_9");
        // Changes a copy of the battle that Prepare has set up, so Prepare has to run first.
        game.Battle = game.Battle! with { Index = 9, Difficulty = difficulty };
        game.Session.userStageIndex = won;
    });
}
