using System.Text.RegularExpressions;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Compares every skill with its row in the table: places, targets, cost, damage, effects and number of uses.</summary>
public sealed partial class SkillTableTests
{
    // The power is too low to change the damage of any skill.
    const int Power = 5, Tries = 40, Marked = 1, Spirit = 60, MostUses = 9;

    /// <summary>How often a fighter can use a skill per wave. All others have no limit.</summary>
    static readonly Dictionary<string, int> Limits = new()
    {
        ["SKI_ARD_005"] = 3,
        ["SKI_BDG_016"] = 3,
        ["SKI_TST_002"] = 3,
        ["SKI_TST_014"] = 3,
        ["SKI_CRD_005"] = 5,
        ["SKI_CRD_007"] = 2,
        ["SKI_CRD_037"] = 2,
        ["SKI_CRD_094"] = 2,
        ["SKI_CRD_103"] = 3,
        ["SKI_CRD_115"] = 2,
        ["SKI_CRD_120"] = 2,
    };

    /// <summary>"[Crit]", as texts name effects.</summary>
    [GeneratedRegex(@"\[(\w+)\]")]
    private static partial Regex BuffWords { get; }

    /// <summary>All skills except those that bring in a fighter, which have tests of their own.</summary>
    public static TheoryData<string> Ids => [.. GameContent.BuiltIn.Skills.Where(skill => !skill.skillProcess.BringsFighter).Select(skill => skill.ID)];

    [Theory]
    [MemberData(nameof(Ids))]
    public void A_skill_does_what_its_row_says(string id)
    {
        var isUltimate = id.EndsWith("_ULT", StringComparison.Ordinal);
        foreach (var level in isUltimate ? (int[])[1, 2, 3] : [1, 2])
        {
            var skill = GameContent.BuiltIn.GetSkill(id)!.AtLevel(level);
            if (isUltimate) skill.SetUltimateLevel(level);
            (skill.accuracy, skill.criticalChance) = (1000, 0);
            var scene = new Scene(skill);
            scene.CheckPlaces();
            Assert.Equal(Limits.GetValueOrDefault(id, -1), skill.limit == -1 ? -1 : new Scene(skill.Clone()).CountUses());
            var (effects, losses) = scene.Use();
            var expected = Unlisted.TryGetValue($"{id}:{level}", out var own) || Unlisted.TryGetValue(id, out own) ? own : scene.Listed();
            Assert.True(expected == effects, $"At level {level}\n{effects}, not\n{expected}");
            Assert.All(skill.ComingIcons, icon => Assert.True(scene.Brings(icon), $"At level {level} screens promise {icon}"));
            if (isUltimate) Assert.All(BuffWords.Matches(skill.description), word => Assert.Contains($":{word.Groups[1]}/", effects));
            Assert.Equal(scene.HealsStrongerMore(), skill.skillProcess.HealsByTargetsAttack);
            var (stuns, moves) = (scene.ReachesTarget("Stunned"), scene.ReachesTarget("Place") || scene.ReachesTarget("Moved"));
            Assert.True((stuns || !skill.Stuns) && (moves || !skill.Pushes) && (!skill.Heals || scene.ReachesTarget("Heal")));
            // Players are warned of these. The stranger's bag holds a bit of everything.
            if (skill is { characterType: Fighter.Class.Monster, useOnSide: SkillCore.SideName.Enemy, ID: not "SKI_ENE011_004_SP" }) Assert.Equal((skill.Stuns, skill.Pushes), (stuns, moves));

            if (skill is { skillAttackType: SkillCore.SkillAttackType.Attack, useOnSide: SkillCore.SideName.Enemy }) CheckDamage(skill, losses);
            // One of these skills defeats its targets; no other deals any damage.
            else Assert.Equal(id == "SKI_ENE011_005" ? [900, 999] : [0], losses);
        }
    }

    /// <summary>The damage must cover the whole range, but not exceed it.</summary>
    static void CheckDamage(SkillCore.Skill skill, SortedSet<int> losses)
    {
        var (least, most) = (skill.minDamage, skill.maxDamage);
        // Hits only one fighter of a group, so the others lose nothing.
        if (skill.ID == "SKI_TST_016") losses.Remove(0);
        // Deal more damage the more spirit their user has.
        var bonus = skill.ID switch { "SKI_ENE002_002_DEM" => 30, "SKI_ENE002_005_DEM" => 24, _ => 0 };
        (least, most) = (least + bonus, most + bonus);
        // Deals more damage for the one debuff of its target.
        if (skill.ID == "SKI_CRD_041") (least, most) = (least * 11 / 10, most * 11 / 10);
        Assert.True(losses.Min >= least && losses.Max <= most && losses.Max - losses.Min >= (most - least) / 2, $"{losses.Min} to {losses.Max} is not {least} to {most}");
    }

    /// <summary>Four fighters against four, without any power. The second hero uses the skill repeatedly.</summary>
    sealed class Scene
    {
        readonly SkillCore.Skill _skill;
        readonly Fight _fight = new(team: 4, stage: new TestStage(1, 4));
        readonly Character[] _ours, _theirs;
        readonly Character _user;
        readonly List<Character> _targets;
        readonly Dictionary<string, HashSet<Character>> _seen = [];

        public Scene(SkillCore.Skill skill)
        {
            _skill = skill;
            (_ours, _theirs) = ([.. _fight.Core.player1.fighterList], [.. _fight.Core.player2.fighterList]);
            _user = _ours[1];
            _user.level = 100;
            if (IsUltimate) _user.ultimateSkill = skill;
            else _user.skillList = [skill];
            Prepare(0);
            _targets = Aimed();
        }

        /// <summary>Whether a team-mate gets more HP back with a stronger attack.</summary>
        public bool HealsStrongerMore()
        {
            var (mate, before) = (_ours[0], _skill.skillProcess.GetHeal(_user, _ours[0]));
            mate.Power += 100;
            var heals = _skill.skillProcess.GetHeal(_user, mate) > before;
            mate.Power -= 100;
            return heals;
        }

        List<Character> Aimed()
        {
            var aim = Aim.Of(_user, _skill);
            // A fighter in the middle can be moved in both directions.
            return aim.Group.Count > 0 ? aim.Group : [aim.Singles.Find(target => target != _user && target.positionInTeam is 1 or 2) ?? aim.Singles[0]];
        }

        bool IsUltimate => _skill.skillType == SkillCore.SkillType.Ultimate;
        int Cost => IsUltimate ? 100 : _skill.magnitue4;

        void Prepare(int number)
        {
            foreach (var (team, fighters) in new[] { (_ours, _fight.Core.player1.fighterList), (_theirs, _fight.Core.player2.fighterList) })
            {
                fighters.Clear();
                fighters.AddRange(team);
                foreach (var (place, fighter) in team.Index())
                {
                    (fighter.Power, fighter.characterElement, fighter.maxHP, fighter.HP, fighter.SP,
                        fighter.positionInTeam) = (Power, "", 10_000, number % 2 == 0 ? 5000 : 900, Spirit, place);
                    fighter.buffList.Clear();
                    fighter.passiveBuffList.Clear();
                    fighter.AddBuff(BuffType.AccUp, Marked, "");
                    fighter.AddBuff(BuffType.DodgeDown, Marked, "");
                }
            }
            _user.SP = Math.Max(Spirit, Cost);
            _fight.Core.clock.StopAll();
        }

        /// <summary>Checks that the skill is refused from wrong places, for wrong targets, and without enough spirit.</summary>
        public void CheckPlaces()
        {
            string Refusal(List<Character> targets) => _user.player.GetRefusal(_user, _skill, targets);
            var from = _skill.positionCanUseSkill;
            var place = IsUltimate ? 0 : 3 - from.IndexOf('o');
            (_user.positionInTeam, _ours[place].positionInTeam) = (place, 1);
            var targets = Aimed();
            Assert.Equal(_skill.skillProcess.IsUseable(_user, targets), Refusal(targets));
            _user.SP = Cost - 1;
            if (Cost > 0) Assert.Equal("Not enough fighting spirit", Refusal(targets));
            _user.SP = 100;
            for (var elsewhere = 0; elsewhere < 4 && !IsUltimate; elsewhere++)
            {
                _user.positionInTeam = elsewhere;
                Assert.Equal(from[3 - elsewhere] == 'o', _user.player.GetRefusal(_user, _skill).Length == 0);
            }
            _user.positionInTeam = place;
            if (_skill.useOnSide == SkillCore.SideName.Enemy)
                foreach (var (index, enemy) in _theirs.Index())
                    if (_skill.positionSkillTarget[index] == 'x') Assert.Equal("The target is out of reach.", Refusal([enemy]));
            Assert.Equal("The target is out of reach.", Refusal([_skill.useOnSide == SkillCore.SideName.Enemy ? _ours[2] : _theirs[0]]));
        }

        /// <summary>Uses the skill in every turn until it is refused.</summary>
        public int CountUses()
        {
            _skill.positionCanUseSkill = "oooo";
            _fight.Answer = (player, fighter) =>
            {
                if (fighter != _user) player.Pass(fighter);
            };
            for (var uses = 0; uses < MostUses; uses++)
            {
                _fight.Until(() => _fight.Core.IsWaitingForChoice && _fight.Core.GetNowTurnFighter() == _user);
                Prepare(0);
                if (_user.player.UseSkill(_user, _skill, _targets) is not { Length: > 0 } refusal) continue;
                Assert.Contains("limit of use", refusal);
                return uses;
            }
            return MostUses;
        }

        /// <summary>All effects of the skill, and the damage to its targets, over many uses.</summary>
        public (string Effects, SortedSet<int> Losses) Use()
        {
            var isBlow = _skill.skillAttackType == SkillCore.SkillAttackType.Attack;
            var losses = new SortedSet<int>();
            for (var number = 0; number < Tries; number++)
            {
                Prepare(number);
                var (health, spirit) = (_user.HP, _user.SP);
                if (_skill.level == 2) _skill.skillProcess.ProcessLv2(_user, _targets);
                else _skill.skillProcess.Process(_user, _targets);
                foreach (var target in _targets) losses.Add(Math.Max(0, health - target.HP));
                // Some heals come with a delay.
                _fight.Core.clock.Advance(2);

                foreach (var (place, fighter) in _ours.Index().Concat(_theirs.Index()))
                {
                    void See(string what)
                    {
                        if (!_seen.TryGetValue(what, out var who)) _seen.Add(what, who = []);
                        who.Add(fighter);
                    }

                    foreach (var type in Enum.GetValues<BuffType>())
                    {
                        // An attack uses up the attacker's AccUp and the target's DodgeDown. Ultimates don't use up the first.
                        var left = type == BuffType.AccUp ? Marked - (isBlow && fighter == _user && !IsUltimate && !_skill.skillProcess.isSuperMove ? 1 : 0)
                            : type == BuffType.DodgeDown ? Marked - (isBlow && _targets.Contains(fighter) ? 1 : 0) : 0;
                        if (fighter.GetBuffCount(type) - left is not 0 and var gained) See($"{type}/{gained}");
                    }
                    if (fighter.HP > health) See("Heal");
                    if (fighter.HP < health && !_targets.Contains(fighter)) See("Hurt");
                    if (fighter.SP - (fighter == _user ? spirit : Spirit) is not 0 and var change) See($"Spirit/{change}");
                    if (fighter.positionInTeam != place && (fighter == _user || _targets.Contains(fighter)))
                        See(_targets.Count > 1 ? "Moved" : $"Place/{fighter.positionInTeam}");
                }
            }
            return (string.Join(" ", _seen.Select(pair => $"{Who(pair.Value)}:{pair.Key}").Order(StringComparer.Ordinal)), losses);
        }

        /// <summary>Whether the one who should get a buff has got it. Other effects aren't held, so they can't be told by their name.</summary>
        public bool Brings(SkillBuff icon) => BuffKind.Of(icon.Type).Update is null
            || _seen.TryGetValue($"{icon.Type}/{icon.Turns}", out var who) && (icon.Target == BuffTargetType.Self ? who.Contains(_user) : who.Overlaps(_targets));

        /// <summary>Whether a target has got an effect, with any count.</summary>
        public bool ReachesTarget(string effect) => _seen.Any(pair => pair.Key.Split('/')[0] == effect && pair.Value.Overlaps(_targets));

        string Who(HashSet<Character> fighters) => fighters.SetEquals([_user]) ? "Self"
            : fighters.IsSupersetOf(_targets) && fighters.All(fighter => fighter == _user || _targets.Contains(fighter)) ? "Target" : "Some";

        /// <summary>The same effects according to the list for players.</summary>
        public string Listed()
        {
            var list = new SortedSet<string>(StringComparer.Ordinal);
            if (_skill.magnitue3 != Cost) list.Add($"Self:Spirit/{_skill.magnitue3 - Cost}");
            foreach (var (type, target, count) in _skill.Icons)
            {
                var isSelf = target == BuffTargetType.Self || _targets is [var only] && only == _user;
                var (who, place) = isSelf ? ("Self", 1) : ("Target", Array.IndexOf(_skill.useOnSide == SkillCore.SideName.Enemy ? _theirs : _ours, _targets[0]));
                var what = type switch
                {
                    BuffType.Heal => "Heal",
                    BuffType.Cure => $"Cure/1 {who}:DodgeDown/-{Marked}",
                    BuffType.Purge => $"AccUp/-{Marked}",
                    BuffType.FightingSpiritUp => isSelf ? "" : $"Spirit/{count}",
                    BuffType.FightingSpiritDown => isSelf ? "" : $"Spirit/-{count}",
                    BuffType.KnockBack or BuffType.MoveBack => _targets.Count > 1 ? "Moved" : $"Place/{Math.Min(3, place + count)}",
                    BuffType.PullForward or BuffType.MoveForward => _targets.Count > 1 ? "Moved" : $"Place/{Math.Max(0, place - count)}",
                    BuffType.Swap => $"Place/1 Self:Place/{place}",
                    BuffType.ExecuteCombo or BuffType.ExecuteWeakCombo or BuffType.ExecuteLockCombo or BuffType.ExecuteStunCombo => "",
                    _ => $"{type}/{count}",
                };
                if (what.Length > 0) list.UnionWith($"{who}:{what}".Split(' '));
            }
            list.RemoveWhere(one => one.StartsWith("Self:", StringComparison.Ordinal) && list.Contains("Target:" + one[5..]));
            return string.Join(" ", list);
        }
    }
}
