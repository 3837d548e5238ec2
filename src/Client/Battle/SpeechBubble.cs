using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>A sentence that a fighter says above its head.</summary>
sealed class SpeechBubble(string text, Frames frames, Color edge)
{
    /// <summary>How long it is shown, and how long it waits for other words. With less left than the last of these, it doesn't come back.</summary>
    const float Time = 2.2f, Patience = 1.4f, Shortest = .8f;

    const float ScreenEdge = 34;

    /// <summary>From the words to the edge of the bubble, and how far its tail covers that.</summary>
    const int Room = 24, TailRoot = 9;

    readonly TextLayout _text = new(text, BattleText.Speech, 340);
    readonly SmoothFrame _frame = frames.Bubble(edge);
    readonly FinePicture _tail = frames.BubbleFoot(edge);
    float _left = Time, _untilTooLate = Time + Patience;

    public bool IsOver => _left <= 0;

    /// <param name="waits">Other words are shown in its place.</param>
    public void Update(float seconds, bool waits)
    {
        _untilTooLate -= seconds;
        if (!waits) _left -= seconds;
        else if (_left < Shortest || _untilTooLate < Shortest) _left = 0;
    }

    /// <summary>The place on the canvas, above a head.</summary>
    public Rectangle PlaceOver(Vector2 head, Headroom headroom)
    {
        var size = _text.Size;
        var x = Math.Clamp(head.X - size.X / 2f, ScreenEdge, Canvas.Width - ScreenEdge - size.X);
        var y = Math.Max(head.Y - size.Y - 44, headroom.Ceiling + Room);
        var place = new Rectangle((int)x - Room, (int)y - Room / 2, size.X + 2 * Room, size.Y + Room);
        // The arrow over a possible target stays in sight.
        foreach (var arrow in headroom.Arrows)
            if (arrow.Intersects(place)) place.Y = Math.Max(headroom.Ceiling, arrow.Top - place.Height);
        return place;
    }

    /// <inheritdoc cref="PlaceOver"/>
    public void Draw(TextPainter painter, SpriteBatch sprites, Vector2 head, Headroom headroom)
    {
        var place = PlaceOver(head, headroom);
        _frame.Draw(sprites, place, Color.White);
        // At the edge of the canvas the head is not under the middle of the words.
        var foot = new Rectangle(Math.Clamp((int)head.X - 24, place.X + 12, Math.Max(place.X + 12, place.Right - 60)), place.Bottom - TailRoot, 48, 44);
        if (_tail.Texture is { } tail) sprites.Draw(tail, foot, Color.White);
        _text.Draw(painter, new(place.X + Room, place.Y + Room / 2));
    }
}
