using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Guidance;

/// <summary>A fighter shows the skill that it has just trained: it strikes a dummy with the old damage, and then with the new one.</summary>
/// <param name="clock">The clock of the scene in which the fighter stands.</param>
/// <param name="hero">The view of the fighter, on a panel with room in front of it.</param>
/// <param name="before">The average damage before the training; 0 for a skill without damage.</param>
/// <param name="now">The average damage now; 0 if it hasn't grown. The fighter then only makes the movement.</param>
sealed class TrainingBlow(GameHost game, Clock clock, FighterView hero, SkillCore.Skill skill, int before, int now)
{
    const int Aside = 175, Reach = 225, Slide = 44;
    const float Arrival = .3f, Rest = .65f, Flight = .6f, LongestWait = 1.5f;

    static readonly FigureLook Dummy = FigureLooks.ForMonster(StageMonster.Dummy);

    /// <summary>Draws the pictures for these skills in advance.</summary>
    public static Task Prepare(GameHost game, Fighter fighter, IEnumerable<SkillCore.Skill> skills) => Task.WhenAll(
        game.Films.Prepare([FighterLooks.Of(fighter)], [.. skills.Select(FighterBody.PoseOf).Distinct()]), game.Films.Prepare([Dummy], FigurePose.Idle, FigurePose.Damaged));

    /// <param name="drawing">Completes when the pictures are drawn.</param>
    /// <param name="then">Called when the skill has been shown.</param>
    public void Show(Task drawing, Action then) => clock.Start(this, Perform(drawing, then));

    IEnumerator<float> Perform(Task drawing, Action then)
    {
        for (var waited = 0f; !drawing.IsCompleted && waited < LongestWait; waited += .05f) yield return .05f;
        if (hero.Parent is not Panel stage || now == 0)
        {
            hero.Play(FighterBody.PoseOf(skill));
            yield return FigureMotion.HitSeconds;
            then();
            yield break;
        }
        var (place, high) = (hero.Left, hero.Height!.Value * 3 / 4);
        var end = place + hero.Width!.Value / 2 - Aside + Reach - high / 2;
        var dummy = new FighterView(game, Dummy, high) { IsMirrored = true }.At(end, hero.Top + hero.Height.Value - high);
        stage.Widgets.Add(dummy);
        clock.Animate(this, Arrival, t =>
        {
            hero.Left = place - (int)(Aside * t);
            dummy.Left = end + (int)(Reach * (1 - t));
            dummy.Opacity = t;
        });
        yield return Arrival;
        foreach (var damage in (int[])[before, now])
        {
            hero.Play(FighterBody.PoseOf(skill));
            yield return FigureMotion.HitSeconds;
            dummy.Play(FigurePose.Damaged);
            dummy.ShowDamage(damage, isGreat: damage == now);
            game.Sound.PlaySFX(damage == now ? "GAME_CRITICAL" : "GAME_HIT");
            if (damage != now) yield return Rest;
        }
        var top = dummy.Top;
        clock.Animate(dummy, Flight, t => (dummy.Left, dummy.Top) = (end + (int)(Slide * t), top - (int)(60 * MathF.Sin(t * MathF.PI))), Ease.Out);
        yield return Flight + Rest;
        clock.Animate(this, Arrival, t =>
        {
            hero.Left = place - (int)(Aside * (1 - t));
            dummy.Opacity = 1 - t;
        }, Ease.Out, dummy.RemoveFromParent);
        then();
    }
}
