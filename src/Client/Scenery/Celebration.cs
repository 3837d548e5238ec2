/*
 * Moves and draws confetti and sparks together. Update has to run each frame for them to move, and
 * Draw opens its own batches, so the caller's batch must be closed before.
 */
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>Confetti and sparks, for a victory or a new fighter.</summary>
sealed class Celebration(GameHost game)
{
    readonly Confetti _confetti = new(game.Pictures.White);
    readonly Particles _particles = new(game.Pictures);

    public void Throw(string sparks, Vector2 place, float size) => _particles.Throw(sparks, place, size);

    public void Update(float seconds, bool isRaining = true)
    {
        _particles.Update(seconds);
        // Without rain the confetti stops where it is, but is still drawn.
        if (isRaining) _confetti.Update(seconds);
    }

    public void Draw(SpriteBatch sprites)
    {
        sprites.Begin(blendState: BlendState.NonPremultiplied, transformMatrix: Canvas.Transform);
        _confetti.Draw(sprites);
        sprites.End();
        // A batch has one blend state, so the sparks, which add light, need a second one.
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        _particles.Draw(sprites);
        sprites.End();
    }
}
