using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Roster;

/// <summary>Recruits the fighters who join with a reward, so that the player's team gets stronger by them.</summary>
static class MissingFighter
{
    /// <summary>The classes that bring a team the most power, the best first; see docs/balance.md.</summary>
    static readonly Fighter.Class[] Strongest = [Fighter.Class.Acrobat, Fighter.Class.Destroyer, Fighter.Class.Brawler];

    /// <summary>The classes of the strongest late teams: one for the front, one for the middle and one for the back.</summary>
    static readonly Fighter.Class[] Lasting = [Fighter.Class.Brawler, Fighter.Class.Acrobat, Fighter.Class.Trickster];

    /// <summary>All classes, the best for late teams first.</summary>
    static readonly Fighter.Class[] Classes = [.. Lasting.Concat(Strongest).Concat(FighterClasses.Each.Select(static row => row.Id)).Distinct()];

    const int SecondSocket = 1;

    /// <summary>The elements by the fights that a team wins with the bonus for two of them, the best first; see docs/balance.md.</summary>
    static readonly string[] Elements = ["WATER", "WIND", "FIRE", "ELECTRIC", "EARTH"];

    /// <summary>Recruits a fighter who can replace a member of the team. The recruit's element gives the team a bonus for two of the same element.</summary>
    /// <param name="named">The class. Null for the one of most use.</param>
    public static int RecruitForTeam(this GameRequest request, Fighter.Rarity rarity, Fighter.Class? named = null)
    {
        var team = request.GetTeam();
        var kind = named ?? FindMissingClass(request, team, rarity);
        var leaver = team.OrderBy(member => member.class_id != (int)kind).ThenBy(member => PlacesOf(member.class_id) != PlacesOf((int)kind))
            .ThenBy(static member => member.rarity_id).FirstOrDefault();
        var comer = request.Recruit(kind, rarity, element: FindElement([.. team.Select(static member => member.element)], leaver?.element));
        Arm(request, request.GetReadyFighter(comer));
        return comer;
    }

    /// <summary>
    /// Gives a recruit the best artifact for each skill, and from rare fighters on a stone, none rarer than the recruit. A class has the same stats in all rarities, so equipment makes the new fighter better than the old one.
    /// The first socket stays free for the stone that comes with a level.
    /// </summary>
    static void Arm(GameRequest request, Fighter comer)
    {
        var things = MasterItemData.masterItemList.Where(item => (item.IsArtifact || item.IsStone) && (int)item.GetRarity(ContentTable.Content) <= comer.rarity_id).ToList();
        for (var slot = comer.rarity_id >= (int)Fighter.Rarity.Rare ? SecondSocket : Fighter.FirstSkillSlot; slot < Fighter.FirstCardSlot; slot++)
        {
            var worth = new GearWorth(comer, [], ContentTable.Content, new());
            if (things.Select(item => (Item: item, Gain: worth.Gain(slot, item))).MaxBy(static one => one.Gain) is not (var best, > 0)) continue;
            var own = best.Copy();
            own.rid = request.AddEntry(own.item_id, 1);
            comer.SetEquipment(slot, own);
            request.Execute("UPDATE item SET fighter_id = @fighter_id, slot_id = @slot WHERE rid = @rid", new { comer.fighter_id, slot, own.rid });
        }
    }

    /// <inheritdoc cref="FindMissingClass(GameRequest, List{Fighter}, Fighter.Rarity)"/>
    public static Fighter.Class FindMissingClass(this GameRequest request) => FindMissingClass(request, request.GetTeam(), Fighter.Rarity.Rare);

    /// <summary>
    /// Chooses the class of the next recruit:
    /// 1. The best of the strongest classes that the team and the player's rare fighters lack, unless a class of <see cref="Lasting"/> already fights in its place.
    /// 2. The class of a less rare member, to replace it: the least rare one, or for epic fighters and legends the one whose class is the best for late teams.
    /// Members are left out if such a fighter already waits outside the team.
    /// 3. The class of which the player has the fewest fighters of this rarity or a higher one.
    /// </summary>
    static Fighter.Class FindMissingClass(GameRequest request, List<Fighter> team, Fighter.Rarity rarity)
    {
        var known = FindClasses(Fighter.Rarity.Rare).Concat(team.Select(static member => member.class_id)).ToHashSet();
        var taken = team.FindAll(static member => Lasting.Contains((Fighter.Class)member.class_id)).ConvertAll(static member => PlacesOf(member.class_id));
        foreach (var kind in Strongest)
            if (!known.Contains((int)kind) && !taken.Contains(PlacesOf((int)kind))) return kind;
        var alike = FindClasses(rarity);
        // The classes of those who aren't in the team yet.
        var waiting = alike.ToList();
        foreach (var member in team.Where(member => member.rarity_id >= (int)rarity)) waiting.Remove(member.class_id);
        var leaver = team.Where(member => member.rarity_id < (int)rarity && !waiting.Contains(member.class_id))
            .MinBy(member => rarity >= Fighter.Rarity.Epic ? Array.IndexOf(Classes, (Fighter.Class)member.class_id) : member.rarity_id);
        return leaver is not null ? (Fighter.Class)leaver.class_id : Classes.MinBy(kind => alike.Count(one => one == (int)kind));

        List<int> FindClasses(Fighter.Rarity least) =>
            [.. request.Query<int>("SELECT class_id FROM fighter WHERE user_id = @UserId AND rarity_id >= @least", new { request.UserId, least })];
    }

    static string PlacesOf(int kind) => FighterClasses.Find(kind)?.Position ?? "";

    /// <summary>The element that gives the team most bonuses after one member has left. If possible, the team keeps the bonuses that it has.</summary>
    internal static string FindElement(List<string?> team, string? leaving)
    {
        var before = BonusesOf(team);
        var staying = team.ToList();
        staying.Remove(leaving);
        return Elements.MaxBy(element => BonusesOf([.. staying, element]) is var after ? (after.Count, after.Intersect(before).Count()) : default)!;
    }

    static List<string> BonusesOf(List<string?> team) => Elements.Where(element => team.Count(one => one == element) > 1).ToList();
}
