using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the player reads about a new fighter who could stand in for a member of the team.</summary>
/// <param name="team">The team as it is.</param>
sealed class OfferWords(GameHost game, Proposal proposal, Fighter?[] team)
{
    readonly Fighter _comer = proposal.Who;
    readonly string _name = TextMarkup.Plain(proposal.Who.name), _leaver = TextMarkup.Plain(proposal.Leaver?.name ?? "");
    readonly CatchUp? _training = proposal.TrainingIn(game);

    /// <summary>The fighter makes the team stronger, now or after a training. Nothing should be paid for anybody else.</summary>
    public bool Belongs => !proposal.IsOpen;

    /// <summary>"Bishop, Juno and Slate"</summary>
    public static string NamesOf(IReadOnlyCollection<Fighter> fighters) => Phrases.List([.. fighters.Select(static fighter => TextMarkup.Plain(fighter.name))]);

    /// <summary>The player should let the new fighter into the team now.</summary>
    public bool Recommends => Belongs && _training is null or { IsMet: true };

    /// <summary>The training that comes with joining. Null if the new fighter joins as it is.</summary>
    public CatchUp? Training => Recommends ? _training : null;

    /// <summary>The training that brings the fighter into the team, or closer to it, as far as the player can pay. Null if that is no level, or if it isn't worth it.</summary>
    public CatchUp? Entry => Recommends ? _training : Belongs ? CatchUp.Toward(game, _comer, proposal.Level) : null;

    /// <summary>The fighter should be trained now, and joins the team later.</summary>
    public bool IsToTrain => !Recommends && Entry is not null;

    /// <summary>Where the player wins what is missing for the next level. Null if nothing is missing, or if it isn't worth it.</summary>
    public PaySource? Source => !Recommends && Belongs && Entry is null && Lack is { } lack ? PaySource.Of(game, lack, Price) : null;

    List<Cost> Price => [.. LevelPrice.Of(game, _comer)];

    Cost? Lack => Price.Find(static cost => !cost.IsMet);

    /// <summary>What the team can do then and what it can't any more. A training gets no power, because the player chooses what is trained.</summary>
    string Difference => TeamTalents.Compare(game, proposal.LineUp, team, proposal.NeedsTraining ? 0 : proposal.Gain);

    /// <summary>The advice in a few words.</summary>
    public string Brief => proposal.NeedsTraining ? $"<color=good>Can make your team stronger</color> from level {proposal.Level} on"
        : Helps ? Difference
        : MasterElementData.Find(_comer.element)?.Strong is { Length: > 0 } beaten ? $"<color=good>Strong against {string.Join(" and ", beaten)}</color> in the arena" : "";

    bool Helps => Belongs || proposal.Gain > 0;

    public string Tell()
    {
        List<string> differences =
        [
            Difference,
            TrainedSkills.TellLoss(game, proposal.LineUp, team),
            Proposal.LosesCombination(game, proposal.LineUp, team) ? $"Without {_leaver}, nobody could call a team combination." : "",
        ];
        string[] lines = [Helps ? "" : TellTalent(), TellChange(), .. differences, proposal.NeedsTraining ? TellPrice() : ""];
        return string.Join('\n', lines.Where(static line => line.Length > 0));
    }

    string TellChange() => proposal.NeedsTraining ? $"At level {proposal.Level}, {_name} can make your team stronger in place of {_leaver}." : "";

    /// <summary>"240 GRIT missing for level 4. The Street 09 pays 120 GRIT."</summary>
    string TellPrice() => Lack is not { } lack ? "" : $"<color=gold>{LevelPrice.TellLack(Price)}</color> missing for level {_comer.level + 1}. {PaySource.Of(game, lack, Price).Text}";

    /// <summary>What only this fighter can do in the club.</summary>
    string TellTalent() => Distinction.Tell(game, _comer) is { Length: > 0 } talent ? $"<color=gold>{talent}</color>." : "";
}
