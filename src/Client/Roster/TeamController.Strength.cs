using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// How much power the line-up in view has.
public sealed partial class TeamController
{
    const string PowerName = "<size=26><color=quiet>POWER</color></size>";

    /// <summary>Seconds for which new power counts up, and stays beside the sum.</summary>
    const float CountingTime = 1.2f, ReadingTime = 4;

    /// <summary>Shows the power of the line-up in view, and how much more or less that is than the stored team has. Whoever is new counts with the gear that is at hand.</summary>
    void ShowPower()
    {
        Fighter?[] stored = [.. Stored];
        var isChanged = Array.Exists(stored, static member => member is not null) && !LineUp.SequenceEqual(stored);
        var dressed = isChanged ? Dressed(LineUp) : LineUp;
        var (power, now) = (Power.Of(Game, dressed), Power.Of(Game, stored));
        // How much a training brings is only known once the player has chosen what is trained.
        _power.Text = OpenOffer is { IsShown: true, Proposal: { NeedsTraining: true, Level: var level } } ? $"{PowerName}  {now:N0}  <color=good>more at level {level}"
            : $"{PowerName}  {power:N0}{(isChanged ? TellMore(power - now) : "")}";
        _hint.Text = TellHeirs(dressed) is { Length: > 0 } heirs ? $"<color=gold>{heirs}" : "Pick a place, then a fighter. Drag fighters to swap places.";
        _loss.Text = isChanged ? $"{TrainedSkills.TellLoss(Game, LineUp, stored)}\n{TellLostBonus(stored)}".Trim() : "";
        // It takes the place of the bonuses.
        _bonus.Visible = _loss.Text.Length == 0;
    }

    /// <summary>"The team loses Great Mountain: Increase stun Res 25%", for the element bonuses that only the stored team has.</summary>
    string TellLostBonus(Fighter?[] stored)
    {
        var lost = BonusesOf(stored).Except(BonusesOf(LineUp)).Select(static bonus => $"{bonus.bonusName}: {bonus.bonusDescription}").ToList();
        return lost.Count == 0 ? "" : $"<color=bad>The team loses</color> {string.Join(", ", lost)}";

        static List<ElementBonousData> BonusesOf(Fighter?[] team) => MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(team));
    }

    /// <summary>A line-up in which whoever isn't in the stored team wears what is at hand.</summary>
    Fighter?[] Dressed(Fighter?[] lineUp) => BestOutfit.DressComers(Game, lineUp, [.. Stored]);

    int PowerOf(Fighter?[] lineUp) => Power.Of(Game, Dressed(lineUp));

    static string TellMore(int more) => $"  <color={(more < 0 ? "bad" : "good")}>{more:+#,0;-#,0;+0}";

    /// <summary>Counts the power up from what it was, if it was shown.</summary>
    void CountPower(int before)
    {
        var now = Power.Of(Game, Stored);
        if (now <= before) return;
        Clock.Animate(_power, CountingTime, t => _power.Text = $"{PowerName}  {before + (now - before) * t:N0}{TellMore(now - before)}", Ease.Out,
            () => Clock.After(_power, ReadingTime, ShowPower));
    }
}
