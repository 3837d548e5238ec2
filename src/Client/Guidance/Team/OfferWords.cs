using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the player reads about a new fighter who could stand in for a member of the team.</summary>
/// <param name="team">The team as it is.</param>
sealed class OfferWords(GameHost game, Proposal proposal, Fighter?[] team)
{
    readonly Fighter _comer = proposal.Who;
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

    /// <summary>The one reason to let the fighter in, now or after a training. For somebody whom the team doesn't need, it is where they are strong.</summary>
    public string Brief => proposal.Wins > 0 ? $"With {TextMarkup.Plain(_comer.name)} at level {proposal.Level}, your team beats today's in <color=good>{proposal.Wins * 10:0} of 10</color> fights."
        : Recommends ? Difference is { Length: > 0 } gain ? gain : "<color=good>Makes your team stronger"
        : Belongs ? $"<color=good>Can make your team stronger</color> from level {proposal.Level} on"
        : MasterElementData.Find(_comer.element)?.Strong is { Length: > 0 } beaten ? $"<color=good>Strong against {string.Join(" and ", beaten)}</color> in the arena" : "";

    /// <summary>What the team can do then and what it can't any more. A training gets no power, because the player chooses what is trained.</summary>
    string Difference => TeamTalents.Compare(game, proposal.LineUp, team, proposal.NeedsTraining ? 0 : proposal.Gain);

    /// <summary>What the team screen says.</summary>
    /// <param name="isShown">The player sees the team with the fighter, perhaps in a place of their own choice.</param>
    public string Tell(bool isShown)
    {
        if (Belongs) return Brief;
        var loss = TrainedSkills.TellLoss(game, proposal.LineUp, team);
        if (isShown) return loss.Length > 0 ? loss : Difference;
        return $"{TextMarkup.Plain(_comer.name)} can wait on the bench.\n<size=26><color=quiet>{loss}";
    }
}
