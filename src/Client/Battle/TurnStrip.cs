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

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly IBrush _own, _other;
    readonly List<(Character Fighter, Texture2D? Face, float X)> _faces = [];
    double _seen;

    public TurnStrip(GameHost game, BattleWorld world)
    {
        (_game, _world) = (game, world);
        (_own, _other) = (game.Ui.Frames.Button(Palette.Green).Normal, game.Ui.Frames.Button(Palette.Red).Normal);
        (Width, Height) = (Room, Size + 20);
    }

    /// <summary>The distance from one face to the next. It is smaller when some fighters act twice in a round.</summary>
    int Step => Math.Min(WidestStep, (Room - WidestStep - 10) / Math.Max(1, _faces.Count - 1));

    /// <summary>The width of all current faces.</summary>
    public int Taken => _faces.Count * Step;

    /// <summary>Whose turn it is, and all who come after.</summary>
    public IEnumerable<Character> Order => _faces.Select(static face => face.Fighter);

    public void Show(IReadOnlyList<Character> order)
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

    public override void InternalRender(RenderContext context)
    {
        var share = Ease.Share(10, (float)(_game.Clock.Now - _seen));
        _seen = _game.Clock.Now;
        // The faces of earlier turns are drawn over the others.
        for (var i = _faces.Count - 1; i >= 0; i--)
        {
            var (fighter, face, x) = _faces[i];
            x += (i * Step + (i == 0 ? 0 : 10) - x) * share;
            _faces[i] = (fighter, face ?? _game.Films.Face(_world.Cast.Of(fighter), Size), x);
            var size = i == 0 ? Size + 12 : Size - 6;
            var place = new Rectangle(ActualBounds.X + (int)x, ActualBounds.Y + (i == 0 ? 0 : 8), size, size);
            (_world.IsOwn(fighter) ? _own : _other).Draw(context, place, Color.White);
            if (face is null) continue;
            place.Inflate(-7, -9);
            var losesTurn = fighter.IsHasBuff(Buff.BuffType.Stunned) || _world.Find(fighter) is { IsStaggering: true };
            context.DrawSmooth(face, place, face.Area(isMirrored: !_world.IsOwn(fighter)), losesTurn ? Palette.Muted : Color.White);
            if (losesTurn && _game.Pictures.Request("stunned in the order", static () => IconLibrary.Draw($"buff/{BuffKind.Of(Buff.BuffType.Stunned).Glyph}", StunSize * 2)!) is { } stun)
                context.DrawSmooth(stun, new(place.Right - StunSize + 10, place.Bottom - StunSize + 10, StunSize, StunSize), Color.White);
            if (_world.Cast.IsLeader(fighter) && _game.Pictures.Request("leader's crown", static () => IconLibrary.Draw("ui/crown", CrownSize * 2)!) is { } crown)
                context.DrawSmooth(crown, new(place.Center.X - CrownSize / 2, place.Top - CrownSize / 2, CrownSize, CrownSize), Color.White);
        }
    }
}
