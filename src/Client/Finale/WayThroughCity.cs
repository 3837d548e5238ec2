/*
 * Shows how far the team has come: the bosses' faces drop onto the map one after another, joined
 * by a golden way that then grows towards the next district. Start schedules the faces on the
 * clock, and ShowWayOn after the last of them. Draw takes the earlier pieces of the way from _time
 * and the last piece from _way, which ShowWayOn animates. Both run in step because the clock keeps
 * its normal speed here. Without a Length, the picture stays until a click.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Finale;

/// <summary>The whole city with the faces of all defeated district bosses. From the last one, the way continues to the next district.</summary>
sealed class WayThroughCity : FinalePicture
{
    const int FaceSize = 92, LastSize = 140, Edge = 10;

    /// <summary>The time until the whole city is visible, between two faces, and until the next district is shown, in seconds.</summary>
    const float Rise = 1.1f, Step = .26f, Onward = .7f;

    readonly CityView _city;
    readonly Celebration _sparks;
    /// <summary>
    /// Index of the district just won, from 0, while zones count from 1. After zone 3 it is 2:
    /// three districts are won, and the next zone is _area + 2, so 4.
    /// </summary>
    readonly int _area;
    readonly string _opens;
    readonly List<StageMonster> _masters;
    float _time, _way;

    public WayThroughCity(GameHost game, BattleReport report) : base(game)
    {
        (_city, _sparks, _area) = (new(game), new(game), report.Battle.District.Zone - 1);
        _masters = [.. District.All.Take(_area + 1).Select(static district => Cast.MasterOf(StageLibrary.Create(LastStageOf(district).Stage)!))];
        _opens = report.Battle.Index == StagePlace.StagesBeforeHard ? "The first street is now open on HARD" : "";
    }

    /// <summary>
    /// Relies on the order of StagePlace.All, and throws if the district has no normal stage
    /// outside events.
    /// </summary>
    static StagePlace LastStageOf(District district) => StagePlace.All.Last(place => !place.IsEvent && place.Difficulty == StagePlace.Normal && place.Zone == district.Zone);

    /// <summary>The next district. Null at the end of the story, and where the map ends for now.</summary>
    District? Next => StoryMap.NextStage(Game, isHard: false) is { difficulty: StagePlace.Normal } next && next.zoneId == _area + 2 ? District.Find(next.zoneId) : null;

    /// <summary>When the last face appears.</summary>
    float Arrival => Rise + Step * _area;

    /// <summary>
    /// SizeOf gives the size here and in Show, so each face is prepared as large as it is shown.
    /// </summary>
    public override Task Prepare() => Task.WhenAll([_city.Prepare(), .. _masters.Select((master, area) => Game.Films.PrepareFace(FighterLooks.Of(master).AsLeader(), SizeOf(area)))]);

    int SizeOf(int area) => area == _area ? LastSize : FaceSize;

    public override void Start(Clock clock)
    {
        var ui = Game.Ui;
        _city.Stand(CityView.Inside(StoryMap.PlaceOf(_area)));
        _city.Look(null);
        Game.Sound.PlaySFX("UI_ZOOM");
        // With _area = 3, the faces come at 1.1, 1.36, 1.62 and 1.88 seconds. The last of these is
        // Arrival, and the sign follows at 2.58.
        foreach (var (area, master) in _masters.Index()) clock.After(this, Rise + Step * area, () => Show(clock, area, master));
        clock.After(this, Arrival + Onward, () => ShowWayOn(clock));
    }

    void Show(Clock clock, int area, StageMonster master)
    {
        var (place, size) = (StoryMap.PlaceOf(area), SizeOf(area));
        var whole = size + 2 * Edge;
        var face = new Panel { Background = Game.Ui.Frames.Button(area == _area ? Palette.Gold : Palette.Violet).Normal, TransformOrigin = new(.5f, .5f) }
            .Sized(whole, whole).At((int)place.X - whole / 2, (int)place.Y - whole / 2)
            .With(new FaceView(Game, FighterLooks.Of(master).AsLeader(), size, mirrored: true).Centered().Middle(), Game.Ui.IconImage("ui/check", size / 2).FromRight(-14).FromBottom(-14));
        Root.Widgets.Add(face);
        clock.Animate(this, .22f, t => face.Scale = new Vector2(2.6f - 1.6f * t), Ease.In, () =>
        {
            Game.Sound.PlaySFX(area == _area ? "GAME_KO" : "GAME_COMBOHIT");
            _sparks.Throw(area == _area ? "critical" : "heavy", place, area == _area ? 1.5f : .7f);
        });
    }

    void ShowWayOn(Clock clock)
    {
        var ui = Game.Ui;
        var won = _area + 1;
        var sign = new VerticalStackPanel { Spacing = 2, Background = ui.Frames.Strip, Padding = new(40, 12, 50, 20), TransformOrigin = new(.5f, .5f) }.At(40, 36).With(
            ui.Text($"{won} of {District.All.Count} districts won", TextStyles.Subtitle with { Color = Palette.Gold }),
            ui.Text(Next is { } next ? $"The way to {next.AreaName} is open" : $"{District.All[_area].AreaName} is won", TextStyles.Headline));
        if (_opens.Length > 0) sign.Widgets.Add(ui.Text(_opens, TextStyles.Body));
        Root.Widgets.Add(sign);
        Game.Sound.PlaySFX("UI_COMPLETE");
        clock.Animate(sign, .25f, t => sign.Scale = new Vector2(1.4f - .4f * t), Ease.Overshoot);
        // Without a next district _way stays 0, so Draw adds no marks beyond the last face.
        if (Next is not { } beyond) return;
        clock.Animate(this, .8f, t => _way = t, Ease.Linear, () =>
        {
            var place = StoryMap.PlaceOf(_area + 1);
            var pin = ui.Panel(ui.Frames.Button(Palette.Gold).Normal, 18).With(ui.Text(beyond.AreaName, TextStyles.Button));
            pin.TransformOrigin = new(.5f, .5f);
            const int wide = 320;
            // The width of the pin depends on the name, so it is centered in a panel of fixed
            // width, which is itself centered on the place.
            Root.Widgets.Add(new Panel { Width = wide }.At((int)place.X - wide / 2, (int)place.Y - 44).With(pin.Centered()));
            Game.Sound.PlaySFX("UI_ITEMACQUIRED");
            _sparks.Throw("victory", place, .7f);
            clock.Animate(pin, .3f, t => pin.Scale = new Vector2(.3f + .7f * t), Ease.Overshoot);
        });
    }

    public override void Update(float seconds)
    {
        _time += seconds;
        _city.Update(seconds);
        _sparks.Update(seconds, isRaining: false);
    }

    /// <summary>
    /// An earlier piece starts to grow with the face at its beginning and is complete when the next
    /// face comes: at 1.49 seconds, (1.49 - 1.1) / .26 = 1.5, so piece 0 is full and piece 1 half
    /// done. The last district of the map has no piece onwards.
    /// </summary>
    public override void Draw(SpriteBatch sprites)
    {
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        _city.Draw(sprites);
        sprites.Draw(Game.Pictures.White, Canvas.Bounds, Palette.Ink * .36f);
        // First the way so far, and then, step by step, the way to the next district.
        for (var area = 0; area <= _area && area + 1 < District.All.Count; area++)
            DrawWay(sprites, StoryMap.PlaceOf(area), StoryMap.PlaceOf(area + 1), area < _area ? Math.Clamp((_time - Rise) / Step - area, 0, 1) : _way);
        sprites.End();
        _sparks.Draw(sprites);
    }

    void DrawWay(SpriteBatch sprites, Vector2 from, Vector2 to, float share)
    {
        var steps = (int)(Vector2.Distance(from, to) / 30);
        // Both ends stay free. A distance of 300 has 10 steps: a share of .5 draws marks 1 to 4, a
        // full one 1 to 9. Below 30 there are no steps, and the loop ends before it divides by
        // them.
        for (var step = 1; step < steps * share; step++)
            sprites.Draw(Game.Pictures.White, Vector2.Lerp(from, to, step / (float)steps), null, Palette.Gold, MathF.PI / 4, new Vector2(.5f), 12, SpriteEffects.None, 0);
    }

    /// <summary>
    /// Also runs for a picture that never came up, when the scene ends early.
    /// </summary>
    public override void Dispose() => _city.Dispose();
}
