namespace Dorvane.Rules.Messages;

/// <summary>Marks records that are stored in large numbers. Empty fields aren't written, and missing ones keep their initial value.</summary>
public interface IBrief;
