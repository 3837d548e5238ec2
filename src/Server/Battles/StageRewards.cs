using Dorvane.Rules.Stages;
using Dorvane.Server.Accounts;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Battles;

/// <summary>What a stage pays, and what it takes to skip it.</summary>
static class StageRewards
{
    public static Reward EndStage(this GameRequest request, OpenBattle battle, StageEndRequest end, Course? course, ServerOptions options)
    {
        if (!end.is_passed) return new();
        var stage = StageCatalogue.Find(battle.stage_id)!;
        if (battle.IsSkip) return request.PaySkip(stage);
        // The tutorial and matches against bots can use the record of a stage, but don't count as winning it.
        var isStageItself = stage.stageId == battle.stage_id;
        var isLesson = StageLibrary.Create(battle.stage_id)!.hasTutorial;
        var isFirstLesson = isLesson && request.Execute("UPDATE player SET has_learned = 1 WHERE user_id = @UserId AND NOT has_learned", new { request.UserId }) > 0;
        if (course is null && !isFirstLesson)
        {
            // The tutorial can be left early, but is paid only once then.
            if (isLesson) return new();
            request.RefuseUnproven(battle, end.choices, options);
        }
        var finds = StageCatalogue.GetFinds(stage);
        var reward = new Reward
        {
            user_exp = stage.extReward * (100 + TakeBoost(request)) / 100,
            qel = stage.qelReward,
            grit = stage.gritReward,
            dv = stage.dvReward,
            // Everybody begins with the same reward. A tutorial that is fought again brings no more things: it is won in seconds.
            items = isFirstLesson ? [Awards.Thing((Item.LootBox, 1))]
                : isLesson ? []
                : [Awards.Thing(request.Luck.Pick(finds.Drops))],
        };
        if (isStageItself)
        {
            if (!HasWon(request, stage)) AddFirst(reward, finds.First);
            StoreScore(request, stage, end, course);
            request.AdvanceStory(StagePlace.Find(stage.stageId)!);
        }

        request.Count(Mission.ClearStage);
        return request.AwardVictory(reward);
    }

    /// <summary>Stores the points and the stars if they are more than the player's best so far.</summary>
    static void StoreScore(GameRequest request, Stage stage, StageEndRequest end, Course? course) =>
        request.Execute("""
            INSERT INTO score (stage_id, user_id, score, wave_no, progress, reached, stars) VALUES (@stageId, @UserId, @score, @wave, @progress, @now, @stars)
            ON CONFLICT DO UPDATE SET score = excluded.score, wave_no = excluded.wave_no, progress = excluded.progress, reached = excluded.reached WHERE excluded.score > score;
            UPDATE score SET stars = @stars WHERE stage_id = @stageId AND user_id = @UserId AND stars < @stars
            """, new
        {
            stage.stageId,
            request.UserId,
            // Some enemies call others without end, and each brings points.
            score = Math.Min(course?.Score ?? end.score, StageCatalogue.MostScore(stage)),
            wave = course?.Wave ?? end.wave,
            progress = course?.Progress ?? end.progress,
            now = request.Now.ToUnixTimeSeconds(),
            // Each victory brings one at least.
            stars = Math.Max(1, course?.Stars ?? 0),
        });

    /// <summary>A skip takes a second, so it only pays a little money. Boxes could hold the energy for the next skips.</summary>
    static Reward PaySkip(this GameRequest request, Stage stage)
    {
        if (request.FindPass(stage) is { } pass) request.Take(pass, 1);
        request.Count(Mission.ClearStage);
        return request.AwardVictory(new() { qel = Stage.QelOfSkip, grit = Stage.GritOfSkip });
    }

    static bool HasWon(GameRequest request, Stage stage) =>
        request.Value<bool>("SELECT EXISTS (SELECT 1 FROM score WHERE stage_id = @stageId AND user_id = @UserId)", new { stage.stageId, request.UserId });

    /// <summary>Adds the rewards of a first victory. Money is added to the battle's own, so that the player sees one sum.</summary>
    static void AddFirst(Reward reward, (int Item, int Amount)[] first)
    {
        foreach (var thing in first)
            if (thing.Item == Item.Qel) reward.qel += thing.Amount;
            else if (thing.Item == Item.Dv) reward.dv += thing.Amount;
            else if (thing.Item == Item.Grit) reward.grit += thing.Amount;
            else reward.items.Add(Awards.Thing(thing));
    }

    /// <summary>Checks that the stage can be skipped, and returns the pass that this takes; null when a frame allows it for free.</summary>
    public static Item? FindPass(this GameRequest request, Stage stage)
    {
        if (StagePlace.Find(stage.stageId)!.IsEvent) throw new Refusal("An event can't be skipped.");
        if (request.GetStars().GetValueOrDefault(stage.stageId) < StageResult.AllStars) throw new Refusal("Win three stars here before skipping it.");
        if (FrameEndpoints.GetFrames(request).Exists(frame => frame.CanSkip)) return null;
        return request.FindItem(Item.SkipPass) ?? throw new Refusal("You need a skip pass.");
    }

    /// <summary>Uses up one battle of a booster and returns what it adds to the experience, in per cent. At the highest level it would add nothing.</summary>
    static int TakeBoost(GameRequest request) => request.GetLevel() >= UserStatus.HighestLevel ? 0 : request.Find<int>("""
        UPDATE player SET boost_battles = boost_battles - 1 WHERE user_id = @UserId AND boost_battles > 0 RETURNING boost_percent
        """, new { request.UserId });
}
