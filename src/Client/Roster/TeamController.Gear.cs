using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// The gear of the team.
public sealed partial class TeamController
{
    /// <summary>"Onyx takes over gear of Jinx and Vega.": what happens when a line-up is stored. Empty if no gear changes hands.</summary>
    /// <param name="dressed">The line-up as <see cref="Dressed"/> returns it.</param>
    string TellTakenGear(Fighter?[] dressed)
    {
        return string.Join(' ', from comer in dressed.OfType<Fighter>()
                                let owners = Roster.FindAll(owner => owner.fighter_id != comer.fighter_id && Shares(comer, owner))
                                where owners.Count > 0
                                select $"{TextMarkup.Plain(comer.name)} takes over gear of {OfferWords.NamesOf(owners)}.");

        // Several fighters can take the same combat item into battle, but only one can wear an artifact or a stone.
        static bool Shares(Fighter comer, Fighter owner) =>
            comer.equipments?.Exists(worn => worn.slot_id != Fighter.CombatItemSlot && owner.equipments?.Exists(one => one.rid == worn.rid) == true) == true;
    }

    /// <summary>Puts on the suggested gear. The player can undo that.</summary>
    void Dress(GearStep gear)
    {
        var (power, undo) = (Power.Of(Game, Stored), TeamUndo.OfGear(Game, _lastChange));
        gear.Take(Game, static _ => { }, () =>
        {
            OnSelectTeam(Teams.getSelectedTeam());
            _lastChange = undo;
            ShowButtons();
            foreach (var (place, member) in LineUp.Index())
                if (gear.Shares.Any(share => share.Fighter.fighter_id == member?.fighter_id)) _places[place].Celebrate(isLevel: false);
            CountPower(power);
        });
    }
}
