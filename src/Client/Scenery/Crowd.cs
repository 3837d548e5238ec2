using Dorvane.Art.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>Spectators behind the barriers. Their cheers spread from the place where an attack has landed.</summary>
sealed class Crowd(Audience audience)
{
    /// <summary>The distance between people in pixels, how far the cheers spread per second, and how high people jump.</summary>
    const int Apart = 104, Spreading = 2600, Leap = 22;

    /// <summary>The rows from back to front: how much higher people stand, their size, and their light.</summary>
    static readonly (int Up, float Size, Color Shade)[] Rows = [(52, .9f, new(80, 70, 128)), (0, 1, new(122, 108, 170))];

    float _time, _joy, _joyLeft, _since, _place;

    /// <param name="strength">The share of people who cheer, from 0 to 1.</param>
    /// <param name="seconds">How long they cheer.</param>
    /// <param name="place">In pixels from the middle of the field.</param>
    public void Cheer(float strength, float seconds, float place)
    {
        // A weak attack doesn't end the cheers for a strong one.
        if (_joyLeft > 0 && strength < _joy) return;
        (_joy, _joyLeft, _since, _place) = (strength, seconds, 0, place);
    }

    public void Update(float seconds)
    {
        _time += seconds;
        _since += seconds;
        _joyLeft -= seconds;
    }

    public void Draw(SpriteBatch sprites, Place.Sheet sheet, Rectangle window, Color light)
    {
        var scale = Place.Sheet.ScaleOf(window);
        for (var row = 0; row < Rows.Length; row++)
        {
            var (up, size, shade) = Rows[row];
            var color = new Color(light.R * shade.R / 255, light.G * shade.G / 255, light.B * shade.B / 255, (int)light.A);
            var half = audience.Wide / 2;
            var hidden = Math.Max(0, audience.Foot - up - audience.Fence - Leap);
            for (var person = (window.Left - half) / Apart - 1; person * Apart < window.Right + half; person++)
            {
                var (lean, nerve) = (Throw(person, row) * 2 - 1, Throw(person, row + 2));
                var x = person * Apart + row * Apart / 2 + lean * 9;
                var isGlad = IsGlad(x, nerve);
                var hop = isGlad ? MathF.Abs(MathF.Sin(_time * (6 + nerve * 2) + nerve * 9)) * Leap : MathF.Sin(_time * 1.6f + nerve * 40) * 2;
                // These factors keep people who look the same apart.
                var who = ((person * 7 + row * 3) % audience.Count + audience.Count) % audience.Count;
                var top = isGlad ? 0 : audience.Above;
                var source = new Rectangle(who * audience.Wide, (isGlad ? audience.High : 0) + top, audience.Wide, audience.High - top - hidden);
                sprites.Draw(sheet.Texture, new Vector2(x - window.Left, audience.Foot - hidden - up - hop - window.Top) * scale, source, color, 0,
                    new Vector2(half, source.Height), scale * size, lean < 0 ? SpriteEffects.None : SpriteEffects.FlipHorizontally, 0);
            }
        }
    }

    /// <summary>Whether a person at this position cheers. Now and then, some do so without a reason.</summary>
    /// <param name="nerve">How strong an attack has to be to make the person cheer, from 0 to 1.</param>
    internal bool IsGlad(float x, float nerve) =>
        _joyLeft > 0 && nerve < _joy && _since * Spreading > MathF.Abs(x - _place) || MathF.Sin(_time * .5f + nerve * 97) > .97f;

    /// <summary>A pseudo-random number from 0 to 1, always the same for a person.</summary>
    static float Throw(int person, int what)
    {
        var dice = MathF.Sin(person * 12.9898f + what * 78.233f) * 43758.547f;
        return dice - MathF.Floor(dice);
    }
}
