using Dorvane.Rules.Records;

namespace DV;

/// <summary>The odds of coaching a new fighter.</summary>
public interface IMintingUseCase
{
    PotentialOutcome GetPotentialOutcome(Fighter coach1, Fighter coach2);
}
