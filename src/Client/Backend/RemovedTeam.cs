using Dorvane.Rules.Records;

namespace DV;

/// <summary>The last deleted team, with all that is needed to restore it.</summary>
/// <param name="Place">Its index in the list of teams.</param>
/// <param name="Uses">What it was selected for, in the numbers of <see cref="ITeamUseCase.SelectTeam"/>.</param>
public sealed record RemovedTeam(Team Team, int Place, IReadOnlyList<int> Uses);
