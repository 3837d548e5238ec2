using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Finale;

/// <summary>One of the pictures that a great victory is told in.</summary>
abstract class FinalePicture(GameHost game) : IDisposable
{
    protected GameHost Game { get; } = game;

    /// <summary>Its words, over everything it draws.</summary>
    public ShowLayer Root { get; } = new();

    /// <summary>How long it stays when nobody clicks.</summary>
    public abstract float Length { get; }

    /// <summary>Draws what it needs, while the picture before is still seen.</summary>
    public abstract Task Prepare();

    public abstract void Start(Clock clock);
    public virtual void Update(float seconds) { }
    public abstract void Draw(SpriteBatch sprites);
    public virtual void Dispose() { }
}
