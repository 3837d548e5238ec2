using Dorvane.Client.Pve;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>The city from near by. Two buttons lead from pin to pin, and the map glides after them.</summary>
sealed class NextButtonMap : Panel
{
    /// <summary>As much of the way as the map glides in a frame.</summary>
    const float Glide = .0125f;

    /// <summary>On the canvas.</summary>
    const int Unit = 150, PinSize = 130;

    /// <summary>Where the map lies when a pin is in the middle of the screen. Up is positive.</summary>
    static readonly Vector2[] Places =
        [new(1.59f, 2.55f), new(-2.10f, 3.36f), new(.13f, .35f), new(-6.71f, 1.47f), new(-6.92f, -1.26f), new(-4.21f, .04f), new(-3.45f, -3), new(-4.91f, -2.07f), new(-6.54f, -3.12f)];

    readonly CityView _city;
    readonly TextView _number;
    readonly Panel _pin;
    Vector2 _map = Places[0];
    int _place;

    public NextButtonMap(GameHost game)
    {
        var ui = game.Ui;
        _city = new(game);
        _number = ui.Text("0", TextStyles.BigButton).At(0, -4).Centered().Middle();
        _pin = new Panel { Background = ui.Frames.Disc(Palette.Orange) }.Sized(PinSize, PinSize).With(_number);
        this.With(_pin,
            ui.IconButton("ui/left", "Left", () => Step(-1), ButtonRole.Normal, 130).At(28, 475),
            ui.IconButton("ui/right", "Right", () => Step(1), ButtonRole.Normal, 130).At(0, 475).FromRight(28));
    }

    public Task Prepare() => _city.Prepare();

    public void Update()
    {
        _map += (Places[_place] - _map) * Glide;
        _city.Stand(Canvas.Bounds.Center.ToVector2() - OnCanvas(_map) / CityView.Near);
        var pin = Canvas.Bounds.Center.ToVector2() + OnCanvas(_map - Places[_place]) - new Vector2(PinSize / 2);
        _pin.At((int)pin.X, (int)pin.Y);
    }

    public void Draw(SpriteBatch sprites)
    {
        sprites.Begin();
        _city.Draw(sprites);
        sprites.End();
    }

    static Vector2 OnCanvas(Vector2 way) => new Vector2(way.X, -way.Y) * Unit;

    void Step(int way)
    {
        _place = (_place + way + Places.Length) % Places.Length;
        _number.Text = _place.ToString();
    }
}
