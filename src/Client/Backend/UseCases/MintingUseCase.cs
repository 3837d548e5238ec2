/*
 * Hands both coaches to Coaching.Of and returns its outcome, keeping no state.
 */
using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IMintingUseCase"/>
sealed class MintingUseCase : IMintingUseCase
{
    public PotentialOutcome GetPotentialOutcome(Fighter coach1, Fighter coach2) => Coaching.Of(coach1, coach2);
}
