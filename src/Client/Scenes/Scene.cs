using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>
/// A screen or a battle. After its creation, <see cref="Prepare"/> does what takes time, and the scene starts when the previous one has ended.
/// Its timed routines end with it.
/// </summary>
public abstract class Scene(GameHost game)
{
    readonly CancellationTokenSource _left = new();

    protected GameHost Game { get; } = game;

    /// <summary>Cancelled when the player leaves the scene, to end the work that is done for it.</summary>
    public CancellationToken Left => _left.Token;

    public Clock Clock { get; } = new();

    /// <summary>Whether the scene opens with an effect of its own, or continues in the place of the previous one, so that it needn't fade in from black.</summary>
    public virtual bool HasCurtain => false;

    /// <summary>The most seconds that pass here in one frame.</summary>
    public virtual float LongestFrame => GameHost.LongestFrame;

    /// <summary>What the player reads when it takes long to prepare.</summary>
    public virtual string Prospect => "GETTING READY";

    /// <summary>The root of the scene's widgets.</summary>
    public Panel Root { get; } = new();

    /// <summary>Does work that can take longer than a frame, while the old scene is still shown. Reports its progress from 0 to 1.</summary>
    public virtual Task Prepare(IProgress<float> progress) => Task.CompletedTask;

    public virtual void Start() { }
    public virtual void Update(float seconds) { }

    /// <summary>Draws what is behind the widgets.</summary>
    public virtual void Draw(SpriteBatch sprites) { }

    /// <summary>Called when the player is about to leave. Changes that the next scene needs have to be made here, because it is prepared before this one ends.</summary>
    public virtual void Settle() { }

    public virtual void End() { }

    /// <summary>Ends the work that is done for the scene. That is all there is to do if the player goes elsewhere before it starts.</summary>
    internal void Abandon() => _left.Cancel();

    internal void Leave()
    {
        Abandon();
        End();
        Clock.StopAll();
    }

    /// <summary>Called for Escape, unless a popup handles it.</summary>
    public virtual void GoBack() { }

    /// <summary>Called when the player closes the window. Returns true if the scene asks whether that is meant, and false if nothing would be lost.</summary>
    public virtual bool AsksToStay() => false;
}
