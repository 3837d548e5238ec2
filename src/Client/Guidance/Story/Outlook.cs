using Dorvane.Client.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>
/// How far the team gets by itself in the fight ahead, and what would get it further. That takes hundreds of unseen fights, so it begins as soon as something has changed, and the page before the fight mostly finds it ready.
/// </summary>
public sealed class Outlook(GameHost game)
{
    /// <summary>All that the answers depend on.</summary>
    string[] _asked = [];
    CancellationTokenSource _end = new();

    internal Task<Rehearsal>? Now { get; private set; }

    /// <summary>Where the team surely wins most GRIT and other money, while an event is ahead that is too hard for it, or only stars are left to win.</summary>
    internal Task<Challenge?> Sure { get; private set; } = Task.FromResult<Challenge?>(null);

    /// <summary>Null if the team is strong enough, or if nothing gets it clearly further. All screens give this advice about the fight ahead.</summary>
    internal Task<Remedy?> Remedy { get; private set; } = Task.FromResult<Remedy?>(null);

    /// <summary>Begins, unless the fight, the team and everybody's things are the same as before.</summary>
    internal void Look()
    {
        var battle = Challenge.Ahead(game);
        Fighter?[] members = [.. battle?.GetStage(game) is { } stage ? game.Backend.Teams.GetTeamFor(stage)?.fighters ?? [] : []];
        if (battle is null || !Array.Exists(members, static member => member is not null))
        {
            _end.Cancel();
            (_asked, Now, Sure, Remedy) = ([], null, Task.FromResult<Challenge?>(null), Task.FromResult<Remedy?>(null));
            return;
        }
        // A stronger team helps more than anything else, and comes first.
        var isBest = game.Advice.Next(members) is null;
        string[] asked =
        [
            battle.Stage, $"{isBest}", .. members.Select(static member => $"{member?.fighter_id}"),
            .. (game.Session.fighters ?? []).Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}"),
            .. (game.Session.items ?? []).Select(static item => $"{item.item_id}:{item.rid}:{item.itemSelectedByFighterID}"),
        ];
        if (asked.SequenceEqual(_asked)) return;
        _asked = asked;
        _end.Cancel();
        _end = new();
        var left = _end.Token;
        var now = Task.Run(() => Rehearsal.Judge(game, battle.Stage, members));
        (Now, Sure, Remedy) = (now, FindSure(), FindRemedy());

        async Task<Challenge?> FindSure()
        {
            var isForStars = game.Backend.Stages.GetStageResultRate(battle.Stage) > 0;
            var isHardEvent = StagePlace.Find(battle.Stage) is { IsEvent: true } && !(await now).IsSafe;
            return isForStars || isHardEvent ? await Task.Run(() => Challenge.ForPay(game, members)) : null;
        }

        async Task<Remedy?> FindRemedy()
        {
            if (!isBest) return null;
            var judged = await now;
            if (judged.IsSafe || left.IsCancellationRequested) return null;
            return await Task.Run(() => Guidance.Remedy.Find(game, battle, members, judged, left));
        }
    }
}
