namespace Dorvane.Rules.Messages;

/// <summary>The game's own use of HTTP headers.</summary>
public static class RequestHeaders
{
    /// <summary>A number that the client gives to each change. After a lost answer the request is repeated with the same number, so nothing happens twice.</summary>
    public const string ChangeNumber = "Idempotency-Key";
}
