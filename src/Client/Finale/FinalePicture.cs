using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Finale;

/// <summary>One of the pictures shown after an important victory.</summary>
abstract class FinalePicture(GameHost game) : IDisposable
{
    protected GameHost Game { get; } = game;

    /// <summary>The texts in front of the picture.</summary>
    public ShowLayer Root { get; } = new();

    /// <summary>How long the picture stays without a click, in seconds. Null if there is something to read: it waits for the click.</summary>
    public virtual float? Length => null;

    /// <summary>Whether everything has appeared. Before that, a click only speeds it up.</summary>
    public virtual bool IsTold => true;

    /// <summary>Draws what the picture needs, while the previous one is still shown.</summary>
    public abstract Task Prepare();

    public abstract void Start(Clock clock);
    public virtual void Update(float seconds) { }
    public abstract void Draw(SpriteBatch sprites);
    public virtual void Dispose() { }
}
