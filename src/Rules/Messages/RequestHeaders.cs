namespace Dorvane.Rules.Messages;

/// <summary>What a request says beside its body.</summary>
public static class RequestHeaders
{
    /// <summary>A number that the game gives to each change. Whoever asks again, because the answer was lost, sends the same one: nothing happens twice.</summary>
    public const string ChangeNumber = "Idempotency-Key";
}
