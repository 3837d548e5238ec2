using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Finale;

/// <summary>The end of the story: the team above the city, with its levels, the stars it has won, and the next challenge. Behind it stands the whole club.</summary>
sealed class AboveTheCity(GameHost game, BattleReport report) : FinalePicture(game)
{
    const int Tall = 560, Apart = 330, Floor = 890;

    /// <summary>When the first fighter appears, the time between fighters, and how long the others take to come, in seconds.</summary>
    const float First = .9f, Step = .75f, Joining = 1.1f;

    const int ClubTall = 460, ClubFloor = 800, BackTall = 390, BackFloor = 722;

    /// <summary>The places on both sides of the team, the most visible ones first. 0 is the middle.</summary>
    static readonly (int Place, bool IsBehind)[] Sides = [(-655, false), (655, false), (-825, false), (825, false), (-740, true), (740, true), (-570, true), (570, true)];

    /// <summary>The gaps in the team behind which the founders stand, for each number of founders.</summary>
    static readonly int[][] Gaps = [[], [0], [-1, 1], [-1, 0, 1], [-2, -1, 1, 2]];

    readonly StageBackdrop _city = new(game, Color.White) { IsShaded = false };
    readonly Celebration _celebration = new(game);
    readonly List<Fighter> _team = report.Battle.GetTeam(game, report.Stage);

    /// <summary>Those who began with the player stand right behind the team, in its gaps, and all others at its sides.</summary>
    List<Fighter> _founders = [], _others = [];

    public override Task Prepare()
    {
        var club = (Game.Session.fighters ?? []).ExceptBy(_team.Select(static fighter => fighter.fighter_id), static fighter => fighter.fighter_id).ToList();
        _founders = [.. club.Where(static fighter => fighter.IsFounder()).Take(Team.Size)];
        _others = [.. club.Except(_founders).OrderByDescending(static fighter => (fighter.level, fighter.rarity_id)).Take(Sides.Length)];
        return Task.WhenAll(_city.Prepare("Screen/Title"), Game.Films.Prepare(_team.Select(FighterLooks.Of), FigurePose.Idle, FigurePose.Taunt, FigurePose.Cheer));
    }

    public override void Start(Clock clock)
    {
        Game.Sound.PlayBGM("LOGIN");
        var headline = Game.Ui.Text("THE CITY IS YOURS", BattleText.Banner).At(0, 40).Centered();
        headline.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(headline);
        clock.Animate(headline, .35f, t => headline.Scale = new Vector2(2 - t), Ease.In, () => _city.Camera.Shake(18));
        foreach (var (slot, fighter) in _team.Index()) clock.After(this, First + (_team.Count - 1 - slot) * Step, () => Introduce(clock, fighter, slot));
        clock.Start(this, CallClub(clock));
    }

    /// <summary>All who belong to the club come and cheer behind the team.</summary>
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
        var plate = ui.Panel(ui.Frames.Card, 0).Sized(Apart - 24, 92).At(middle - Apart / 2 + 12, Floor + 8)
            .With(ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=24><color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}", TextStyles.SmallButton with { Outline = 0 }, TextAlign.Center).Centered().Middle());
        Root.With(view, plate);
        view.Play(FigurePose.Taunt);
        Game.Sound.PlaySFX("GAME_COMBOHIT");
        _celebration.Throw("critical", new(middle, Floor - 230), 1.2f);
        clock.Animate(view, .2f, t => (view.Top, view.Opacity) = (Floor - Tall + (int)(60 * (1 - t)), t), Ease.Out);
        clock.After(this, 2 + slot * .1f, () => view.Play(FigurePose.Cheer));
    }

    void TellWhatWaits(Clock clock)
    {
        var ui = Game.Ui;
        var stages = StagePlace.All.Where(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).ToList();
        var (stars, all) = (stages.Sum(place => Game.Backend.Stages.GetStageResultRate(place.Stage)), stages.Count * StagingController.AllStars);
        var sign = new VerticalStackPanel { Spacing = 2, Background = ui.Frames.Strip, Padding = new(50, 8, 50, 14), TransformOrigin = new(.5f, .5f) }.At(0, 212).Centered().With(
            // Few stars are nothing to boast of.
            ui.Text("The whole story won" + (2 * stars > all ? $", with <color=gold>{stars} of {all} stars</color>" : "!"), TextStyles.Subtitle).Centered());
        var goal = Goal.Of(Game);
        sign.Widgets.Add(ui.Text($"NEXT  <color=gold>{goal.Name}</color> {goal.Text}", TextStyles.Body).Centered());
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
