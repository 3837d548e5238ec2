using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Older;

/// <summary>Lets the player pick a fighter for a team position from the whole roster, with details about fighters and their skills.</summary>
/// <param name="currentFighter">The fighter who has the position now.</param>
/// <param name="onFighterSelected">Called with the picked fighter.</param>
sealed class FighterInventoryPanel(GameHost game, Fighter? currentFighter, Action<Fighter> onFighterSelected)
{
    const int High = 760, ListWide = 3 * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom, DetailsWide = 528;

    public void Open()
    {
        var ui = game.Ui;
        var roster = game.Session.fighters ?? [];
        if ((currentFighter ?? roster.FirstOrDefault()) is not { } selected)
        {
            game.Popups.ShowWarnError("You have no fighters yet.");
            return;
        }
        // The numbers show the positions in the current team, even if another one is being edited.
        var team = game.Backend.Teams.getCurrentTeam()?.fighters ?? [];
        var skill = new SkillDetailsPanel(ui);
        var details = new FighterInfoPanel(game, DetailsWide, () => game.Screen.CloseTop(), new FighterInfoPanel.Step("ASSIGN", Assign, ButtonRole.Primary)) { OnSkill = skill.OnSkillClick };
        CellGrid<Fighter, FighterThumbnail> cards = null!;
        cards = new(game, ListWide, High, () => new(game, OnSelectFighter), (card, fighter) =>
        {
            card.SetData(fighter);
            card.UpdateSelectFighter(team.FindIndex(member => member?.fighter_id == fighter.fighter_id));
            card.IsChosen = fighter.fighter_id == selected.fighter_id;
        });
        cards.Show(roster);
        cards.ScrollTo(Math.Max(0, roster.FindIndex(fighter => fighter.fighter_id == selected.fighter_id)));
        OnSelectFighter(selected);
        game.Screen.Open(ui.Window("FIGHTERS", ListWide + DetailsWide + SkillDetailsPanel.Wide + 2 * 36, new HorizontalStackPanel { Spacing = 36, Height = High }.With(cards, details, skill)));

        void OnSelectFighter(Fighter fighter)
        {
            selected = fighter;
            details.Show(fighter, hasSteps: fighter.fighter_id != currentFighter?.fighter_id);
            cards.Refresh();
        }
    }

    void Assign(Fighter fighter)
    {
        game.Screen.CloseTop();
        onFighterSelected(fighter);
    }
}
