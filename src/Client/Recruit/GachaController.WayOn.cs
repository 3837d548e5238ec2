using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>What the team says about the fighter, and the button that follows from it.</summary>
public sealed partial class GachaController
{
    /// <summary>Seconds in which new buttons can't be pressed.</summary>
    const float SecondLook = .7f;

    HorizontalStackPanel _buttons = null!;
    TextView? _adviceLine;
    Button _toTeam = null!;
    string _advice = "";

    /// <summary>The team still finds out whether it needs the fighter, so nobody knows yet what is best.</summary>
    bool _isLooking;

    /// <summary>How often it has been asked. Only the last answer counts.</summary>
    int _looks;

    /// <summary>Whether the team would be stronger with the fighter. As long as it isn't known, true only for somebody who has just been trained: the team then gives the answer.</summary>
    bool _isWanted;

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
        var gift = CatchUp.PaidBy(Game, fighter, _gifts);
        _training = null;
        _buttons.Widgets.Clear();
        _toTeam.Visible = false;
        var follower = IsRecruited ? Following.MakeButton(Game, wide, ButtonHigh) : null;
        // Whoever has just been trained isn't led past the team.
        if (_isLooking && follower is null && gift is null && !_isWanted)
        {
            // Only its place is there already: another button in its place would be hit by mistake. Nobody has to wait, because the way back is open.
            if (Again() is { } next) _buttons.Widgets.Add(next);
            _buttons.Widgets.Add(ui.Panel(ui.Frames.Inset, 0).Sized(_buttons.Widgets.Count > 0 ? wide : Inside, ButtonHigh).With(ui.Text("…", TextStyles.BigButton with { Color = Palette.Muted }).Centered().Middle()));
            return;
        }
        Button wayOn;
        // Nobody should pay for a training before somebody rarer is there, who costs nothing.
        if (follower is not null) wayOn = follower;
        else if (gift is not null) wayOn = TrainButton(gift);
        else if (_entry is not null) wayOn = TrainButton(_entry);
        else if (_isWanted) wayOn = ui.Button("TO THE TEAM", GoToTeam, ButtonRole.Primary, wide, ButtonHigh);
        else if (_source is not null) wayOn = _source.MakeButton(Game, wide, ButtonHigh);
        else if (_tryout is { } tryout)
        {
            wayOn = ui.Button(ui.Text($"TRY {TextMarkup.Plain(fighter.name).ToUpperInvariant()}\n<size=24>in a short fight that costs nothing", TextStyles.Button with { Size = 34 }, TextAlign.Center),
                () => Tryout.Begin(Game, tryout), ButtonRole.Primary).Sized(wide, ButtonHigh);
            wayOn.Id = "TRY A FIGHT";
        }
        else
        {
            wayOn = (HasMoreRewards ? null : NextFight.MakeButton(Game, wide, ButtonHigh, call: "KEEP GOING")) ?? ui.Button("KEEP GOING", GoBack, ButtonRole.Primary, wide, ButtonHigh);
            wayOn.Id = "KEEP GOING";
        }
        var again = Again();
        _buttons.With(again ?? (wayOn.Id is "TO THE TEAM" ? Small("FIGHTERS", GoToFighters) : Small("TO THE TEAM", GoToTeam)), wayOn);
        // After a recruit of the masters, the way to the team is beside the advice.
        _toTeam.Visible = again is not null && _advice.Length > 0 && wayOn.Id is not "TO THE TEAM";

        Button TrainButton(CatchUp training)
        {
            _training = training;
            var train = ui.Button(ui.Text($"TRAIN TO LEVEL {training.Level}\n<size=24>{LevelPrice.Tell(training.Price)}", TextStyles.Button with { Size = 34, Glyphs = ui.IconGlyphs }, TextAlign.Center), () => Train(training), ButtonRole.Primary).Sized(wide, ButtonHigh);
            train.Id = "TRAIN";
            return train;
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
            var face = new VerticalStackPanel { Spacing = 2 }.Centered().Middle().With(ui.Text("RECRUIT AGAIN", TextStyles.SmallButton).Centered(),
                price is null ? ui.Text("<size=24>choose masters", TextStyles.SmallButton).Centered()
                    : new HorizontalStackPanel { Spacing = 8 }.Centered().With(ui.IconImage(price.Icon, 36).Middle(), ui.Text($"{price.Needed:N0}", TextStyles.SmallButton).Middle()));
            // Somebody whom the team doesn't need is no reason to pay for the next one.
            var again = ui.Button(face, () =>
            {
                if (price is null) GoBack();
                else masters.Recruit();
            }, _isWanted || Following.Tell(Game).Length > 0 ? ButtonRole.Normal : ButtonRole.Quiet).Sized(Side, ButtonHigh);
            again.Enabled = price is null or { IsMet: true };
            again.Id = "RECRUIT AGAIN";
            return again;
        }
    }

    /// <summary>Keys wait until it is known what is best.</summary>
    void LeadOn()
    {
        var wayOn = _buttons.Widgets[^1] as Button;
        (Game.Screen.NextStep, Game.Screen.IsStepDear) = (wayOn, _training is { IsDear: true });
    }

    /// <summary>Says whether the fighter would help the team, as the team screen will.</summary>
    async void ShowAdvice()
    {
        var team = Game.Backend.Teams.GetMembers();
        if (Game.Session.getFighterById(_newcomer!.fighter_id) is not { } fighter || team.Contains(fighter)) return;
        _isLooking = true;
        if (_advice.Length == 0) _advice = "<color=quiet>Your team takes a look…";
        Fighter?[] places = [.. Enumerable.Range(0, Team.Size).Select(team.ElementAtOrDefault)];
        var look = ++_looks;
        var proposal = await Game.Talents.Judge(fighter, places);
        // The fighter may have learnt something since.
        if (Left.IsCancellationRequested || look != _looks) return;
        _isLooking = false;
        var offer = proposal.Leaver is null ? null : new OfferWords(Game, proposal, places);
        (_advice, _isWanted, _entry, _source) = offer is null ? ("<color=good>Your team has a free place", true, null, null) : (offer.Brief, offer.Recommends, offer.Entry, offer.Source);
        _tryout = offer is { Recommends: false } && !HasMoreRewards && Distinction.Tell(Game, fighter).Length > 0 ? proposal : null;
        // What has come with the fighter pays for its training, whatever the team says. Only then can the team judge.
        var isTrainedFirst = CatchUp.PaidBy(Game, fighter, _gifts) is not null;
        if (isTrainedFirst && !_isWanted) _advice = $"What came with {TextMarkup.Plain(fighter.name)} pays for training";
        if (_adviceLine is null) return;
        _adviceLine.Text = FitAdvice();
        if (isTrainedFirst) return;
        FillButtons();
        if (!_card.Visible) return;
        LeadOn();
        // The player may just be clicking there.
        _buttons.Enabled = false;
        Clock.After(_buttons, SecondLook, () => _buttons.Enabled = true);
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
            (_gifts, _entry, _isWanted) = ([], null, true);
            Game.Sound.PlaySFX("UI_LEVELUP");
            _fighter.AnimateLevelUp(isCalled: false);
            CallLevel();
            ShowAdvice();
            RenewCard();
        }
    }
}
