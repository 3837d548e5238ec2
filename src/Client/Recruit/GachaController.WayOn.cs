using Dorvane.Client.Guidance;

namespace Dorvane.Client.Recruit;

// Whether the new fighter should join the team, and where the player goes from here.
public sealed partial class GachaController
{
    /// <summary>What the game thinks of the fighter, in a few words.</summary>
    string _advice = "";

    /// <summary>Whether the team would be stronger with the fighter.</summary>
    bool _isWanted;

    /// <summary>The training that is worth it now, as far as the player can pay. Null if there is none.</summary>
    CatchUp? _training;

    /// <summary>The training that the gifts pay for, if it can wait. Null if there is none.</summary>
    CatchUp? _ownTraining;

    /// <summary>The way into the team, once the fighter has been trained here.</summary>
    WayIn? _wayIn;

    /// <summary>Finds out whether the fighter would help the team. The team screen says the same.</summary>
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
        var gift = CatchUp.PaidBy(Game, fighter, _gifts);
        // After a victory in the first streets, a fighter who helps at once goes straight to the team, so that the next fight is near.
        var trainsFirst = proposal.IsAdvised && (!_isFriend || proposal.NeedsTraining || Novelty.TeamChanges.IsOpen(Game));
        // The player reads what the team gains by the training on the button.
        if (trainsFirst && gift is not null) proposal = Game.Advice.At(proposal, gift.Level, places);
        var offer = new OfferWords(Game, proposal, places);
        (_advice, _isWanted) = (offer.Brief, offer.Recommends);
        // The gifts can also train other fighters, so the large button doesn't spend them on one that the team doesn't need.
        _training = trainsFirst ? gift ?? offer.Training ?? offer.TrainingBefore : null;
        _ownTraining = trainsFirst ? null : gift;
        _wayIn = WayIn.Of(Game, fighter);
    }

    /// <summary>The largest button leads to the best next step: training the fighter, the team screen, a quest's fighter who waits in the lobby, or back.</summary>
    Button WayOn(int width)
    {
        if (_training is { } training)
            return TrainButton(training, $"TRAIN TO LEVEL {training.Level}\n<size=24>{LevelPrice.Tell(training.Price)}", TextStyles.Button with { Size = 34 }, ButtonRole.Primary).Sized(width, ButtonHigh);
        if (_wayIn is { IsNext: true }) return _wayIn.MakeButton(Game, width, ButtonHigh, ButtonRole.Primary);
        if (_isFriend && !_isWanted && NextFight.MakeButton(Game, width, ButtonHigh) is { } fight) return fight;
        var (name, go) = _isWanted ? ("TO THE TEAM", GoToTeam)
            : RecruitPrize.IsWaiting(Game) ? ("TO THE LOBBY", Game.SceneChanger.BackToLobby)
            : ("KEEP GOING", (Action)Game.SceneChanger.PreviousScene);
        return Game.Ui.Button(name, go, ButtonRole.Primary, width, ButtonHigh);
    }

    Button TrainButton(CatchUp training, string words, TextStyle style, ButtonRole role)
    {
        var train = Game.Ui.Button(Game.Ui.Text(words, style with { Glyphs = Game.Ui.IconGlyphs }, TextAlign.Center), () => Train(training), role);
        train.Id = "TRAIN";
        return train;
    }

    /// <summary>The small button beside the way on.</summary>
    Button MakeAside() => Game.Session.sceneHistory is [.., "Recruit", _] ? Again()
        : _ownTraining is { } training ? TrainButton(training, $"TRAIN\n<size=24>TO LEVEL {training.Level}", TextStyles.SmallButton, ButtonRole.Quiet).Sized(Side, ButtonHigh)
        : _wayIn is { IsNext: false } ? _wayIn.MakeButton(Game, Side, ButtonHigh)
        : ToFighters();

    /// <summary>Recruits another fighter from the same masters. If one of them can't train more recruits, the player has to choose again.</summary>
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

    void Train(CatchUp training) => SkillChoice.Train(Game, training, trained =>
    {
        Game.Popups.ShowNotice(trained);
        _gifts = [];
        Game.Sound.PlaySFX("UI_LEVELUP");
        _fighter.AnimateLevelUp(hasText: false);
        _call.Text = "LEVEL UP";
        Judge();
        // After a victory, each step less brings the next fight nearer.
        if (_isFriend && _isWanted && _training is null) GoToTeam();
        else RenewCard();
    }, RenewCard);
}
