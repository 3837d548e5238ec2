using Dorvane.Art.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>A screen with a place as its background.</summary>
/// <param name="tint">The colour of the light.</param>
/// <param name="isShaded">Darkens the top and bottom, so that texts are readable. Places that were made for their screen are dark there already.</param>
public abstract class PlaceScene(GameHost game, Color tint, bool isShaded = true) : Scene(game)
{
    /// <summary>The path of its backdrop.</summary>
    protected abstract string Place { get; }

    /// <inheritdoc cref="Surroundings.IsArena"/>
    protected virtual bool IsArena => false;

    /// <inheritdoc cref="Surroundings.Decoration"/>
    protected virtual Backdrop? Decoration => null;

    private protected StageBackdrop Backdrop { get; } = new(game, tint) { IsShaded = isShaded };

    public override Task Prepare(IProgress<float> progress)
    {
        (Backdrop.IsArena, Backdrop.Decoration) = (IsArena, Decoration);
        return Backdrop.Prepare(Place);
    }

    public override void Update(float seconds) => Backdrop.Update(seconds);
    public override void Draw(SpriteBatch sprites) => Backdrop.Draw();
    public override void End() => Backdrop.Dispose();
}
