using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Scenes;

/// <summary>A player who presses Enter again and again still sees everything that a screen has to show.</summary>
[Collection(ScreenCollection.Name)]
public sealed class HastyKeyTests(ScreenFixture screen)
{
    /// <summary>Seconds before the first press, between the others, and the least for which everything has to be seen.</summary>
    const float Pause = 1.7f, Pace = .3f, Look = .7f, Patience = 30;

    /// <summary>For each screen: how the player gets there, and whether everything is there.</summary>
    static readonly Dictionary<string, (Action<GamePlayer> Open, Func<GamePlayer, bool> IsComplete)> Screens = new()
    {
        ["the rewards of a victory"] = (player => Win(player, "STG001_1"), HasRewards),
        ["a fighter who joins for a victory"] = (player => Win(player, "STG001_3"), player => player.Sees(" joins you!") && HasRewards(player)),
        ["a new recruit"] = (Recruit, static player => player.Sees("You have received")),
        ["a new level"] = (RaiseLevel, static player => player.Sees("LEVEL 2") && player.Widgets().Any(static widget => widget.Id == StoryMap.NextTitle)),
    };

    public static TheoryData<string> Names => [.. Screens.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void An_early_key_press_skips_nothing(string name) => screen.Play(player =>
    {
        var (open, isComplete) = Screens[name];
        player.SignIn();
        open(player);
        var (scene, seen, sincePress) = (player.Game.Scenes.CurrentName, 0f, Pace - Pause);
        for (var passed = 0f; !HasGoneOn(); passed += .1f)
        {
            Assert.True(passed < Patience, $"The keys lead nowhere. On the screen: {string.Join(" | ", player.Texts)}");
            if (isComplete(player)) seen += .1f;
            player.Wait(.1f);
            if ((sincePress += .1f) < Pace) continue;
            player.Press(Keys.Enter);
            sincePress = 0;
        }
        Assert.True(seen >= Look, $"Seen for {seen:0.0} s.");

        bool HasGoneOn() => player.Game.Scenes.IsChanging || player.Game.Scenes.CurrentName != scene || player.Game.Screen.IsWaiting || player.Game.Screen.HasPopup;
    });

    static bool HasRewards(GamePlayer player) => player.Widgets().OfType<ItemReward>().ToList() is { Count: > 0 } rewards && rewards.TrueForAll(static reward => reward.Opacity >= 1);

    static void Win(GamePlayer player, string stage)
    {
        player.Set($"story_mark = {1000 + int.Parse(stage[^1..]) - 1}");
        player.Begin(Encounter.Of(player.Game.Session.stages!.Find(one => one.stageId == stage)!));
        player.Win();
        player.WaitForScene("PlayResult");
    }

    static void Recruit(GamePlayer player)
    {
        player.Set("qel = 1500, story_mark = 1003");
        player.Game.SceneChanger.LoadScene("Recruit");
        player.WaitForScene("Recruit");
        player.Click("RECRUIT");
        player.WaitForScene("Gacha");
    }

    /// <summary>There is GRIT for one level only, so that the next fight comes after it.</summary>
    static void RaiseLevel(GamePlayer player)
    {
        player.Set("grit = 40");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Ask("LEVEL UP");
    }
}
