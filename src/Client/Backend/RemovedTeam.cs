using Dorvane.Rules.Records;

namespace DV;

/// <summary>The team that was deleted last. It can come back as it was.</summary>
/// <param name="Place">Where it stood among the others.</param>
/// <param name="Uses">What it was used for, as <see cref="ITeamUseCase.SelectTeam"/> counts that.</param>
public sealed record RemovedTeam(Team Team, int Place, IReadOnlyList<int> Uses);
