using System.Diagnostics;

namespace DV;

/// <summary>
/// One call of a screen to the backend. Everything that is answered on its way comes back to the screen that made it,
/// however many calls are under way:
/// <code>UseCase.Init().withAction(() => user.GetUserStatus(false, true)).withErrorAction(Warn).withSuccessAction(Show).excute();</code>
/// </summary>
public sealed class UseCase
{
    // Goes along with the operation through all its awaits, so no operation has to hand its caller on.
    static readonly AsyncLocal<UseCase?> Running = new();

    Func<Task> _action = () => Task.CompletedTask;
    Action<DvRusult.Error>? _onError;
    Action<DvRusult.Success>? _onSuccess;
    Action<string>? _onUpdate;
    CacheSession? _cache;
    string _cacheKey = "";
    Type? _cachedReply;
    bool _isRefresh;

    /// <summary>The call that the current code works for; null when nobody listens.</summary>
    internal static UseCase? Current => Running.Value;

    public static UseCase Init() => new();

    /// <summary>What to do: an operation of one of the use cases.</summary>
    public UseCase withAction(Func<Task> action)
    {
        _action = action;
        return this;
    }

    /// <summary>Hears why the operation ended early, once at most.</summary>
    public UseCase withErrorAction(Action<DvRusult.Error> action)
    {
        _onError = action;
        return this;
    }

    /// <summary>Hears of each answered request, and of the end with <see cref="DvRusult.Type.ALL_SUCCESS"/>.</summary>
    public UseCase withSuccessAction(Action<DvRusult.Success> action)
    {
        _onSuccess = action;
        return this;
    }

    public UseCase withUpdateAction(Action<string> action)
    {
        _onUpdate = action;
        return this;
    }

    /// <summary>Keeps the answer under the key, and takes it from there the next time. Needs <see cref="excute{T}"/>.</summary>
    public UseCase withCache(CacheSession cacheSession, string cacheKey)
    {
        (_cache, _cacheKey) = (cacheSession, cacheKey);
        return this;
    }

    /// <summary>True asks the server even when an answer is kept.</summary>
    public UseCase withRefresh(bool isRefresh)
    {
        _isRefresh = isRefresh;
        return this;
    }

    /// <summary>Starts the call. It never fails: what goes wrong is told to the error action.</summary>
    public async Task excute()
    {
        Running.Value = this;
        try
        {
            await _action();
        }
        catch (RequestFailedException failure)
        {
            Tell(_onError, new DvRusult.Error(failure.ErrorCode, failure.Message));
        }
        catch (Exception fault)
        {
            // A fault of the game must not leave the player behind a loading panel.
            Trace.TraceError(fault.ToString());
            Tell(_onError, new DvRusult.Error(0, fault.Message));
        }
    }

    /// <summary>The same for a call whose answer of type <typeparamref name="T"/> may be kept.</summary>
    public Task excute<T>() where T : class
    {
        _cachedReply = typeof(T);
        if (_isRefresh || _cache?.LoadObject<T>(_cacheKey) is not { } kept) return excute();
        Tell(_onSuccess, new DvRusult.Success(DvRusult.Type.ALL_SUCCESS, kept));
        return Task.CompletedTask;
    }

    internal void Answered(object reply, string text)
    {
        if (reply.GetType() == _cachedReply) _cache?.SaveStringObject(_cacheKey, text);
        Tell(_onSuccess, new DvRusult.Success(DvRusult.Type.PARTIAL_SUCCESS, reply));
    }

    internal void Finished(object? result) => Tell(_onSuccess, new DvRusult.Success(DvRusult.Type.ALL_SUCCESS, result));

    internal void Updated(string message) => Tell(_onUpdate, message);

    static void Tell<T>(Action<T>? listener, T news)
    {
        // What the screen starts on hearing this is a call of its own.
        var running = Running.Value;
        Running.Value = null;
        try
        {
            listener?.Invoke(news);
        }
        finally
        {
            Running.Value = running;
        }
    }
}
