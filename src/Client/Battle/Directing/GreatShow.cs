using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle.Directing;

/// <summary>An ultimate or a team combination, from its announcement to its last blow.</summary>
public sealed class GreatShow(BattleWorld world)
{
    /// <summary>Seconds that one of these blows takes to land.</summary>
    const float QuickBlow = .13f;

    /// <summary>How near the camera comes to the targets if there is room for all of them.</summary>
    const float TargetZoom = 1.55f;

    /// <summary>How long the fighter who ends a team combination draws back for its blow, once the last team-mate has struck.</summary>
    const float DrawTime = .5f;

    int CountVictims(FighterBody body, SkillCore.Skill skill) =>
        world.Bodies.Count(one => one.LooksRight != body.LooksRight && !one.IsDown && !one.HasLeft && skill.IsSkillTargetable(one.Slot) == 2);

    /// <summary>How many blows an ultimate shows, before one with a delay. It strikes a single enemy several times, and the damage stays the same.</summary>
    public int CountBlows(FighterBody body, SkillCore.Skill skill) =>
        skill == body.Fighter.ultimateSkill && skill is { hitCount: 1, DealsDamage: true } && CountVictims(body, skill) < 2 ? 3 : Math.Min(skill.hitCount, BattleWorld.MostBlows);

    /// <summary>Replaces the street by the background of a great attack, until the attacker goes back.</summary>
    public void Stage(FighterBody body, BgVfxType ground)
    {
        world.Light.Stage(ground, body.LooksRight);
        world.Films.Play("electric", body, 1.9f);
        world.Camera.Shake(18);
    }

    /// <summary>Does something later in the action, if that still goes on then.</summary>
    void Later(FighterBody body, float seconds, Action action) => world.After(seconds, () =>
    {
        if (world.Star == body) action();
    });

    /// <summary>Keeps light and camera on the fighter until it strikes, then shows each blow.</summary>
    public void ShowUltimate(FighterBody body, ActionShow show)
    {
        var skill = show.Skill;
        // So low that all heads stay below the announcement, even those of fighters who jump.
        world.CameraWork.Look(world.Seen(body.Fighter.Position).X * .9f, 1.7f, 4, floor: 1030);
        // First the fighter itself, then its targets.
        Later(body, ActionShow.Announcement - .1f, () => LookAtTargets(body, skill));
        // A move that stands still at first draws back with its effect.
        var start = skill.isSuperMoveIdleStaging ? 1 : 0;
        world.After(start, () => body.Striker.Gather(skill, show.FirstBlow - start));
        foreach (var mate in FindMates(body))
            Later(body, .3f + .24f * (mate.Slot + 1), () =>
            {
                mate.Rejoice();
                LendForce(mate, body);
                world.Particles.Throw("heavy", body.Middle, .8f);
            });
        world.Light.Dim(.72f);
        Stage(body, skill.bgVfxType);
        // The blow with the damage number is shown as a normal hit.
        for (var blow = skill.damageDelay > 0 ? 0 : 1; blow < CountBlows(body, skill); blow++)
        {
            var landing = show.FirstBlow + blow * show.Pause;
            if (blow > 0) StrikeAgain(body, landing);
            Later(body, landing, () => Land(body));
        }
        if (skill.damageDelay <= 0) return;
        // The last blow comes after a pause.
        StrikeAgain(body, show.Landing);
        Later(body, show.Landing, body.Figure.Animation.Land);
    }

    void StrikeAgain(FighterBody body, float landing) => Later(body, landing - QuickBlow, () => body.Striker.StrikeAgain(QuickBlow));

    /// <summary>Shows one of many blows in a row. The whole damage is a single number.</summary>
    void Land(FighterBody body)
    {
        body.Figure.Animation.Land();
        foreach (var victim in world.Bodies)
            if (victim.LooksRight != body.LooksRight) victim.Victim.ShowAnotherBlow();
        world.Camera.Shake(9);
    }

    void LookAtTargets(FighterBody body, SkillCore.Skill skill)
    {
        if (skill.useOnSide == SkillCore.SideName.Self) return;
        world.CameraWork.Look(body.Away * (skill.useOnSide == SkillCore.SideName.Enemy ? -1.6f : 5.4f), TargetZoom, 7);
    }

    IEnumerable<FighterBody> FindMates(FighterBody body) => world.Bodies.Where(mate => mate != body && mate.LooksRight == body.LooksRight && !mate.IsDown);

    void LendForce(FighterBody mate, FighterBody body) => world.Blows.ThrowLight(mate, body, BlowShow.LightTime);

    /// <summary>Team-mates strike first. Then they lend their force to the fighter who has called them, and whose blow is as great as that of an ultimate.</summary>
    public void ShowCombination(FighterBody body, ActionShow show)
    {
        var skill = show.Skill;
        world.CameraWork.Look(-body.Away * .6f, 1.45f, 5);
        world.Light.Dim(.5f);
        Stage(body, BgVfxType.Combo);
        // The whole team is in the picture, and then the leap. A knock-out has a picture of its own.
        Later(body, show.Landing - skill.Landing - DrawTime, () =>
        {
            world.Shown.IsGreat = true;
            world.Light.Dim(.72f);
            body.Striker.Gather(skill, DrawTime + skill.Landing);
            world.Films.Play("electric", body, 1.9f);
            foreach (var mate in FindMates(body)) LendForce(mate, body);
            world.CameraWork.Look(body.Away * 1.6f, 1.22f, 8);
        });
        Later(body, show.Landing - skill.Landing, () => world.CameraWork.Look(-body.Away * 1.8f, 1.4f, 7));
    }

    /// <summary>Shows that a great spell is cast.</summary>
    public void Unleash(FighterBody body)
    {
        world.Films.Play("shockwave", body, 2);
        world.Particles.Throw("critical", body.Hands, 1.4f);
        world.Blows.Slow(.12f, 20);
    }
}
