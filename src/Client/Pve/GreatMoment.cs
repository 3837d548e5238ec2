using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Pve;

/// <summary>The best thing that a victory has brought, alone and large, with what it does. It stays until a click or a key ends it. Then whoever takes it gets it.</summary>
sealed class GreatMoment : Button
{
    const int Middle = 440, BoxSize = 300, ThingSize = 300, LightSize = 1000, NameTop = 640, GainTop = 716, RestTop = 800;

    /// <summary>How long the box takes to open, and how long its content takes to appear, in seconds.</summary>
    const float Opening = .6f, Appearing = .35f;

    /// <summary>How long whoever clicks before that still sees the thing, in seconds.</summary>
    const float Glance = .9f;

    readonly Clock _clock;
    readonly Action _ended;
    bool _isSeen, _isHurried;

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="gain">Who takes it, and what it does there, or else what it does for everybody.</param>
    /// <param name="box">The picture of the box that it was in. Empty if there was none.</param>
    /// <param name="rest">What else was in it.</param>
    /// <param name="opened">Called when the box opens.</param>
    public GreatMoment(GameHost game, Clock clock, Item thing, string gain, string box, string rest, Action opened, Action ended) : base(null)
    {
        (_clock, _ended) = (clock, ended);
        var ui = game.Ui;
        var stage = new Panel { Background = new SolidBrush(Palette.Ink * .86f) }.Sized(Canvas.Width, Canvas.Height);
        Content = stage;
        ui.Listen(this, End);
        clock.Start(this, Play());

        IEnumerator<float> Play()
        {
            if (box.Length > 0)
            {
                var closed = Picture(box, BoxSize);
                stage.Widgets.Add(closed);
                game.Sound.PlaySFX("UI_REVEAL");
                clock.Animate(this, Opening, t => (closed.Scale, closed.Rotation) = (new Vector2(1 + .12f * t), 9 * t * MathF.Sin(t * 30)), Ease.Linear);
                yield return Opening;
                closed.Visible = false;
            }
            opened();
            game.Sound.PlaySFX("UI_OPENINGDV");
            var light = new Rays(game, Palette.Gold).Sized(LightSize, LightSize).At((Canvas.Width - LightSize) / 2, Middle - LightSize / 2);
            var picture = Picture($"item/{thing.item_id}", ThingSize);
            stage.With(light, picture,
                ui.Text(thing.item_name.ToUpperInvariant(), TextStyles.Headline).At(0, NameTop).Centered(),
                ui.Text(gain, TextStyles.Title with { Glyphs = ui.BuffGlyphs }).At(0, GainTop).Centered(),
                ui.Text(rest, TextStyles.Body with { Glyphs = ui.BuffGlyphs }).At(0, RestTop).Centered());
            clock.Animate(this, Appearing, t => (picture.Scale, light.Opacity) = (new Vector2(.3f + .7f * t), .6f * t), Ease.Overshoot);
            yield return Appearing;
            if (_isHurried) yield return Glance;
            _isSeen = true;
            if (_isHurried) End();
            else stage.Widgets.Add(ui.Text("Click to continue", TextStyles.SmallButton with { Size = 24 }).FromRight(34).FromBottom(20));
        }

        IconView Picture(string icon, int size)
        {
            var picture = ui.IconImage(icon, size).At((Canvas.Width - size) / 2, Middle - size / 2);
            picture.TransformOrigin = new(.5f, .5f);
            return picture;
        }
    }

    void End()
    {
        _isHurried = true;
        if (!_isSeen) return;
        _clock.Stop(this);
        RemoveFromParent();
        _ended();
    }
}
