using System.Diagnostics;

namespace DV;

/// <summary>
/// One call of a screen to the backend. It says who listens, and whoever asks for an answer gets it as what it is:
/// <code>_ = UseCase.Init(Left).withAction(() => shop.Purchase(product, 1)).withErrorAction(Warn).withSuccessAction(bought => Show(bought.purchasedItems)).excute();</code>
/// </summary>
public sealed class UseCase
{
    // Goes along with the operation through all its awaits, so progress reaches the screen that asked, however many others do.
    static readonly AsyncLocal<Action<string>?> Progress = new();

    readonly CancellationToken _left;

    UseCase(CancellationToken left) => _left = left;

    /// <param name="left">Ends the listening: a screen hands its own, so that it hears nothing any more once it is gone.</param>
    public static UseCase Init(CancellationToken left = default) => new(left);

    /// <summary>What to do: an operation of one of the use cases, or several in a row.</summary>
    public UseCase<T> withAction<T>(Func<Task<T>> action) where T : class? => new(action, _left);

    /// <inheritdoc cref="withAction{T}"/>
    public UseCase<object?> withAction(Func<Task> action) => new(async () =>
    {
        await action();
        return null;
    }, _left);

    internal static void Report(string message) => Progress.Value?.Invoke(message);

    /// <summary>Runs an operation whose progress goes to the listener. What is started after it has listeners of its own.</summary>
    internal static async Task<T> Run<T>(Func<Task<T>> action, Action<string>? onUpdate)
    {
        Progress.Value = onUpdate;
        return await action();
    }
}

/// <summary>A call whose screen hears a <typeparamref name="T"/>, or why there is none.</summary>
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

    /// <summary>Hears why the operation ended early.</summary>
    public UseCase<T> withErrorAction(Action<DvRusult.Error> action)
    {
        _onError = action;
        return this;
    }

    /// <summary>Hears the answer when all is done and the session holds what has changed.</summary>
    public UseCase<T> withSuccessAction(Action<T> action)
    {
        _onSuccess = action;
        return this;
    }

    /// <summary>The same for whoever needs no answer.</summary>
    public UseCase<T> withSuccessAction(Action action) => withSuccessAction(_ => action());

    /// <summary>Hears how far a long operation has come.</summary>
    public UseCase<T> withUpdateAction(Action<string> action)
    {
        _onUpdate = action;
        return this;
    }

    /// <summary>Keeps the answer under the key, and takes it from there the next time.</summary>
    public UseCase<T> withCache(CacheSession cacheSession, string cacheKey)
    {
        (_cache, _cacheKey) = (cacheSession, cacheKey);
        return this;
    }

    /// <summary>True asks the server even when an answer is kept.</summary>
    public UseCase<T> withRefresh(bool isRefresh)
    {
        _isRefresh = isRefresh;
        return this;
    }

    /// <summary>Starts the call. It never fails: what goes wrong is told to the error action.</summary>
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
            // A fault of the game must not leave the player behind a loading panel.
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
