/*
 * Plays staged battles through the real screen and saves pictures of moments that are rare or hard
 * to reach. A method typically bends the rules' data first, for instance hit points, accuracy or
 * skills, then acts by key or directly through the battle, waits for a state, and takes a series
 * of pictures at fixed intervals. The pictures are for people to look at; the few assertions only
 * make sure that the staged action was accepted. Skills from the shared content are cloned before
 * they are changed, so that other tests don't see the changes.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of the special moments in a battle.</summary>
[Collection(ScreenCollection.Name)]
public sealed class MomentGallery(ScreenFixture screen)
{
    [Fact]
    public void Moments() => screen.Fight("STG001_5", player =>
    {
        var scene = player.Fight;
        player.Picture("show 0 start", after: .4f);
        Show("critical", (fighter, _) => fighter.criRate = 1000, .44f, .56f);
        Show("miss", (_, skill) => skill.accuracy = 0, .44f, .56f);
        Show("way home", (_, _) => { }, 1.28f);
        Show("buff", (fighter, skill) => fighter.AddBuff(Buff.BuffType.AttackUp, 3, fighter.ID), .5f);
        // Hits a team mate instead of the acting fighter, who is still needed for the move.
        // lastStand isn't set beforehand, unlike in the scenes where a fighter has to fall.
        Show("last stand", (fighter, _) => scene.Battle.player1.fighterList.Find(other => other != fighter)!.DamagedWithOutAttack(999), .2f, .5f);
        Show("forced last stand", (fighter, skill) =>
        {
            // Found by the same aiming rules as the skill, so the prepared fighter is one it can
            // reach. High accuracy and no dodge make the hit dependable, and 2 HP make it big
            // enough.
            var target = Aim.Of(fighter, skill).Singles[0];
            (skill.accuracy, target.HP, target.dodge, target.hasLastStand) = (300, 2, 0, true);
        }, .44f, .56f, .68f, .8f, .92f);
        // Any of them may be next, so the whole team gets the skill in first place.
        foreach (var fighter in scene.Battle.player1.fighterList)
        {
            var combination = GameContent.BuiltIn.GetSkill("SKI_BRL_005")!.Clone();
            (combination.positionCanUseSkill, combination.positionSkillTarget) = ("oooo", "oooo");
            fighter.skillList[0] = combination;
        }
        Show("combination", (fighter, skill) =>
        {
            // 300 HP let the target outlast the blows, so that the later pictures still have
            // somebody to show.
            var target = Aim.Of(fighter, skill).Singles[0];
            (target.maxHP, target.HP) = (300, 300);
            // The buffs carry the IDs of two team mates, not that of the acting fighter.
            foreach (var mate in scene.Battle.player1.fighterList.Where(mate => mate != fighter).Take(2)) target.AddBuff(Buff.BuffType.Weakened, 3, mate.ID);
        }, .9f, 2.3f, 3.3f, 4.3f);

        void Show(string name, Action<Character, SkillCore.Skill> prepare, params float[] times)
        {
            // A scene can begin only when the one before has ended and the panel asks for the next
            // choice.
            player.WaitFor(() => scene.Panel.IsOpen);
            player.Wait(.3f);
            player.Game.Draw();
            var fighter = scene.Battle.GetNowTurnFighter()!;
            // An empty refusal means that the skill can be used. First throws if there is none, so
            // a scene can't silently go without its blow.
            prepare(fighter, scene.Battle.player1.GetOfferedSkills(fighter).First(skill => scene.Battle.player1.GetRefusal(fighter, skill).Length == 0));
            player.Press(Keys.Space);
            var passed = 0f;
            foreach (var time in times)
            {
                // The times count from the key press and must ascend: .44 and .56 wait .44 and
                // then .12.
                player.Wait(time - passed);
                passed = time;
                player.Picture($"show {name} {time:0.00}");
            }
        }
    });

    /// <summary>Pictures of a crowded battlefield, with outermost positions, many icons, words above all fighters, a knockout, and the winners.</summary>
    [Fact]
    public void Full_field() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Picture("full 1 choice", after: .6f);
        // As in a round in which all fighters act twice.
        scene.Panel.ShowOrder([.. scene.Battle.fighterAttackQueueList, .. scene.Battle.fighterAttackQueueList]);
        // One buff for everybody on both sides makes words appear above all fighters at the same
        // time.
        foreach (var fighter in scene.Battle.player1.fighterList.Concat(scene.Battle.player2.fighterList)) fighter.AddBuff(Buff.BuffType.ResUp, 2, fighter.ID);
        player.Picture("full 2 words", after: .9f);
        var enemy = scene.Battle.player2.fighterList[1];
        // Ten kinds on one enemy and on one own fighter, to fill the row of icons on both sides.
        foreach (var kind in (Buff.BuffType[])[Buff.BuffType.Crit, Buff.BuffType.Counter, Buff.BuffType.Shield, Buff.BuffType.AttackUp, Buff.BuffType.AccUp,
            Buff.BuffType.SpeedUp, Buff.BuffType.Barrier, Buff.BuffType.DodgeUp, Buff.BuffType.Marked, Buff.BuffType.HoldFast])
        {
            enemy.AddBuff(kind, 2, enemy.ID);
            scene.Battle.player1.fighterList[0].AddBuff(kind, 2, enemy.ID);
        }
        player.Picture("full 3 signs", after: 3);
        foreach (var one in scene.Battle.player2.fighterList)
        {
            // The buffs added above, Shield and Barrier among them, could keep a fighter from
            // falling to the next blow.
            one.buffList.Clear();
            (one.HP, one.lastStand, one.dodge) = (1, true, 0);
        }
        // The key below uses whichever skill the panel has chosen, so all of the fighter's skills
        // are made to hit.
        foreach (var skill in scene.Battle.GetNowTurnFighter()!.skillList) skill.accuracy = 300;
        player.Press(Keys.Space);
        for (var at = 1; at <= 8; at++) player.Picture($"full 4 knockout {at}", after: .3f);
        // Whoever the blow has missed falls here, so that the battle ends and the winners can be
        // shown.
        foreach (var one in scene.Battle.player2.fighterList) one.DamagedWithOutAttack(999);
        player.WaitFor(() => scene.Battle.gameEnd);
        for (var at = 1; at <= 6; at++) player.Picture($"full 5 won {at}", after: .5f);
    }, before: game =>
    {
        game.Battle = game.Battle! with
        {
            // Empty places are dropped before counting, so the IDs run from 2001 without gaps.
            Opponents = [.. BattleScreenTests.Team(6).OfType<Fighter>()
                .Select(static (fighter, place) => Fighter.Create((Fighter.Class)fighter.class_id, 2001 + place, 6))],
        };
    });

    /// <summary>Pictures of the start of a battle, and of the marks on targets that a skill can reach, hits together, or can't see.</summary>
    [Fact]
    public void Opening_and_marks() => screen.Fight("STG_AIPVP30", player =>
    {
        var scene = player.Fight;
        // The opening moves fast at first: the pictures are taken at about 0, .3, .6, 1.3, 2 and
        // 2.7 seconds.
        for (var at = 1; at <= 6; at++)
        {
            player.Picture($"open {at}");
            player.Wait(at < 3 ? .3f : .7f);
        }
        player.WaitFor(() => scene.Panel.IsOpen);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var enemies = scene.Battle.player2.fighterList;
        // The second enemy is hidden, so the marks have to leave out somebody who stands within
        // reach.
        enemies[1].AddBuff(Buff.BuffType.Stealth, 3, enemies[1].ID);
        foreach (var skill in fighter.skillList) skill.positionCanUseSkill = "oooo";
        // The first two skills get different target patterns, one for single targets and one for a
        // group, to compare their marks.
        fighter.skillList[0].positionSkillTarget = "ooox";
        fighter.skillList[1].positionSkillTarget = "cccx";
        // Q, W and E choose the skills at places 0, 1 and 2, whose patterns are set in this
        // method.
        player.Press(Keys.W);
        player.Press(Keys.Q);
        player.Picture("marks 1 stealth", after: 1.6f);
        player.Press(Keys.W);
        player.Picture("marks 2 together", after: .3f);
        player.PointAt(scene.World.Find(enemies[2])!.Place.Center);
        player.Picture("marks 3 pointed at", after: .3f);
        (fighter.skillList[2].useOnSide, fighter.skillList[2].positionSkillTarget) = (SkillCore.SideName.Ally, "cccc");
        player.Press(Keys.E);
        player.Picture("marks 4 own team", after: .3f);
        ((IBattleView)scene).BossEntered(enemies[2]);
        // The boss is introduced when no choice is pending.
        player.Press(Keys.Z);
        player.Picture("open 7 tall boss", after: 1);
    });

    static void StartBeforeMaster(GameHost game, string stage)
    {
        BattleScreenTests.Prepare(game, stage);
        // Waves count from 1 here, so a stage with three blocks starts at wave 2 and its master
        // comes with wave 3. Prepare has to run first, because it provides the battle that is
        // copied.
        game.Battle = game.Battle! with { StartAtWave = StageLibrary.Create(stage)!.eventBlockList.Count - 1 };
    }

    /// <summary>Ends the wave before the last one, until the master of the district is introduced.</summary>
    static PlayScene MeetMaster(GamePlayer player)
    {
        var scene = player.AwaitChoice();
        foreach (var enemy in scene.Battle.player2.fighterList)
        {
            // With lastStand already set, the damage fells the enemy instead of leaving it in its
            // last stand.
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        // Answers the pending choice, without which the battle wouldn't go on to the next wave.
        player.Press(Keys.A);
        player.WaitFor(() => scene.World.Moments.Boss is not null);
        return scene;
    }

    /// <summary>Pictures of how the master of each district is introduced.</summary>
    [Theory]
    [InlineData("STG001_9")]
    [InlineData("STG002_9")]
    [InlineData("STG003_9")]
    [InlineData("STG004_1")]
    [InlineData("STG005_1")]
    [InlineData("STG006_1")]
    [InlineData("STG007_1")]
    [InlineData("STG008_1")]
    [InlineData("STG009_1")]
    [InlineData("STG010_1")]
    public void Introduction(string stage) => screen.Play(player =>
    {
        MeetMaster(player);
        // The first picture comes early, to catch the start of the introduction; the others are .8
        // seconds apart.
        for (var at = 1; at <= 5; at++) player.Picture($"introduction {stage} {at}", after: at == 1 ? .3f : .8f);
    }, scene: "Play", before: game => StartBeforeMaster(game, stage));

    /// <summary>Pictures of what the gangs of some masters do when they have fallen.</summary>
    [Theory]
    [InlineData("STG001_9")]
    [InlineData("STG007_1")]
    [InlineData("STG010_1")]
    public void Master(string stage) => screen.Play(player =>
    {
        var scene = MeetMaster(player);
        // The introduction has to be over, because the blow needs a fighter whose turn it is.
        player.AwaitChoice();
        var (fighter, leader) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!);
        var skill = GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", fighter.maxSP);
        (leader.HP, leader.lastStand, leader.dodge) = (1, true, 0);
        // Put into the fighter's own list, as the battle is asked to use it like any other of its
        // skills.
        fighter.skillList.Insert(0, skill);
        // An empty text means accepted. Without this check a refused blow would show only as an
        // endless wait below.
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, [leader]));
        // Waits for the body on the screen, not for the HP, since the fall is shown later than the
        // rules decide it.
        player.WaitFor(() => scene.World.Find(leader)!.IsDown);
        for (var at = 1; at < 17; at++) player.Picture($"master {stage} {at:00}", after: .25f);
    }, scene: "Play", before: game => StartBeforeMaster(game, stage));

    /// <summary>Pictures of a leader's first blow, and of its fall when nobody else is left.</summary>
    [Theory]
    [InlineData("STG001_9")]
    [InlineData("STG002_9")]
    [InlineData("STG003_9")]
    [InlineData("STG010_1")]
    [InlineData("STGDgn_HDM")]
    public void Leader(string stage) => screen.Fight(stage, (player, scene) =>
    {
        var leader = scene.World.Bodies.First(body => scene.World.Cast.IsLeader(body.Fighter));
        // Runs until the leader is the one in the limelight. Refilling everybody's HP at each step
        // keeps the battle from ending before that, and A answers the choices in between.
        for (; scene.World.Star != leader; player.Wait(.05f))
        {
            foreach (var one in scene.World.Bodies) one.Fighter.HP = one.Fighter.maxHP;
            if (scene.Panel.IsOpen) player.Press(Keys.A);
        }
        for (var at = 1; at <= 16; at++) player.Picture($"leader {stage} blow {at:00}", after: .15f);
        player.AwaitChoice();
        // Copied to a list first, because the damage may change the team while the loop runs. Only
        // the leader remains, so its fall ends the battle.
        foreach (var other in scene.Battle.player2.fighterList.Where(other => other != leader.Fighter).ToList())
        {
            other.lastStand = true;
            other.DamagedWithOutAttack(999);
        }
        var (fighter, skill) = (scene.Battle.GetNowTurnFighter()!, GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone());
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, fighter.SP) = (300, "oooo", "oooo", fighter.maxSP);
        (leader.Fighter.HP, leader.Fighter.lastStand, leader.Fighter.dodge, leader.Fighter.extraSkin) = (1, true, 0, null);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, [leader.Fighter]));
        player.WaitFor(() => leader.IsDown);
        for (var at = 1; at <= 20; at++) player.Picture($"leader {stage} fall {at:00}", after: .3f);
    }, wave: StageLibrary.Create(stage)!.eventBlockList.Count);

    /// <summary>Pictures of what the last master of the story does once it has lost half of its HP.</summary>
    [Fact]
    public void Last_act() => screen.Fight("STG010_1", (player, scene) =>
    {
        // The fight starts at the last wave, so the master is already on the field.
        var (fighter, master) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!);
        var skill = GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, master.HP, master.dodge) = (300, "oooo", master.maxHP / 2 + 1, 0);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, [master]));
        // The blow takes the master from just above half of its HP to half or less: with 100 at
        // most it has 51, and a single point is enough.
        player.WaitFor(() => scene.World.Moments.Boss is not null);
        for (var at = 1; at < 14; at++) player.Picture($"last act {at:00}", after: .4f);
    }, wave: StageLibrary.Create("STG010_1")!.eventBlockList.Count);

    /// <summary>Pictures of an enemy who is stunned and loses its turn.</summary>
    [Fact]
    public void Lost_turn() => screen.Fight("STG001_5", (player, scene) =>
    {
        foreach (var enemy in scene.Battle.player2.fighterList) enemy.AddBuff(Buff.BuffType.Stunned, 1, "");
        // The condition also acts: it answers each choice that comes up on the way, until some
        // body staggers.
        player.WaitFor(() =>
        {
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            return scene.World.Bodies.Any(static body => body.Posture.IsStaggering);
        });
        for (var at = 1; at <= 12; at++) player.Picture($"lost turn {at:00}", after: .1f);
    });

    /// <summary>
    /// Expects a fighter with an ultimate whose turn it is. The FS must be filled before F can
    /// choose the ultimate; the waits give the panel time to follow, and Space confirms.
    /// </summary>
    static void UseUltimate(GamePlayer player)
    {
        var fighter = player.Fight.Battle.GetNowTurnFighter()!;
        fighter.ultimateSkill!.accuracy = 300;
        fighter.IncreaseFS(100);
        player.Wait(1);
        player.Press(Keys.F);
        player.Wait(.3f);
        player.Press(Keys.Space);
    }

    /// <summary>Pictures of an ultimate that defeats its targets, both tall and small.</summary>
    [Theory]
    [InlineData("STG001_5")]
    [InlineData("STG003_9")]
    public void Deadly_ultimate(string stage) => screen.Fight(stage, (player, scene) =>
    {
        // With 1 HP, lastStand set and no dodge, any hit is deadly.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.HP, enemy.lastStand, enemy.dodge) = (1, true, 0);
        UseUltimate(player);
        for (var at = 1; at <= 12; at++) player.Picture($"ultimate {stage} {at:00}", after: .4f);
    });

    /// <summary>Pictures of each class's ultimate. What it beats leaves a single enemy behind.</summary>
    [Theory]
    [InlineData(Fighter.Class.AllRounder)]
    [InlineData(Fighter.Class.Bodyguard)]
    [InlineData(Fighter.Class.Duelist)]
    [InlineData(Fighter.Class.Stalker)]
    [InlineData(Fighter.Class.Acrobat)]
    [InlineData(Fighter.Class.Trickster)]
    [InlineData(Fighter.Class.Destroyer)]
    [InlineData(Fighter.Class.Brawler)]
    public void Ultimate_of(Fighter.Class kind) => screen.Fight("STG001_5", (player, scene) =>
    {
        // The first enemy keeps its HP and survives, so the battle doesn't end in the middle of
        // the pictures.
        foreach (var enemy in scene.Battle.player2.fighterList.Skip(1)) (enemy.lastStand, enemy.HP) = (true, 1);
        UseUltimate(player);
        // Skips the beginning, which looks much the same from class to class in this series of
        // short steps.
        player.Wait(1.2f);
        for (var at = 1; at <= 16; at++) player.Picture($"ultimate {kind} {at:00}", after: .2f);
    }, before: game =>
    {
        // The whole team is of one class, so it doesn't matter who has the first turn. The list of
        // owned fighters is rebuilt below to match the team.
        for (var slot = 0; slot < Team.Size; slot++) game.Session.teams![0].fighters[slot] = Fighter.Create(kind, 1001 + slot, 6);
        game.Session.fighters = [.. game.Session.teams![0].fighters.OfType<Fighter>()];
    });

    [Fact]
    public void Summon() => screen.Fight("STG002_4", (player, scene) =>
    {
        var enemies = scene.Battle.player2.fighterList;
        // Makes room for the fighters to be called, and leaves the first enemy to call them.
        foreach (var enemy in enemies.Skip(1).Take(2))
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        var call = GameContent.BuiltIn.GetSkill("SKI_ENE002_001_RWC")!.Clone();
        // Enough HP to survive until its turn.
        (enemies[0].skillList, enemies[0].maxHP, enemies[0].HP) = ([call], 5000, 5000);
        player.Press(Keys.Z);
        // The fallen stay in the list for a while; the call waits until they have left it.
        player.WaitFor(() => enemies.Count == 2);
        var choice = Choice.Use(enemies[0], call, [enemies[0]]) with { ByScript = true };
        // Tries again and again: the choice is refused until it is the enemy's turn, and the first
        // success ends the wait, so it is made only once.
        player.WaitFor(() => scene.Battle.Choose(choice).Length == 0);
        for (var at = 1; at <= 8; at++) player.Picture($"summon {at}", after: .25f);
    });

    /// <summary>Pictures of blows that hit several enemies at once, none of whom may land on another.</summary>
    [Theory]
    [InlineData("SKI_DTY_009")]
    [InlineData("SKI_ACB_012")]
    [InlineData("SKI_ACB_008")]
    public void Area_blow(string id) => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", fighter.maxSP);
        fighter.skillList.Insert(0, skill);
        // Nobody may dodge, or the picture would lack some of the bodies thrown by the blow.
        foreach (var enemy in scene.Battle.player2.fighterList) enemy.dodge = 0;
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, Aim.Of(fighter, skill).Group));
        player.Wait(.4f);
        // Short steps, 16 within 1.3 seconds, because bodies that land on each other are visible
        // only briefly.
        for (var at = 1; at <= 16; at++) player.Picture($"area {id} {at:00}", after: .08f);
    });

    /// <summary>Pictures of effects on a whole team, whose texts must be readable.</summary>
    [Theory]
    [InlineData("SKI_ARD_004")]
    [InlineData("SKI_CRD_097")]
    public void Team_cast(string id) => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Set by hand, so that the cost of the skill doesn't stand in the way.
        fighter.SP = 80;
        var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
        fighter.skillList.Insert(0, skill);
        // Half of the HP is taken away, so that a skill that heals has something to restore and
        // its numbers appear.
        foreach (var mate in scene.Battle.player1.fighterList) mate.HP /= 2;
        scene.Battle.player1.UseSkill(fighter, skill, Aim.Of(fighter, skill).Group);
        for (var at = 1; at <= 8; at++) player.Picture($"cast {id} {at}", after: .3f);
    });
}
