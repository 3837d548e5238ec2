using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// What the members of a team wear, and who takes over whose things.
public sealed partial class TeamController
{
    /// <summary>"Onyx takes over gear of Jinx and Vega.", for what happens when a line-up is stored. Empty if nobody gives anything away.</summary>
    /// <param name="dressed">Whoever is new in it wears what is at hand.</param>
    string TellHeirs(Fighter?[] dressed)
    {
        return string.Join(' ', from comer in dressed.OfType<Fighter>()
                                let owners = Roster.FindAll(owner => owner.fighter_id != comer.fighter_id && Shares(comer, owner))
                                where owners.Count > 0
                                select $"{TextMarkup.Plain(comer.name)} takes over gear of {OfferWords.NamesOf(owners)}.");

        // Several can take the same thing into battle, but only one can wear it.
        static bool Shares(Fighter comer, Fighter owner) =>
            comer.equipments?.Exists(worn => worn.slot_id != Fighter.CombatItemSlot && owner.equipments?.Exists(one => one.rid == worn.rid) == true) == true;
    }

    /// <summary>Lets everybody put on what is offered. That can be taken back.</summary>
    void Dress(GearStep gear)
    {
        var (power, wayBack) = (Power.Of(Game, Stored), WayBack.ToGear(Game, _wayBack));
        gear.Take(Game, static _ => { }, () =>
        {
            OnSelectTeam(Teams.getSelectedTeam());
            _wayBack = wayBack;
            ShowWayOn();
            foreach (var (place, member) in LineUp.Index())
                if (gear.Shares.Any(share => share.Fighter.fighter_id == member?.fighter_id)) _places[place].Celebrate(isLevel: false);
            CountPower(power);
        });
    }
}
