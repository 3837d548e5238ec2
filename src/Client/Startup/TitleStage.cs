using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Startup;

/// <summary>What the first screens share: the street at night, the champions, and the name of the game.</summary>
sealed class TitleStage(GameHost game) : IDisposable
{
    /// <summary>Class and looks of those who stand there, from the left.</summary>
    static readonly (int Class, int Seed)[] Champions = [(4, 4), (8, 8), (3, 3), (1, 1), (5, 5), (7, 7), (6, 6)];

    readonly Surroundings _street = new();
    readonly BattleCamera _camera = new();
    readonly SpriteBatch _sprites = new(game.Device);

    public Task Prepare() => Task.WhenAll(
        [_street.Prepare(game, "Stage/STG001 The Streets/BG TheStreet 1"), .. Champions.Select(one => game.Films.Get(FigureLooks.ForFighter(one.Class, one.Seed)).Prepare(FigurePose.Idle))]);

    /// <summary>Puts the champions and the name into a scene. Returns the name, for moving it.</summary>
    public TextView AddTo(Panel root)
    {
        for (var i = 0; i < Champions.Length; i++)
        {
            var fromMiddle = i - Champions.Length / 2;
            var height = 470 - Math.Abs(fromMiddle) * 26;
            var fighter = new FighterView(game, FigureLooks.ForFighter(Champions[i].Class, Champions[i].Seed), height) { IsMirrored = fromMiddle > 0 };
            (fighter.Left, fighter.Top) = (Canvas.Width / 2 + fromMiddle * 232 - height / 2, 850 - height);
            root.Widgets.Add(fighter);
        }
        var name = game.Ui.Text("DORVANE", TextStyles.Headline with { Size = 230, Outline = 11, LowerColor = new(255, 120, 40) }, TextAlign.Center);
        (name.HorizontalAlignment, name.Top, name.TransformOrigin) = (HorizontalAlignment.Center, 60, new(.5f, .5f));
        root.Widgets.Add(name);
        return name;
    }

    public void Update(float seconds)
    {
        _street.TargetSpeed = .35f;
        _street.Update(seconds);
        _camera.Update(seconds);
    }

    public void Draw()
    {
        _street.Draw(_sprites, _camera, before: false, new Color(150, 136, 190));
        _sprites.Begin();
        var shade = game.Pictures.Get("title shade", 4, 540, static canvas =>
        {
            using var paint = new SkiaSharp.SKPaint();
            paint.Shader = SkiaSharp.SKShader.CreateLinearGradient(default, new(0, 540), [Frames.Skia(Palette.Ink, 220), Frames.Skia(Palette.Ink, 60), Frames.Skia(Palette.Ink, 30), Frames.Skia(Palette.Ink, 230)], SkiaSharp.SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
        });
        _sprites.Draw(shade, Canvas.Bounds, Color.White);
        _sprites.End();
    }

    public void Dispose()
    {
        _street.Dispose();
        _sprites.Dispose();
    }
}
