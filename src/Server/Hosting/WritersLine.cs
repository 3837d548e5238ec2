using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The database has room for one writer; the others stand in line here. <c>await line</c> goes on when the turn has come, and <see cref="Leave"/> ends it.
/// One thread serves them all, so nobody has to be woken between two writers, which takes longer than writing.
/// </summary>
sealed class WritersLine : INotifyCompletion
{
    readonly BlockingCollection<Action> _waiting = [];
    readonly SemaphoreSlim _free = new(0);

    public WritersLine() => new Thread(Serve) { IsBackground = true, Name = "Writers" }.Start();

    void Serve()
    {
        foreach (var turn in _waiting.GetConsumingEnumerable())
        {
            turn();
            // A request that went on elsewhere still has its turn.
            _free.Wait();
        }
    }

    public void Leave() => _free.Release();

    public void Close() => _waiting.CompleteAdding();

    // What await asks for.
    public WritersLine GetAwaiter() => this;
    public bool IsCompleted => false;
    public void OnCompleted(Action goOn) => _waiting.Add(goOn);
    public void GetResult() { }
}
