using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Finale;

/// <summary>The end of the story: the team above the city, with what each of them has done for it, the player's own story in numbers, and the next challenge. Behind it stands the whole club.</summary>
sealed class AboveTheCity(GameHost game, BattleReport report) : FinalePicture(game)
{
    const int Tall = 560, Apart = 330, Floor = 876;

    /// <summary>When the first fighter appears, the time between fighters, and how long the others take to come, in seconds.</summary>
    const float First = .9f, Step = .75f, Joining = 1.1f;

    /// <summary>The time between two numbers of the story, in seconds.</summary>
    const float Counting = .55f;

    /// <summary>The height of the plate of a fighter, and the width of a number.</summary>
    const int PlateHigh = 122, NumberWide = 200;

    const int ClubTall = 460, ClubFloor = 800, BackTall = 390, BackFloor = 722;

    /// <summary>The places on both sides of the team, the most visible ones first. 0 is the middle.</summary>
    static readonly (int Place, bool IsBehind)[] Sides = [(-655, false), (655, false), (-825, false), (825, false), (-740, true), (740, true), (-570, true), (570, true)];

    /// <summary>The gaps in the team behind which the founders stand, for each number of founders.</summary>
    static readonly int[][] Gaps = [[], [0], [-1, 1], [-1, 0, 1], [-2, -1, 1, 2]];

    readonly StageBackdrop _city = new(game, Color.White) { IsShaded = false };
    readonly Celebration _celebration = new(game);
    readonly Chronicle? _past = Chronicle.Of(game);
    readonly List<Fighter> _team = report.Battle.GetTeam(game, report.Stage);

    readonly HorizontalStackPanel _numbers = new HorizontalStackPanel { Background = game.Ui.Frames.Card, Padding = new(20, 0, 20, 10) }.At(0, 176).Centered();

    /// <summary>The fighters outside the team. Founders stand right behind it, in its gaps, and all others at its sides.</summary>
    List<Fighter> _founders = [], _others = [];

    /// <summary>Stands in front of all fighters, who raise their weapons.</summary>
    readonly TextView _headline = game.Ui.Text("THE CITY IS YOURS", BattleText.Banner).At(0, 14).Centered();

    bool _isTold;

    public override bool IsTold => _isTold;

    public override Task Prepare()
    {
        var club = (Game.Session.fighters ?? []).ExceptBy(_team.Select(static fighter => fighter.fighter_id), static fighter => fighter.fighter_id).ToList();
        _founders = [.. club.Where(static fighter => fighter.IsFounder()).Take(Team.Size)];
        _others = [.. club.Except(_founders).OrderByDescending(static fighter => (fighter.level, fighter.rarity_id)).Take(Sides.Length)];
        return Task.WhenAll(_city.Prepare("Screen/Title"), Game.Films.Prepare(_team.Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Taunt, FigurePose.Cheer));
    }

    public override void Start(Clock clock)
    {
        Game.Sound.PlayBGM("STG_End");
        _headline.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(_headline);
        clock.Animate(_headline, .35f, t => _headline.Scale = new Vector2(2 - t), Ease.In, () => _city.Camera.Shake(18));
        foreach (var (slot, fighter) in _team.Index()) clock.After(this, First + (_team.Count - 1 - slot) * Step, () => Introduce(clock, fighter, slot));
        clock.Start(this, CallClub(clock));
    }

    /// <summary>Lets the whole club come and cheer behind the team, and then tells the player's story.</summary>
    IEnumerator<float> CallClub(Clock clock)
    {
        // The player needn't wait for their pictures before the team appears.
        var drawing = Game.Films.Prepare(_founders.Concat(_others).Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Cheer);
        yield return First + _team.Count * Step;
        while (!drawing.IsCompleted) yield return .05f;
        // Fighters who stand nearer hide the others.
        foreach (var (index, fighter) in _founders.Index()) Stand(fighter, Gaps[_founders.Count][index] * Apart, isBehind: false);
        foreach (var (index, fighter) in _others.Index()) Stand(fighter, Sides[index].Place, Sides[index].IsBehind);
        if (_founders.Count + _others.Count > 0)
        {
            Game.Sound.PlaySFX("GAME_CHEER");
            yield return Joining;
        }
        foreach (var (number, text) in TellStory())
        {
            Count(clock, number, text);
            yield return Counting;
        }
        TellWhatWaits(clock);

        void Stand(Fighter fighter, int place, bool isBehind)
        {
            var (tall, floor) = isBehind ? (BackTall, BackFloor) : (ClubTall, ClubFloor);
            var view = new FighterView(Game, fighter, tall) { Rest = FigurePose.Cheer, Opacity = 0 }.At(Canvas.Width / 2 + place - tall / 2, floor);
            Root.Widgets.Insert(0, view);
            clock.Animate(view, Joining, t => (view.Top, view.Opacity) = (floor - tall + (int)(80 * (1 - t)), t), Ease.Out);
        }
    }

    /// <summary>As in battle, the front is on the right. It appears last.</summary>
    void Introduce(Clock clock, Fighter fighter, int slot)
    {
        var ui = Game.Ui;
        var middle = Canvas.Width / 2 + (int)(((_team.Count - 1) / 2f - slot) * Apart);
        var view = new FighterView(Game, fighter, Tall) { Reflected = .3f }.At(middle - Tall / 2, Floor - Tall);
        var plate = ui.Panel(ui.Frames.Card, 0).Sized(Apart - 24, PlateHigh).At(middle - Apart / 2 + 12, Floor + 8)
            .With(ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=24><color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}</color>\n<color=gold>{TellDeed(fighter)}", TextStyles.SmallButton with { Outline = 0 }, TextAlign.Center).Centered().Middle());
        Root.Widgets.Insert(Root.Widgets.IndexOf(_headline), view);
        Root.Widgets.Add(plate);
        view.Play(FigurePose.Taunt);
        Game.Sound.PlaySFX("GAME_COMBOHIT");
        _celebration.Throw("critical", new(middle, Floor - 230), 1.2f);
        clock.Animate(view, .2f, t => (view.Top, view.Opacity) = (Floor - Tall + (int)(60 * (1 - t)), t), Ease.Out);
        clock.After(this, 2 + slot * .1f, () => view.Play(FigurePose.Cheer));
    }

    /// <summary>What a fighter has done for the team: in the whole story if that is known, or else in the last fight.</summary>
    string TellDeed(Fighter fighter)
    {
        var id = fighter.fighter_id;
        if (_past?.Striker == id) return $"Hardest blow: {_past.Damage} DMG";
        if (_past?.Decided.GetValueOrDefault(id) is > 0 and var fights) return $"Decided {(fights == 1 ? "a fight" : $"{fights} fights")}";
        if (report.Hardest is { } blow && blow.Striker.fighter?.fighter_id == id) return $"Hit hardest today: {blow.Damage} DMG";
        if (report.LastStriker?.fighter_id == id) return $"Took {Cast.MasterOf(report.Stage).monsterName} down";
        return fighter.IsFounder() ? "There from the first day" : "Joined on the way";
    }

    /// <summary>The player's own story in numbers. Unknown and unimpressive ones are left out.</summary>
    IEnumerable<(int Number, string Text)> TellStory()
    {
        var session = Game.Session;
        var stages = StagePlace.All.Where(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).ToList();
        var stars = stages.Sum(place => Game.Backend.Stages.GetStageResultRate(place.Stage));
        (int Number, string Text, bool IsTold)[] all =
        [
            (session.userStatus?.days ?? 0, "days", session.userStatus?.days > 1),
            (_past?.Fights ?? 0, "fights", _past?.Fights > 0),
            (session.userStageIndex + session.userStageIndexHard, "stages won", true),
            (stars, $"of {stages.Count * StageResult.AllStars} stars", 2 * stars > stages.Count * StageResult.AllStars),
            (session.fighters?.Count ?? 0, "fighters", session.fighters?.Count > Team.Size),
        ];
        return all.Where(static one => one.IsTold).Select(static one => (one.Number, one.Text));
    }

    void Count(Clock clock, int number, string text)
    {
        var ui = Game.Ui;
        if (_numbers.Parent is null) Root.Widgets.Add(_numbers);
        var sign = new VerticalStackPanel { Width = NumberWide, Spacing = -14, TransformOrigin = new(.5f, .5f) }
            .With(ui.Text($"{number:N0}", TextStyles.Headline).Centered(), ui.Text(text, TextStyles.Button).Centered());
        _numbers.Widgets.Add(sign);
        Game.Sound.PlaySFX("GAME_COMBOHIT");
        clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.8f - .8f * t), Ease.Overshoot);
    }

    void TellWhatWaits(Clock clock)
    {
        _isTold = true;
        var ui = Game.Ui;
        var stars = StoryMap.TellMissingStars(Game);
        var sign = ui.Text($"NEXT  <color=gold>{Legends.Aim}</color>{(stars.Length > 0 ? $"  +  <color=gold>{stars}" : "")}", TextStyles.Subtitle).FromBottom(14).Centered();
        sign.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(sign);
        Game.Sound.PlaySFX("UI_QUESTREWARD");
        clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.4f - .4f * t), Ease.Overshoot);
    }

    public override void Update(float seconds)
    {
        _city.Update(seconds);
        _celebration.Update(seconds);
    }

    public override void Draw(SpriteBatch sprites)
    {
        _city.Draw();
        _celebration.Draw(sprites);
    }

    public override void Dispose() => _city.Dispose();
}
