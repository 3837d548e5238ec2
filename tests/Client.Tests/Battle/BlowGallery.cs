/*
 * Takes series of pictures of single blows, for people to look at side by side. Blow lets one
 * striker, an enemy type or a class of the player's, use a list of skills in turn; Weight repeats
 * one skill with different damage. Both change a copy of the skill and the values of the fighters
 * so that the blow hits and its strength is under control, use it through player1 and wait for a
 * fixed time before the landing. The only checks are that the skills are accepted.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Films of ordinary blows, to compare what each weapon does.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BlowGallery(ScreenFixture screen)
{
    /// <summary>Seconds from the first picture until the blow lands, and from each picture to the next.</summary>
    const float Start = .15f, Step = 1 / 12f;

    /// <summary>
    /// The keys are the names by which the test data below call an enemy as striker. A name that is
    /// missing here is read as a class instead.
    /// </summary>
    static readonly Dictionary<string, StageMonster> Enemies = new()
    {
        ["dog"] = StreetEnemies.Dog(60, 0, 90),
        ["thug"] = StreetEnemies.Thug(60, 0, 90),
        ["shield"] = StreetEnemies.ShieldThug(60, 0, 90),
        ["girl"] = StreetEnemies.ThugGirl(60, 0, 90),
        ["bottle"] = StreetEnemies.BottleGirl(60, 0, 90),
        ["madame"] = StreetEnemies.MadameThug(60, 0, 90),
        ["giant"] = StreetEnemies.BigThug(60, 0, 90),
        ["drone"] = RedGang.Drone(60, 0, 90),
        ["boss"] = StreetEnemies.BossThug(60, 0, 90),
    };

    /// <summary>
    /// The first text is a key of Enemies or a class, which may be followed by the code of an item.
    /// The others are skills in the order of the blows; a repeated one is filmed again on a later
    /// turn.
    /// </summary>
    [Theory]
    [InlineData("dog", "SKI_ENE001_002", "SKI_ENE001_001")]
    [InlineData("thug", "SKI_ENE002_001", "SKI_ENE002_002", "SKI_ENE002_006")]
    [InlineData("girl", "SKI_ENE003_001", "SKI_ENE003_006")]
    [InlineData("bottle", "SKI_ENE003_005")]
    [InlineData("madame", "SKI_ENE003_002_Boss", "SKI_ENE003_004_Boss")]
    [InlineData("giant", "SKI_ENE004_001", "SKI_ENE004_004", "SKI_ENE004_006")]
    [InlineData("drone", "SKI_ENE001_001_R", "SKI_ENE001_002_R")]
    [InlineData("boss", "SKI_ENE002_003_BossT")]
    [InlineData("Bodyguard", "SKI_BDG_015", "SKI_BDG_001")]
    [InlineData("AllRounder", "SKI_ARD_001", "SKI_ARD_001", "SKI_ARD_001", "SKI_ARD_003")]
    [InlineData("AllRounder ITM_ATF_002", "SKI_ARD_001", "SKI_ARD_001", "SKI_ARD_001")]
    [InlineData("AllRounder ITM_ATF_022", "SKI_ARD_001", "SKI_ARD_001", "SKI_ARD_001")]
    [InlineData("Duelist", "SKI_DUL_001", "SKI_DUL_001", "SKI_DUL_001", "SKI_DUL_003", "SKI_DUL_009")]
    [InlineData("Trickster", "SKI_TST_004", "SKI_TST_001", "SKI_TST_001")]
    [InlineData("Brawler", "SKI_BRL_001", "SKI_BRL_001", "SKI_BRL_002")]
    [InlineData("Acrobat", "SKI_ACB_001", "SKI_ACB_002", "SKI_ACB_002", "SKI_ACB_002")]
    [InlineData("Stalker", "SKI_STK_001", "SKI_STK_001", "SKI_STK_001", "SKI_STK_003")]
    [InlineData("Destroyer", "SKI_DTY_002", "SKI_DTY_003", "SKI_DTY_003")]
    public void Blow(string striker, params string[] skills) => screen.Fight("STG001_1", player =>
    {
        // Each skill takes a turn of its own, so the loop waits for the next choice before it
        // reads whose turn it is.
        foreach (var (number, id) in skills.Index())
        {
            var scene = player.AwaitChoice();
            player.Wait(1.5f);
            var battle = scene.Battle;
            // The blows go to the first and the second opponent in turn: numbers 0, 1, 2 strike
            // targets 0, 1, 0.
            var (fighter, target) = (battle.GetNowTurnFighter()!, battle.player2.fighterList[number % 2]);
            // The skill is shared content, so a copy is changed. Accuracy, positions and a very
            // low critical rate take chance and placement out of the comparison.
            var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
            (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, fighter.SP, fighter.criRate) = (300, "oooo", "oooo", 50, -1000);
            (target.maxHP, target.HP, target.dodge) = (60, 60, 0);
            fighter.skillList.Insert(0, skill);
            Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
            // All films begin at the same moment of the blow, so that they can be laid under each other.
            player.WaitFor(() => scene.World.UntilLanding < Start);
            // Eight pictures at 1/12 of a second cover two thirds of a second. The file names
            // contain striker, number and skill, so that no film overwrites another.
            for (var at = 1; at <= 8; at++) player.Picture($"blow {striker} {number} {id} {at:00}", after: Step);
        }
    }, before: game =>
    {
        // For an enemy the team stays empty, and the striker joins as a recruit on side 1 below.
        // That way player1 can lead it like one of the player's own fighters.
        var team = Enemies.TryGetValue(striker, out var enemy) ? [] : new List<Fighter> { Create(striker.Split(' ')) };
        game.Battle = game.Battle! with
        {
            Team = team,
            Recruits = enemy is null ? [] : [enemy.ConvertToCharacterData(new(1)) with { side = 1 }],
            // The player's own fighters strike a thug and a dog.
            Opponents = enemy is null ? null : [Fighter.Create(Fighter.Class.AllRounder, 2001, 6), Fighter.Create(Fighter.Class.Bodyguard, 2002, 6)],
        };
    });

    /// <summary>The same blow with little, normal and critical damage, at both speeds, to compare how hard each is felt. A prepared one takes half of the HP of a fighter in the back row.</summary>
    [Theory]
    [InlineData("faint", 1)]
    [InlineData("plain", 1)]
    [InlineData("plain", 2)]
    [InlineData("prepared", 1)]
    [InlineData("critical", 1)]
    [InlineData("critical", 2)]
    public void Weight(string kind, float speed) => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1.5f);
        scene.SetSpeed(speed);
        var battle = scene.Battle;
        var (fighter, target) = (battle.GetNowTurnFighter()!, battle.player2.fighterList[0]);
        // One skill serves all kinds, with the critical rate far above or far below the usual
        // range, so that luck never decides which kind is filmed.
        var skill = GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, fighter.criRate) = (300, "oooo", "oooo", kind == "critical" ? 1000 : -1000);
        if (kind == "faint") (skill.minDamage, skill.maxDamage) = (3, 4);
        (target.maxHP, target.HP, target.dodge) = (60, 60, 0);
        // The last opponent takes the place of the first. Its 100 HP make the numbers easy to
        // read: the base damage is 26 to 30, and the four boosts and the mark bring it up to about
        // half.
        if (kind == "prepared")
        {
            target = battle.player2.fighterList[^1];
            (target.maxHP, target.HP, target.dodge) = (100, 100, 0);
            for (var times = 0; times < 4; times++) fighter.AddBuff(Buff.BuffType.AttackUp, 2, fighter.ID);
            target.AddBuff(Buff.BuffType.Marked, 2, fighter.ID);
            (skill.minDamage, skill.maxDamage) = (26, 30);
        }
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.WaitFor(() => scene.World.UntilLanding < .1f);
        // At 30 pictures per second, the prepared blow is followed for 2 seconds and the others
        // for .6.
        for (var at = 1; at <= (kind == "prepared" ? 60 : 18); at++) player.Picture($"weight {kind} x{speed} {at:00}", after: 1 / 30f);
    });

    /// <param name="words">A class, and the code of what its fighter holds.</param>
    static Fighter Create(string[] words)
    {
        // "AllRounder ITM_ATF_002" becomes an AllRounder with that item in slot 1. A class that
        // doesn't exist makes Parse throw, so a typing error in the test data can't go unnoticed.
        var fighter = Fighter.Create(Enum.Parse<Fighter.Class>(words[0]), 1001, 6);
        foreach (var code in words.Skip(1)) fighter.SetEquipment(1, MasterItemData.Find(code)!);
        return fighter;
    }
}
