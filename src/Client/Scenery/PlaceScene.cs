using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>A screen with a place behind its widgets. It only says which.</summary>
/// <param name="game">The running game.</param>
/// <param name="tint">The light there.</param>
/// <param name="isShaded">Dark above and below, where there is something to read. A place that is made for its screen is so by itself.</param>
public abstract class PlaceScene(GameHost game, Color tint, bool isShaded = true) : Scene(game)
{
    /// <summary>The path of its backdrop.</summary>
    protected abstract string Place { get; }

    /// <inheritdoc cref="Surroundings.IsArena"/>
    protected virtual bool IsArena => false;

    private protected StageBackdrop Backdrop { get; } = new(game, tint) { IsShaded = isShaded };

    public override Task Prepare(IProgress<float> progress)
    {
        Backdrop.IsArena = IsArena;
        return Backdrop.Prepare(Place);
    }

    public override void Update(float seconds) => Backdrop.Update(seconds);
    public override void Draw(SpriteBatch sprites) => Backdrop.Draw();
    public override void End() => Backdrop.Dispose();
}
