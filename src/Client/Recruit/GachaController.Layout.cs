using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Recruit;

public sealed partial class GachaController
{
    /// <summary>The position to which the fighter moves after the entrance, to make room for the card.</summary>
    const int Aside = 632;

    /// <summary>Seconds to look at the last missing legend before all are celebrated.</summary>
    const float Look = 1.2f;

    const int Floor = 908, FighterHeight = 800, CardWide = 700, CardBottom = 24, Inside = CardWide - 80;
    const int Side = 220, Gap = 18, ButtonHigh = 110, SmallWide = 130;

    /// <summary>The text size of the rarity, without the steps, and how much larger it is for each rarer one.</summary>
    const int RaritySize = 44, RarityStep = 18;

    /// <summary>The upper limit for the fighter's head, below the rarity.</summary>
    const int HeadTop = 170;

    /// <summary>The silhouette, and the fighter who then takes its place.</summary>
    FighterView _shape = null!, _fighter = null!;
    TextView _call = null!;
    Panel _card = null!;
    Button _wayOn = null!;
    RarityLadder _ladder = null!;

    float _middle = Canvas.Width / 2;

    /// <summary>The height of the fighter's view. Fighters with a high hat or a long weapon are shown smaller.</summary>
    int _high;

    FighterView Figure(FighterView view)
    {
        view.TransformOrigin = new(.5f, 1);
        return view.At((int)_middle - _high / 2, Floor - _high);
    }

    /// <summary>The fighter walks in from the left as a silhouette, while the spotlights are still searching.</summary>
    void BuildStage()
    {
        const float start = .3f;
        var ui = Game.Ui;
        // Puts the club's crest above the fighter. The wall moves less than the floor.
        Backdrop.Camera.TargetX = (Aside - _middle) / (BattleCamera.Unit * .79f);
        var look = FighterLooks.Of(_newcomer!);
        _high = Math.Min(FighterHeight, (int)((Floor - HeadTop) / FighterView.ReachOf(look, FigurePose.Taunt)));
        // Without the light around the figure, which would reveal the rarity.
        _shape = Figure(new FighterView(Game, look, _high) { Finish = FigureFinish.Secret, Opacity = .4f });
        var to = _shape.Left;
        _shape.Left = -FighterHeight;
        _ladder = new RarityLadder(ui).At(0, 54).Centered();
        Root.With(_shape, _ladder, ui.Text("Click to skip", TextStyles.Small).FromRight(36).FromBottom(28));
        _shape.Play(FigurePose.Walk);
        Clock.After(_suspense, start,
            () => Clock.Animate(_suspense, Found - start, t => _shape.Left = (int)(to - (to + FighterHeight) * (1 - t)),
                Ease.Linear, () => _shape.Play(FigurePose.Idle)));
        Clock.Animate(_suspense, Entrance, t => _shape.Scale = new(.74f + .14f * t), Ease.Linear);
    }

    void ShowFighter()
    {
        var ui = Game.Ui;
        Root.Widgets.Clear();
        _fighter = Figure(new FighterView(Game, _newcomer!, _high) { Reflected = .34f, IsLarge = true });
        _fighter.Play(FigurePose.Taunt);
        var flash = new Panel { Background = new SolidBrush(Rarities.ColorOf(_newcomer!.rarity_id)) }.Sized(Canvas.Width, Canvas.Height);
        _card = Card();
        var headline = Headline();
        Root.With(_fighter, headline, _card, ui.IconButton("ui/back", "Back", Game.SceneChanger.PreviousScene).At(28, 22), flash);
        Clock.Animate(_fighter, .4f, t => _fighter.Scale = new(1.5f - .5f * t));
        Clock.Animate(flash, .45f, t => flash.Opacity = .45f * (1 - t), then: () => Root.Widgets.Remove(flash));
        headline.Opacity = _card.Opacity = 0;
        // An invisible button could still be clicked.
        _card.Visible = false;
        Game.Screen.Reveal(Clock, () => _card.Opacity >= 1);
        Clock.After(headline, .4f, () => Clock.Animate(headline, .3f, t =>
        {
            headline.Opacity = Math.Min(1, t * 2);
            headline.Scale = new(2.4f - 1.4f * t);
        }, Ease.In, () => Backdrop.Camera.Shake(10)));
        // The fighter celebrates when its song begins.
        Clock.After(_fighter, Song - Entrance, () =>
        {
            Game.Sound.PlaySFX(Songs[_rarity - 1]);
            _celebration.Throw("victory", new(_middle, Floor - 330), 1 + .12f * _rarity);
            _fighter.Play(FigurePose.Taunt);
        });
        Clock.After(_card, 1.3f, () =>
        {
            _card.Visible = true;
            LeadOn();
            Backdrop.Camera.TargetX = 0;
            Clock.Animate(_card, .45f, MakeRoom);
            Clock.Start(_card, GoalFeast.AwaitLegends(Game, Clock, Look));
        });

        void MakeRoom(float t)
        {
            _card.Opacity = Math.Min(1, t * 1.5f);
            _card.Left = (int)(-36 + 260 * (1 - t));
            _middle = Canvas.Width / 2 + (Aside - Canvas.Width / 2) * t;
            Figure(_fighter);
            headline.Left = (int)_middle - Canvas.Width / 2;
        }
    }

    /// <summary>The rarity above the fighter's head, and the name below its feet.</summary>
    Panel Headline()
    {
        var color = Rarities.ColorOf(_rarity);
        var style = TextStyles.Headline with { Size = RaritySize + RarityStep * _rarity, Outline = 9, Color = Color.Lerp(color, Color.White, .75f), LowerColor = color };
        _call = Game.Ui.Text(((Fighter.Rarity)_rarity).ToString().ToUpperInvariant(), style, TextAlign.Center).At(0, 26).Centered();
        var name = Game.Ui.Text(TextMarkup.Plain(_newcomer!.name), TextStyles.Headline with { Size = 116, Outline = 9 });
        return new Panel { TransformOrigin = new(.5f, .5f) }.Sized(Canvas.Width, Canvas.Height).With(_call, name.Centered().FromBottom(10));
    }

    /// <summary>The most important facts about the fighter. All numbers and skills are in a separate window.</summary>
    Panel Card()
    {
        var ui = Game.Ui;
        // The roster has more data about the fighter than the answer to the recruiting.
        var fighter = Game.Session.getFighterById(_newcomer!.fighter_id) ?? _newcomer;
        var ready = ReadyFighter.Of(Game, fighter, []);
        var rows = new VerticalStackPanel { Spacing = 20 }.With(
            Row($"You have received a '{fighter.rarity} card'\n<size=24><color=quiet>{OriginOf(fighter)}", "MORE", () => new FighterDetail(Game, ready).Open()),
            new HorizontalStackPanel { Spacing = 20 }.With(
                ui.IconImage("class/" + (Fighter.Class)fighter.class_id, 96).Middle(),
                ui.Text($"{fighter.class_name}   <size=34><color=yellow>Level {fighter.level}\n<color=white>{FighterWords.StrengthOf(Game, fighter)}", TextStyles.Title with { Color = Palette.Gold }).Middle()));
        if (OwnSkills.Greatest(fighter, ready) is { } best) rows.Widgets.Add(SkillTile(ready, best));
        foreach (var trait in ready.traits) rows.Widgets.Add(TraitSign.Make(ui, trait, Inside));
        if (EventPrize.TellDowry(_gifts) is { Length: > 0 } dowry)
            rows.Widgets.Add(ui.Text($"{TextMarkup.Plain(fighter.name)} brings {dowry}", TextStyles.Body with { Glyphs = ui.IconGlyphs }, wraps: Inside));
        // One reason to want the fighter.
        var reason = _advice.Length > 0 ? _advice : Distinction.Tell(Game, fighter);
        if (reason.Length > 0) rows.Widgets.Add(ui.Text(reason, TextStyles.Subtitle, wraps: Inside));
        rows.Widgets.Add(new HorizontalStackPanel { Spacing = Gap }.With(MakeAside(), _wayOn = WayOn(Inside - Side - Gap)));
        // Aligned at the bottom, so that the buttons keep their place from one recruit to the next.
        var card = ui.Panel(ui.Frames.Window, 40).FromRight(36).FromBottom(CardBottom).With(rows);
        card.Padding = new Thickness(40, 30);
        return card;
    }

    /// <summary>A text with a small button beside it.</summary>
    Panel Row(string text, string name, Action click)
    {
        var button = Game.Ui.Button(Game.Ui.Text(name, TextStyles.SmallButton), click, ButtonRole.Quiet).Sized(SmallWide, 56);
        button.Id = name;
        return new Panel { Width = Inside }.With(Game.Ui.Text(text, TextStyles.Body, wraps: Inside - SmallWide - Gap).Middle(), button.FromRight().Middle());
    }

    /// <summary>Mercenaries have no generation, and no limit for the number of recruits that they train.</summary>
    static string OriginOf(Fighter fighter) => fighter.generation_id < 1 ? "Mercenary"
        : $"#{fighter.token_id}   {fighter.generation_name}   Coached {fighter.coaching_count}/{fighter.GetMaxCoachingCountString()}";

    void RenewCard()
    {
        var place = _card.Left;
        Root.Widgets.Remove(_card);
        Root.Widgets.Add(_card = Card());
        _card.Left = place;
        LeadOn();
    }

    /// <summary>The keys press the largest button.</summary>
    void LeadOn() => (Game.Screen.NextStep, Game.Screen.IsStepDear) = (_wayOn, _training is { IsDear: true });

    Button SkillTile(Character ready, SkillCore.Skill skill)
    {
        var words = Game.Ui.Text($"{skill.name}\n<size=27><color=quiet>{SkillWords.Introduce(skill, ready)}", TextStyles.Body with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inside - 112);
        var row = new HorizontalStackPanel { Spacing = 16 }.With(Game.Ui.IconImage("skill/" + skill.ID, 52).Middle(), words.Middle());
        var tile = Game.Ui.Tile(row, () => new SkillDetail(Game, ready, skill).Open(), Inside, row.Measure(Canvas.Bounds.Size).Y + 10);
        (tile.Id, tile.Padding) = (skill.name, new Thickness(12, 5));
        return tile;
    }
}
