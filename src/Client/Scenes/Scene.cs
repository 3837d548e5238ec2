using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>
/// One place of the game: the lobby, a battle. It is made, prepares what takes time, and starts when the scene before it has ended.
/// Its timed routines end with it.
/// </summary>
public abstract class Scene(GameHost game)
{
    readonly CancellationTokenSource _left = new();

    protected GameHost Game { get; } = game;

    /// <summary>Tells whoever works for this scene that the player has gone elsewhere.</summary>
    public CancellationToken Left => _left.Token;

    public Clock Clock { get; } = new();

    /// <summary>It opens a curtain of its own, or goes on where the scene before it was, and needs no light that comes slowly.</summary>
    public virtual bool HasCurtain => false;

    /// <summary>Holds the scene's widgets.</summary>
    public Panel Root { get; } = new();

    /// <summary>Work that may take longer than a frame, while the old scene is still there. Reports 0 to 1.</summary>
    public virtual Task Prepare(IProgress<float> progress) => Task.CompletedTask;

    public virtual void Start() { }
    public virtual void Update(float seconds) { }

    /// <summary>What lies behind the widgets.</summary>
    public virtual void Draw(SpriteBatch sprites) { }

    /// <summary>The player is about to leave. Whatever the next scene shall know is settled here: it gets ready before this one ends.</summary>
    public virtual void Settle() { }

    public virtual void End() { }

    internal void Leave()
    {
        _left.Cancel();
        End();
        Clock.StopAll();
    }

    /// <summary>Escape, when no popup wants it.</summary>
    public virtual void GoBack() { }
}
