/*
 * Builds fighters and battles in the workshop's sandbox and plays them. The tests choose parts,
 * skills, stats, stages and waves by clicking, start the battle, and then read its state through
 * BattleOf to see whether the choices have arrived there. Custom fighters are kept in the settings
 * under the key sandbox, which one test damages on purpose.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class SandboxTests(ScreenFixture screen)
{
    /// <summary>
    /// Part is the button that opens a choice and Id the entry to click in it, so both must match
    /// the texts on the screen for a Duelist.
    /// </summary>
    static readonly (string Part, string Id)[] Parts =
        [("Top", "DUL_Top_A002"), ("Face", "DUL_Face_A001"), ("Skin", "DUL_Skin_002"), ("Costume A", "DUL_COA_A003"), ("Costume B", "DUL_COB_A001")];

    /// <summary>
    /// The numbers are typed into the fields. HP and Speed are compared with the fighter in the
    /// battle later, so a change here needs one there.
    /// </summary>
    static readonly (string Stat, string Number)[] Stats = [("HP", "30"), ("SP", "100"), ("Speed", "50"), ("Power", "1")];

    static PlayCore BattleOf(GamePlayer player) => player.Fight.Battle;

    [Fact]
    public void A_custom_fighter_can_fight_in_the_sandbox() => screen.Open("Battle sandbox", player =>
    {
        // Place 4 belongs to side 2, which is why the sandbox still finds nobody on side 1 further
        // down, and why the Duelist ends up as the only fighter of player2.
        player.Click("Place 4");
        player.Click("NEW FIGHTER");
        player.Click("None");
        player.Click("Duelist");
        foreach (var (part, id) in Parts)
        {
            player.Click(part);
            if (part == "Costume A") player.Picture("workshop sandbox parts");
            player.Click(id);
        }
        player.Click("Skill 1");
        player.Picture("workshop sandbox skills");
        player.Click("SKI_DUL_001:" + GameContent.BuiltIn.GetSkill("SKI_DUL_001")!.name);
        // Parts and skill are chosen but the stats are still empty, so the fighter is refused. The
        // same button works once the numbers are typed in.
        player.Click("CREATE");
        Assert.True(player.Sees("A fighter needs all its parts"));
        foreach (var (stat, number) in Stats)
        {
            player.Click(stat);
            player.Type(number);
        }
        player.Picture("workshop sandbox new fighter");
        player.Click("CREATE");
        player.Picture("workshop sandbox fighters");
        // Takes the button's text from the screen, the last one that begins with the class, and
        // uses it to put the same fighter into both places.
        var made = player.Texts.Last(text => text.StartsWith("Duelist", StringComparison.Ordinal));
        player.Click(made);
        player.Click("SIDE AGAINST SIDE");
        Assert.True(player.Sees("Nobody fights on side 1."));
        player.Click("Place 1");
        player.Click(made);
        // Filling replaces the Duelist just put into place 1: side 1 enters the battle with the
        // four standard classes and no custom fighter.
        player.Click("FILL SIDE 1");
        player.Wait(1);
        player.Picture("workshop sandbox");

        player.Click("SIDE AGAINST SIDE");
        player.WaitForScene("Play");
        player.Wait(6);
        player.Picture("workshop sandbox battle");
        Assert.Equal([Fighter.Class.Destroyer, Fighter.Class.Brawler, Fighter.Class.AllRounder, Fighter.Class.Trickster],
            BattleOf(player).player1.fighterList.Select(fighter => fighter.characterType));
        var duelist = Assert.Single(BattleOf(player).player2.fighterList);
        Assert.Equal((30, 50, "SKI_DUL_001"), (duelist.maxHP, duelist.Speed, Assert.Single(duelist.skillList).ID));
        player.EndBattle();
        player.WaitForScene("Sandbox");
    });

    [Fact]
    public void A_custom_enemy_has_a_whole_body_and_enemy_skills() => screen.Open("Battle sandbox", player =>
    {
        player.Click("Place 4");
        player.Click("NEW FIGHTER");
        player.Click("None");
        // The pointer must be over the list when it is turned, so that the list moves and Monster
        // comes within reach.
        player.PointAt("Stalker");
        player.Turn(-720);
        player.Click("Monster");
        player.Click("Whole body");
        player.Picture("workshop sandbox enemies");
        player.Click("ENE001S");
        player.Click("Skill 1");
        // The skills on offer follow the chosen body: an enemy's body brings enemy skills.
        Assert.True(player.Sees("SKI_ENE001_002:"));
    });

    [Fact]
    public void The_sandbox_plays_unused_stages_and_reports_a_damaged_list_of_fighters() => screen.Open("Battle sandbox", player =>
    {
        // The text breaks off in the middle of a list, so it can't be read. The sandbox reports
        // that and leaves the stored text as it is, still ending in [{, until the player confirms
        // the deletion, which removes the key altogether.
        player.Game.Settings.SetString("sandbox", "{\"fighterDataList\":[{");
        player.Click("Place 0");
        Assert.True(player.Sees("The saved fighters can't be read."));
        Assert.EndsWith("[{", player.Game.Settings.GetString("sandbox"));
        player.Click("DELETE ALL");
        player.Click("Confirm");
        Assert.False(player.Game.Settings.Has("sandbox"));
        player.Press(Keys.Escape);

        player.Click("FILL SIDE 1");
        player.Click("STG001_5_P");
        player.Picture("workshop sandbox stages");
        player.Click("STG002_1_Legacy");
        // The battle starts at wave 2, and the check after six seconds expects just that number,
        // together with the chosen stage and the training mode.
        player.Click("From wave 1");
        player.Click("From wave 2");
        player.Click("The others let their turns go by");
        player.Click("STAGE");
        player.WaitForScene("Play");
        player.Wait(6);
        player.Picture("workshop sandbox stage");
        Assert.Equal(("STG002_1_Legacy", true, 2), (BattleOf(player).currentStage!.stageId, BattleOf(player).currentStage!.isTraining, BattleOf(player).wave));
        // Giving up leads back to the sandbox and not to a result screen.
        BattleOf(player).GiveUp();
        player.WaitForScene("Sandbox");
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
    });

    [Fact]
    public void An_unused_stage_can_be_played_to_its_last_wave() => screen.Open("Battle sandbox", player =>
    {
        // Collects what is logged during the click. [\s\S] also matches line breaks, which the dot
        // doesn't, so the width, the height and the resolution may stand on separate lines, but
        // only in this order.
        Assert.Matches(@"Screen Width : \d+\s[\s\S]*Screen Height : \d+\s[\s\S]*\d+x\d+ : \d+", GameLog.During(() => player.Click("FILL SIDE 1")));
        player.Click("STAGE");
        player.WaitForScene("Play");
        // Kept in a variable because the battle is examined after its scene has been left.
        var battle = BattleOf(player);
        // Current and base values are raised together, so that the heroes are strong enough to win
        // all three waves. The last check needs both the victory and wave 3.
        foreach (var hero in battle.player1.fighterList) (hero.Power, hero.basePower, hero.HP, hero.maxHP) = (9000, 9000, 9000, 9000);
        player.EndBattle();
        player.WaitForScene("Sandbox");
        Assert.Equal(("STG001_5_P", true, 3), (battle.currentStage!.stageId, battle.HasWon, battle.wave));
    });
}
