/*
 * Compares the rule tables with each other and with the texts that players read. The tests are
 * independent of one another: they read static tables, stages or GameContent.BuiltIn and assert on
 * what they find. A broken reference shows up as a null from a lookup such as GetSkill or Find,
 * and a missing or doubled row as a wrong count or sequence. The generated patterns take sprite
 * numbers, buff words and damage ranges out of texts, so that wording and data can't drift apart
 * unnoticed.
 */
using System.Text.RegularExpressions;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Tables;

/// <summary>References between tables must be valid, and no row may be missing or doubled.</summary>
public sealed partial class ContentTests
{
    [GeneratedRegex("<sprite=(\\d+)>")]
    private static partial Regex Glyph { get; }

    /// <summary>
    /// The match is lazy, so "[A] and [B]" gives two words and not one that spans both. Group 1 is
    /// the word without its brackets.
    /// </summary>
    [GeneratedRegex(@"\[(.*?)\]")]
    private static partial Regex BuffWord { get; }

    [Fact]
    public void Every_item_has_a_name_and_clothes_come_in_three_copies()
    {
        // CountBy pairs each code with its number of rows, so a code with two or four copies fails
        // alike.
        Assert.All(MasterItemData.masterItemList.Where(item => item.item_type == "Equipment").CountBy(item => item.item_code), code => Assert.Equal(3, code.Value));
        Assert.All(MasterItemData.masterItemList, item => Assert.False(string.IsNullOrWhiteSpace(item.item_name), $"Item {item.item_id} has no name"));
    }

    [Fact]
    public void Items_are_found_by_their_id_or_code()
    {
        Assert.Equal("Desert Military Helmet", MasterItemData.Find(701)?.item_name);
        // Zero is a real id here. The lookup gives null when nothing is found, so the two can't be
        // confused.
        Assert.Equal(0, MasterItemData.Find("ITM_HP_003")?.item_id);
        Assert.Null(MasterItemData.Find(-5));
    }

    /// <summary>
    /// The cases sit on a boundary: 11 is still division 1 with three stars, and one point more
    /// opens division 2 with none.
    /// </summary>
    [Theory]
    [InlineData(2, 1, 0)]
    [InlineData(11, 1, 3)]
    [InlineData(12, 2, 0)]
    [InlineData(100_000, 17, 3)]
    public void Score_determines_division_and_stars(int score, int division, int stars) =>
        Assert.Equal((division, stars), (MasterRankData.GetDivision(score), MasterRankData.GetStar(score)));

    [Fact]
    public void Elements_share_the_first_core_choice_of_a_level_and_skill_points_are_none()
    {
        // Same compares references, so both elements must return one shared object. An equal copy
        // would fail.
        Assert.Same(MasterCoreTree.GetCoreLevelBenefitsById("BASE", 0, 1), MasterCoreTree.GetCoreLevelBenefitsById("WATER", 6, 1));
        Assert.Null(MasterCoreTree.GetCoreLevelBenefitsById("FIRE", 3, 2));
    }

    [Fact]
    public void Every_trait_has_a_name() => Assert.Equal(Enum.GetValues<Trait.TraitType>(), TraitData.traitNames.Keys.Order());

    [Fact]
    public void Every_class_has_valid_skills_cards_and_an_ultimate()
    {
        foreach (var kind in FighterClasses.Each)
        {
            Assert.All(kind.Skills, id => Assert.NotNull(GameContent.BuiltIn.GetSkill(id)));
            // The table is filtered by the class's card ids, so an id without a row lowers the
            // count and a doubled row raises it.
            var cards = MasterCardData.defaultCards.Where(card => kind.Cards.Contains(card.card_id)).ToList();
            Assert.Equal(2, cards.Count);
            Assert.All(cards, card => Assert.Equal(kind.Id, GameContent.BuiltIn.GetSkill(card.script_id)?.characterType));
            Assert.NotNull(GameContent.BuiltIn.GetSkill(kind.UltimateSkill));
            Assert.Equal(2, kind.Traits.Count(static trait => TraitData.traitNames[trait].About.Length > 0));
            // Three parts need exactly two bars in the text. If the ultimate has no row, the whole
            // chain is null and the comparison fails too.
            Assert.Equal(3, MasterUltimateSkillData.Find(kind.UltimateSkill)?.ultimateSkillDescription.Split('|').Length);
        }
    }

    [Fact]
    public void Every_subclass_has_three_valid_skills()
    {
        Assert.Equal(Enumerable.Range(1, 48), MasterSubClass.masterSubClass.Keys);
        Assert.All(MasterSubClass.masterSubClass.Values, skills => Assert.Equal(3, skills.Count(id => GameContent.BuiltIn.GetSkill(id) is not null)));
    }

    [Fact]
    public void Strengths_and_weaknesses_of_elements_match()
    {
        // Each pair is visited in both orders, and each element also meets itself. Comparing the
        // two answers rejects a strength without its weakness as well as a weakness without its
        // strength.
        foreach (var one in MasterElementData.Each)
            foreach (var other in MasterElementData.Each)
                Assert.True(one.Strong.Contains(other.Name) == other.Weak.Contains(one.Name), $"{one.Name} against {other.Name}");
    }

    [Fact]
    public void Every_buff_has_its_row_and_texts_use_only_glyphs_of_buffs()
    {
        Assert.All(Enum.GetValues<Buff.BuffType>(), type => Assert.Equal(type, BuffKind.Of(type).Type));
        // Kinds without a glyph put a null into the set. That does no harm, because a matched
        // group is never null.
        var glyphs = BuffKind.Each.Select(kind => kind.Glyph?.ToString()).ToHashSet();
        Assert.All(BuffKind.Each.SelectMany(kind => Glyph.Matches(kind.ShortText + kind.FullText + kind.Hint)), match => Assert.Contains(match.Groups[1].Value, glyphs));
        foreach (var skill in GameContent.BuiltIn.Skills)
            foreach (var level in (int[])[1, 2])
            {
                var shown = skill.AtLevel(level);
                // Pairs the word as written, for the error message, with its buff, or with null if
                // no buff has that name.
                var words = BuffWord.Matches(shown.description).Select(match => (match.Value, BuffKind.Find(match.Groups[1].Value)));
                var icons = shown.Icons.Select(icon => (icon.Type.ToString(), (BuffKind?)BuffKind.Of(icon.Type)));
                // An unknown word and a buff without a glyph both fail here, so square brackets in
                // a skill's description are reserved for buffs that have a sign.
                Assert.All(words.Concat(icons), named => Assert.True(named.Item2?.Glyph is not null, $"{skill.ID} at level {level}: {named.Item1} has no sign"));
            }
    }

    [GeneratedRegex(@"Deal (\d+)-(\d+)")]
    private static partial Regex Damage { get; }

    [Fact]
    public void Skill_descriptions_state_the_real_damage()
    {
        // Each skill is checked twice, as it is and as trained to level 2. Descriptions without a
        // "Deal x-y" range are passed over.
        foreach (var skill in GameContent.BuiltIn.Skills.SelectMany(skill => (SkillCore.Skill[])[skill, skill.AtLevel(2)]))
            if (Damage.Match(skill.description) is { Success: true } said)
                foreach (var (number, dealt) in (ReadOnlySpan<(Group, int)>)[(said.Groups[1], skill.minDamage), (said.Groups[2], skill.maxDamage)])
                {
                    // Where training leads to a half, the text is rounded up, but the damage to the even number.
                    var off = int.Parse(number.Value) - dealt;
                    // For example, 12.5 is written as 13 but dealt as 12, which leaves 1, while
                    // 13.5 becomes 14 in both. A text that promises less than is dealt fails at
                    // either level.
                    Assert.True(off == 0 || off == 1 && skill.level == 2, $"{skill.ID}: {said.Value}, but {dealt}");
                }
    }

    /// <summary>
    /// Comparing the two conditions with != picks skills that meet just one of them, so a missing
    /// background and a needless one both end up in the list, by id.
    /// </summary>
    [Fact]
    public void Exactly_ultimates_and_super_moves_have_a_background() => Assert.Empty(GameContent.BuiltIn.Skills
        .Where(static skill => (skill.skillType == SkillCore.SkillType.Ultimate || skill.skillProcess.isSuperMove) != (skill.bgVfxType != BgVfxType.None)).Select(static skill => skill.ID));

    [Fact]
    public void Trained_skills_keep_their_places_and_their_description()
    {
        foreach (var (skill, trained) in GameContent.BuiltIn.Skills.Select(static skill => (skill, skill.AtLevel(2))))
        {
            Assert.True(trained.description.Length > 0 || skill.description.Length == 0, $"{skill.ID} says nothing any more");
            for (var place = 0; place < 4; place++)
            {
                // Training may open further places but must not close one: this fails only where
                // the untrained skill works and the trained one doesn't.
                Assert.True(trained.IsPositionCanUseSkill(place) || !skill.IsPositionCanUseSkill(place), $"{skill.ID} from {place}");
                // Targets are compared only while both levels aim at the same side.
                Assert.True(trained.IsSkillTargetable(place) > 0 || skill.IsSkillTargetable(place) == 0
                    || trained.useOnSide != skill.useOnSide, $"{skill.ID} on {place}");
            }
        }
    }

    [Theory]
    [InlineData("SKI_BDG_003", "HoldFast 1, Shield 2")]
    [InlineData("SKI_BRL_016", "AttackUpEx 1, SpeedUp 2")]
    [InlineData("SKI_DUL_010", "FightingSpiritUp 40")]
    public void A_skill_lists_its_effects_with_its_own_numbers(string id, string effects) =>
        Assert.Equal(effects, string.Join(", ", GameContent.BuiltIn.GetSkill(id)!.Icons.Select(icon => $"{icon.Type} {icon.Turns}")));

    [Fact]
    public void Every_enemy_of_the_story_is_in_the_enemy_table()
    {
        var names = MasterEnemyData.masterEnemyList.Select(enemy => enemy.enemyName).ToHashSet();
        // Dungeon stages are left out. Enemies that are only summoned during a fight need a row as
        // much as those in the waves.
        foreach (var stage in StageLibrary.Names.Select(name => StageLibrary.Create(name)!).Where(stage => !stage.isDungeon))
            Assert.All(stage.eventBlockList.SelectMany(wave => wave.enemyList).Concat(stage.summonableEnemyList), enemy => Assert.Contains(enemy.monsterName, names));
    }
}
