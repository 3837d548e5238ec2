using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tests.Battle;

/// <summary>How a blow is shown, on fast and slow computers.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BlowTests(ScreenFixture screen)
{
    /// <param name="frames">Milliseconds of one frame after the other, again and again.</param>
    [Theory]
    [InlineData(17)]
    [InlineData(33)]
    [InlineData(83)]
    [InlineData(30, 150, 45, 90, 120)]
    public void Fist_number_sound_and_standstill_come_in_one_frame(params int[] frames) => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(2);
        var battle = scene.Battle;
        var fighter = battle.GetNowTurnFighter()!;
        var skill = battle.player1.GetOfferedSkills(fighter).First(skill => battle.player1.GetRefusal(fighter, skill).Length == 0);
        (skill.accuracy, fighter.criRate) = (300, 1000);
        var target = Aim.Of(fighter, skill).Singles[0];
        (target.maxHP, target.HP, target.dodge) = (500, 500, 0);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        var (striker, victim) = (scene.World.Find(fighter)!, scene.World.Find(target)!);
        // What the battle has planned for the moment of the blow is its sound.
        var planned = battle.clock.Running;
        bool[] seen;
        var frame = 0;
        do
        {
            Assert.True(frame < 100, "the blow does not land");
            player.Game.Update(frames[frame++ % frames.Length] / 1000f);
            seen = [striker.HasStruck, victim.HasWords, scene.World.IsStill, battle.clock.Running < planned];
        }
        while (!seen.Contains(true));
        Assert.Equal([true, true, true, true], seen);
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_5"));
}
