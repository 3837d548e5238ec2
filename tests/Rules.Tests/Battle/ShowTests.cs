/*
 * Lets battles run in short steps and checks when and with what they call their screen and
 * speakers. The test class is view and sound at once: a test starts a battle, acts and advances
 * the clock, while the callbacks note times, hits and sound names in the fields that the
 * assertions read. Looks are proxies: Eye hands hits on to those fields and keeps pose and lost
 * turns, while Witness adds up HP lost and HP shown. xUnit makes a new instance for each test
 * case, so the notes start empty.
 */
using System.Reflection;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>The timing of the calls by which screen and speakers show a skill.</summary>
public sealed class ShowTests : IBattleView, IBattleSound
{
    const float Step = 1 / 30f;

    /// <summary>
    /// The callbacks read the clock of this battle, so it must be set before a sound or hit
    /// arrives.
    /// </summary>
    PlayCore _core = null!;
    ActionShow _show;
    double _start;
    /// <summary>
    /// Moments on the battle's clock at which something is heard or seen: the time of the call plus
    /// its delay, not the call itself.
    /// </summary>
    readonly List<double> _heard = [], _seen = [];
    readonly List<IFighterLook.Hit> _hits = [];
    readonly List<string> _called = [];

    /// <summary>Starts a battle and advances it until the first hero has to choose.</summary>
    void Begin(int team = 4)
    {
        _core = new(new BattleSetup { Seed = 1, Content = GameContent.BuiltIn, Team = Fight.Team(team, 1), Stage = new TestStage(1), View = this, Sound = this });
        while (!_core.IsWaitingForChoice) _core.Advance(Step);
    }

    [Theory]
    [InlineData("SKI_ACB_002", .51f)]
    [InlineData("SKI_STK_002", .35f)]
    [InlineData("SKI_DTY_001_ULT", 2.11f)]
    [InlineData("SKI_DUL_001_ULT", 2.11f)] // reverses the order of the targets
    public void Sound_and_hit_of_a_skill_come_when_it_lands(string id, float landing)
    {
        Begin();
        var user = _core.GetNowTurnFighter()!;
        // A clone, so the changes below don't reach the built-in content that other tests use.
        var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, user.SP) = (1000, "oooo", 100);
        user.skillList = [skill];
        var aim = Aim.Of(user, skill);
        // UseSkill gives back the reason for a refusal, so an empty text means that the skill was
        // accepted.
        Assert.Equal("", _core.player1.UseSkill(user, skill, aim.Group.Count > 0 ? aim.Group : [aim.Singles[0]]));
        var places = _core.player2.fighterList.ToDictionary(enemy => enemy, enemy => enemy.Position);
        while (_heard.Count == 0)
        {
            // No fighter moves while an ultimate or a combination is announced.
            if (_show.IsGreat && _core.clock.Now < _start + ActionShow.Announcement) Assert.All(places, place => Assert.Equal(place.Value, place.Key.Position));
            _core.Advance(Step);
        }

        Assert.Equal(landing, _show.Landing, .001);
        // The clock moves in steps, so a call can be up to one step late. With a landing of .35,
        // the sound must come between .349 and .383 after the start.
        Assert.InRange(_heard[0] - _start - landing, -.001, Step);
        Assert.All(_seen, time => Assert.InRange(time - _start - landing, -.001, Step));
        // Attacks must have reported a hit by now, and other skills none.
        Assert.Equal(skill.skillAttackType == SkillCore.SkillAttackType.Attack, _seen.Count > 0);
    }

    [Fact]
    public void A_skill_without_a_sound_of_its_own_is_heard()
    {
        Begin();
        var user = _core.GetNowTurnFighter()!;
        var skill = GameContent.BuiltIn.GetSkill("SKI_ACB_002")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.soundID) = (1000, "oooo", "");
        user.skillList = [skill];
        // Forgets the sounds from before, so only those since the skill count.
        _called.Clear();
        Assert.Equal("", _core.player1.UseSkill(user, skill, [Aim.Of(user, skill).Singles[0]]));
        while (_heard.Count == 0) _core.Advance(Step);
        Assert.Contains("GAME_ROCKTHROWING", _called);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_the_last_of_several_blows_is_shown_as_the_last(bool hasLastStand)
    {
        Begin(team: 1);
        _core.StopAsking();
        var victim = _core.player2.fighterList[0];
        (victim.hasLastStand, victim.lastStand, victim.HP) = (hasLastStand, hasLastStand, 1);
        for (var blow = 1; blow <= 3; blow++) victim.ComboDamaged(blow, blow == 3, Fight.Blow(5), 5, false, 0, "");
        for (var time = 0f; time < 5; time += Step) _core.Advance(Step);
        // HP is 1 and each blow takes 5, so each hit is deadly, but only the third may be the
        // last, with or without a last stand.
        Assert.Equal([(false, true), (false, true), (true, true)], _hits.Select(static hit => (hit.Last, hit.Deadly)));
    }

    [Fact]
    public void The_team_walks_only_between_waves()
    {
        _core = new(new BattleSetup
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = Fight.Team(4, 1),
            Stage = new TestStage(2, hp: 1),
            View = this,
            Sound = this,
            AutoBattle = true,
        });
        while (_core.wave == 1) _core.Advance(Step);
        // The new wave has begun but its first round hasn't, so the team is still on its way.
        Assert.All(_core.player1.fighterList, static hero => Assert.Equal(Pose.Walk, ((Eye)hero.Look).Pose));
        while (_core.round == 0) _core.Advance(Step);
        Assert.All(_core.player1.fighterList, static hero => Assert.Equal(Pose.Idle, ((Eye)hero.Look).Pose));
    }

    [Fact]
    public void The_first_knock_out_is_announced_when_the_body_disappears()
    {
        Begin();
        var victim = _core.player2.fighterList[0];
        _core.StopAsking();
        victim.lastStand = true;
        victim.DamagedWithOutAttack(99);
        while (_core.player2.fighterList.Contains(victim))
        {
            // Checked before each step, so an announcement that came while the body was still in
            // the list would fail here.
            Assert.DoesNotContain("GAME_FIRSTBLOOD", _called);
            _core.Advance(Step);
        }
        Assert.Contains("GAME_FIRSTBLOOD", _called);
    }

    [Fact]
    public void Turns_of_stunned_fighters_are_shown_and_pass_quickly()
    {
        Begin();
        var acting = _core.GetNowTurnFighter()!;
        var stunned = _core.player1.fighterList.Concat(_core.player2.fighterList).Where(fighter => fighter != acting).ToList();
        foreach (var fighter in stunned) fighter.AddBuff(Buff.BuffType.Stunned, 1, "");
        var start = _core.clock.Now;
        _core.Choose(Choice.Pass(acting, byScript: false));
        while (stunned.Exists(static fighter => !((Eye)fighter.Look).HasLostTurn)) _core.Advance(Step);
        // One second, and .6 more for each stunned fighter: seven of them must be through within
        // 5.2.
        Assert.InRange(_core.clock.Now - start, 0, 1 + .6 * stunned.Count);
        Assert.False(((Eye)acting.Look).HasLostTurn);
    }

    /// <summary>Includes losses between two turns, from poison, traits and equipment.</summary>
    [Fact]
    public void All_lost_HP_are_shown_as_numbers()
    {
        for (var seed = 0ul; seed < 300; seed++)
        {
            var witnesses = new List<Witness>();
            var battle = new RandomBattle(seed, fighter =>
            {
                // The proxy is both an IFighterLook and a Witness, hence the casts. DispatchProxy
                // creates it without arguments, so the fighter is set afterwards.
                var look = DispatchProxy.Create<IFighterLook, Witness>();
                ((Witness)look).Fighter = fighter;
                witnesses.Add((Witness)look);
                return look;
            });
            battle.Run();
            // Fallen fighters are left out, because their last hits haven't been shown yet.
            foreach (var witness in witnesses.Where(static witness => witness.Fighter.IsStanding))
                Assert.True(witness.Lost <= witness.Told, $"{witness.Fighter.fighterName} lost {witness.Lost} HP and was shown {witness.Told}\n{battle}");
        }
    }

    /// <summary>Compares the HP that a fighter loses with those that are shown. More may be shown than lost, because a last stand reduces the loss.</summary>
    public class Witness : DispatchProxy
    {
        /// <summary>
        /// HP at the previous call. It starts at 0, so the first call can't count as a loss.
        /// </summary>
        int _health;

        public Character Fighter { get; set; } = null!;
        public int Lost { get; private set; }
        public int Told { get; private set; }

        /// <summary>
        /// Losses are found by comparing HP from one call to the next, whichever member is called.
        /// If HP fall from 50 to 38 and a hit of 12 is shown, Lost and Told both grow by 12.
        /// Healing raises the HP to compare with, but doesn't reduce Lost.
        /// </summary>
        protected override object? Invoke(MethodInfo? method, object?[]? args)
        {
            // A revived fighter starts with half of its HP, which isn't a loss.
            if (method!.Name != nameof(IFighterLook.Appear)) Lost += Math.Max(0, _health - Fighter.HP);
            _health = Fighter.HP;
            if (args is [IFighterLook.Hit { Damage: > 0 } hit]) Told += hit.Damage;
            if (args is [int loss, IFighterLook.LossKind]) Told += loss;
            return null;
        }
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show) => (_show, _start) = (show, _core.clock.Now);

    IFighterLook IBattleView.CreateLook(Character fighter)
    {
        var look = DispatchProxy.Create<IFighterLook, Eye>();
        ((Eye)look).Hit = hit =>
        {
            _seen.Add(_core.clock.Now + hit.Delay);
            _hits.Add(hit);
        };
        return look;
    }

    void IBattleSound.PlaySFXFromPath(string path, float delay)
    {
        _called.Add(path);
        _heard.Add(_core.clock.Now + delay);
    }

    void IBattleSound.PlaySFX(string id, float delay) => _called.Add(id);
    void IBattleSound.PlayGamePlaySound(string id) { }
    void IBattleSound.PlayBGM(string idOrPath, float delay) { }
    void IBattleSound.StopBGM() { }

    /// <summary>Only records hits, poses and lost turns.</summary>
    public class Eye : DispatchProxy
    {
        public Action<IFighterLook.Hit> Hit { get; set; } = null!;
        public Pose Pose { get; private set; }
        public bool HasLostTurn { get; private set; }

        /// <summary>
        /// Recognises hits and poses by the types of the arguments, and a lost turn by the method's
        /// name.
        /// </summary>
        protected override object? Invoke(MethodInfo? method, object?[]? args)
        {
            if (args is [IFighterLook.Hit hit]) Hit(hit);
            if (args is [Pose pose, _]) Pose = pose;
            // Once set, this stays true, so a test can look for it long after the call.
            HasLostTurn |= method?.Name == nameof(IFighterLook.ShowLostTurn);
            return null;
        }
    }
}
