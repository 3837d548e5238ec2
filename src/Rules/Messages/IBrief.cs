namespace Dorvane.Rules.Messages;

/// <summary>Marks a record of which many are kept: fields that say nothing aren't written. One that is missing has its first value when it is read.</summary>
public interface IBrief;
