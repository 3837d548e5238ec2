using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Client.Roster;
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

    const int Floor = 908, FighterHeight = 800, CardWide = 700, CardBottom = 24, Inside = CardWide - 80;
    const int Side = 220, Gap = 18, ButtonHigh = 110, TeamWide = 130, TileHigh = 72;

    /// <summary>The size of the word for the rarity: the rarest is shouted.</summary>
    const int LeastShout = 44, ShoutStep = 18;

    /// <summary>The width of the words above the fighter, where its head may end below them, and how long they tell of a new level, in seconds.</summary>
    const int CallWide = 500, HeadTop = 170, LevelTime = 3;

    FighterView _shape = null!;
    FighterView _fighter = null!;
    TextView _call = null!;
    Panel _card = null!;
    RarityLadder _ladder = null!;

    /// <summary>The player wants to see all numbers and skills on the card.</summary>
    bool _tellsAll;

    float _middle = Canvas.Width / 2;

    /// <summary>The height of the fighter's view. Whoever reaches high, with a hat or a blade, is smaller.</summary>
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
        var flash = new Panel { Background = new SolidBrush(Color.White) }.Sized(Canvas.Width, Canvas.Height);
        _card = Card();
        var headline = Headline();
        Root.With(_fighter, headline, _card, ui.IconButton("ui/back", "Back", Game.SceneChanger.PreviousScene).At(28, 22), flash);
        Clock.Animate(_fighter, .4f, t => _fighter.Scale = new(1.5f - .5f * t));
        Clock.Animate(flash, .45f, t => flash.Opacity = 1 - t, then: () => Root.Widgets.Remove(flash));
        headline.Opacity = _card.Opacity = 0;
        // Hidden, so that players who go on clicking don't hit a button that they can't see yet.
        _card.Visible = false;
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
        // As wide as the longest of its words, so that messages leave room for each.
        _call = Game.Ui.Text("", TextStyles.Headline, TextAlign.Center).At(0, 26).Centered();
        _call.Width = CallWide;
        CallRarity();
        var name = Game.Ui.Text(TextMarkup.Plain(_newcomer!.name), TextStyles.Headline with { Size = 116, Outline = 9 });
        return new Panel { TransformOrigin = new(.5f, .5f) }.Sized(Canvas.Width, Canvas.Height).With(_call, name.Centered().FromBottom(10));
    }

    void CallRarity()
    {
        var color = Rarities.ColorOf(_rarity);
        (_call.Text, _call.Style) = (((Fighter.Rarity)_rarity).ToString().ToUpperInvariant(),
            TextStyles.Headline with { Size = LeastShout + ShoutStep * _rarity, Outline = 9, Color = Color.Lerp(color, Color.White, .75f), LowerColor = color });
    }

    /// <summary>Tells of a new level in place of the rarity, where the words cover nothing.</summary>
    void CallLevel()
    {
        (_call.Text, _call.Style) = ("LEVEL UP", FighterView.LevelText with { Size = 116, Outline = 9 });
        Clock.Stop(_call);
        Clock.After(_call, LevelTime, CallRarity);
    }

    /// <summary>Who has come, and what for. All else is there on demand.</summary>
    Panel Card()
    {
        var ui = Game.Ui;
        // The roster has more data about the fighter than the answer to the recruiting.
        var fighter = Game.Session.getFighterById(_newcomer!.fighter_id) ?? _newcomer;
        var more = ui.Button(ui.Text(_tellsAll ? "LESS" : "MORE", TextStyles.SmallButton), () =>
        {
            _tellsAll = !_tellsAll;
            RenewCard();
        }, ButtonRole.Quiet).Sized(TeamWide, 56).FromRight().Middle();
        more.Id = "MORE";
        var rows = new VerticalStackPanel { Spacing = _tellsAll ? 9 : 20 }.With(
            new Panel { Width = Inside }.With(ui.Text($"You have received a '{fighter.rarity} card'", TextStyles.Body).Middle(), more));
        if (_tellsAll) TellAll(fighter, rows);
        else TellMost(fighter, rows);
        _toTeam = ui.Button(ui.Text("TEAM", TextStyles.SmallButton), GoToTeam, ButtonRole.Quiet).Sized(TeamWide, 56);
        _toTeam.Id = "TO THE TEAM";
        rows.Widgets.Add(new Panel { Width = Inside }.With(ui.Text(FitAdvice(), TextStyles.Subtitle).Middle(), _toTeam.FromRight().Middle()));
        rows.Widgets.Add(_buttons = new() { Spacing = Gap });
        FillButtons();
        // The text above them is longer for some fighters, but the buttons keep their place from one recruit to the next.
        var card = ui.Panel(ui.Frames.Window, 40).FromRight(36).FromBottom(CardBottom).With(rows);
        card.Padding = new Thickness(40, 30);
        return card;
    }

    void RenewCard()
    {
        var place = _card.Left;
        Root.Widgets.Remove(_card);
        Root.Widgets.Add(_card = Card());
        _card.Left = place;
        LeadOn();
    }

    /// <summary>What the fighter is good at, and the skill that shows it.</summary>
    void TellMost(Fighter fighter, VerticalStackPanel rows)
    {
        var (ui, ready) = (Game.Ui, ReadyFighter.Of(Game, fighter, []));
        var kind = fighter.level > 1 ? $"{fighter.class_name}   <size=34><color=yellow>Level {fighter.level}" : fighter.class_name;
        rows.Widgets.Add(new HorizontalStackPanel { Spacing = 20 }.With(
            ui.IconImage("class/" + (Fighter.Class)fighter.class_id, 96).Middle(),
            ui.Text($"{kind}\n<size=34><color=white>{FighterWords.StrengthOf(Game, fighter)}", TextStyles.Title with { Color = Palette.Gold }).Middle()));
        // No number shows better why a rarer fighter is worth more.
        if (fighter.spiritPoints is { Count: > 1 and var elements })
        {
            var mastery = elements == FighterWords.AllElements
                ? "Wears artifacts of all elements\n<size=27><color=white>Most have only one"
                : $"Wears artifacts of {elements} elements\n<size=27><color=white>{FighterWords.MasteryOf(fighter)}. Most have only one";
            rows.Widgets.Add(ui.Text(mastery, TextStyles.Title with { Color = Color.Lerp(Rarities.ColorOf(_rarity), Color.White, .45f), Glyphs = ui.ElementGlyphs }));
        }
        if (OwnSkills.Of(Game, fighter, ready).Showpiece is { } best)
        {
            var words = $"{best.name}\n<size=27><color=quiet>{SkillWords.Introduce(best, ready)}";
            rows.Widgets.Add(Tile(ready, best, Inside, ui.Text(words, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: Inside - 112).Middle()));
        }
        AddNews(rows, IsRecruited ? Following.Tell(Game) : "", Distinction.Tell(Game, fighter));
        if (EventPrize.TellDowry(_gifts) is { Length: > 0 } dowry)
            rows.Widgets.Add(ui.Text($"{TextMarkup.Plain(fighter.name)} brings {dowry}", TextStyles.Body with { Glyphs = ui.IconGlyphs }, wraps: Inside));
    }

    void TellAll(Fighter fighter, VerticalStackPanel rows)
    {
        var (ui, isMercenary) = (Game.Ui, fighter.generation_id < 1);
        var name = TextMarkup.Plain(fighter.name) + (isMercenary ? "  <size=34><color=quiet>Mercenary" : $" #{fighter.token_id}");
        var origin = fighter.level > 1 ? $"<color=yellow>Level {fighter.level}" : isMercenary ? "" : fighter.generation_name;
        var kind = new HorizontalStackPanel { Spacing = 14 }.With(
            ui.IconImage("class/" + (Fighter.Class)fighter.class_id, 60).Middle(),
            ui.Text($"{fighter.class_name}   <color=quiet>{origin}", TextStyles.Subtitle).Middle());
        var coached = ui.Text(fighter.max_coaching_count is > 0 ? $"Coached {fighter.coaching_count}/{fighter.max_coaching_count}" : "", TextStyles.Body).FromRight().Middle();
        coached.Tooltip = "The recruits whom this fighter has trained so far";
        // Four moves of its own, the most that a fighter can have, still leave the frame inside the window.
        rows.With(ui.Text(name, TextStyles.Headline with { Size = 64 }), new Panel { Width = Inside }.With(kind, coached));
        // Whoever is nothing new still brings the next one closer.
        AddNews(rows, Distinction.Tell(Game, fighter), IsRecruited ? Following.Tell(Game) : "");
        var numbers = FighterWords.NumbersOf(fighter, ReadyFighter.Of(Game, fighter, []));
        rows.With(new HorizontalStackPanel { Spacing = 10 }.With([.. numbers.Select(stat => Stat(stat.Icon, stat.Name, stat.Own + stat.Gained))]), Skills());
    }

    /// <summary>There is only room for the first of them that says something.</summary>
    void AddNews(VerticalStackPanel rows, params string[] news)
    {
        if (Array.Find(news, static text => text.Length > 0) is { } first) rows.Widgets.Add(News(first));
    }

    TextView News(string text) => Game.Ui.Text(text, TextStyles.Subtitle with { Color = Palette.Gold, Glyphs = Game.Ui.ElementGlyphs });

    /// <summary>First the skills that are special to the fighter, then those that its whole class has. A click shows details.</summary>
    VerticalStackPanel Skills()
    {
        var ui = Game.Ui;
        var list = new VerticalStackPanel { Spacing = 8 };
        var fighter = Game.Session.getFighterById(_newcomer!.fighter_id) ?? _newcomer;
        var ready = ReadyFighter.Of(Game, fighter, []);
        var (special, usual, _) = OwnSkills.Of(Game, fighter, ready);
        if (special.Count > 0) list.Widgets.Add(ui.Text($"WHAT SETS {TextMarkup.Plain(fighter.name.ToUpperInvariant())} APART", TextStyles.SmallButton with { Color = Palette.Gold }));
        foreach (var skill in special.Count > 0 ? special : usual) list.Widgets.Add(SkillTile(ready, skill));
        if (special.Count == 0) return list;
        var others = new HorizontalStackPanel { Spacing = 8 }.FromRight();
        foreach (var skill in usual) others.Widgets.Add(Tile(ready, skill, 80));
        if (others.Widgets.Count > 0) list.Widgets.Add(new Panel { Width = Inside, Height = TileHigh }.With(ui.Text($"Like every {fighter.class_name}", TextStyles.Small).Middle(), others));
        return list;
    }

    /// <summary>A skill in a few words.</summary>
    Button SkillTile(Character ready, SkillCore.Skill skill)
    {
        const int nameWide = 236, textWide = Inside - nameWide - 112;
        var name = Game.Ui.Text(skill.name, TextStyles.Body).Middle();
        name.Width = nameWide;
        // A card can have the name of a skill.
        var (about, style) = ($"{(ready.cardSkillList.Contains(skill) ? "Card: " : "")}{SkillWords.Introduce(skill, ready)}", TextStyles.Small with { Glyphs = Game.Ui.BuffGlyphs });
        // A long text has two lines.
        if (new TextLayout(about, style).Size.X > textWide) style = style with { Size = 24 };
        return Tile(ready, skill, Inside, name, Game.Ui.Text(about, style, wraps: textWide).Middle());
    }

    Button Tile(Character ready, SkillCore.Skill skill, int width, params Widget[] words)
    {
        var row = new HorizontalStackPanel { Spacing = 16 }.With(Game.Ui.IconImage("skill/" + skill.ID, 52).Middle()).With(words);
        var tile = Game.Ui.Tile(row, () => new SkillDetail(Game, ready, skill).Open(), width, Math.Max(TileHigh, row.Measure(Canvas.Bounds.Size).Y + 10));
        (tile.Id, tile.Tooltip, tile.Padding) = (skill.name, words.Length == 0 ? skill.name : null, new Thickness(12, 5));
        return tile;
    }

    Panel Stat(string icon, string name, int value) => Game.Ui.Panel(Game.Ui.Frames.Inset, 0).Sized((Inside - 30) / 4, 96).With(
        Game.Ui.IconImage(icon, 44).At(12, 0).Middle(),
        Game.Ui.Text($"{value}\n<size=24><color=quiet>{name}", TextStyles.Number with { Size = 32 }).At(64, 0).Middle());
}
