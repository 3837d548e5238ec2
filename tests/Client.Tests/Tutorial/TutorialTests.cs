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

    /// <summary>Clicks wherever the two of the club point at, until they have said everything.</summary>
    internal static void Listen(GamePlayer player)
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Tutorial?.Dialogue is not null);
        for (var dialogue = scene.Tutorial!.Dialogue!; !dialogue.IsOver;)
        {
            // Whatever a page is about has to be there.
            if (dialogue.Page.target.Length > 0) player.WaitFor(() => scene.Panel.Find(dialogue.Page.target) is not null);
            player.Click(dialogue.Page.actionType == Dialog.ActionType.TARGET_CLICK ? scene.Panel.Find(dialogue.Page.target)!.Value.Center : Middle);
        }
    }

    [Fact]
    public void A_lesson_that_was_broken_off_begins_again_at_the_next_start()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        screen.Play(player => player.SignIn(learns: true), profile);
        screen.Play(player =>
        {
            player.SignInAgain("Play");
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    [Fact]
    public void The_first_battle_is_explained_and_one_attack_guided() => Begin((player, scene, dialogue) =>
    {
        // Three short pages share a box. A click completes it, the next one goes on.
        player.Click(Middle);
        Assert.Equal(2, dialogue.PageIndex);
        player.Click(Middle);
        Assert.Equal(3, dialogue.PageIndex);
        ReadOn();

        Assert.Equal("attack", dialogue.Page.target);
        player.Click(Middle);
        player.Click(scene.Panel.Find("move")!.Value.Center);
        player.Press(Keys.A);
        Assert.Equal("attack", dialogue.Page.target);
        player.Click(scene.Panel.Find("attack")!.Value.Center);
        // Nobody strikes before the text says whom.
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        Assert.Equal("enemy", dialogue.Page.target);
        Assert.True(scene.Panel.IsOpen);
        player.Wait(1);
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
    public void Every_page_waits_for_its_reader_and_the_first_blow_takes_two_keys() => Begin((player, scene, dialogue) =>
    {
        player.Wait(10);
        var page = dialogue.PageIndex;
        player.Wait(30);
        Assert.Equal(page, dialogue.PageIndex);
        while (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK) player.Press(Keys.Space);
        player.Wait(1);
        player.Press(Keys.Q);
        Assert.Equal("enemy", dialogue.Page.target);
        player.Wait(1);
        player.Press(Keys.Space);
        Assert.False(scene.Panel.IsOpen);
        player.WaitFor(() => dialogue.IsShown);
        Assert.Contains("did it", dialogue.Page.message);
    });

    [Fact]
    public void Who_skips_the_lesson_is_asked_and_has_won() => Begin((player, scene, dialogue) =>
    {
        player.Click("SKIP");
        player.Picture("lesson skip", after: 1);
        player.Click("NO");
        Assert.Equal((false, true), (scene.Battle.gameEnd, dialogue.IsShown));
        player.Click("SKIP");
        player.Click("Confirm");
        Assert.True(scene.Battle.Result.isPassed);
        player.WaitForScene("PlayResult");
    });
}
