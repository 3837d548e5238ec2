using Dorvane.Client.Guidance;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Workshop;

/// <summary>A close view of the city. Two buttons lead from pin to pin, and the map follows smoothly.</summary>
sealed class NextButtonMap : Panel
{
    /// <summary>A pin with its text and its position in the city.</summary>
    public sealed record Pin(string Sign, Vector2 Place);

    /// <summary>The share of the remaining distance that the map moves in each frame.</summary>
    const float Glide = .0125f;

    /// <summary>In pixels of the canvas.</summary>
    const int Unit = 150, PinSize = 130;

    /// <summary>How far the map moves to bring each pin into the middle of the screen. Up is positive.</summary>
    static readonly Vector2[] Ways =
        [new(1.59f, 2.55f), new(-2.10f, 3.36f), new(.13f, .35f), new(-6.71f, 1.47f), new(-6.92f, -1.26f),
            new(-4.21f, .04f), new(-3.45f, -3), new(-4.91f, -2.07f), new(-6.54f, -3.12f)];

    static readonly Vector2 Middle = Canvas.Bounds.Center.ToVector2();

    readonly CityView _city;
    readonly IReadOnlyList<Pin> _pins;
    readonly TextView _sign;
    readonly Panel _pin;
    Vector2 _middle;
    int _place;

    /// <param name="pins">In the order of the buttons. By default, the map has nine of its own.</param>
    public NextButtonMap(GameHost game, IReadOnlyList<Pin>? pins = null)
    {
        var ui = game.Ui;
        _city = new(game);
        _pins = pins ?? [.. Ways.Select(static (way, place) => new Pin($"{place}", Middle - new Vector2(way.X, -way.Y) * Unit / CityView.Near))];
        _middle = CityView.Inside(_pins[0].Place);
        _sign = ui.Text(_pins[0].Sign, TextStyles.BigButton).At(0, -4).Centered().Middle();
        _pin = new Panel { Background = ui.Frames.Disc(Palette.Orange) }.Sized(PinSize, PinSize).With(_sign);
        this.With(_pin,
            ui.IconButton("ui/left", "Left", () => Step(-1), ButtonRole.Normal, 130).At(28, 475),
            ui.IconButton("ui/right", "Right", () => Step(1), ButtonRole.Normal, 130).At(0, 475).FromRight(28));
    }

    /// <summary>Raised with the index of the new pin.</summary>
    public event Action<int>? Moved;

    public Task Prepare() => _city.Prepare();

    /// <summary>Called when its screen closes.</summary>
    public void End() => _city.Dispose();

    public void Update()
    {
        var place = _pins[_place].Place;
        _middle += (CityView.Inside(place) - _middle) * Glide;
        _city.Stand(_middle);
        var pin = Middle + (place - _middle) * CityView.Near - new Vector2(PinSize / 2);
        _pin.At((int)pin.X, (int)pin.Y);
    }

    public void Draw(SpriteBatch sprites)
    {
        sprites.Begin(transformMatrix: Canvas.Transform);
        _city.Draw(sprites);
        sprites.End();
    }

    void Step(int way)
    {
        _place = (_place + way + _pins.Count) % _pins.Count;
        _sign.Text = _pins[_place].Sign;
        Moved?.Invoke(_place);
    }
}
