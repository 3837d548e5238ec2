using Dorvane.Engine.Sound;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle.Directing;

/// <summary>What a blow does to everything around its victim: sparks, camera, light, sound and the floor.</summary>
public sealed class BlowShow(BattleWorld world)
{
    /// <summary>Seconds for which everything nearly stops after the greatest blows.</summary>
    const float KnockOutStop = .18f;

    /// <summary>How long a light flies that one fighter throws to another.</summary>
    public const float LightTime = .18f;

    /// <summary>How a blow sounds where its victim stands.</summary>
    public Touch Touch(FighterBody victim, float weight) => BattleSound.Blow(weight, world.PlaceOf(victim.Fighter).X);

    /// <summary>Throws light from one fighter's hands to another. It arrives when the spell lands.</summary>
    public void ThrowLight(FighterBody from, FighterBody to, float landing)
    {
        for (var spark = 0; spark <= 6; spark++)
        {
            var way = spark / 6f;
            world.After(landing - (1 - way) * LightTime,
                () => world.Particles.Throw("spell", Vector2.Lerp(from.Hands, to.Middle, way) - new Vector2(0, MathF.Sin(way * MathF.PI) * 60), .7f + .5f * way));
        }
    }

    /// <summary>A critical blow has landed, and everything stands still until it bursts.</summary>
    public void Brace(FighterBody victim, IFighterLook.Hit hit)
    {
        // A little longer, so that nothing moves in between.
        world.Tempo.Stop((Bodies.Victim.BraceTime + PlayCore.StepTime) * world.Tempo.Speed);
        world.Game.Sound.PlaySFX(victim.HitSound, touch: Touch(victim, victim.Victim.WeightOf(hit.Damage)));
    }

    public void Strike(FighterBody body, IFighterLook.Hit hit)
    {
        var (isBeaten, isGrand, weight, sound) = (body.Victim.IsBeaten(hit), body.Victim.IsGrand(hit), body.Victim.WeightOf(hit), world.Game.Sound);
        if (isGrand || weight > ShownAction.HeavyWeight)
        {
            if (isGrand) world.Films.Play("heavy", body, 1.7f);
            // Where the victim is about to be. Where it stood, the sparks would seem to come from the attacker.
            world.Particles.Throw(isGrand ? "critical" : "heavy", body.Middle + new Vector2(150 * weight * body.Away, 0), isGrand ? 2 : .7f + .7f * weight);
            world.Camera.Kick(isGrand ? .16f : .12f * weight);
            world.Light.Darken(.85f);
            sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
        }
        if (isGrand || isBeaten)
        {
            world.Onlookers?.Cheer();
            foreach (var mate in world.Bodies)
                if (mate.LooksRight == body.LooksRight) mate.Flinch();
        }
        world.Surroundings.Cheer(isBeaten ? 1 : isGrand ? .8f : .15f + .5f * weight, isBeaten ? 2.6f : isGrand ? 1.8f : .9f, world.PlaceOf(body.Fighter).X * Scenery.BattleCamera.Unit);
        world.Tempo.Stop(isBeaten ? KnockOutStop : isGrand ? .15f : MathHelper.Lerp(.035f, .11f, weight));
        if (weight > ShownAction.WeakWeight)
        {
            world.Camera.Shake(isGrand ? 32 : 24 * weight);
            world.Camera.Thrust(body.Victim.BlowWay * (44 * weight));
        }
        sound.PlaySFX(isBeaten ? "GAME_KO" : hit.Critical || isGrand || hit.Combo is not null ? "GAME_CRITICAL" : body.HitSound, touch: Touch(body, weight));
        if (isBeaten && hit.Combo is not null) sound.PlaySFX("GAME_PERFECT", 1.5f);
        if (isBeaten) world.Knockouts.Begin(body);
        // Team-mates may still be about to strike, and anger would stop them.
        else if (hit.Last) world.Knockouts.Provoke(body);
    }

    /// <summary>Shows what the kind of a blow does.</summary>
    public void Feel(Impact impact, FighterBody victim)
    {
        world.Tempo.Prolong(impact.Hold);
        if (!world.Shown.IsWeakBlow) world.Camera.Kick(impact.Hold);
        // A victim who slides far stirs up dust.
        if (impact.Push > 1) world.Films.Play("dust", victim);
        if (impact.Tremor > 0) Shake(victim, .9f, impact.Tremor, impact.Tremor);
    }
    public void Cower(FighterBody victim) => Shake(victim, 1.7f, 26, 34);

    public void Thud(FighterBody leader)
    {
        Shake(leader, 1.7f, 26, 40);
        world.Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
    }

    /// <summary>A bomb goes off on a fighter: a flash, fire up to the ceiling, and all others are lifted off the floor.</summary>
    public void Explode(FighterBody victim)
    {
        world.Light.Brighten();
        world.Films.Play("blast", victim, 2);
        world.Particles.Throw("finish", victim.Middle, 1.4f);
        world.Camera.Kick(.2f);
        world.Game.Sound.PlaySFXFromPath("Sound/UltDTY");
        Shake(victim, 2.4f, 60, 90);
    }

    /// <summary>The last blow of a great move shakes the whole floor.</summary>
    public void Quake(FighterBody victim)
    {
        if (world.Shown.Skill is { finale: { Length: > 0 } film }) world.Films.Play(film, victim, 1.6f);
        world.Particles.Throw("finish", victim.Middle, 1.2f);
        // Once is enough, even if it hits several.
        if (world.Shown.HasQuaked) return;
        world.Shown.HasQuaked = true;
        Slow(.16f, 34);
        Shake(victim, 2.4f, 34, 90);
    }

    /// <summary>Shows a great moment in slow motion.</summary>
    public void Slow(float kick, float shake)
    {
        world.Tempo.Stop(KnockOutStop);
        world.Tempo.SlowDown(.4f);
        world.Camera.Kick(kick);
        world.Camera.Shake(shake);
    }

    /// <summary>Shakes the floor: the others are thrown up, the nearest first and highest.</summary>
    /// <param name="size">Of the wave that is seen.</param>
    void Shake(FighterBody middle, float size, float shake, float height)
    {
        world.Films.Play("shockwave", middle, size);
        world.Camera.Shake(shake);
        foreach (var body in world.Bodies)
        {
            if (body == middle || body == world.Star) continue;
            var way = Math.Abs(body.Ground.X - middle.Ground.X);
            world.After(.03f * way, () => body.Toss(Math.Max(height / 4, height - 8 * way)));
        }
    }
}
