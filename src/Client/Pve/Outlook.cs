using Dorvane.Client.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>
/// How far the team gets by itself in the fight ahead, and what would get it further. That takes hundreds of unseen fights, so it begins as soon as something has changed, and the page before the fight mostly finds it ready.
/// </summary>
public sealed class Outlook(GameHost game)
{
    string _asked = "";
    CancellationTokenSource _end = new();

    internal Task<Rehearsal>? Now { get; private set; }

    /// <summary>Null if the team is strong enough, or if somebody better is known for this fight.</summary>
    internal Task<Remedy?> Remedy { get; private set; } = Task.FromResult<Remedy?>(null);

    /// <summary>Begins, unless the fight, the team and everybody's things are the same as before.</summary>
    internal void Look()
    {
        if (Challenge.Ahead(game) is not { } battle || battle.GetStage(game) is not { } stage || game.Backend.Teams.GetTeamFor(stage) is not { } team) return;
        Fighter?[] members = [.. team.fighters];
        if (!Array.Exists(members, static member => member is not null)) return;
        var asked = string.Join(' ', [battle.Stage, .. members.Select(static member => $"{member?.fighter_id}"),
            .. (game.Session.fighters ?? []).Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}"),
            .. (game.Session.items ?? []).Select(static item => $"{item.item_id}:{item.rid}:{item.itemSelectedByFighterID}")]);
        if (asked == _asked) return;
        _asked = asked;
        _end.Cancel();
        _end = new();
        var (now, left) = (Task.Run(() => Rehearsal.Of(game, battle.Stage, members, Rehearsal.ToldFights)), _end.Token);
        (Now, Remedy) = (now, Find());

        async Task<Remedy?> Find()
        {
            if ((await now).IsSafe || await game.Talents.FindForFight(members) is { Fight.Length: > 0 } || left.IsCancellationRequested) return null;
            return await Pve.Remedy.Find(game, battle, stage, left);
        }
    }
}
