using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// What the members of a team wear, and who takes over whose things.
public sealed partial class TeamController
{
    /// <summary>What everybody wore before the game has chosen for them. Null if there is nothing to take back.</summary>
    WornGear? _undressed;

    /// <summary>The share of its power that things have to add to a team, so that they are worth a large button.</summary>
    const float WorthWearing = .005f;

    /// <summary>Lets several members put something on or take something into battle with one click, and says which of the two it does. If there is only one of them, it is the first step itself.</summary>
    GrowthStep FindGear(GrowthStep first)
    {
        var shares = GearShare.Among(Game, Staying, packs: true);
        var packers = shares.FindAll(static share => share.Things.Exists(static thing => thing.Item.IsCombatItem));
        var onlyPacks = shares.TrueForAll(static share => share.Things.TrueForAll(static thing => thing.Item.IsCombatItem));
        var dressed = LineUp.Select(member => member is null ? null : Wear(member));
        var isSlight = !StoryMap.IsFirstDistrict(Game) && Power.Of(Game, dressed) < Power.Of(Game, LineUp) * (1 + WorthWearing);
        if (shares.Count < 2) return first with { IsSlight = isSlight && packers.Count == 0 };
        if (onlyPacks || isSlight && packers.Count > 0)
            return first with { Fighter = null, Name = "PACK FOR THE FIGHT", What = "", Gain = $"Something to use for {NamesOf(packers)}" };
        return first with { Fighter = null, Name = "WEAR THE BEST", What = "", Gain = $"Gear for {NamesOf(shares)}", IsSlight = isSlight };

        Fighter Wear(Fighter member)
        {
            var share = shares.Find(share => share.Fighter == member);
            return share is null ? member : Outfit.Dress(member, share.Things.Where(static thing => !thing.Item.IsCombatItem));
        }

        static string NamesOf(List<GearShare> shares) => OfferWords.NamesOf(shares.ConvertAll(static share => share.Fighter));
    }

    /// <summary>Nobody is dressed whom the next piece of advice sends away.</summary>
    List<Fighter> Staying => Game.Advice.Staying([.. LineUp.OfType<Fighter>()]);

    /// <summary>Lets all members who stay put on the best from the bag, and take something into battle.</summary>
    void DressAll() => Dress(Staying, packs: true);

    /// <summary>"Onyx and Vega take over gear of Jinx.", for what happens when a line-up is stored. Empty if nobody gives anything away.</summary>
    /// <param name="dressed">Whoever is new in it wears what is at hand.</param>
    string TellHeirs(Fighter?[] dressed)
    {
        var heirs = dressed.OfType<Fighter>().Where(comer => OwnersBefore(comer).Any()).ToList();
        var owners = heirs.SelectMany(OwnersBefore).Distinct().ToList();
        return heirs.Count == 0 ? "" : $"{OfferWords.NamesOf(heirs, "takes", "take")} over gear of {OfferWords.NamesOf(owners)}.";

        IEnumerable<Fighter> OwnersBefore(Fighter comer) => Roster.Where(owner => owner.fighter_id != comer.fighter_id && Shares(comer, owner));

        static bool Shares(Fighter comer, Fighter owner) => (comer.equipments ?? []).Exists(worn => owner.equipments?.Exists(one => one.rid == worn.rid) == true);
    }

    /// <param name="packs">Whether they also take something into battle.</param>
    void Dress(IReadOnlyCollection<Fighter> members, bool packs = false)
    {
        var shares = GearShare.Among(Game, members.Select(member => Game.Session.getFighterById(member.fighter_id) ?? member), packs);
        var told = shares.ConvertAll(TellShare);
        var (power, before, former) = (Power.Of(Game, Stored), new WornGear(Game), _former);
        Game.Popups.Ask(() => new WornGear(Game).With(shares).PutOn(), () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            OnSelectTeam(Teams.getSelectedTeam());
            (_undressed, _former) = (shares.Count > 0 ? before : null, former);
            ShowWayOn();
            foreach (var (place, member) in LineUp.Index())
                if (shares.Exists(one => one.Fighter.fighter_id == member?.fighter_id)) _places[place].Celebrate(isLevel: false);
            Game.Popups.ShowNotice(told);
            CountPower(power);
        });
    }

    /// <summary>Who falls sooner, or else what somebody gains first: "Anvil: Hits 90% › 100%", or the name of a thing.</summary>
    string TellShare(GearShare share)
    {
        var (fighter, things) = share;
        var forecast = new FighterForecast(Game, fighter, Outfit.Dress(fighter, things));
        var told = FewerBlows.Tell(Game, forecast);
        if (told.Length == 0) told = forecast.Raised is [var best, ..] ? Gain.Tell([best]) : things[0].Item.item_name;
        return $"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {told}";
    }
}
