using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle;

// An ultimate or a team combination, from its announcement to the shock of its last blow.
public sealed partial class BattleWorld
{
    /// <summary>Of many blows in a row, only the first ones are shown.</summary>
    public const int MostBlows = 7;

    /// <summary>How often an ultimate strikes a single enemy at least. The damage stays the same.</summary>
    const int LoneBlows = 3;

    /// <summary>Seconds that one of these blows takes to land.</summary>
    const float QuickBlow = .13f;

    /// <summary>From the announcement of an ultimate until its effect is seen on its user.</summary>
    const float EffectStart = 1;

    /// <summary>From the announcement of an ultimate until the camera comes nearer.</summary>
    const float GatherStart = .3f;

    /// <summary>The height of the feet on the canvas meanwhile. It keeps heads below the announcement, even those of fighters who jump.</summary>
    const float GatherFloor = 1030;

    /// <summary>How near the camera comes to the targets if there is room for all of them, the room that the striker needs on the other side of the middle, and what the blow takes from the edges.</summary>
    const float TargetZoom = 1.55f, StrikerRoom = 3.2f, KickRoom = 3;

    /// <summary>Seconds from the last blow until its victims have recovered and go back.</summary>
    const float HomeTime = 1.1f;

    /// <summary>Seconds from one team-mate who lends its force to the next.</summary>
    const float GatherStep = .24f;

    /// <summary>Length of the slow motion after the last blow of an ultimate, and how high it throws fighters beside its victim.</summary>
    const float QuakeTime = .4f, QuakeHeight = 90;

    /// <summary>How long the fighter who ends a team combination draws back for its blow, once the last team-mate has struck.</summary>
    const float DrawTime = .5f;

    /// <summary>How long its blow is seen from near, in slow motion.</summary>
    const float NearTime = .08f;

    /// <summary>What is only seen at the last blow of an ultimate, by its id.</summary>
    static readonly Dictionary<string, string> LastSights = new() { ["SKI_ACB_001_ULT"] = "dragon" };

    /// <summary>The ultimate or super move that is shown.</summary>
    SkillCore.Skill? _great;

    /// <summary>The enemies whom a skill hits together, the front one first.</summary>
    List<FighterBody> FindVictims(FighterBody body, SkillCore.Skill skill) =>
        [.. _bodies.Where(one => one.LooksRight != body.LooksRight && !one.IsDown && !one.HasLeft && skill.IsSkillTargetable(one.Slot) == 2).OrderBy(static one => one.Slot)];

    /// <summary>How many blows an ultimate shows, before one with a delay.</summary>
    int CountBlows(FighterBody body, SkillCore.Skill skill) =>
        skill == body.Fighter.ultimateSkill && skill is { hitCount: 1, maxDamage: > 0 } && FindVictims(body, skill).Count < 2 ? LoneBlows : Math.Min(skill.hitCount, MostBlows);

    /// <summary>Keeps light and camera on the fighter until it strikes, then shows each blow.</summary>
    void ShowUltimate(FighterBody body, ActionShow show)
    {
        var (skill, ahead) = (show.Skill, IsOwn(body.Fighter) ? 1 : -1);
        CameraWork.Look(Seen(body.Fighter.Position).X * .8f, 1.5f, 7, GatherFloor);
        // The camera goes closer while the fighter gathers its force.
        After(GatherStart, () =>
        {
            if (_star == body) CameraWork.Look(Seen(body.Fighter.Position).X * .9f, 1.75f, 1.6f, GatherFloor);
        });
        // First the fighter itself, then its targets.
        After(ActionShow.Announcement - .1f, () =>
        {
            if (_star != body || skill.useOnSide == SkillCore.SideName.Self) return;
            if (skill.useOnSide != SkillCore.SideName.Enemy)
            {
                CameraWork.Look(-ahead * 5.4f, TargetZoom, 7);
                return;
            }
            // All whom it hits are in the picture, and whoever strikes them.
            var end = Formation.FindEnd(FindVictims(body, skill));
            CameraWork.Look(ahead * Math.Max(1.6f, (end - StrikerRoom) / 2), Math.Min(TargetZoom, Canvas.Width / (BattleCamera.Unit * (StrikerRoom + end + KickRoom))), 7);
        });
        // A move that stands still at first draws back with its effect.
        After(skill.isSuperMoveIdleStaging ? EffectStart : 0, () => body.Gather(skill, show.FirstBlow - (skill.isSuperMoveIdleStaging ? EffectStart : 0)));
        Gather(body);
        _home = Math.Min(_clock.Now + show.End, _lastBlow + HomeTime);
        _light.Dim(.72f);
        Stage(body, skill.bgVfxType);
        // The blow with the damage number is shown as a normal hit.
        for (var blow = skill.damageDelay > 0 ? 0 : 1; blow < CountBlows(body, skill); blow++)
        {
            var landing = show.FirstBlow + blow * show.Pause;
            if (blow > 0) After(landing - QuickBlow, () => StrikeAgain(body));
            After(landing, () => Land(body));
        }
        if (skill.damageDelay <= 0) return;
        // The last blow comes after a pause.
        After(show.Landing - QuickBlow, () => StrikeAgain(body));
        After(show.Landing, () =>
        {
            if (_star == body) body.Land();
        });
    }

    /// <summary>Team-mates strike first. Then they lend their force to the fighter who has called them, and whose blow is as great as that of an ultimate.</summary>
    void ShowCombination(FighterBody body, ActionShow show)
    {
        var (skill, ahead) = (show.Skill, IsOwn(body.Fighter) ? 1 : -1);
        CameraWork.Look(ahead * .6f, 1.45f, 5);
        _light.Dim(.5f);
        _home = _lastBlow + HomeTime;
        Stage(body, BgVfxType.Combo);
        var setsOut = show.Landing - skill.Landing;
        // The whole team is in the picture, then the leap, and the blow itself from near. A knock-out has a picture of its own.
        After(setsOut - DrawTime, () =>
        {
            if (_star != body) return;
            IsGreat = true;
            _light.Dim(.72f);
            body.Gather(skill, DrawTime + skill.Landing);
            Films.Play("electric", body, 1.9f);
            foreach (var mate in _bodies)
                if (mate != body && mate.LooksRight == body.LooksRight && !mate.IsDown) ThrowLight(mate, body, LightTime);
            LookFrom(-ahead * 1.6f, 1.22f, 8);
        });
        After(setsOut, () => LookFrom(ahead * 1.6f, 1.4f, 7));
        After(show.Landing, () => LookFrom(ahead * 2, 1.6f, 16));
        After(show.Landing + NearTime, () => LookFrom(ahead * 2, 1.28f, 8));

        void LookFrom(float x, float zoom, float speed)
        {
            if (_star == body && (UntilLanding > 0 || !_bodies.Exists(victim => victim.LooksRight != body.LooksRight && victim is { Part: FighterPart.Suffers, Fighter.HP: <= 0 }))) CameraWork.Look(x, zoom, speed);
        }
    }

    /// <summary>Team-mates lend their force, one after the other, to a fighter who is about to use an ultimate.</summary>
    void Gather(FighterBody body)
    {
        foreach (var mate in _bodies)
            if (mate != body && mate.LooksRight == body.LooksRight && !mate.IsDown) After(GatherStart + GatherStep * (mate.Slot + 1), () =>
            {
                if (_star != body) return;
                mate.Rejoice();
                ThrowLight(mate, body, LightTime);
                body.ThrowSparks("heavy", .8f);
            });
    }

    /// <summary>The last blow of an ultimate shakes the whole floor: everybody is thrown up, the nearest first and highest.</summary>
    public void Quake(FighterBody victim)
    {
        Films.Play("shockwave", victim, 2.4f);
        if (_great is { } skill && LastSights.TryGetValue(skill.ID, out var sight)) Films.Play(sight, victim, 1.7f);
        victim.ThrowSparks("finish", 1.2f);
        // Only once, even if it hits several.
        if (_hasQuaked) return;
        _hasQuaked = true;
        Tempo.Stop(KnockOutStop);
        Tempo.SlowDownAtLeast(QuakeTime);
        Camera.Kick(.16f);
        Camera.Shake(34);
        foreach (var body in _bodies)
            if (body != victim && body != _star)
            {
                var way = Math.Abs(body.Ground.X - victim.Ground.X);
                After(.03f * way, () => body.Toss(Math.Max(20, QuakeHeight - 8 * way)));
            }
    }

    /// <summary>Shows that a great spell is cast.</summary>
    public void Unleash(FighterBody body)
    {
        Films.Play("shockwave", body, 2);
        Particles.Throw("critical", body.Hands, 1.4f);
        Tempo.Stop(HeavyStop);
        Tempo.SlowDownAtLeast(QuakeTime);
        Camera.Kick(.12f);
        Camera.Shake(20);
    }

    void StrikeAgain(FighterBody body)
    {
        if (_star == body) body.StrikeAgain(QuickBlow);
    }

    /// <summary>Shows one of many blows in a row. The whole damage is a single number.</summary>
    void Land(FighterBody body)
    {
        if (_star != body) return;
        body.Land();
        foreach (var victim in _bodies)
            if (victim.Fighter.side != body.Fighter.side) victim.TakeAnother();
        Camera.Shake(9);
    }
}
