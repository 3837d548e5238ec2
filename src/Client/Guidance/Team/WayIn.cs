using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The way into the team for a fighter outside it whom the player has trained. One click puts the fighter into its best place, and the team screen can undo that.</summary>
/// <param name="IsNext">Whether this is the next thing to do: the team gains by it, or the fighter is so rare that the player wants to see it fight. Nobody is called in twice, and nobody from a lower level than the member who makes room.</param>
sealed record WayIn(Proposal Proposal, bool IsNext)
{
    /// <summary>Null for members, and for fighters who have never been trained. A free place is filled on the team screen.</summary>
    public static WayIn? Of(GameHost game, Fighter fighter)
    {
        var team = game.Backend.Teams.GetMembers().Placed();
        if (fighter.level == 1 || team.Has(fighter) || game.Advice.Fit(fighter, team) is not { Leaver: { } leaver } fit) return null;
        var isWanted = fit is { IsAdvised: true, NeedsTraining: false } || fighter.rarity_id >= (int)Fighter.Rarity.Epic && fighter.level >= leaver.level;
        return new(fit, isWanted && Novelty.TeamChanges.IsOpen(game) && game.Advice.IsNewOrTrained(fighter));
    }

    /// <summary>The button that puts the fighter into the team.</summary>
    /// <param name="role">A quiet button stands beside the next step, and has only one line.</param>
    public Button MakeButton(GameHost game, int width, int height, ButtonRole role = ButtonRole.Quiet)
    {
        var who = Proposal.Who;
        var about = Proposal switch
        {
            { NeedsTraining: false, Gain: > 0 and var gain } => $"+{gain:N0} POWER in place of ",
            { NeedsTraining: false, Wins: > 0 } => "Your team wins more in place of ",
            _ => "In place of ",
        };
        var words = role == ButtonRole.Primary ? game.Ui.Text($"<size=24>{about}{TextMarkup.Plain(Proposal.Leaver!.name)}</size>\nBRING IN {FighterWords.InCapitals(who)}", TextStyles.Button with { Size = 34 }, TextAlign.Center) : game.Ui.Text("BRING IN", TextStyles.SmallButton);
        var button = game.Ui.Button(words, () =>
        {
            game.Session.isCalledIn = true;
            MeetStep.ShowToTeam(game, who, game.SceneChanger.LoadSceneReplacement);
        }, role).Sized(width, height);
        button.Id = "BRING IN";
        return button;
    }
}
