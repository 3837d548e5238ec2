/*
 * Runs one long list of player operations, allowed and refused, against a local server and
 * compares the client's session with a freshly loaded one after each. All operations share one
 * signed-in game, so their order matters: later entries need the items, fighters, quests and teams
 * that earlier ones have left. A refused operation must leave the snapshot from Everything as it
 * was. After either kind, a new sign-in loads the session again, and its snapshot must equal the
 * one taken just before it.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>Screens needn't load anything after an operation, because the session has the same data as the server.</summary>
public class SessionTests
{
    const string SmallPicture = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

    [Fact]
    public async Task After_each_operation_the_session_knows_what_the_server_knows()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user, teams) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<ITeamUseCase>());
        var (shop, quests) = (game.GetRequiredService<IItemshopUseCase>(), game.GetRequiredService<IQuestUseCase>());
        // Takes a place in the session's list, not an ID. It's called inside the operations'
        // lambdas, so it reads the list as it is when the operation runs, after all earlier ones.
        int Fighter(int place) => session.fighters![place].fighter_id;
        // Finds the first item with this code and throws if the session has none, so an entry that
        // needs an item must come before the one that uses it up. That's why "wear again" precedes
        // "sell what is worn".
        int Rid(string code) => session.items!.Find(item => item.item_code == code)!.rid!.Value;
        // Loaded before the list is built, because "buy" needs a product to pass to Purchase.
        var products = (await game.Do(shop.GetAllProduct)).products;

        (string Name, Func<Task> Operation, bool IsAllowed)[] operations =
        [
            ("rename", () => user.UpdateUserProfile(" Zoë ", ""), true),
            ("strange name", () => user.UpdateUserProfile("<b>", ""), false),
            ("picture", () => user.UpdateUserProfile("", SmallPicture), true),
            ("foreign frame", () => user.EquipFrame(1), false),
            ("no frame", user.RemoveFrame, true),
            ("train", () => user.ExchangeExp(Fighter(0), 100), true),
            ("train for nothing", () => user.ExchangeExp(Fighter(0), 0), false),
            ("level", () => user.FighterLevelUpgrade(Fighter(0), 1, 2), true),
            ("level too soon", () => user.FighterLevelUpgrade(Fighter(0), 1, 3), false),
            ("skill set", () => user.UpdateCustomSkill(Fighter(0), [new() { skillCode = session.fighters![0].generateNormalSkillsByClass()[0].skill_code, castRate = 40 }]), true),
            ("wear", () => user.SaveEquipment(new(2, Fighter(0), Rid("ITM_ATF_002"))), true),
            ("wear in a wrong place", () => user.SaveEquipment(new(0, Fighter(0), Rid("ITM_ATF_002"))), false),
            ("improve an artifact", () => user.UpgradeEquipment(Rid("ITM_ATF_002")), false),
            ("take off", () => user.RemoveEquipmentFromFighter(session.items!.Find(item => item.item_code == "ITM_ATF_002"), -1, null), true),
            ("wear again", () => user.SaveEquipment(new(2, Fighter(0), Rid("ITM_ATF_002"))), true),
            ("sell what is worn", () => user.DeleteItem(session.items!.Find(item => item.item_code == "ITM_ATF_002")!, true), true),
            ("open", () => user.OpenLootBoxItem(Rid("ITM_LT_SHR")), true),
            ("drink", () => user.ItemUse(Rid("ITM_ENG_S"), 157), true),
            ("spend", () => user.DecreaseToken("QEL", 10), true),
            ("spend too much", () => user.DecreaseToken("QEL", 1_000_000), false),
            ("craft", () => shop.CraftItem(1, 1), true),
            ("craft without material", () => shop.CraftItem(1, 10), false),
            ("buy", () => shop.Purchase(products[0], 1), true),
            ("coach", () => shop.MintOffChainFighter(1), true),
            ("take into the team", TakeNewcomer, true),
            ("give the newcomer something", () => user.SaveEquipment(new(Dorvane.Rules.Records.Fighter.CombatItemSlot, Fighter(session.fighters!.Count - 1), Rid("ITM_HP_001"))), true),
            ("let go", () => shop.DeleteOffChainFighter(Fighter(session.fighters!.Count - 1)), true),
            ("let a founder go", () => shop.DeleteOffChainFighter(Fighter(0)), false),
            ("quest", () => quests.ClaimQuestRewards(1), true),
            ("quest again", () => quests.ClaimQuestRewards(1), false),
            ("day", quests.ClaimCheckinRewards, true),
            ("day again", quests.ClaimCheckinRewards, false),
            ("new team", () => teams.AddNewTeam(NewTeam()), true),
            ("choose attackers", () => teams.SelectTeam(teams.getTeams()[^1].teamId, 1), true),
            ("choose defenders", () => teams.SelectTeam(teams.getTeams()[^1].teamId, 2), true),
            ("choose nobody", () => teams.SelectTeam(999, 0), false),
            ("remove team", () => teams.RemoveTeam(teams.getTeams()[^1]), true),
        ];
        foreach (var (name, operation, isAllowed) in operations)
        {
            // Needed for refused operations, whose snapshot afterwards must be identical to this
            // one.
            var before = game.Everything();
            if (isAllowed) await game.Do(operation);
            else await game.Refused(operation);
            var after = game.Everything();
            if (!isAllowed) Compare(before, after, name);

            // Signing in again fills the session from the server, so the snapshot taken now is the
            // right one and the earlier "after" is what's being tested. The next operation then
            // starts from this reloaded session.
            await game.SignIn();
            Compare(game.Everything(), after, name);
        }

        // Compares the snapshots string by string and fails at the first pair that differs, naming
        // the operation.
        static void Compare(string[] right, string[] found, string operation)
        {
            foreach (var (expected, actual) in right.Zip(found).Where(pair => pair.First != pair.Second))
            {
                // Counts the leading characters that both strings share and goes back 40 for
                // context, but not below 0. A difference at index 100 is shown from 60, one at
                // index 12 from the start. If one string is the beginning of the other, the count
                // is the shorter length, so both slices stay in range.
                var at = Math.Max(0, expected.Zip(actual).TakeWhile(pair => pair.First == pair.Second).Count() - 40);
                Assert.Fail($"After \"{operation}\" the session has\n{actual[at..]}\nwhere this is right:\n{expected[at..]}");
            }
        }

        // Puts the last fighter of the session, expected to be the one "coach" has just added,
        // into the third place of the current team. "Let go" later removes the last fighter while
        // it's still in that team.
        Task TakeNewcomer()
        {
            var team = teams.getCurrentTeam()!;
            team.fighters[2] = session.fighters![^1];
            return teams.UpdateTeam(team);
        }

        // Makes a temporary team, puts the second fighter into its first place and returns the
        // selected team for AddNewTeam. It's called inside the operation, so the temporary team
        // doesn't exist during the earlier ones.
        Team NewTeam()
        {
            teams.AddTempTeam();
            teams.updateTeamMember(0, Fighter(1));
            return teams.getSelectedTeam()!;
        }
    }
}
