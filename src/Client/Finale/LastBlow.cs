/*
 * Draws a short close-up in which the attacker lunges at the boss as a dark shape, until colours,
 * sparks and titles break out with the hit. Start schedules sounds, sparks and titles on the
 * clock, while Draw works out the figures from _time, which Update advances. Both rely on Landing,
 * and they stay in step because the clock keeps its normal speed during this picture. Prepare
 * comes first, since a figure without a frame isn't drawn.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.Brushes;
using SkiaSharp;

namespace Dorvane.Client.Finale;

/// <summary>A close-up of the attack that has beaten the boss, with both of them.</summary>
sealed class LastBlow : FinalePicture
{
    /// <summary>The height of an average fighter, and the position of the feet, which is hidden by the text.</summary>
    const float Tall = 860, Floor = 1040;

    /// <summary>The position of the attacker, and the point where all lines meet.</summary>
    const float StrikerPlace = 600, ContactX = 1060, ContactY = 480;

    /// <summary>The time until the attack lands, in seconds. Until then, only silhouettes are shown.</summary>
    const float Landing = .55f;

    const int BandTop = 830, BandHigh = 190;

    readonly FigureFilm _striker, _master;
    readonly PlaceLight _light;
    readonly Celebration _sparks;
    readonly string _masterName, _heading;
    readonly BattleCamera _camera = new();
    float _time;

    public LastBlow(GameHost game, BattleReport report) : base(game)
    {
        var master = Cast.MasterOf(report.Stage);
        // Without a last striker, the first of the team stands in, so that the picture still has
        // an attacker; the heading then names nobody.
        var striker = report.LastStriker ?? report.Battle.GetTeam(game, report.Stage)[0];
        _light = Atmosphere.Of(report.Stage.bgPath).Light;
        _striker = Game.Films.Get(FighterLooks.Of(striker).In(_light), step: 1);
        _master = Game.Films.Get(FighterLooks.Of(master).AsLeader().In(_light), step: 1);
        (_masterName, _sparks) = (master.monsterName, new(game));
        // There is no attacker if poison or bleeding has beaten the boss.
        _heading = $"<color=gold>{report.Battle.Area}</color>" + (report.LastStriker is null ? "" : $"   Taken down by {TextMarkup.Plain(striker.name)}");
    }

    public override float? Length => 4.2f;

    /// <summary>
    /// These are the poses that Draw asks for. One that is added there belongs here too.
    /// </summary>
    public override Task Prepare() => Task.WhenAll(_striker.Prepare(FigurePose.AtkHard), _master.Prepare(FigurePose.OneFrameIdle, FigurePose.Damaged));

    public override void Start(Clock clock)
    {
        var ui = Game.Ui;
        var band = new Panel { Background = new SolidBrush(Palette.Ink * .84f), Visible = false }.Sized(Canvas.Width, BandHigh).At(0, BandTop);
        foreach (var edge in (int[])[0, BandHigh - 6])
            band.Widgets.Add(new Panel { Background = new SolidBrush(Palette.Orange) }.Sized(Canvas.Width, 6).At(0, edge));
        var title = $"{_masterName} IS BEATEN!".ToUpperInvariant();
        var wide = new TextLayout(title, BattleText.Name).Size.X;
        // Shrinks a long title to leave 80 free at each side, but never enlarges a short one: a
        // title that measures twice the free width gets half the size.
        var style = BattleText.Name with { Size = Math.Min(BattleText.Name.Size, BattleText.Name.Size * (Canvas.Width - 160) / wide) };
        var words = ui.Text(title, style).At(0, 46).Centered();
        words.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(band.With(ui.Text(_heading, TextStyles.Subtitle).At(0, 12).Centered(), words));
        // Runs at the moment when hasLanded turns true in Draw. The owner is this picture, so
        // leaving it early also stops these effects.
        clock.After(this, Landing, () =>
        {
            Game.Sound.PlaySFX("GAME_KO");
            Game.Sound.PlaySFX("GAME_FINISH");
            _sparks.Throw("finish", new(ContactX, ContactY), 2.4f);
            _camera.Shake(44);
            band.Visible = true;
            clock.Animate(this, .22f, t => words.Scale = new Vector2(2 - t), Ease.In, () => _camera.Shake(16));
        });
    }

    public override void Update(float seconds)
    {
        _time += seconds;
        _camera.Update(seconds);
        _sparks.Update(seconds, isRaining: false);
    }

    public override void Draw(SpriteBatch sprites)
    {
        var hasLanded = _time >= Landing;
        // A slow start, followed by a fast strike.
        var progress = hasLanded ? FigureMotion.Hit : FigureMotion.Flight + (FigureMotion.Hit - FigureMotion.Flight) * Ease.In(_time / Landing) * .95f;
        // Negative until the attack lands, so each use below is guarded by hasLanded.
        var since = _time - Landing;
        var give = hasLanded ? 90 * Ease.Out(Math.Min(1, since / 2.2f)) : 0;
        var near = 1 + .03f * _time;
        var jolt = _camera.ToScreen(default) - new Vector2(Canvas.Width / 2f, BattleCamera.Floor);
        var middle = new Vector3(ContactX, ContactY, 0);
        // Zooms around the contact point, which stays in place apart from the shaking. The
        // vertical jolt counts only after the hit, and the remainder keeps it below 40: 50 becomes
        // 10.
        sprites.Begin(samplerState: SamplerState.LinearClamp,
            transformMatrix: Matrix.CreateTranslation(-middle) * Matrix.CreateScale(near) * Matrix.CreateTranslation(middle + new Vector3(jolt.X, hasLanded ? jolt.Y % 40 : 0, 0)) * Canvas.Transform);
        var (edge, ground) = (ColorOf(_light.Edge), ColorOf(_light.Floor));
        // Stays 1 until the hit, which paints the figures in plain ink, and then fades within half
        // a second: .25 seconds after the hit it is .5.
        var flash = hasLanded ? Math.Max(0, 1 - since / .5f) : 1;
        // The lines in the background constantly jump to another angle.
        var lines = Game.Pictures.Get("focus lines", 1200, 1200, DrawLines);
        sprites.Draw(Game.Pictures.White, new Rectangle(-200, -200, Canvas.Width + 400, Canvas.Height + 400), Color.Lerp(ground, Palette.Orange, flash));
        // The angle changes 14 times a second, by 1.7 radians each time. The origin is the middle
        // of the texture, so the lines meet at the contact point.
        sprites.Draw(lines, new Vector2(ContactX, ContactY), null, Color.Lerp(edge, Palette.Paper, flash) * .8f, (int)(_time * 14) * 1.7f, new Vector2(600), 2.1f, SpriteEffects.None, 0);
        var shade = Color.Lerp(Color.White, Palette.Ink, flash);
        var reach = _striker.Reach(FigurePose.AtkHard) * Tall / FigureFilm.Height;
        Put(sprites, _master.At(hasLanded ? FigurePose.Damaged : FigurePose.OneFrameIdle, hasLanded ? Math.Min(.5f, since) : 0), new(StrikerPlace + reach + 50 + give, Floor), mirrored: true, shade, hasLanded ? .05f + .05f * Math.Min(1, since) : 0);
        // Comes from 160 further left and reaches StrikerPlace exactly at the hit: halfway, at
        // .275 seconds, it is at 520. Afterwards it drifts on by 12 a second.
        Put(sprites, _striker.At(FigurePose.AtkHard, progress), new(StrikerPlace + (hasLanded ? 12 * since : -160 * (1 - _time / Landing)), Floor), mirrored: false, shade, 0);
        sprites.End();
        _sparks.Draw(sprites);
    }

    static Color ColorOf(SKColor light) => new(light.Red, light.Green, light.Blue);

    static void Put(SpriteBatch sprites, FigureFrame? shown, Vector2 feet, bool mirrored, Color color, float turn)
    {
        if (shown is not { } frame) return;
        // The origin puts the feet on the given point. Flipping mirrors the texture within its own
        // bounds, so the foot is then counted from the other side: 150 of 400 becomes 250.
        sprites.Draw(frame.Texture, feet, null, color, turn, new Vector2(mirrored ? frame.Texture.Width - frame.FootX : frame.FootX, frame.FootY),
            Tall / FigureFilm.Height / frame.Size, mirrored ? SpriteEffects.FlipHorizontally : SpriteEffects.None, 0);
    }

    /// <summary>Wedges that point at the middle, which stays free.</summary>
    static void DrawLines(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        var random = new Random(5);
        canvas.Translate(600, 600);
        // 90 wedges, 4 degrees apart, fill the whole circle. The fixed seed gives them the same
        // shapes each time.
        for (var line = 0; line < 90; line++)
        {
            var from = 190 + random.Next(170);
            var half = 2 + random.Next(9);
            using var wedge = SKPath.ParseSvgPathData($"M{from} 0 L620 {-half} L620 {half} Z");
            canvas.DrawPath(wedge, paint);
            canvas.RotateDegrees(4);
        }
    }
}
