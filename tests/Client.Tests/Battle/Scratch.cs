/*
 * Takes pictures of a running fight for a look by eye, and asserts nothing about them. Look fills
 * the team with buffs and walks through the signs, the turn order, the details, the move choice
 * and four blood rites, while Bosses lets a strong team fight by itself and pictures the waves.
 * Both start in the Play scene, which BattleScreenTests.Prepare sets up beforehand, and a step
 * whose condition isn't met in time stops the run.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Playing;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class Scratch(ScreenFixture screen)
{
    [Fact]
    public void Look() => screen.Play(player =>
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.6f);
        var (own, others) = (scene.Battle.player1.fighterList, scene.Battle.player2.fighterList);
        // Eight different buffs on one fighter show what the row of signs does when it gets
        // crowded.
        foreach (var type in new[] { Buff.BuffType.AttackUp, Buff.BuffType.Shield, Buff.BuffType.Counter, Buff.BuffType.Stealth, Buff.BuffType.Bled, Buff.BuffType.Poisoned, Buff.BuffType.Disarm, Buff.BuffType.SpeedUp }) own[1].AddBuff(type, 2, own[1].ID);
        own[2].AddBuff(Buff.BuffType.Stunned, 1, own[1].ID);
        own[0].AddBuff(Buff.BuffType.Bled, 3, own[0].ID);
        own[2].AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 3, 20);
        player.Wait(5);
        // The places of bodies and bars are read below, so a frame has to be drawn with the new
        // buffs first.
        player.Game.Draw();
        var bar = scene.World.Find(own[1])!.BarPlace;
        // The click is measured from the bar of this fighter, so it follows him if he stands
        // elsewhere.
        player.Click(new Point(bar.X + 165, bar.Bottom + 20));
        player.Picture("x 1 sign");
        player.Click(new Point(160, 60));
        player.Wait(.3f);
        player.Picture("x 2 order");
        new FighterDetail(player.Game, own[2]).Open();
        player.Wait(.5f);
        player.Picture("x 3 detail");
        player.Game.Screen.CloseTop();
        player.Press(Keys.S);
        player.Wait(.3f);
        player.Picture("x 4 move");
        // Passing ends this turn, so that the loop below begins with a fresh choice.
        scene.Battle.player1.Pass(scene.Battle.GetNowTurnFighter()!);
        for (var i = 0; i < 4; i++)
        {
            player.WaitFor(() => scene.Panel.IsOpen);
            var fighter = scene.Battle.GetNowTurnFighter()!;
            fighter.AddBuff(Buff.BuffType.BloodRite, 3, fighter.ID);
            // With 2 HP left, the blood rite is shown on a fighter who is close to falling.
            fighter.HP = 2; 
            // The swap uses up the turn, so the next pass of the loop waits for another choice.
            scene.Battle.player1.SwapFighterToPosition(fighter, scene.Battle.player1.GetSwapPartners(fighter)[0].positionInTeam);
            player.Wait(.8f);
            player.Picture($"x 5 blood rite {i}");
        }
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_5", level: 10));

    [Theory]
    [InlineData("STG001_10")]
        public void Bosses(string stage) => screen.Play(player =>
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        // Such power ends the waves quickly, so the later ones are reached at all.
        foreach (var one in scene.Battle.player1.fighterList) one.Power = 2000;
        player.Press(Keys.Z);
        player.Wait(1);
        player.Picture($"y {stage} 0");
        // The first wave has its picture already, so this counts from 2 to 6 and stops early when
        // the battle is over.
        for (var wave = 2; wave < 7 && !scene.Battle.gameEnd; wave++)
        {
            player.WaitFor(() => scene.Battle.wave == wave || scene.Battle.gameEnd);
            // Two pictures 1.5 seconds apart catch the entrance of a wave and its final look.
            player.Wait(4.2f); player.Picture($"y {stage} {wave} a"); player.Wait(1.5f);
            player.Picture($"y {stage} {wave}");
        }
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, stage, level: 20));
}
