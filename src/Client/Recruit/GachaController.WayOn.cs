using Dorvane.Client.Guidance;

namespace Dorvane.Client.Recruit;

/// <summary>What the team says about the fighter, and the button that follows from it.</summary>
public sealed partial class GachaController
{
    string _advice = "";

    /// <summary>Whether the team would be stronger with the fighter.</summary>
    bool _isWanted;

    /// <summary>The training that is worth it now, as far as the player can pay. Null if there is none.</summary>
    CatchUp? _training;

    /// <summary>Finds out whether the fighter would help the team, as the team screen will say.</summary>
    void Judge()
    {
        var team = Game.Backend.Teams.GetMembers();
        if (Game.Session.getFighterById(_newcomer!.fighter_id) is not { } fighter || team.Contains(fighter)) return;
        var places = team.Placed();
        var proposal = Game.Advice.Fit(fighter, places);
        if (proposal.Leaver is null)
        {
            (_advice, _isWanted) = ("<color=good>Your team has a free place", true);
            return;
        }
        var offer = new OfferWords(Game, proposal, places);
        (_advice, _isWanted) = (offer.Brief, offer.Recommends);
        // What has come along could also train others, so it isn't spent on somebody whom the team doesn't need.
        var gift = _isWanted || offer.Belongs ? CatchUp.PaidBy(Game, fighter, _gifts) : null;
        _training = gift ?? offer.Entry;
    }

    /// <summary>The largest button is for what is best now: to train the fighter, to let it into the team, to meet whoever waits in the lobby, or to go on.</summary>
    Button WayOn(int width)
    {
        if (_training is { } training)
        {
            var words = $"TRAIN TO LEVEL {training.Level}\n<size=24>{LevelPrice.Tell(training.Price)}";
            var train = Game.Ui.Button(Game.Ui.Text(words, TextStyles.Button with { Size = 34, Glyphs = Game.Ui.IconGlyphs }, TextAlign.Center), () => Train(training), ButtonRole.Primary);
            train.Id = "TRAIN";
            return train.Sized(width, ButtonHigh);
        }
        var (name, go) = _isWanted ? ("TO THE TEAM", GoToTeam)
            : Following.IsWaiting(Game) ? ("TO THE LOBBY", Game.SceneChanger.BackToLobby)
            : ("KEEP GOING", (Action)Game.SceneChanger.PreviousScene);
        return Game.Ui.Button(name, go, ButtonRole.Primary, width, ButtonHigh);
    }

    /// <summary>Whoever comes from the masters finds the next recruit always in the same place. Once one of the two has trained enough, others have to be chosen.</summary>
    Button Again()
    {
        var masters = new Masters(Game);
        var price = masters.Price;
        var about = price is null ? "choose masters" : $"<sprite={price.Icon}> {price.Needed:N0}";
        var words = Game.Ui.Text($"RECRUIT AGAIN\n<size=24>{about}", TextStyles.SmallButton with { Glyphs = Game.Ui.IconGlyphs }, TextAlign.Center);
        var again = Game.Ui.Button(words, () =>
        {
            if (price is null) Game.SceneChanger.PreviousScene();
            else masters.Recruit();
        }, ButtonRole.Quiet).Sized(Side, ButtonHigh);
        (again.Id, again.Enabled) = ("RECRUIT AGAIN", price is null or { IsMet: true });
        return again;
    }

    Button ToFighters()
    {
        var button = Game.Ui.Button(Game.Ui.Text("FIGHTERS", TextStyles.SmallButton), () => SelectedFighter.ShowNewcomer(Game, _newcomer!), ButtonRole.Quiet);
        button.Id = "FIGHTERS";
        return button.Sized(Side, ButtonHigh);
    }

    /// <summary>Takes the levels, and shows what the fighter has become.</summary>
    void Train(CatchUp training) => SkillChoice.Train(Game, training, trained =>
    {
        Game.Popups.ShowNotice(trained);
        _gifts = [];
        Game.Sound.PlaySFX("UI_LEVELUP");
        _fighter.AnimateLevelUp(isCalled: false);
        _call.Text = "LEVEL UP";
        Judge();
        RenewCard();
    }, RenewCard);
}
