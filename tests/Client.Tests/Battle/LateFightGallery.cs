/*
 * Plays fights on the screen and takes pictures of them at chosen moments, without asserting any
 * result here. Both tests ask for a start at wave 99 to reach the last one. Last_wave also swaps
 * in a team built by Grown before the fight begins, strikes once by hand and leaves the rest to
 * automatic play. First_last_wave keeps the team it is given and confirms its turns with Space.
 */
using Microsoft.Xna.Framework.Input;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of an advanced team in the last wave of each district and event, where the battlefield is most crowded.</summary>
[Collection(ScreenCollection.Name)]
public sealed class LateFightGallery(ScreenFixture screen)
{
    const int AfterAllWaves = 99;

    [Theory]
    [InlineData("STG001_9", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG002_9", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STG003_9", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG004_1", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STG005_1", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG006_1", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STG007_1", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG008_1", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STG009_1", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG010_1", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STGDgn_HDM", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STGHell_1", Destroyer, Brawler, Acrobat, Stalker)]
    [InlineData("STG_TNM", Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData("STG_AIPVP30", Destroyer, Brawler, Acrobat, Stalker)]
    public void Last_wave(string stage, params Fighter.Class[] team) => screen.Fight(stage, (player, scene) =>
    {
        player.Picture($"late {stage} choice", after: .8f);
        player.Press(Keys.Space);
        player.Picture($"late {stage} blow", after: .55f);
        player.Press(Keys.Z);
        // Covers about 32 seconds of automatic play. A fight that ends sooner yields fewer
        // pictures.
        for (var at = 1; at <= 4 && !scene.Battle.gameEnd; at++) player.Picture($"late {stage} fight {at}", after: 8);
    }, before: game => game.Battle = game.Battle! with { StartAtWave = AfterAllWaves, Team = [.. team.Select(Grown)] });

    /// <summary>The last waves of the first streets, turn by turn, as a newcomer sees them.</summary>
    [Theory]
    [InlineData("STG001_1")]
    [InlineData("STG001_2")]
    [InlineData("STG001_3")]
    public void First_last_wave(string stage) => screen.Fight(stage, (player, scene) =>
    {
        for (var turn = 1; turn <= 8 && !scene.Battle.gameEnd; turn++)
        {
            player.Picture($"first {stage} turn {turn}", after: 1.6f);
            player.Press(Keys.Space);
            player.Wait(.2f);
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
            // The panel has to be seen closed first. Otherwise the next wait would be met at once
            // by the panel of the same turn, which would then be pictured twice.
            player.WaitFor(() => !scene.Panel.IsOpen);
            player.WaitFor(() => scene.Panel.IsOpen || scene.Battle.gameEnd);
        }
    }, wave: AfterAllWaves);

    /// <summary>
    /// Select passes the index as the place, so places 0 to 3 get 3001, 3008, 3015 and 3022, and
    /// rarities that climb by one from Superior.
    /// </summary>
    static Fighter Grown(Fighter.Class kind, int place)
    {
        var fighter = Fighter.Create(kind, 3001 + place * 7, level: 6);
        fighter.rarity_id = (int)Fighter.Rarity.Superior + place;
        return fighter;
    }
}
