using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the game advises about a new fighter who could replace a member, and the words for it.</summary>
/// <param name="team">The team as it is.</param>
sealed class OfferWords(GameHost game, Proposal proposal, Fighter?[] team)
{
    readonly Fighter _newcomer = proposal.Who;
    readonly CatchUp? _training = proposal.TrainingIn(game);

    /// <summary>"Bishop, Juno and Slate"</summary>
    public static string NamesOf(IReadOnlyCollection<Fighter> fighters) => Phrases.List([.. fighters.Select(static fighter => TextMarkup.Plain(fighter.name))]);

    /// <summary>Whether the fighter should join the team now. If it has to be trained for that, the player can pay for it.</summary>
    public bool Recommends => proposal.IsAdvised && _training is null or { IsMet: true };

    /// <summary>The training that comes with joining now. Null if the fighter needs none, or shouldn't join now.</summary>
    public CatchUp? Training => Recommends ? _training : null;

    /// <summary>The training that the player can pay for now, if the fighter needs more before it should join. Null if there is none.</summary>
    public CatchUp? TrainingBefore => !Recommends && proposal.IsAdvised ? CatchUp.Toward(game, _newcomer, proposal.Level) : null;

    /// <summary>Whether the player decides without advice. A trained legend is worth its place, even if the team loses some power.</summary>
    public bool IsOpen => !proposal.IsAdvised && _newcomer is { rarity_id: >= (int)Fighter.Rarity.Legendary, level: Fighter.HighestLevel };

    /// <summary>The best reason for the fighter, in one line. If the team doesn't need it, this is what else it is good for.</summary>
    public string Brief => proposal.Wins > 0 ? $"With {TextMarkup.Plain(_newcomer.name)}{(proposal.NeedsTraining ? $" at level {proposal.Level}" : "")}, your team beats today's <color=good>{proposal.Wins * 10:0} of 10</color> times."
        : proposal is { IsAdvised: true, NeedsTraining: true } ? $"At level {proposal.Level}: <color=good>+{proposal.Gain:N0} POWER</color> in place of {TextMarkup.Plain(proposal.Leaver!.name)}"
        : Recommends ? Difference is { Length: > 0 } gain ? gain : "<color=good>Makes your team stronger"
        : OtherUse;

    /// <summary>Whether the team would gain anything by the fighter.</summary>
    public bool IsGain => proposal is { Wins: > 0 } or { Gain: > 0 };

    /// <summary>What the team would gain by the fighter, before the player pays for more levels.</summary>
    public string Prospect => proposal.Wins > 0 ? $"At level {proposal.Level}: your team wins <color=good>clearly more"
        : proposal.Gain > 0 ? $"At level {proposal.Level}: {(proposal.IsAdvised ? "<color=good>" : "")}+{proposal.Gain:N0} POWER</color> for your team"
        : $"No gain for your team, even at level {proposal.Level}";

    /// <summary>What a fighter can do outside the team.</summary>
    string OtherUse => Novelty.Recruits.IsOpen(game) && _newcomer.CanCoach() ? "<color=good>Can coach recruits</color> for your club"
        : MasterElementData.Find(_newcomer.element)?.Strong is { Length: > 0 } beaten ? $"<color=good>Strong against {string.Join(" and ", beaten)}</color> in the arena" : "";

    /// <summary>Whether the player only gets to know the fighter, without a comparison, because the team doesn't need it.</summary>
    public bool IsGreeting => !proposal.IsAdvised && !IsOpen;

    /// <summary>What the team could do with the fighter, and what it couldn't any more. Doesn't name the power if training comes first.</summary>
    string Difference => TeamTalents.Compare(game, proposal.LineUp, team, proposal.NeedsTraining ? 0 : proposal.Gain);

    /// <summary>What the fighter does best: the ultimate of a legend if nobody in the team has it, or else a trait.</summary>
    string Talent
    {
        get
        {
            var ready = ReadyFighter.Of(game, _newcomer, []);
            return IsOpen && ready.ultimateSkill is { } ultimate && !Array.Exists(team, member => member?.class_id == _newcomer.class_id)
                ? $"Brings your team <color=gold>{ultimate.name}</color>\n{UltimateGain.Tell(ultimate, ready)}" : ready.traits.Count > 0 ? TraitSign.Tell(ready.traits[^1]) : $"{FighterWords.StrengthOf(game, _newcomer)}.";
        }
    }

    /// <summary>The text on the team screen.</summary>
    /// <param name="isShown">Whether the screen shows the team with the fighter.</param>
    public string Tell(bool isShown)
    {
        if (proposal.IsAdvised) return Brief;
        var loss = TrainedSkills.TellLoss(game, proposal.LineUp, team);
        if (isShown) return loss.Length > 0 ? loss : Difference;
        if (IsGreeting) return $"{Talent}\n{OtherUse}";
        return $"{Talent}\n<size=26><color=quiet>{(loss.Length > 0 ? $"In place of {TextMarkup.Plain(proposal.Leaver!.name)}: {loss}" : "")}";
    }
}
