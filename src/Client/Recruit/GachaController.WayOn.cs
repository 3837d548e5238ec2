using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>What the team says about the fighter, and the button that follows from it.</summary>
public sealed partial class GachaController
{
    HorizontalStackPanel _buttons = null!;
    Button _toTeam = null!;
    string _advice = "";

    /// <summary>Whether the team would be stronger with the fighter.</summary>
    bool _isWanted;

    /// <summary>Whether the fighter is worth a training. What has come along can also train others.</summary>
    bool _belongs = true;

    /// <summary>The training that gets the fighter into the team or closer to it, as far as the player can pay. Null if it needs none, or none would help.</summary>
    CatchUp? _entry;

    /// <summary>What the button TRAIN pays for.</summary>
    CatchUp? _training;

    /// <summary>Where the player wins what is missing for it. Null if nothing is missing.</summary>
    PaySource? _source;

    /// <summary>The line-up in which a fighter whom the team doesn't need shows what nobody else can do.</summary>
    Proposal? _tryout;

    /// <summary>The largest button is for what is best now: to train the fighter for the team, to let it in, to see what is new about it, or to go on without it.</summary>
    void FillButtons()
    {
        var ui = Game.Ui;
        var fighter = Game.Session.getFighterById(_newcomer!.fighter_id) ?? _newcomer;
        var wide = Inside - Side - Gap;
        var gift = _belongs ? CatchUp.PaidBy(Game, fighter, _gifts) : null;
        _training = null;
        _buttons.Widgets.Clear();
        _toTeam.Visible = false;
        var follower = IsRecruited ? Following.MakeButton(Game, wide, ButtonHigh) : null;
        Button wayOn;
        // Nobody should pay for a training before somebody rarer is there, who costs nothing.
        if (follower is not null) wayOn = follower;
        else if (gift is not null) wayOn = TrainButton(gift);
        else if (_entry is not null) wayOn = TrainButton(_entry);
        else if (_isWanted) wayOn = ui.Button("TO THE TEAM", GoToTeam, ButtonRole.Primary, wide, ButtonHigh);
        else if (_source is not null) wayOn = _source.MakeButton(Game, wide, ButtonHigh);
        else if (_tryout is { } tryout)
            wayOn = Large("TRY A FIGHT", $"TRY {TextMarkup.Plain(fighter.name).ToUpperInvariant()}\n<size=24>in a short fight that costs nothing", () => Tryout.Begin(Game, tryout));
        else
        {
            var fight = HasMoreRewards ? null : NextFight.MakeButton(Game, wide, ButtonHigh, call: "KEEP GOING");
            wayOn = fight ?? ui.Button("KEEP GOING", Game.SceneChanger.PreviousScene, ButtonRole.Primary, wide, ButtonHigh);
            wayOn.Id = "KEEP GOING";
        }
        var again = Again();
        _buttons.With(again ?? (wayOn.Id is "TO THE TEAM" ? Small("FIGHTERS", GoToFighters) : Small("TO THE TEAM", GoToTeam)), wayOn);
        // After a recruit of the masters, the way to the team is beside the advice.
        _toTeam.Visible = again is not null && _advice.Length > 0 && wayOn.Id is not "TO THE TEAM";

        Button TrainButton(CatchUp training)
        {
            _training = training;
            return Large("TRAIN", $"TRAIN TO LEVEL {training.Level}\n<size=24>{LevelPrice.Tell(training.Price)}", () => Train(training));
        }

        Button Large(string id, string text, Action click)
        {
            var words = ui.Text(text, TextStyles.Button with { Size = 34, Glyphs = ui.IconGlyphs }, TextAlign.Center);
            var button = ui.Button(words, click, ButtonRole.Primary).Sized(wide, ButtonHigh);
            button.Id = id;
            return button;
        }

        Button Small(string name, Action click)
        {
            var button = ui.Button(ui.Text(name, TextStyles.SmallButton), click, ButtonRole.Quiet).Sized(Side, ButtonHigh);
            button.Id = name;
            return button;
        }

        // Whoever has come from the masters finds the next recruit always in the same place. If one of the two has trained enough, or a scout has come instead of them, they have to be chosen.
        Button? Again()
        {
            if (Game.Session.sceneHistory is not [.., "Recruit", _]) return null;
            var masters = new Masters(Game);
            var price = masters.Price;
            Widget about = price is null
                ? ui.Text("<size=24>choose masters", TextStyles.SmallButton)
                : new HorizontalStackPanel { Spacing = 8 }.With(ui.IconImage(price.Icon, 36).Middle(), ui.Text($"{price.Needed:N0}", TextStyles.SmallButton).Middle());
            var face = new VerticalStackPanel { Spacing = 2 }.Centered().Middle().With(ui.Text("RECRUIT AGAIN", TextStyles.SmallButton).Centered(), about.Centered());
            // Somebody whom the team doesn't need is no reason to pay for the next one.
            var again = ui.Button(face, () =>
            {
                if (price is null) Game.SceneChanger.PreviousScene();
                else masters.Recruit();
            }, _isWanted || Following.Tell(Game).Length > 0 ? ButtonRole.Normal : ButtonRole.Quiet).Sized(Side, ButtonHigh);
            again.Enabled = price is null or { IsMet: true };
            again.Id = "RECRUIT AGAIN";
            return again;
        }
    }

    /// <summary>The keys press the largest button.</summary>
    void LeadOn()
    {
        var wayOn = _buttons.Widgets[^1] as Button;
        (Game.Screen.NextStep, Game.Screen.IsStepDear) = (wayOn, _training is { IsDear: true });
    }

    /// <summary>Finds out whether the fighter would help the team, as the team screen will say.</summary>
    void Judge()
    {
        var team = Game.Backend.Teams.GetMembers();
        if (Game.Session.getFighterById(_newcomer!.fighter_id) is not { } fighter || team.Contains(fighter)) return;
        var places = team.Placed();
        var proposal = Game.Advice.Fit(fighter, places);
        var offer = proposal.Leaver is null ? null : new OfferWords(Game, proposal, places);
        _advice = offer?.Brief ?? "<color=good>Your team has a free place";
        _isWanted = offer is null or { Recommends: true };
        (_entry, _source) = (offer?.Entry, offer?.Source);
        // A choice is still one that makes the team stronger.
        var isOpen = proposal is { IsOpen: true, Gain: > 0 };
        _belongs = isOpen || offer is null or { Belongs: true } or { Recommends: true };
        _isWanted |= isOpen && proposal.TrainingIn(Game) is null;
        _tryout = !_isWanted && !HasMoreRewards && Distinction.Tell(Game, fighter).Length > 0 ? proposal : null;
        // What has come with the fighter pays for its training, whatever the team says.
        if (!_isWanted && _belongs && !isOpen && CatchUp.PaidBy(Game, fighter, _gifts) is not null)
            _advice = $"What came with {TextMarkup.Plain(fighter.name)} pays for training";
    }

    /// <summary>Long names make the advice smaller, because the way to the team can be beside it.</summary>
    string FitAdvice() => new TextLayout(_advice, TextStyles.Subtitle).Size.X > Inside - TeamWide - Gap ? $"<size=26>{_advice}" : _advice;

    /// <summary>Takes the levels that are paid by what has come with the fighter, and shows what the fighter has become.</summary>
    void Train(CatchUp training)
    {
        SkillChoice.Train(Game, training, Celebrate, RenewCard);

        void Celebrate(IReadOnlyList<string> trained)
        {
            Game.Popups.ShowNotice(trained);
            _gifts = [];
            Game.Sound.PlaySFX("UI_LEVELUP");
            _fighter.AnimateLevelUp(isCalled: false);
            CallLevel();
            Judge();
            RenewCard();
        }
    }
}
