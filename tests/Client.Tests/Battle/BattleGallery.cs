/*
 * Plays fights with key presses and takes pictures at chosen moments, for a person to look at, as
 * nothing here is asserted. WaitFor ties a picture to a state of the battle, and the short delays
 * after it choose the moment within an animation, so changed timings give other pictures.
 */
using Dorvane.Client.Widgets;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class BattleGallery(ScreenFixture screen)
{
    [Fact]
    public void First_stage() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        player.Picture("battle 1 opening", after: 1);
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Picture("battle 2 choice", after: .6f);
        player.Press(Keys.Space);
        player.Picture("battle 3 hit", after: .55f);
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Press(Keys.Z);
        // Nothing more is pressed after Z, so the battle has to reach the second wave without
        // further choices.
        player.WaitFor(() => scene.Battle.wave == 2);
        player.Picture("battle 4 next wave", after: 1);
        player.Picture("battle 5 boss", after: 3);
        player.EndBattle();
        player.Picture("battle 6 end", after: 2);
    }, level: 3);

    [Fact]
    public void Great_moments() => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Fills what the ultimate needs, so that F can choose it right away and Space can confirm
        // it.
        fighter.IncreaseFS(100);
        player.Wait(1);
        player.Press(Keys.F);
        player.Picture("moment 1 ultimate chosen", after: .3f);
        player.Press(Keys.Space);
        player.Picture("moment 2 ultimate begins", after: 1.3f);
        player.Picture("moment 3 ultimate strikes", after: .75f);
        player.Picture("moment 4 ultimate lands", after: .4f);
        // The next fighter's turn has to begin first, because the offered skills are read from
        // whoever is choosing.
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.5f);
        // Held down rather than clicked, which opens the skill's details. They're closed again
        // before the fighter's details open.
        player.Hold(scene.Battle.player1.GetOfferedSkills(scene.Battle.GetNowTurnFighter()!)[1].name, .8f);
        player.Picture("moment 5 skill detail", after: .5f);
        player.Game.Screen.CloseTop();
        new FighterDetail(player.Game, scene.Battle.player2.fighterList[0]).Open();
        player.Picture("moment 6 fighter detail", after: .5f);
    });
}
