namespace DV;

/// <summary>The result of a call that failed. A successful one returns its answer.</summary>
public static class DvRusult
{
    /// <param name="errorCode">The HTTP status of the answer; 0 if there was none.</param>
    /// <param name="errorMessage">The reason, in words for the player.</param>
    public sealed record Error(int errorCode, string errorMessage);
}

/// <summary>Thrown if the server can't be reached or refuses a request. It ends the whole operation.</summary>
public sealed class RequestFailedException(int errorCode, string errorMessage) : Exception(errorMessage)
{
    public int ErrorCode { get; } = errorCode;
}
