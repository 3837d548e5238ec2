using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>An effect on an <see cref="EffectStage"/>.</summary>
sealed class EffectView : Widget
{
    readonly GameHost _game;
    readonly VFXCore.VFXEffect _effect;
    readonly Vector2 _home, _anchor;
    readonly float _zoom, _size;
    readonly bool _isMirrored, _loops;
    FigureLight _light;

    /// <param name="entry">How the skill shows the effect.</param>
    /// <param name="home">The default position.</param>
    /// <param name="zoom">Pixels per unit of the battlefield.</param>
    /// <param name="isMirrored">Whether the attack comes from the right.</param>
    /// <param name="loops">Whether the effect repeats, instead of playing once.</param>
    public EffectView(GameHost game, VFXCore.VFXEffect effect, SkillCore.VFXEffectData entry, Vector2 home, float zoom, bool isMirrored, bool loops)
    {
        (_game, _effect, _home, _zoom, _size, _isMirrored, _loops) = (game, effect, home, zoom, EffectFilms.Size * zoom * entry.scale, isMirrored, loops);
        var film = Art.Effects.Effects.Find(effect.pathPrefab)!;
        _anchor = new Vector2(film.Anchor.X, film.Anchor.Y) * _size;
        this.Sized((int)(film.Width * _size), (int)(film.Height * _size)).At(0, 0);
        (Id, ZIndex, Position) = (effect.ID, entry.layer == VFXCore.VFXLayer.Back ? -1 : 1, entry.position);
        _light = Light();
    }

    /// <summary>The offset from the default position, to the right and up, in units of the battlefield.</summary>
    public Vector2 Position
    {
        get;
        set
        {
            field = value;
            var corner = _home + new Vector2(value.X, -value.Y) * _zoom - _anchor;
            (Left, Top) = ((int)corner.X, (int)corner.Y);
        }
    }

    /// <summary>Converts a point on the canvas to a <see cref="Position"/>.</summary>
    public Vector2 PositionOf(Point place)
    {
        var way = (place - Parent.Place().Location).ToVector2() - _home;
        return new Vector2(way.X, -way.Y) / _zoom;
    }

    public void Restart() => _light = Light();

    public override void InternalRender(RenderContext context)
    {
        if (!_light.IsOver) _light.Fill(context, ActualBounds);
    }

    FigureLight Light() => new(_game, _effect.pathPrefab, _loops)
    {
        Color = new((byte)(_effect.colour >> 16), (byte)(_effect.colour >> 8), (byte)_effect.colour),
        IsMirrored = _isMirrored,
    };
}
