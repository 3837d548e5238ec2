using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// The power and the bonuses of the line-up on the screen.
public sealed partial class TeamController
{
    const string PowerName = "<size=26><color=quiet>POWER</color></size>";

    /// <summary>Seconds for which the power counts up after a change, and for which the old power stays beside it.</summary>
    const float CountingTime = 1.2f, ReadingTime = 4;

    /// <summary>The members who were last tried in the next fight, and how much further they get there than the team before: "wins 6 of 10". Empty if they don't, and null until that is known.</summary>
    (string Members, string? Odds) _trial = ("", "");

    /// <summary>Power isn't all: a line-up that has less of it than the team before can still win more. So it is tried in the next fight, unseen.</summary>
    /// <param name="before">How far the team before gets.</param>
    async void Try(Fighter?[] lineUp, Task<Rehearsal>? before)
    {
        var members = IdsOf(lineUp);
        if (_trial.Members == members) return;
        var fight = Use == 0 && IsUsed ? Challenge.Ahead(Game) : null;
        if (fight is null || before is null)
        {
            _trial = (members, "");
            return;
        }
        _trial = (members, null);
        var now = await Task.Run(() => Rehearsal.Judge(Game, fight.Stage, lineUp));
        var odds = now.TellAfter(await before) ?? "";
        if (Left.IsCancellationRequested || _trial.Members != members) return;
        _trial = (members, odds);
        ShowPower();
    }

    static string IdsOf(IEnumerable<Fighter?> lineUp) => string.Join(' ', lineUp.Select(static member => member?.fighter_id));

    /// <summary>Shows the power and the bonuses of the line-up, compared with those of the stored team.</summary>
    void ShowPower()
    {
        Fighter?[] stored = [.. Stored];
        var isChanged = Array.Exists(stored, static member => member is not null) && !LineUp.SequenceEqual(stored);
        var dressed = isChanged ? Dressed(LineUp) : LineUp;
        var (power, now) = (Power.Of(Game, dressed), Power.Of(Game, stored));
        if (isChanged && power < now) Try(dressed, Game.Outlook.Now);
        var odds = _trial.Members == IdsOf(LineUp) ? _trial.Odds : "";
        // The gain of a training depends on what the player will choose to train.
        _power.Text = ShownOffer is { IsPreviewed: true, Proposal: { NeedsTraining: true, Level: var level } } ? $"{PowerName}  {now:N0}  <color=good>more at level {level}"
            : $"{PowerName}  {(odds is { Length: > 0 } ? $"{power:N0}  <size=26><color=good>{odds} in the next fight" : isChanged ? Compare(power, now, isLoss: odds is not null) : $"{power:N0}")}";
        _hint.Text = $"{(isChanged ? TrainedSkills.TellLoss(Game, LineUp, stored) : "")}\n{TellTakenGear(dressed)}".Trim() is { Length: > 0 } news ? news
            : "Pick a place, then a fighter. The bright ones fight well there.";
        _bonus.Text = (isChanged ? CompareBonuses(stored) : "") is { Length: > 0 } changes ? changes
            : ElementBonousData() is { Length: > 0 } bonus ? bonus
            : "<color=quiet>Team bonus: two fighters of the same element, or four different ones.";
    }

    /// <summary>The element bonuses that come and go with a change of the team. Empty if they stay the same.</summary>
    string CompareBonuses(Fighter?[] stored)
    {
        var (now, before) = (BonusesOf(LineUp), BonusesOf(stored));
        return $"{Tell("<color=good>New", now.Except(before))}\n{Tell("<color=bad>Gone", before.Except(now))}".Trim();

        static List<ElementBonousData> BonusesOf(Fighter?[] team) => MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(team));

        static string Tell(string what, IEnumerable<ElementBonousData> bonuses) =>
            string.Join(", ", bonuses.Select(static bonus => $"{bonus.bonusName}: {bonus.bonusDescription}")) is { Length: > 0 } all ? $"{what}</color>  {all}" : "";
    }

    /// <summary>A line-up in which new members wear the gear that they get when it is stored.</summary>
    Fighter?[] Dressed(Fighter?[] lineUp) => BestOutfit.DressComers(Game, lineUp, [.. Stored]);

    int PowerOf(Fighter?[] lineUp) => Power.Of(Game, Dressed(lineUp));

    /// <summary>"12,863  was 12,319"</summary>
    /// <param name="isLoss">Whether less power means that the team wins less.</param>
    static string Compare(float power, int before, bool isLoss = true) =>
        $"<color={(power < before && isLoss ? "bad" : power > before ? "good" : "gold")}>{power:N0}</color>  <size=26><color=quiet>was {before:N0}";

    /// <summary>Lets the power count up, if it has risen.</summary>
    void CountPower(int before)
    {
        var now = Power.Of(Game, Stored);
        if (now <= before) return;
        _trial = ("", "");
        Clock.Animate(_power, CountingTime, t => _power.Text = $"{PowerName}  {Compare(before + (now - before) * t, before)}", Ease.Out,
            () => Clock.After(_power, ReadingTime, ShowPower));
    }
}
