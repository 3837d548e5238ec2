/*
 * Tests the texts above fighters, the banners and names that compete with them for room, and the
 * card with a fighter's conditions. Most tests open a fight, change its fighters or call the view
 * directly to get a known situation, wait for the drawing to catch up, and then look at the words
 * or their places. Waits are part of the tests, because words come and go with time. The last test
 * draws a text without any fight and reads pixels.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Widgets;
using Dorvane.Engine;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Battle;

/// <summary>What floats above the fighters: numbers, words, and announcements.</summary>
[Collection(ScreenCollection.Name)]
public sealed class AirTests(ScreenFixture screen)
{
    /// <param name="damage">Some skills are made to take thousands, but the target has only 90 HP.</param>
    [Theory]
    [InlineData(Buff.BuffType.Shield, 30, "Shield ")]
    [InlineData(Buff.BuffType.Immune, 30, "BLOCKED 1")]
    [InlineData(null, 5000, "90")]
    public void A_blow_says_in_a_single_text_what_it_takes_and_why(Buff.BuffType? guard, int damage, string says) => screen.Fight("STG001_5", (player, scene) =>
    {
        // The guard, if there is one, has to be named in the text. Without one, 5000 damage must
        // be shown as 90, the HP that the target really loses.
        var (battle, fighter, target) = (scene.Battle, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0]);
        // A copy, because the built-in content is shared and the changes would reach other fights.
        // Equal limits fix the damage, and the values for accuracy, dodge and criticals are so
        // extreme that chance shouldn't decide the text.
        var skill = GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, skill.minDamage, skill.maxDamage, fighter.criRate) = (300, "oooo", "oooo", damage, damage, -1000);
        (target.maxHP, target.HP, target.dodge, target.hasLastStand) = (90, 90, 0, true);
        if (guard is { } kind) target.AddBuff(kind, 1, target.ID);
        var body = scene.World.Find(target)!;
        // A new buff can put up words of its own. They must be gone, or they would be taken for
        // those of the blow.
        player.WaitFor(() => !body.HasWords);
        fighter.skillList.Insert(0, skill);
        // UseSkill returns the reason for a refusal, so an empty text means that the skill is
        // being used.
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.WaitFor(() => body.Words.Any());
        // Gives a second text the time to appear, as Assert.Single could otherwise pass too early.
        player.Wait(.1f);
        // Last stand matters more than the blow itself.
        Assert.Matches($@"^{says}\s*\d*$", TextMarkup.Strip(Assert.Single(body.Words, static text => !text.Contains("LAST STAND"))));
    });

    /// <summary>The fallen lie at the feet of those behind them, who would seem to be beaten, too.</summary>
    [Fact]
    public void A_knock_out_is_no_longer_in_the_air_when_the_next_one_chooses() => screen.Fight("STG001_5", (player, scene) =>
    {
        var (battle, fighter, target) = (scene.Battle, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0]);
        // The damage stays as it is in the content, because the target has only 1 HP and falls
        // from any hit.
        var skill = GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget) = (300, "oooo", "oooo");
        (target.HP, target.dodge, target.lastStand) = (1, 0, true);
        var body = scene.World.Find(target)!;
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        // Both are needed: the target lies down and its KO is still in the air. Without the second
        // the final check would pass even if EndWords did nothing.
        player.WaitFor(() => body.IsDown && body.Words.Any(static text => text.StartsWith("KO", StringComparison.Ordinal)));
        scene.World.EndWords();
        // The words need a moment to leave after EndWords.
        player.Wait(.4f);
        Assert.Empty(body.Words);
    });

    [Fact]
    public void What_was_in_the_air_before_makes_room_for_a_banner() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(3);
        // Shown directly on the bodies, so that each fighter has words without anybody being hurt.
        foreach (var body in scene.World.Bodies) body.Look.ShowLoss(9, IFighterLook.LossKind.Poison);
        player.Wait(1);
        // After a second the words are still there. So if they're gone .4 seconds after the
        // announcement, it's the banner that has removed them.
        Assert.All(scene.World.Bodies, static body => Assert.True(body.HasWords));
        scene.Panel.News.Announce("LOOK UP HERE", 3);
        player.Wait(.4f);
        Assert.All(scene.World.Bodies, static body => Assert.False(body.HasWords));
    });

    /// <summary>Words of fighters who are half out of the picture stay in it, so they come together there when the camera goes near.</summary>
    [Fact]
    public void Words_stay_readable_at_the_edge_of_the_picture() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(3);
        foreach (var body in scene.World.Bodies) body.Look.ShowLoss(9, IFighterLook.LossKind.Bleed);
        player.Wait(.6f);
        // Goes from 1 to nearly 2 in steps of .1. Such steps aren't exact in a float, so the
        // picture at 1.5 is chosen by a range.
        for (var zoom = 1f; zoom < 2; zoom += .1f)
        {
            // The frame is drawn without waiting, so the same words are placed anew for each zoom
            // instead of fading in between.
            scene.World.Camera.Start(zoom, speed: 0);
            player.Game.Draw();
            if (zoom is > 1.45f and < 1.55f) player.Picture("air edge");
            // Words wholly outside the picture can't be read anyway, so only those that touch it
            // are compared.
            List<Rectangle> places = [.. scene.World.Bodies.SelectMany(static body => body.Texts.Shown.Select(static text => text.Place)).Where(static place => place.Intersects(Canvas.Bounds))];
            // Compares each pair once. They may overlap by up to 30% of the first one's height, so
            // two texts of 40 pixels may share 12.
            foreach (var (number, place) in places.Index())
                Assert.DoesNotContain(places.Skip(number + 1), other => Rectangle.Intersect(place, other).Height > place.Height * .3f);
        }
    });

    [Fact]
    public void The_name_of_a_skill_never_lies_over_words() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(3);
        // Above the middle of the field, so many reach up to the place of the name.
        var body = scene.World.Find(scene.Battle.player1.fighterList.Find(static one => one.positionInTeam == 0)!)!;
        // Five texts at once pile up high enough to reach the place where the name would go.
        for (var text = 0; text < 5; text++) body.Look.ShowLoss(9, IFighterLook.LossKind.Poison);
        player.Wait(.4f);
        var skill = body.Fighter.skillList[0];
        scene.Panel.News.Name(body.Fighter, skill, 1);
        var (name, waits) = (skill.name.ToUpperInvariant(), 0);
        // Looks every .05 seconds and fails after 40 looks without the name, about two seconds. A
        // name that is held back must still come.
        for (; !player.Sees(name); player.Wait(.05f)) Assert.InRange(++waits, 1, 40);
        // The name has to have been late. Had it appeared at once, nothing would have been in its
        // way and the next check would prove little.
        Assert.True(waits > 1);
        Assert.DoesNotContain(body.Texts.Shown.Select(static text => text.Place), place => place.Contains(player.MiddleOf(name)));
    });

    [Fact]
    public void The_card_of_a_fighter_is_on_the_screen_before_it_has_been_drawn() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(2);
        player.Look();
        var enemy = scene.Battle.player2.fighterList[0];
        // Six conditions make the card tall, which is the hard case for its place. The card is
        // only measured and never drawn, so its Top has to be right as soon as Show returns.
        foreach (var kind in (Buff.BuffType[])[Buff.BuffType.Poisoned, Buff.BuffType.AttackUp, Buff.BuffType.AccUp, Buff.BuffType.Shield, Buff.BuffType.Crit, Buff.BuffType.Counter]) enemy.AddBuff(kind, 7, enemy.ID);
        var card = new FighterCard(player.Game.Ui);
        card.Show(scene.World.Find(enemy));
        // Below the top row of the screen.
        Assert.InRange(Canvas.Height + card.Top - card.Measure(new(Canvas.Width, Canvas.Height)).Y, 100, Canvas.Height / 2);
        // More than five stacks hurt no more, but last longer.
        Assert.Contains(Conditions.Of(enemy), static line => line.Contains("Poison(7)", StringComparison.Ordinal));
        // The card names the guard.
        var guard = scene.Battle.player2.fighterList[1];
        // The guard's ID goes in as the source of the buff, and the line has to turn it into the
        // guard's name.
        enemy.AddBuff(Buff.BuffType.Guarded, 1, guard.ID);
        Assert.Contains(Conditions.Of(enemy), line => line.Contains($"Guarded(1) by {FighterWords.NameOf(guard)}", StringComparison.Ordinal));
    });

    /// <summary>The name of a great attack is pressed flat as it leaves, and tilted.</summary>
    [Fact]
    public void A_tilted_text_that_is_pressed_flat_stays_in_its_line() => screen.Play(player =>
    {
        // The strip covers 390 to 690 from the top and is pressed towards its own middle, at 540.
        // At a scale of .042 it's only about 13 pixels high.
        var strip = new Panel { TransformOrigin = new(.5f, .5f), Rotation = -2.6f }.Sized(Canvas.Width, 300).At(0, 390).With(player.Game.Ui.Text("SUPER MOVE", BattleText.Banner).Centered().Middle());
        player.Game.Screen.Open(new Panel { Background = new SolidBrush(Color.Black) }.Sized(Canvas.Width, Canvas.Height).With(strip));
        player.Wait(1);
        // Tries many close scales, from 12.6 to nearly 14.7 pixels of height, since a wrong place
        // might show at only some of them.
        for (var high = .042f; high < .049f; high += .0005f)
        {
            strip.Scale = new(1, high);
            player.Game.Draw();
            // The two areas, 100 to 380 and 700 to 980, lie above and below the strip. On the
            // black background any brighter pixel there is text that has left its line.
            foreach (var top in (int[])[100, 700]) Assert.All(player.PixelsOf(new Rectangle(200, top, 1500, 280)).Distinct(), static pixel => Assert.True(pixel.R + pixel.G + pixel.B < 30));
        }
    });
}
