/*
 * Takes pictures of the arena's screens in states that strain the layout: a long name with large
 * numbers, and opponents of great size. The first test clicks its way through hall, hint, log,
 * ranking and question to the versus screen; the second chooses its encounter directly and loads
 * that screen at once. The waits before a picture let the screen settle, and nothing is compared
 * with an earlier picture.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Myra;

namespace Dorvane.Client.Tests.Arena;

[Collection(ScreenCollection.Name)]
public sealed class ArenaGallery(ScreenFixture screen)
{
    /// <summary>An advanced player with a long name.</summary>
    [Fact]
    public void Late() => screen.Play(player =>
    {
        player.SignIn("MMMMMMMMMMMMMMM");
        // Needs the account that SignIn has made. Energy 4 is too little for a match, which brings
        // up the question that is confirmed at the end.
        player.Set("pvp_score = 203, pvp_token = 12345, exp = 900000, grit = 123456, qel = 1234567, dv = 45678, energy = 4");
        player.Click("ARENA");
        player.WaitForScene("Arena_V2");
        player.WaitFor(() => player.Game.Relay.isWSConnected());
        player.Picture("arena late hall", after: 4);
        var delay = MyraEnvironment.TooltipDelayInMs;
        // The delay is static and shared with other tests, so it is set to zero just for the hint
        // and then put back.
        MyraEnvironment.TooltipDelayInMs = 0;
        player.PointAt("Shield points: 4 defeats are free");
        player.Picture("arena late hint");
        MyraEnvironment.TooltipDelayInMs = delay;
        foreach (var door in (string[])["BATTLE LOG", "RANKING"])
        {
            player.Click(door);
            player.WaitForScene("Arena_Log");
            // The scene is there before its data; without this wait the picture could show it
            // still loading.
            player.WaitFor(() => !player.Game.Screen.IsWaiting);
            player.Picture("arena late " + door.ToLowerInvariant(), after: 1);
            player.Click("Back");
            player.WaitForScene("Arena_V2");
        }
        player.Click("QUICK MATCH");
        player.Picture("arena late question", after: 1);
        player.Click("Confirm");
        player.WaitForScene("LoadingBattleScreen");
        player.Picture("arena late versus", after: 2);
    });

    /// <summary>Opponents who are much larger than the player's team.</summary>
    [Fact]
    public void Giants() => screen.Play(player =>
    {
        player.SignIn();
        // Kind makes this a match of a person against a computer team, although no opponent was
        // searched for.
        new Encounter("STG_AIPVP27") { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) }.Choose(player.Game);
        player.Game.SceneChanger.LoadScene("LoadingBattleScreen");
        player.WaitForScene("LoadingBattleScreen");
        player.Picture("arena versus giants", after: 2.4f);
    });
}
