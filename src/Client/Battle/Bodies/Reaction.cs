using Dorvane.Art.Figures;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>What a blow does to the body of its victim.</summary>
sealed class Reaction(FighterBody body)
{
    /// <summary>Lighter blows neither double their victim up nor lift it off the floor. It only flinches: it shows the end of the movement with which a harder blow throws it back.</summary>
    const float LimpWeight = .24f;

    /// <summary>How far a blow drives its victim at least that sends it further back in its team, in pixels.</summary>
    const float DrivenWay = 360;

    int _reeling;

    /// <summary>Slides, leans, turns around, leaves the floor or is held.</summary>
    /// <param name="isOneOfMany">Others are hit by the same blow. Sliding far, the fighter would end on or behind the next one.</param>
    public void Feel(Impact impact, float weight, bool isOneOfMany)
    {
        var (posture, isPerson) = (body.Posture, body.Figure.Look.IsPerson);
        var push = Math.Min(isOneOfMany ? 110 : float.MaxValue, impact.Push * MathHelper.Lerp(84, 320, weight * MathF.Sqrt(weight)));
        // It doesn't come back from there, but goes on to its new place.
        var isDriven = !isOneOfMany && body.Fighter.positionInTeam > body.Slot;
        if (isDriven) push = Math.Max(push, DrivenWay);
        posture.Push(push, impact.Squash + MathHelper.Lerp(.05f, .18f, weight), stays: isDriven);
        body.World.Star?.Striker.Follow(push, impact);
        body.Shine(impact.Light, impact.Glow);
        if (impact.Lean == 0) Reel(weight);
        else posture.Lean = impact.Lean * MathHelper.Lerp(.8f, 1.2f, weight);
        if (impact.Lift > 0) posture.Hop(impact.Lift, impact.Lift > 50 ? .36f : .2f, impact.Tumbles && weight > .4f && isPerson ? -1 : 0);
        if (impact.Turns > 0 && isPerson) posture.TurnAround(impact.Turns);
        if (impact.Grip > 0) posture.Tug(impact.Grip);
    }

    /// <summary>A hit throws the head back, doubles the body up, or lifts it off its feet, but never does the same twice in a row.</summary>
    void Reel(float weight)
    {
        _reeling = body.World.Vary(_reeling, 3);
        body.Posture.Lean = MathHelper.Lerp(.16f, .38f, weight) * (_reeling == 1 ? -.8f : 1);
        if (_reeling == 2) body.Posture.Hop(MathHelper.Lerp(20, 90, weight));
    }

    /// <summary>One of several blows only shakes the body.</summary>
    public void Jolt()
    {
        body.Shine(Color.White * .7f);
        body.Posture.Push(34, .07f);
        Reel(.3f);
    }

    /// <summary>Takes a pose. A fighter who holds something huge over its head doesn't go limp.</summary>
    public void Cringe(FigurePose pose, float weight)
    {
        if (pose != FigurePose.Damaged && weight >= LimpWeight && body.Figure.Look.IsPerson && !(pose == FigurePose.Beaten && body.IsLifting))
        {
            body.Figure.Hold(pose, .44f);
            return;
        }
        var animation = body.Figure.Animation;
        animation.Play(FigurePose.Damaged);
        if (weight >= LimpWeight) return;
        animation.Skip(MathHelper.Lerp(.88f, .62f, weight / LimpWeight) * animation.Film.Seconds(FigurePose.Damaged));
        animation.Linger(.1f);
    }

    /// <summary>New strength goes through the body: it ducks, and springs up.</summary>
    public void Revive()
    {
        body.Shine(new(120, 255, 160), .5f);
        body.Posture.Push(0, .2f);
        body.World.After(.1f, () => body.Posture.Hop(60, .3f));
    }

    /// <summary>Gets out of the way of a blow that misses, and of those that follow it.</summary>
    public void Slip(bool isLow)
    {
        if (body.IsDown) return;
        body.World.Game.Sound.PlaySFX("GAME_LEAP");
        if (isLow) body.Posture.Hop(200, .62f);
        else body.Posture.SlipBlow(.62f + body.World.UntilLastBlow);
    }
}
