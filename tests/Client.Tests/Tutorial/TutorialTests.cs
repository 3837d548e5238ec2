using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Tutorial;

[Collection(ScreenCollection.Name)]
public sealed class TutorialTests(ScreenFixture screen)
{
    static readonly Point Middle = new(960, 500);

    void Begin(Action<GamePlayer, PlayScene, DialoguePlayer> play) => screen.Play(player =>
    {
        player.SignIn("Riko", learns: true);
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Tutorial?.Dialogue is not null);
        play(player, scene, scene.Tutorial!.Dialogue!);
    });

    [Fact]
    public void A_lesson_that_was_broken_off_begins_again_at_the_next_start()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        screen.Play(player => player.SignIn(learns: true), profile);
        screen.Play(player =>
        {
            player.Press(Keys.Space);
            player.WaitForScene("Login");
            player.Click("TAP TO START");
            player.WaitForScene("Play");
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    [Fact]
    public void The_first_battle_is_explained_and_one_attack_guided() => Begin((player, scene, dialogue) =>
    {
        // A click completes the text, the next one goes on.
        player.Click(Middle);
        Assert.Equal(0, dialogue.PageIndex);
        player.Click(Middle);
        Assert.Equal(1, dialogue.PageIndex);
        ReadOn();

        var enemies = scene.Battle.player2.fighterList;
        var health = enemies.Sum(enemy => enemy.HP);
        Assert.Equal("attack", dialogue.Page.target);
        player.Click(Middle);
        player.Click(scene.Panel.Find("move")!.Value.Center);
        Assert.Equal("attack", dialogue.Page.target);
        player.Click(scene.Panel.Find("attack")!.Value.Center);
        // Nobody strikes before the text says whom.
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        Assert.Equal("enemy", dialogue.Page.target);
        player.Press(Keys.Space);
        player.Press(Keys.Space);
        Assert.True(scene.Panel.IsOpen, "The keys of the battle rest while somebody explains it.");
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        Assert.False(scene.Panel.IsOpen);
        player.WaitFor(() => dialogue.IsShown);
        Assert.Contains("did it", dialogue.Page.message);

        ReadOn();
        Assert.True(dialogue.IsOver);
        Assert.False(scene.Battle.gameEnd);
        player.WaitFor(() => scene.Panel.IsOpen);

        void ReadOn()
        {
            while (!dialogue.IsOver && dialogue.Page.actionType == Dialog.ActionType.CLICK)
            {
                // Whatever a page is about has to be there.
                if (dialogue.Page.target.Length > 0) player.WaitFor(() => scene.Panel.Find(dialogue.Page.target) is not null);
                player.Press(Keys.Space);
            }
        }
    });

    [Fact]
    public void Who_skips_the_lesson_has_won() => Begin((player, scene, _) =>
    {
        player.Click("SKIP");
        Assert.True(scene.Battle.Result.isPassed);
        player.WaitForScene("PlayResult");
    });
}
