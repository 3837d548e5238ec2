using Dorvane.Art.Icons;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>The faces of the fighters in the order of their turns, from the left. When a turn is over, the others move up.</summary>
public sealed class TurnStrip : Widget
{
    /// <summary>The width of a face.</summary>
    public const int Size = 78;

    const int WidestStep = 86, Room = 740, CrownSize = 34, StunSize = 40;

    /// <summary>How far the first face is larger than the others, and what is between it and them.</summary>
    const int FirstGap = 10;

    /// <summary>What is between this round and the next one.</summary>
    const int RoundGap = 44;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly IBrush _own, _other;
    readonly List<(Character Fighter, Texture2D? Face, float X)> _faces = [];
    double _seen;

    /// <summary>The fighters that could open the next round, and how many faces belong to this one.</summary>
    IReadOnlyList<Character> _next = [];
    int _ofRound;

    public TurnStrip(GameHost game, BattleWorld world)
    {
        (_game, _world) = (game, world);
        (_own, _other) = (game.Ui.Frames.Button(Palette.Green).Normal, game.Ui.Frames.Button(Palette.Red).Normal);
        (Width, Height) = (Room, Size + 20);
    }

    /// <summary>The distance from one face to the next. It is smaller when some fighters act twice in a round.</summary>
    int Step => Math.Min(WidestStep, (Room - WidestStep - FirstGap) / Math.Max(1, _faces.Count - 1));

    /// <summary>The width of all current faces.</summary>
    public int Taken => _faces.Count * Step;

    /// <summary>The fighter whose turn it is, and all that come after it.</summary>
    public IEnumerable<Character> Order => _faces.Take(_ofRound).Select(static face => face.Fighter);

    public void Show(IReadOnlyList<Character> order)
    {
        _ofRound = order.Count;
        Arrange([.. order, .. _next]);
    }

    /// <summary>Shows behind a gap the fighters that could open the next round.</summary>
    public void ShowNext(IReadOnlyList<Character> next)
    {
        if (next.Count == 0 && _next.Count == 0) return;
        _next = next;
        Arrange([.. Order, .. next]);
    }

    /// <summary>The middle of a fighter's face on the canvas, once it has moved there. Null if it isn't shown.</summary>
    /// <param name="turn">Counts the faces of the same fighter.</param>
    public int? MiddleOf(Character fighter, int turn)
    {
        for (var i = 0; i < _faces.Count; i++)
            if (_faces[i].Fighter == fighter && turn-- == 0) return Left + LeftOf(i) + SizeOf(i) / 2;
        return null;
    }

    int LeftOf(int place) => place * Step + (place == 0 ? 0 : FirstGap) + (place < _ofRound ? 0 : RoundGap);

    static int SizeOf(int place) => place == 0 ? Size + 12 : Size - 6;

    void Arrange(IReadOnlyList<Character> order)
    {
        var before = _faces.ToList();
        _faces.Clear();
        for (var i = 0; i < order.Count; i++)
        {
            var at = before.FindIndex(face => face.Fighter == order[i]);
            _faces.Add((order[i], _game.Films.Face(_world.Cast.Of(order[i]), Size), at < 0 ? (i + 2) * WidestStep : before[at].X));
            if (at >= 0) before.RemoveAt(at);
        }
    }

    /// <summary>The fighter whose face is at a place of the canvas.</summary>
    public Character? FighterAt(Point place)
    {
        var inside = place - this.Place().Location;
        if (!ActualBounds.Contains(inside)) return null;
        foreach (var (fighter, _, x) in _faces)
            if (inside.X - ActualBounds.X - x is >= 0 and < Size) return fighter;
        return null;
    }

    static SkiaSharp.SKBitmap DrawStun() => IconLibrary.Draw($"buff/{BuffKind.Of(Buff.BuffType.Stunned).Glyph}", StunSize * 2)!;

    public override void InternalRender(RenderContext context)
    {
        var share = Ease.Share(10, (float)(_game.Clock.Now - _seen));
        _seen = _game.Clock.Now;
        // The faces of earlier turns are drawn over the others.
        for (var i = _faces.Count - 1; i >= 0; i--)
        {
            var (fighter, face, x) = _faces[i];
            x += (LeftOf(i) - x) * share;
            _faces[i] = (fighter, face ?? _game.Films.Face(_world.Cast.Of(fighter), Size), x);
            var size = SizeOf(i);
            var place = new Rectangle(ActualBounds.X + (int)x, ActualBounds.Y + (i == 0 ? 0 : 8), size, size);
            (_world.IsOwn(fighter) ? _own : _other).Draw(context, place, Color.White);
            if (face is null) continue;
            place.Inflate(-7, -9);
            var losesTurn = fighter.IsHasBuff(Buff.BuffType.Stunned) || _world.Find(fighter) is { Posture.IsStaggering: true };
            context.DrawSmooth(face, place, face.Area(isMirrored: !_world.IsOwn(fighter)), losesTurn ? Palette.Muted : Color.White);
            if (losesTurn && _game.Pictures.Request("stunned in the order", DrawStun) is { } stun)
                context.DrawSmooth(stun, new(place.Right - StunSize + 10, place.Bottom - StunSize + 10, StunSize, StunSize), Color.White);
            if (_world.Cast.IsLeader(fighter) && _game.Pictures.Request("leader's crown", static () => IconLibrary.Draw("ui/crown", CrownSize * 2)!) is { } crown)
                context.DrawSmooth(crown, new(place.Center.X - CrownSize / 2, place.Top - CrownSize / 2, CrownSize, CrownSize), Color.White);
        }
    }
}
