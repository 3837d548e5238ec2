namespace DV;

/// <summary>What a screen hears of a call it has made.</summary>
public abstract record DvRusult(DvRusult.Type resultType)
{
    public enum Type
    {
        /// <summary>All is done, and the session holds what has changed.</summary>
        ALL_SUCCESS,

        /// <summary>One request on the way was answered; the session may not know of it yet.</summary>
        PARTIAL_SUCCESS,

        /// <summary>The call has ended here.</summary>
        PARTIAL_ERROR,
    }

    public sealed record Success(Type resultType, object? result) : DvRusult(resultType);

    /// <param name="errorCode">The status of the server's answer, 0 without an answer.</param>
    /// <param name="errorMessage">The reason, as the player may read it.</param>
    public sealed record Error(int errorCode, string errorMessage) : DvRusult(Type.PARTIAL_ERROR);
}

/// <summary>The server could not be asked, or it refused. The operation that needed the answer ends with it.</summary>
public sealed class RequestFailedException(int errorCode, string errorMessage) : Exception(errorMessage)
{
    public int ErrorCode { get; } = errorCode;
}
