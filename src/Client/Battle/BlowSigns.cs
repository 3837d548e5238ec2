using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>Keeps the signs of a <see cref="ComingBlow"/> above the heads, off each other and off all that has to be read first, and draws the sparks that fly there from the enemy.</summary>
sealed class BlowSigns(GameHost game, BattleWorld world)
{
    /// <summary>The tail with which a sign points down at a fighter, and which part of the sign it is.</summary>
    public const int TailHigh = 30, TailWide = 36;
    const int Foot = 1;

    /// <summary>How far a sign is above the head and from the edge.</summary>
    const int Above = 18, Edge = 8;

    /// <summary>How many sparks are on the way to a target, how high they fly, and how many places they advance in a second.</summary>
    const int Sparks = 16;
    const float Arc = 70, SparkSpeed = 2.2f;

    /// <summary>For so many seconds a new sign looks for its place, because the camera still moves. Then it stays there, as long as the place is free.</summary>
    const float Settling = 1;

    readonly SignRoom _room = new();
    Rectangle _order;

    /// <summary>Where each sign is, seen from its fighter, and since when it is shown.</summary>
    readonly Dictionary<Panel, (Point Place, float Since)> _settled = [];

    public void Clear() => _settled.Clear();

    /// <summary>Draws sparks from the strikers to the signs over their targets.</summary>
    public void DrawSparks(SpriteBatch sprites, List<(Character Striker, FighterBody Body, Panel Sign, (int Low, int High) Loss)> signs, Color tone)
    {
        if (signs.Count == 0) return;
        var time = (float)game.Clock.Now;
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        foreach (var (enemy, body, sign, _) in signs)
        {
            if (!sign.Visible || enemy == body.Fighter || world.Find(enemy) is not { } striker) continue;
            var (from, to) = (striker.Head, new Vector2(sign.Left + sign.Width!.Value / 2, sign.Top + (sign.Height!.Value - TailHigh) / 2));
            var top = new Vector2((from.X + to.X) / 2, Math.Min(from.Y, to.Y) - Arc);
            for (var spark = 0; spark < Sparks; spark++)
            {
                var way = (spark + time * SparkSpeed % 1) / Sparks;
                var place = Vector2.Lerp(Vector2.Lerp(from, top, way), Vector2.Lerp(top, to, way), way);
                if (IsOverSpeech(place)) continue;
                var strength = MathF.Sin(way * MathF.PI);
                sprites.Draw(world.Picture.Coin, place, null, tone * strength, 0, new Vector2(34), .12f + .12f * way, SpriteEffects.None, 0);
            }
        }
        sprites.End();
    }

    /// <summary>Takes the room that is needed for other things. Then the signs can be put, the most important one first.</summary>
    /// <param name="order">The place of the tags below the turn order.</param>
    public void Begin(Rectangle order, Targeting? targets)
    {
        _room.Clear();
        _room.Take(_order = order);
        foreach (var body in world.Bodies) _room.Take(body.Face);
        targets?.Signs.TakeRoom(_room);
    }

    /// <summary>Puts a sign above a fighter, or beside what is there already. Its tail still points at the head. Without any room, it isn't shown.</summary>
    /// <param name="isDeadly">It is about a fighter's last HP, so older texts make room.</param>
    public void Put(Panel sign, FighterBody body, bool isDeadly = false)
    {
        var (head, width, height, now) = ((int)body.Head.X, sign.Width!.Value, sign.Height!.Value, (float)game.Clock.Now);
        var (fighter, highest) = (new Point(head, body.Place.Top), Math.Max(BattleStatus.Bottom, world.Headroom.Ceiling + Edge));
        var (kept, since) = _settled.GetValueOrDefault(sign, (default, now));
        if (now - since < Settling || _room.Keep(new(fighter + kept, new(width, height)), highest) is not { } place)
            place = _room.Find(new(Math.Clamp(head - width / 2, Edge, Canvas.Width - width - Edge), fighter.Y - Above - height, width, height), highest, head);
        // Without any room, it is rather over the marks of a choice than behind the tags.
        if (place.Intersects(_order) && _order.Right < head + width / 2) place.X = _order.Right + Edge;
        _settled[sign] = (place.Location - fighter, since);
        (sign.Left, sign.Top) = (place.X, place.Y);
        sign.Widgets[Foot].Left = Math.Clamp(head - place.X - TailWide / 2, TailWide / 2, width - TailWide * 3 / 2);
        if (isDeadly) world.GiveWay(place);
        sign.Visible = (isDeadly || !_room.IsFull && body is { HasWords: false, IsSpeaking: false } && !world.HasWordsIn(place)) && !IsCovering(place);
    }

    /// <summary>What has just happened to a fighter is read before a tag in the same place, and so are banners and praise.</summary>
    public bool IsUnreadable(Rectangle tag) => IsCovering(tag) || world.Headroom.Praise.Intersects(tag) || world.HasWordsIn(tag);

    /// <summary>A spark would lie over a speech bubble.</summary>
    bool IsOverSpeech(Vector2 spark)
    {
        if (spark.Y < world.Headroom.Ceiling) return true;
        foreach (var body in world.Bodies)
            if (body.IsSpeaking && body.Bubble.Contains(spark)) return true;
        return false;
    }

    /// <summary>A sign would lie over what a fighter says, or over a banner.</summary>
    bool IsCovering(Rectangle sign)
    {
        if (world.Headroom.HasBanner) return true;
        foreach (var body in world.Bodies)
            if (body.IsSpeaking && body.Bubble.Intersects(sign)) return true;
        return false;
    }
}
