using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Films of a blow for which an enemy has taken aim: with something huge over its head, until it bursts on its victim, comes back from a shield, or falls on a foot.</summary>
[Collection(ScreenCollection.Name)]
public sealed class AimGallery(ScreenFixture screen)
{
    const int FramesPerSecond = 15, Frames = 16;

    [Theory]
    [InlineData("STG001_1", "hit")]
    [InlineData("STG001_1", "shield")]
    [InlineData("STG001_1", "debuff")]
    [InlineData("STG001_2", "hit")]
    [InlineData("STG001_2", "shield")]
    public void Aimed(string stage, string answer) => screen.Fight(stage, player =>
    {
        var (scene, name) = (player.AwaitChoice(), $"aim {stage} {answer}");
        Character? enemy = null;
        while (enemy?.IsTakingAim != false)
        {
            player.WaitFor(() => scene.Panel.IsOpen || scene.World is { Star.IsLifting: true, UntilLanding: < .15f });
            if (!scene.Panel.IsOpen) break;
            player.Wait(1);
            if (enemy is null && (enemy = scene.Battle.player2.fighterList.Find(static one => one.IsTakingAim)) is not null)
            {
                player.Picture(name + " choice");
                if (answer == "shield") scene.Battle.player1.fighterList[0].AddBuff(Buff.BuffType.Shield, 3, "");
                if (answer == "debuff") enemy.AddBuff(Buff.BuffType.Weakened, 1, "");
            }
            if (enemy?.IsTakingAim != false) player.Press(Keys.A);
            player.Wait(.2f);
        }
        for (var frame = 0; frame < Frames; frame++) player.Picture($"{name} {frame:00}", after: 1f / FramesPerSecond);
    }, level: 1, wave: 2);
}
