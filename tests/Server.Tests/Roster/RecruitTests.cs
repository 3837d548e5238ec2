/*
 * Sets up recruits as database rows and checks what the server and Fighter make of them: skills,
 * elements, spirit points, coaching, names and ids. Each test signs in a player of its own, writes
 * rows with generation_id 3, and reads them back through GetFighters, where that number tells them
 * from the rest of the team. Tests of skills and points call generateExtraStatus on each fighter
 * they read before they look at these values. The later tests send mint or purchase requests
 * instead and compare the answers, the wallet and the list of fighters.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Tests.Roster;

/// <summary>Recruits above common rarity differ from others of their class, and can coach a few times.</summary>
public class RecruitTests
{
    /// <summary>
    /// Asks the server on each call, so the result shows what earlier writes and requests did.
    /// </summary>
    static async Task<List<Fighter>> GetFighters(LonePlayer player) => (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;

    [Fact]
    public async Task Recruits_of_a_class_differ_and_dont_change_later()
    {
        await using var player = await LonePlayer.SignIn();
        // The count runs from 20001 to 20040, which gives forty recruits of one class and rarity.
        // Their rows differ in token_id, so variety among them can't come from class, rarity or
        // name.
        player.Write($"""
            WITH RECURSIVE count(n) AS (VALUES (20001) UNION ALL SELECT n + 1 FROM count WHERE n < 20040)
            INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name, generation_id) SELECT {player.Id}, n, 4, 2, 'Rook', 3 FROM count
            """);
        var recruits = (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3);
        var common = Fighter.Create(Fighter.Class.Stalker, 1);
        foreach (var recruit in recruits)
        {
            recruit.generateExtraStatus(true, ContentTable.Content);
            Assert.Equal(common.skills![0].skill_code, recruit.skills![0].skill_code);
            // The first skill is the one that the class has anyway. The other two must differ from
            // it and from each other.
            Assert.Equal(3, recruit.skills.DistinctBy(static skill => skill.skill_code).Count());
            Assert.True(recruit.total_health + recruit.total_speed + recruit.total_attack > common.total_health + common.total_speed + common.total_attack);
        }
        // The pairs are ordered: the same two skills in swapped places count as two pairs.
        Assert.Equal(6, recruits.Select(static one => (one.skills![1].skill_code, one.skills[2].skill_code)).Distinct().Count());
        Assert.Equal(5, recruits.Select(static one => one.element).Distinct().Count());

        // This second list is compared without generateExtraStatus, so element and trousers must
        // be the same before and after that call. The order of the fighters has to match too.
        var again = (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3);
        Assert.Equal(recruits.Select(static one => (one.element, one.body_part_pant_id)), again.Select(static one => (one.element, one.body_part_pant_id)));
    }

    [Fact]
    public async Task The_rarest_have_skills_that_no_common_fighter_of_their_class_has()
    {
        await using var player = await LonePlayer.SignIn();
        // One recruit of rarity 5 for each class from 1 to 8, with token ids 20001 to 20008.
        player.Write($"""
            WITH RECURSIVE count(n) AS (VALUES (1) UNION ALL SELECT n + 1 FROM count WHERE n < 8)
            INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name, generation_id) SELECT {player.Id}, 20000 + n, n, 5, 'Rook', 3 FROM count
            """);
        foreach (var legend in (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3))
        {
            legend.generateExtraStatus(true, ContentTable.Content);
            // Except leaves the skill codes that the common fighter of the same class lacks. One
            // such code is enough.
            Assert.NotEmpty(legend.skills!.Select(static skill => skill.skill_code).Except(Fighter.Create((Fighter.Class)legend.class_id, 1).skills!.Select(static skill => skill.skill_code)));
        }
    }

    [Fact]
    public async Task Rarer_recruits_wear_artifacts_of_more_elements()
    {
        const int ofEverybody = 10;
        await using var player = await LonePlayer.SignIn();
        // Every class meets every rarity from 2 to 5 once, in 32 rows. For example, n = 13 gives
        // class 13 / 4 + 1 = 4 and rarity 13 % 4 + 2 = 3.
        player.Write($"""
            WITH RECURSIVE count(n) AS (VALUES (0) UNION ALL SELECT n + 1 FROM count WHERE n < 31)
            INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name, generation_id) SELECT {player.Id}, 20000 + n, n / 4 + 1, n % 4 + 2, 'Rook', 3 FROM count
            """);
        foreach (var recruit in (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3))
        {
            recruit.generateExtraStatus(true, ContentTable.Content);
            Assert.Equal((Fighter.Rarity)recruit.rarity_id switch { Fighter.Rarity.Superior => 1, Fighter.Rarity.Rare => 2, Fighter.Rarity.Epic => 3, _ => 5 }, recruit.spiritPoints!.Count);
            // With less, fighters would lose what they wear.
            Assert.InRange(recruit.spiritPoints[recruit.element!], ofEverybody, 100);
            // Rare recruits have points in exactly two elements, so Single below finds the one
            // that isn't their own. For the others the test ends here.
            if (recruit.rarity_id != (int)Fighter.Rarity.Rare) continue;

            var second = recruit.spiritPoints.Keys.Single(element => element != recruit.element);
            // Pairs each artifact of the second element with five slots from FirstSkillSlot on,
            // and takes the first pair that this recruit can wear. First throws if there is none,
            // which fails the test too.
            var (slot, artifact) = (from item in MasterItemData.masterItemList
                                    where item.GetArtifact(ContentTable.Content) is { } one && $"{one.element}" == second
                                    from place in Enumerable.Range(Fighter.FirstSkillSlot, 5)
                                    where recruit.CanEverWear(item, place, ContentTable.Content)
                                    select (place, item.item_id)).First();
            // The test picks the row number itself, so it can name the item in the request without
            // reading the inventory. Adding the fighter's id keeps the numbers of several recruits
            // apart.
            var number = 9000 + recruit.fighter_id;
            player.Write($"INSERT INTO item (rid, user_id, item_id, amount) VALUES ({number}, {player.Id}, {artifact}, 1)");
            // Refusal gives null when the server accepts the request, otherwise its message.
            Assert.Null(await player.Refusal("equipment/equip", new Equipment(slot, recruit.fighter_id, number)));
            var worn = (await GetFighters(player)).Find(one => one.fighter_id == recruit.fighter_id)!.equipments!.Single();
            Assert.Equal((slot, artifact), (worn.slot_id, worn.item_id));
        }
    }

    [Fact]
    public async Task Recruits_can_coach_three_times()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write($"""
            UPDATE player SET dv = 1000, qel = 10000;
            INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name, generation_id) VALUES ({player.Id}, 20001, 4, 3, 'Rook', 3), ({player.Id}, 20002, 5, 3, 'Wick', 3);
            """);
        var masters = (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3);
        var (first, second) = (masters[0].fighter_id, masters[1].fighter_id);
        for (var count = 1; count <= 3; count++)
        {
            Assert.Null(await player.Refusal("fighter/off-chain/mint", new MintRequest(0, first, second)));
            // Each mint takes 200 dv and adds one to the coaching count: 800 and 1 after the
            // first, 400 and 3 after the third.
            Assert.Equal((1000 - count * 200, count),
                ((await player.Get<Wallet>("game/user/wallet")).dv, (await GetFighters(player)).Find(one => one.fighter_id == first)!.coaching_count));
        }
        // There are still 400 dv, enough for another 200, so this refusal is about the coaching
        // count and not about dv.
        Assert.Contains("has retired as a coach", await player.Refusal("fighter/off-chain/mint", new MintRequest(0, first, second)));
        // Recruits have the same number as fighter id and token id, because screens show either.
        Assert.All((await GetFighters(player))[^3..], static newcomer => Assert.Equal(newcomer.token_id, newcomer.fighter_id));
        // Nor together with a founder of the team.
        Assert.Contains("has retired as a coach", await player.Refusal("fighter/off-chain/mint", new MintRequest(0, (await player.GetFighter()).fighter_id, second)));
    }

    [Fact]
    public async Task A_recruit_never_has_the_name_of_another_fighter()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write($"""
            UPDATE player SET dv = 1000, qel = 10000;
            INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name, generation_id) VALUES ({player.Id}, 20001, 4, 3, 'Moth', 3), ({player.Id}, 20002, 5, 3, 'Wick', 3);
            """);
        // Collects the different names that the numbers 1001 to 2000 lead to.
        var names = Enumerable.Range(1001, 1000).Select(FighterNames.Of).Distinct().ToList();
        // The list of fighters counts up to 64.
        Assert.True(names.Count > 64);
        // Wick is left out because a master has it already, and Lynx so that one name stays free.
        // These rows set no generation_id, so the filter below still finds just the two masters.
        foreach (var name in names.Except(["Wick", "Lynx"])) player.Write($"INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name) VALUES ({player.Id}, 1001, 1, 1, '{name}')");
        var masters = (await GetFighters(player)).FindAll(static fighter => fighter.generation_id == 3);
        Assert.Null(await player.Refusal("fighter/off-chain/mint", new MintRequest(0, masters[0].fighter_id, masters[1].fighter_id)));
        // The newcomer is the last in the list and must have got the only free name.
        Assert.Equal("Lynx", (await GetFighters(player))[^1].name);
    }

    [Fact]
    public async Task The_ids_of_recruits_cant_be_predicted()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET qel = 20000");
        List<int> numbers = [];
        for (var recruit = 0; recruit < 20; recruit++)
            numbers.Add((await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!.token_id);
        // Sorting and removing duplicates must change nothing, so the ids rise strictly. For
        // example, 5, 9, 9 would fail against 5, 9.
        Assert.Equal(numbers.Order().Distinct(), numbers);
        // Twenty ids have 19 gaps. A plain counter would have a single size of gap; here more than
        // five are needed.
        Assert.True(numbers.Zip(numbers.Skip(1), static (one, next) => next - one).Distinct().Count() > 5);
    }
}
