namespace DV;

/// <summary>How a call ends that did not work out. One that did ends with its answer.</summary>
public static class DvRusult
{
    /// <param name="errorCode">The status of the server's answer, 0 without an answer.</param>
    /// <param name="errorMessage">The reason, as the player may read it.</param>
    public sealed record Error(int errorCode, string errorMessage);
}

/// <summary>The server could not be asked, or it refused. The operation that needed the answer ends with it.</summary>
public sealed class RequestFailedException(int errorCode, string errorMessage) : Exception(errorMessage)
{
    public int ErrorCode { get; } = errorCode;
}
