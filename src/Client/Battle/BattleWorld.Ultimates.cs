using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle;

// An ultimate, from its announcement to the shock of its last blow.
public sealed partial class BattleWorld
{
    /// <summary>Of many blows in a row the first ones are seen.</summary>
    const int MostBlows = 7;

    /// <summary>Seconds that one of them takes to land.</summary>
    const float QuickBlow = .13f;

    /// <summary>From the announcement of an ultimate until the camera comes nearer.</summary>
    const float GatherStart = .3f;

    /// <summary>Where feet stand meanwhile: the heads are below the announcement, also of those who jump.</summary>
    const float GatherFloor = 1030;

    /// <summary>From the last blow until its victims have got over it and go home.</summary>
    const float HomeTime = 1.1f;

    /// <summary>From one who lends his force to the next.</summary>
    const float GatherStep = .24f;

    /// <summary>How long the last blow of a great attack goes on slowly, and how high it throws whoever stands beside its victim.</summary>
    const float QuakeTime = .4f, QuakeHeight = 90;

    /// <summary>Light and camera stay with its user until it strikes, and each of its blows is felt.</summary>
    void ShowUltimate(FighterBody body, ActionShow show)
    {
        var (skill, ahead) = (show.Skill, IsOwn(body.Fighter) ? 1 : -1);
        Look(Seen(body.Fighter.Position).X * .8f, 1.5f, 7, GatherFloor);
        // It gathers its force, and the camera can't look away.
        After(GatherStart, () =>
        {
            if (_star == body) Look(Seen(body.Fighter.Position).X * .9f, 1.75f, 1.6f, GatherFloor);
        });
        // First whoever does it, then those it is done to.
        After(ActionShow.Announcement - .1f, () =>
        {
            if (_star != body || skill.useOnSide == SkillCore.SideName.Self) return;
            // A whole team that is hit reaches further out.
            var victims = _bodies.Count(one => one.LooksRight != body.LooksRight && !one.HasLeft && skill.IsSkillTargetable(one.Slot) == 2);
            Look(skill.useOnSide != SkillCore.SideName.Enemy ? -ahead * 5.4f : ahead * (victims < Team.Size ? 1.6f : 3.4f), 1.55f, 7);
        });
        Gather(body);
        _home = Math.Min(_clock.Now + show.End, _lastBlow + HomeTime);
        _targetDark = .72f;
        Stage(body, skill.bgVfxType);
        // The blow that brings the number shows itself.
        for (var blow = skill.damageDelay > 0 ? 0 : 1; blow < Math.Min(skill.hitCount, MostBlows); blow++)
        {
            var landing = show.FirstBlow + blow * show.Pause;
            if (blow > 0) After(landing - QuickBlow, () => StrikeAgain(body));
            After(landing, () => Land(body));
        }
    }

    /// <summary>One after the other lends its force to whoever is about to use a great attack.</summary>
    void Gather(FighterBody body)
    {
        foreach (var mate in _bodies)
            if (mate != body && mate.LooksRight == body.LooksRight && !mate.IsDown) After(GatherStart + GatherStep * (mate.Slot + 1), () =>
            {
                if (_star != body) return;
                mate.Rejoice();
                ThrowLight(mate, body, LightTime);
                Particles.Throw("heavy", body.Middle, .8f);
            });
    }

    /// <summary>The last blow of a great attack goes through the whole floor: everybody is thrown up, the nearest first and highest.</summary>
    public void Quake(FighterBody victim)
    {
        Films.Play("shockwave", victim, 2.4f);
        Particles.Throw("finish", victim.Middle, 1.2f);
        // Of all whom it hits the first one shakes the floor.
        if (_hasQuaked) return;
        _hasQuaked = true;
        _stillness = Math.Max(_stillness, KnockOutStop);
        _slowness = Math.Max(_slowness, QuakeTime);
        Camera.Kick(.16f);
        Camera.Shake(34);
        foreach (var body in _bodies)
            if (body != victim && body != _star)
            {
                var way = Math.Abs(body.Ground.X - victim.Ground.X);
                After(.03f * way, () => body.Toss(Math.Max(20, QuakeHeight - 8 * way)));
            }
    }

    void StrikeAgain(FighterBody body)
    {
        if (_star == body) body.StrikeAgain(QuickBlow);
    }

    /// <summary>One of many blows in a row lands. What they do together is told once.</summary>
    void Land(FighterBody body)
    {
        if (_star != body) return;
        body.Land();
        foreach (var victim in _bodies)
            if (victim.Fighter.side != body.Fighter.side) victim.TakeAnother();
        Camera.Shake(9);
    }
}
