/*
 * Holds the texts about skills and effects against the rules of the battle. InBattle sets up a
 * real battle with one fighter, and the tests change that fighter, its enemies or its skills and
 * then ask SkillWords what it would show. Numbers are compared with rolled or foreseen values
 * where possible, so a change in the rules that the texts don't follow is noticed.
 * TextMarkup.Strip removes the tags where the colours don't matter.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Typography;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Fighters;

public sealed class SkillWordsTests
{
    /// <summary>
    /// The returned fighter leads to the rest of its battle, such as Enemies. It is alone in its
    /// team, so enemies have no other target, and the fixed seed starts each battle alike.
    /// </summary>
    static Character InBattle(Fighter.Class kind, int level, string stage = "STG001_1") => new PlayCore(new BattleSetup
    {
        Seed = 5,
        Content = GameContent.BuiltIn,
        Team = [Fighter.Create(kind, 1, level)],
        Stage = StageLibrary.Create(stage),
    }).player1.fighterList[0];

    /// <summary>
    /// The names can't be derived from the enum: ResUp becomes "Resistance Up", and HoldFast loses
    /// its second capital.
    /// </summary>
    [Theory]
    [InlineData(Buff.BuffType.HoldFast, "Holdfast")]
    [InlineData(Buff.BuffType.ResUp, "Resistance Up")]
    [InlineData(Buff.BuffType.MoveBack, "Move Back")]
    public void An_effect_has_the_name_of_its_explanation(Buff.BuffType effect, string name) => Assert.Equal(name, FighterWords.NameOf(effect));

    [Theory]
    [InlineData(null)]
    [InlineData(null, true)]
    [InlineData(Buff.BuffType.AttackUp)]
    [InlineData(Buff.BuffType.AttackUp, true)]
    [InlineData(Buff.BuffType.AttackUpEx)]
    [InlineData(Buff.BuffType.AttackDown)]
    public void Shown_damage_matches_dealt_damage(Buff.BuffType? buff, bool isRaging = false)
    {
        var fighter = InBattle(Fighter.Class.Duelist, level: 20);
        if (isRaging) fighter.EnterRagingMode();
        if (buff is { } type) fighter.AddBuff(type, 1, fighter.ID);
        foreach (var skill in fighter.skillList.Append(fighter.ultimateSkill!).Where(skill => skill.DealsDamage))
        {
            // A critical hit would exceed the shown range, so none may happen here.
            skill.criticalChance = 0;
            // With 3000 rolls the lowest and highest come close to the limits of the range.
            var rolls = Enumerable.Range(0, 3000).Select(_ => skill.skillProcess.CalculateDamage(fighter, out var _)).ToList();
            var shown = SkillWords.Damage(skill, fighter).Split('-').Select(int.Parse).ToArray();
            // No roll may fall outside the shown range, and the range may be only slightly too
            // wide. For a shown 10-20, the lowest roll has to be 10 or 11 and the highest 18 to
            // 20.
            Assert.InRange(rolls.Min() - shown[0], 0, 1);
            Assert.InRange(shown[1] - rolls.Max(), 0, 2);
        }
    }

    [Theory]
    [InlineData("SKI_ENE002_003_DEM", "Acts sooner", Buff.BuffType.SpeedUp)]
    [InlineData("SKI_ENE002_004_DEM", "Shakes off debuffs", Buff.BuffType.Cure)]
    public void The_skill_of_an_enemy_says_what_it_does_and_explains_what_it_names(string id, string says, Buff.BuffType names)
    {
        // An enemy from the first stage lends its point of view; the skill is taken from the
        // content by its id.
        var (skill, enemy) = (GameContent.BuiltIn.GetSkill(id)!, InBattle(Fighter.Class.Duelist, level: 1).Enemies[0]);
        Assert.Equal(says, SkillWords.Numbers(skill, enemy));
        // The skill must explain exactly one effect, the one that its text names.
        Assert.Equal([names], SkillWords.EffectsOf(skill).Select(static kind => kind.Type));
    }

    [Fact]
    public void A_heal_says_how_much_arrives_and_what_halves_it()
    {
        var fighter = InBattle(Fighter.Class.AllRounder, level: 6);
        var heal = GameContent.BuiltIn.GetSkill("SKI_ARD_005")!;
        // With 1 HP left there is room for the whole heal, so its full amount is shown.
        fighter.HP = 1;
        var whole = Tell();
        Assert.Matches(@"HP \+\d+$", whole);
        fighter.AddBuff(Buff.BuffType.Bled, 1, fighter.ID);
        Assert.EndsWith(", halved by Bleed", Tell());
        // The effect has to go before the last check, which expects a text that ends with the
        // amounts.
        fighter.buffList.Clear();
        // Now only 2 HP are missing. The text must show these 2 and, in brackets, the full amount
        // that the first text named after its plus sign.
        fighter.HP = fighter.maxHP - 2;
        Assert.EndsWith($"HP +2 (can heal {whole.Split('+')[1]})", Tell());

        // Reads the state of the fighter at the time of the call, so each call follows the change
        // made just before it. The fighter heals itself.
        string Tell() => TextMarkup.Strip(SkillWords.Outcome(heal, fighter, fighter, null));
    }

    [Fact]
    public void A_skill_says_who_gets_its_effects_after_training_too()
    {
        var fighter = InBattle(Fighter.Class.Destroyer, level: 6);
        // The target must be named both before and after training, so that one can tell who is
        // weakened and who is provoked.
        foreach (var level in (int[])[1, 2])
            Assert.Matches("Attack Down.* to (target|the) enemy and gain x1 .*Provoked", SkillWords.Describe(GameContent.BuiltIn.GetSkill("SKI_DTY_004")!.AtLevel(level), fighter));
        Assert.DoesNotContain("Also", SkillWords.Describe(GameContent.BuiltIn.GetSkill("SKI_DTY_002")!.AtLevel(2), fighter));
    }

    /// <summary>In the lesson and in the first streets no harmful effect fails.</summary>
    [Theory]
    [InlineData("STG000_0", "100% chance to apply", "100% chance to miss")]
    [InlineData("STG001_1", "100% chance to apply", "100% chance to miss")]
    [InlineData("STG001_5", "68% chance to apply", "50% chance to miss")]
    public void Chances_are_those_of_the_current_battle(string stage, string applies, string misses)
    {
        // The stage isn't passed to SkillWords. It reaches the texts only through the fighter,
        // whose battle was set up with it.
        var fighter = InBattle(Fighter.Class.AllRounder, level: 1, stage);
        Assert.StartsWith(applies, SkillWords.Describe(GameContent.BuiltIn.GetSkill("SKI_ARD_002")!, fighter));
        Assert.Contains(misses, SkillWords.Explain(BuffKind.Of(Buff.BuffType.Blinded), fighter));
    }

    [Theory]
    [InlineData("SKI_CRD_SP_002", 40)]
    [InlineData("SKI_DUL_001", 36)] // hits nine times in ten
    public void A_provoking_fighter_lowers_the_chance_to_hit_others(string id, int chance)
    {
        var (fighter, skill) = (InBattle(Fighter.Class.AllRounder, level: 6, "STG001_5"), GameContent.BuiltIn.GetSkill(id)!);
        // The second enemy provokes, and the chance is asked for the first. The 36 of the second
        // case is nine tenths of the 40 in the first.
        fighter.Enemies[1].AddBuff(Buff.BuffType.Provoked, 1, fighter.Enemies[1].ID);
        Assert.Equal(chance, SkillWords.HitChance(skill, fighter, fighter.Enemies[0]));
    }

    [Fact]
    public void A_lower_accuracy_names_its_cause()
    {
        var fighter = InBattle(Fighter.Class.AllRounder, level: 6, "STG001_5");
        var (blow, enemy) = (fighter.skillList.First(static skill => skill.DealsDamage), fighter.Enemies[0]);
        // Without a dodge there is nothing to explain, and the text is empty.
        foreach (var (dodge, says) in ((int, string)[])[(0, ""), (10, $"{enemy.fighterName} dodges 10% of all blows.")])
        {
            enemy.dodge = dodge;
            Assert.Equal(says, SkillWords.SayWhyItMisses(blow, fighter, enemy, static one => one.fighterName));
        }
        // Set back to 0, so that the next text names the two effects and not the dodge as well.
        enemy.dodge = 0;
        enemy.AddBuff(Buff.BuffType.DodgeUp, 1, enemy.ID);
        fighter.AddBuff(Buff.BuffType.Blinded, 1, enemy.ID);
        // With two causes, the one on the attacker comes before the one on the target.
        Assert.Equal($"{fighter.fighterName} is blinded. {enemy.fighterName} has Dodge Up.", SkillWords.SayWhyItMisses(blow, fighter, enemy, static one => one.fighterName));
    }

    [Fact]
    public void Numbers_raised_by_an_item_are_green_and_casts_show_no_damage()
    {
        var fighter = InBattle(Fighter.Class.AllRounder, level: 6);
        var (blow, cast) = (fighter.skillList.First(skill => skill.DealsDamage), fighter.skillList.First(skill => !skill.DealsDamage));
        // Comes before the change, to show that the colour isn't there without a bonus.
        Assert.DoesNotContain("good", SkillWords.Numbers(blow, fighter));
        blow.accuracy++;
        // The "<" at the end makes sure that the coloured part stops right after the number.
        Assert.Contains($"ACC <color=good>{blow.accuracy}<", SkillWords.Numbers(blow, fighter));
        // Gives the cast a damage value, which must stay hidden because the skill deals no damage.
        cast.maxDamage++;
        Assert.DoesNotContain("DMG", SkillWords.Numbers(cast, fighter));
    }

    [Theory]
    [InlineData(0, null)]
    [InlineData(8, null)]
    [InlineData(8, Buff.BuffType.Crit)]
    public void Shown_critical_chance_matches_the_rolled_one(int gained, Buff.BuffType? buff)
    {
        var fighter = InBattle(Fighter.Class.AllRounder, level: 1);
        var skill = fighter.skillList.First(skill => skill.criticalChance > 0);
        fighter.criRate += gained;
        if (buff is { } type) fighter.AddBuff(type, 1, fighter.ID);
        // Counts critical hits in 4000 rolls. Divided by 40 this is a percentage: 400 hits give
        // 10.
        var share = Enumerable.Range(0, 4000).Count(_ =>
        {
            skill.skillProcess.CalculateDamage(fighter, out var isCritical);
            return isCritical;
        }) / 40f;
        // Takes what follows "CRI " and drops the percent sign. The chance has to come last in the
        // text, or the number couldn't be parsed.
        var shown = int.Parse(TextMarkup.Strip(SkillWords.Numbers(skill, fighter)).Split("CRI ")[1].TrimEnd('%'));
        // The gained points are added to the chance of the skill, while Crit makes it 100 whatever
        // was gained.
        Assert.Equal(buff is null ? skill.criticalChance + gained : 100, shown);
        // Chance moves the share by about 0.8 points at most as a standard deviation, so 2.5
        // leaves enough room.
        Assert.InRange(share, shown - 2.5f, shown + 2.5f);
    }

    [Fact]
    public void Skill_details_show_item_bonuses_and_changes_by_training()
    {
        var fighter = InBattle(Fighter.Class.AllRounder, level: 6);
        // Without power of its own the fighter adds nothing, and the expected text can be built
        // from the numbers of the skill.
        fighter.Power = 0;
        var skill = GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.AtLevel(1);
        // The copy has to be made before the bonuses are added below, as it supplies the numbers
        // without them.
        var (trained, before) = (GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.AtLevel(2), skill.Clone());
        skill.accuracy += 6;
        skill.maxDamage += 2;
        Assert.Equal($"ACC {before.accuracy}(+6)     DMG {before.minDamage} - {before.maxDamage}(+2)     CRI {before.criticalChance}",
            TextMarkup.Strip(SkillWords.Sums(skill, fighter)));
        // Compared with the untrained skill, both ends of the damage are higher and therefore
        // green.
        Assert.Contains($"DMG <color=good>{trained.minDamage}</color> - <color=good>{trained.maxDamage}</color>", SkillWords.Sums(trained, fighter, before));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_damage_of_an_enemy_is_what_its_targets_would_lose(bool takesAim)
    {
        var fighter = InBattle(Fighter.Class.Brawler, level: 1);
        var enemy = fighter.Enemies[0];
        // The protection makes the loss differ from the plain damage. The NotEqual below confirms
        // this, since otherwise the test couldn't tell the two apart.
        fighter.protection = 50;
        var blow = enemy.skillList.Find(static skill => skill.DealsDamage)!;
        // With or without an aim the result is the same, because this fighter is the only possible
        // target.
        if (takesAim) enemy.TakeAimAt(fighter);
        var loss = blow.skillProcess.Foresee(enemy, fighter);
        Assert.NotEqual(blow.skillProcess.Foresee(enemy), loss);
        Assert.Equal(loss, SkillWords.GetDamage(blow, enemy));
    }

    [Fact]
    public void An_enemys_own_blow_isnt_shown_as_a_bonus_from_items()
    {
        // Starts at wave 2 to meet an enemy with a blow of its own. The team can be empty, as
        // nobody fights.
        var enemy = new PlayCore(new() { Seed = 5, Content = GameContent.BuiltIn, Team = [], Stage = StageLibrary.Create("STG001_1"), StartAtWave = 2 })
            .player2.fighterList.Find(static enemy => enemy.characterData.ownBlow is not null)!;
        var blow = enemy.skillList.Find(static skill => skill.DealsDamage)!;
        // The higher or lower numbers belong to the enemy itself, so neither a plus sign nor the
        // colour for a bonus may appear.
        Assert.DoesNotContain("+", SkillWords.Sums(blow, enemy));
        Assert.DoesNotContain("good", SkillWords.Numbers(blow, enemy));
    }

    [Theory]
    [InlineData("SKI_BRL_003", 2)] // the text rounds its numbers in its own way
    [InlineData("SKI_CRD_011", 1)]
    public void Skill_texts_contain_the_fighters_own_damage(string id, int level)
    {
        var (fighter, skill) = (InBattle(Fighter.Class.Brawler, level: 6), GameContent.BuiltIn.GetSkill(id)!.AtLevel(level));
        // The description must begin with the same range that Damage gives for this fighter, not
        // with fixed numbers.
        Assert.StartsWith($"Deal {SkillWords.Damage(skill, fighter)} ", SkillWords.Describe(skill, fighter));
    }

    [Theory]
    [InlineData("Attack Down: -50%.", Buff.BuffType.AttackDown)]
    [InlineData("Attack Up+: +75%.", Buff.BuffType.AttackDown, Buff.BuffType.AttackUpEx)]
    public void Changed_damage_names_its_cause(string cause, params Buff.BuffType[] buffs)
    {
        var (fighter, blow) = (InBattle(Fighter.Class.Brawler, level: 6), GameContent.BuiltIn.GetSkill("SKI_BRL_001")!);
        // Added in the given order. In the second case Attack Down comes first, and the text must
        // still name Attack Up+ with its 75%.
        foreach (var buff in buffs) fighter.AddBuff(buff, 1, fighter.ID);
        Assert.Contains(cause, TextMarkup.Strip(SkillWords.Describe(blow, fighter)));
    }

    [Theory]
    [InlineData(Fighter.Class.Bodyguard, "Grant me Immune, and Holdfast for 3 turns.")]
    [InlineData(Fighter.Class.Brawler, "Lose all debuffs. Gain Attack Up+ and Crit for 3 attacks, Shield+ for 3 turns, and Relentless for the next 2.")]
    public void Ultimates_name_effects_like_other_skills(Fighter.Class kind, string text)
    {
        var fighter = InBattle(kind, level: 6);
        // Compares the whole text, so the joining of effects and the shortened "for the next 2"
        // are checked too.
        Assert.Equal(text, TextMarkup.Strip(SkillWords.Describe(fighter.ultimateSkill!, fighter)));
    }

    /// <summary>
    /// Each expected list ends with the full number of hits. For 8 hits every second one is shown;
    /// for 24 every third up to 15, and then the last.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2, 2)]
    [InlineData(3, 3)]
    [InlineData(4, 2, 4)]
    [InlineData(8, 2, 4, 6, 8)]
    [InlineData(24, 3, 6, 9, 12, 15, 24)]
    public void Hit_counts_show_only_some_numbers(int hits, params int[] counted) => Assert.Equal(counted, HitNumbers.Of(hits));

    /// <summary>
    /// Goes through all built-in skills, as they are and at level 2. A bracket left over would mean
    /// that ShowBuffs didn't replace the name of an effect.
    /// </summary>
    [Fact]
    public void Skill_texts_show_no_square_brackets() => Assert.All(
        GameContent.BuiltIn.Skills.SelectMany(skill => (SkillCore.Skill[])[skill, skill.AtLevel(2)]),
        skill => Assert.DoesNotContain("[", SkillWords.ShowBuffs(skill.description)));
}
