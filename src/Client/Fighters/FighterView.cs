using Dorvane.Art.Figures;
using Dorvane.Client.Engine.Pictures;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Fighters;

/// <summary>A fighter or an enemy that stands alive between the widgets of a screen, its feet at the middle of the lower edge.</summary>
public sealed class FighterView : Widget
{
    readonly GameHost _game;
    readonly FigureAnimation _animation;
    double _last;

    public FighterView(GameHost game, FigureLook look, int height)
    {
        (_game, Height, Width) = (game, height, height);
        _animation = new(game.Films.Get(look));
        _animation.Skip(look.Name.Sum(letter => letter) % 97 / 60f);
        _last = game.Clock.Now;
    }

    public FighterView(GameHost game, Fighter fighter, int height) : this(game, FighterLooks.Of(fighter), height) { }

    /// <summary>Looks to the left.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>Drawn as a dark shape: not owned, or not chosen.</summary>
    public bool IsShadow { get; set; }

    public void Play(FigurePose pose, bool holds = false) => _animation.Play(pose, holds);

    public override void InternalRender(RenderContext context)
    {
        _animation.Update((float)(_game.Clock.Now - _last));
        _last = _game.Clock.Now;
        if (_animation.Frame is not { } frame) return;
        // Room above the head for hats and jumps.
        var scale = ActualBounds.Height / (FigureFilm.Height * 1.2f);
        var feet = new Vector2(ActualBounds.Center.X, ActualBounds.Bottom - 12 * scale);
        context.Draw(_game.Films.Shadow, new Rectangle((int)(feet.X - 130 * scale), (int)(feet.Y - 26 * scale), (int)(260 * scale), (int)(56 * scale)), Color.White);
        var (width, height) = ((int)(frame.Texture.Width * scale), (int)(frame.Texture.Height * scale));
        var left = IsMirrored ? frame.Texture.Width - frame.FootX : frame.FootX;
        var place = new Rectangle((int)(feet.X - left * scale), (int)(feet.Y - frame.FootY * scale), width, height);
        context.Draw(frame.Texture, place, frame.Texture.Area(IsMirrored), IsShadow ? new Color(30, 20, 56) : Color.White);
    }
}
