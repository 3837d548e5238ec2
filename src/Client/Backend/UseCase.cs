using System.Diagnostics;

namespace DV;

/// <summary>
/// A call from a screen to the backend, with handlers for its result, errors and progress:
/// <code>_ = UseCase.Init(Left).withAction(() => shop.Purchase(product, 1)).withErrorAction(Warn).withSuccessAction(bought => Show(bought.purchasedItems)).excute();</code>
/// </summary>
public sealed class UseCase
{
    // Stays with an operation through all its awaits, so that progress is reported to the right screen even if several operations are running.
    static readonly AsyncLocal<Action<string>?> Progress = new();

    readonly CancellationToken _left;

    UseCase(CancellationToken left) => _left = left;

    /// <param name="left">Cancelled by the screen when it closes, so that no handler is called afterwards.</param>
    public static UseCase Init(CancellationToken left = default) => new(left);

    /// <summary>The operation: one of the use cases, or several in a row.</summary>
    public UseCase<T> withAction<T>(Func<Task<T>> action) where T : class? => new(action, _left);

    /// <inheritdoc cref="withAction{T}"/>
    public UseCase<object?> withAction(Func<Task> action) => new(async () =>
    {
        await action();
        return null;
    }, _left);

    internal static void Report(string message) => Progress.Value?.Invoke(message);

    /// <summary>Runs an operation that reports its progress to <paramref name="onUpdate"/>. Later operations of the caller have their own handlers.</summary>
    internal static async Task<T> Run<T>(Func<Task<T>> action, Action<string>? onUpdate)
    {
        Progress.Value = onUpdate;
        return await action();
    }
}

/// <summary>A call that ends with a <typeparamref name="T"/> or an error.</summary>
public sealed class UseCase<T> where T : class?
{
    readonly Func<Task<T>> _action;
    readonly CancellationToken _left;
    Action<DvRusult.Error>? _onError;
    Action<T>? _onSuccess;
    Action<string>? _onUpdate;
    CacheSession? _cache;
    string _cacheKey = "";
    bool _isRefresh;

    internal UseCase(Func<Task<T>> action, CancellationToken left) => (_action, _left) = (action, left);

    /// <summary>Called with the reason if the operation fails.</summary>
    public UseCase<T> withErrorAction(Action<DvRusult.Error> action)
    {
        _onError = action;
        return this;
    }

    /// <summary>Called with the answer, after the session has been updated.</summary>
    public UseCase<T> withSuccessAction(Action<T> action)
    {
        _onSuccess = action;
        return this;
    }

    /// <summary>For handlers that don't need the answer.</summary>
    public UseCase<T> withSuccessAction(Action action) => withSuccessAction(_ => action());

    /// <summary>Called with the progress of a long operation.</summary>
    public UseCase<T> withUpdateAction(Action<string> action)
    {
        _onUpdate = action;
        return this;
    }

    /// <summary>Stores the answer under this key, and uses it for the next call.</summary>
    public UseCase<T> withCache(CacheSession cacheSession, string cacheKey)
    {
        (_cache, _cacheKey) = (cacheSession, cacheKey);
        return this;
    }

    /// <summary>If true, the server is asked even if there is a stored answer.</summary>
    public UseCase<T> withRefresh(bool isRefresh)
    {
        _isRefresh = isRefresh;
        return this;
    }

    /// <summary>Starts the call. Never throws: all errors are passed to the error handler.</summary>
    public async Task excute()
    {
        try
        {
            var answer = await GetAnswer();
            if (!_left.IsCancellationRequested) _onSuccess?.Invoke(answer);
        }
        catch (RequestFailedException failure)
        {
            Fail(failure.ErrorCode, failure.Message);
        }
        catch (Exception fault)
        {
            // Unexpected exceptions are passed on as well, so that the player isn't left with a loading panel.
            Trace.TraceError(fault.ToString());
            Fail(0, fault.Message);
        }
    }

    async Task<T> GetAnswer()
    {
        if (!_isRefresh && _cache?.LoadObject<T>(_cacheKey) is { } kept) return kept;
        var answer = await UseCase.Run(_action, Update);
        _cache?.SaveObject(_cacheKey, answer);
        return answer;
    }

    void Update(string message)
    {
        if (!_left.IsCancellationRequested) _onUpdate?.Invoke(message);
    }

    void Fail(int code, string message)
    {
        if (!_left.IsCancellationRequested) _onError?.Invoke(new(code, message));
    }
}
