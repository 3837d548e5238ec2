/*
 * Checks the sentence that praises a fighter: the Stalker is praised for healing, the other three
 * for what their class is good at.
 */
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Tests.Fighters;

[Collection(ScreenCollection.Name)]
public sealed class FighterWordsTests(ScreenFixture screen)
{
    [Fact]
    public void A_fighter_who_heals_is_praised_for_that_and_others_for_their_class() => screen.Play(player =>
    {
        player.SignIn();
        foreach (var (kind, strength) in new[]
        {
            (Fighter.Class.Destroyer, "Slow, but hits hard"), (Fighter.Class.Stalker, "Can heal the others"), (Fighter.Class.Brawler, "Tough, and good in front"), (Fighter.Class.Bodyguard, "Hard to knock out"),
        })
        {
            // Changes the class of a signed-in player's first fighter, then reads that fighter
            // from the session again.
            player.Change(player.Game.Session.fighters![0], $"class_id = {(int)kind}");
            Assert.Equal(strength, FighterWords.StrengthOf(player.Game, player.Game.Session.fighters[0]));
        }
    });
}
