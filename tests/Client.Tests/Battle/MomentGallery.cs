using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>What a battle makes a show of, one moment after the other.</summary>
[Collection(ScreenCollection.Name)]
public sealed class MomentGallery(ScreenFixture screen)
{
    [Fact]
    public void Moments() => screen.Play(player =>
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.Wait(.4f);
        player.Picture("show 0 start");
        Show("critical", (fighter, _) => fighter.criRate = 1000, .44f, .56f);
        Show("miss", (_, skill) => skill.accuracy = 0, .44f, .56f);
        Show("way home", (_, _) => { }, 1.28f);
        Show("buff", (fighter, skill) => fighter.AddBuff(Buff.BuffType.AttackUp, 3, fighter.ID), .5f);
        Show("last stand", (fighter, _) => scene.Battle.player1.fighterList.Find(other => other != fighter)!.DamagedWithOutAttack(999), .2f, .5f);
        foreach (var fighter in scene.Battle.player1.fighterList)
        {
            var combination = SkillCore.GetSkill("SKI_BRL_005")!.Clone();
            (combination.positionCanUseSkill, combination.positionSkillTarget) = ("oooo", "oooo");
            fighter.skillList[0] = combination;
        }
        Show("combination", (fighter, skill) =>
        {
            var target = Aim.Of(fighter, skill).Singles[0];
            (target.maxHP, target.HP) = (300, 300);
            foreach (var mate in scene.Battle.player1.fighterList.Where(mate => mate != fighter).Take(2)) target.AddBuff(Buff.BuffType.Weakened, 3, mate.ID);
        }, .9f, 2.3f, 3.3f, 4.3f);

        void Show(string name, Action<Character, SkillCore.Skill> prepare, params float[] times)
        {
            player.WaitFor(() => scene.Panel.IsOpen);
            player.Wait(.3f);
            player.Game.Draw();
            var fighter = scene.Battle.GetNowTurnFighter()!;
            prepare(fighter, scene.Battle.player1.GetOfferedSkills(fighter).First(skill => scene.Battle.player1.GetRefusal(fighter, skill).Length == 0));
            player.Press(Keys.Space);
            var passed = 0f;
            foreach (var time in times)
            {
                player.Wait(time - passed);
                passed = time;
                player.Picture($"show {name} {time:0.00}");
            }
        }
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_5"));
}
