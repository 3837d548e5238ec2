using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

// How camera, light and both teams react to a blow.
public sealed partial class BattleWorld
{
    /// <summary>From this weight on a blow throws sparks and jolts the camera.</summary>
    const float HeavyWeight = .42f, HeavyDark = .85f;

    /// <summary>Up to this weight, a blow is over quickly, and the camera doesn't care.</summary>
    const float LightWeight = .27f;

    /// <summary>By how many pixels a critical blow shakes the camera.</summary>
    const float CriticalShake = 32;

    /// <summary>By how many pixels the heaviest ordinary blow pushes the camera the way that it goes.</summary>
    const float MostThrust = 44;

    /// <summary>How high the victim's team-mates hop when a leader strikes.</summary>
    const float CowerHeight = 34, BlastHeight = 70;

    /// <summary>How long the street cheers when a leader has fallen, and others still stand.</summary>
    const float CheerTime = 5;

    /// <summary>By how many semitones the music rises when a leader has lost half of its HP, and when it has fallen before its gang.</summary>
    const float MusicOfFury = 1, MusicOfTriumph = 2;

    /// <summary>Seconds until an enemy who is left alone finds words.</summary>
    const float PleaDelay = .5f;

    /// <summary>The pause after the slow motion of a leader's fall, before the next turn, and seconds from there until somebody mourns.</summary>
    const float MourningTime = 1.6f, MournDelay = 1.1f;

    /// <summary>How long the camera follows a falling leader, and how long the fall is shown in slow motion.</summary>
    const float FallTime = 2.6f, SlowFall = 1.1f;

    /// <summary>The same for the last master of the story, whoever still stands then, and how many salvos celebrate that.</summary>
    const float FallOfMaster = 4.2f, SlowFallOfMaster = 2;
    const int Salvos = 6;

    /// <summary>How long everybody looks at a fallen double.</summary>
    const float MaskTime = 1.9f;

    /// <summary>Seconds from the last blow of a battle until its word comes, with the fall.</summary>
    const float KnockOutDelay = .25f;

    /// <summary>For how long everybody watches when one of the player's team falls.</summary>
    const float LossTime = 1.5f;

    /// <summary>Seconds from the blow that makes a leader angry until it shows that.</summary>
    const float FuryDelay = .9f;

    /// <summary>How many standing fighters leave a single enemy no chance.</summary>
    const int LeastCrowd = 3;

    /// <summary>Adds the damage that a victim has taken to the sum of the current action. What its fighter gets back is no part of that.</summary>
    public void Count(FighterBody victim, int damage)
    {
        if (_star?.LooksRight == victim.LooksRight) return;
        Dealt = (Dealt.Damage + Math.Max(0, damage), Dealt.Numbers + 1, victim.LooksRight);
        if (_star is not { } star) return;
        if (IsOwn(victim.Fighter)) Toll.Count(star.Fighter, victim.Fighter, damage);
        else Deeds[^1] = Deeds[^1] with { Damage = Dealt.Damage };
    }

    /// <summary>A critical or prepared blow has landed, and everything stands still until it bursts.</summary>
    public void Brace(FighterBody victim, IFighterLook.Hit hit)
    {
        // A little longer, so that nothing moves in between.
        Tempo.Stop((FighterBody.BraceTime + PlayCore.StepTime) * Tempo.Speed);
        Game.Sound.PlaySFX(victim.HitSound, touch: BattleSound.Blow(victim.WeightOf(hit.Damage), PlaceOf(victim.Fighter).X));
    }

    public void Struck(FighterBody body, IFighterLook.Hit hit)
    {
        var (isBeaten, isGrand, weight) = (body.IsBeaten(hit), body.IsGrand(hit), body.WeightOf(hit));
        if (isGrand)
        {
            Films.Play("heavy", body, 1.7f);
            body.ThrowSparks("critical", 2);
            Camera.Kick(.16f);
            Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
        }
        else if (weight > HeavyWeight)
        {
            body.ThrowSparks("heavy", .7f + .7f * weight);
            Camera.Kick(.12f * weight);
            Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
        }
        if (isGrand || isBeaten) Stir(body, isLast: isBeaten && !_bodies.Exists(mate => mate != body && mate.LooksRight == body.LooksRight && mate.Fighter is { IsStanding: true, isDummy: false }));
        if (isGrand || isBeaten) Onlookers?.Cheer();
        Surroundings.Cheer(isBeaten ? 1 : isGrand ? .8f : .15f + .5f * weight, isBeaten ? 2.6f : isGrand ? 1.8f : .9f, PlaceOf(body.Fighter).X * BattleCamera.Unit);
        if (isBeaten && Surroundings.IsArena) Game.Sound.PlaySFX("GAME_CHEER", .15f);
        if (isBeaten) _hero = _star;
        if (isBeaten && Cast.Unmask(body.Fighter) is { } master) ShowDouble(body, master);
        if (isBeaten && !IsOwn(body.Fighter)) Dishearten(body);
        // Team-mates may still be about to strike, and anger would stop them.
        if (!isBeaten && hit.Last) Provoke(body);
        Tempo.Stop(isBeaten ? KnockOutStop : isGrand ? CriticalStop : MathHelper.Lerp(LightStop, HeavyStop, weight));
        if (weight > LightWeight)
        {
            Camera.Shake(isGrand ? CriticalShake : 24 * weight);
            Camera.Thrust(body.BlowWay * (MostThrust * weight));
        }
        // Darkens the street for a moment, so that the sparks stand out.
        if (isGrand || weight > HeavyWeight) _light.Darken(HeavyDark);
        if (isBeaten && (IsFinish(body) || BreaksTeam(body) || Cast.IsLeader(body.Fighter))) Finish(body);
        else if (isBeaten && IsOwn(body.Fighter) && !body.Fighter.isDummy) Mourn(body);
        Game.Sound.PlaySFX(
            isBeaten ? "GAME_KO" : hit.Critical || isGrand || hit.Combo is not null ? "GAME_CRITICAL" : body.HitSound,
            touch: BattleSound.Blow(weight, PlaceOf(body.Fighter).X));
        if (isBeaten && hit.Combo is not null) Game.Sound.PlaySFX("GAME_PERFECT", 1.5f);
    }

    /// <summary>A leader who has lost half of its HP gets angry.</summary>
    void Provoke(FighterBody victim)
    {
        if (victim is not { IsHalfBeaten: true, IsSerious: false } || !Cast.IsLeader(victim.Fighter)) return;
        Game.Sound.RaiseMusic(MusicOfFury);
        // The next turn waits until the leader has shown its anger.
        Tempo.HoldTurn(FuryDelay + PlayCore.StepTime);
        After(FuryDelay, victim.GetSerious);
    }

    /// <summary>The other enemies lose heart when their leader has fallen, or when a single one is left without a chance.</summary>
    void Dishearten(FighterBody fallen)
    {
        if (Cast.IsLeader(fallen.Fighter) && !IsFinish(fallen))
        {
            LoseHeart(fallen);
            // The next turn waits until the fall has been seen.
            Tempo.HoldTurn(FinishTime + MourningTime + (Cast.IsLastMaster(fallen.Fighter) ? FallOfMaster - FallTime : 0));
            IsDecided = FindForsaken() is not null;
            After(FinishTime, () => LeaderFell?.Invoke(fallen.Fighter));
            After(FinishTime + MournDelay, () => FindMourner(fallen)?.Mourn());
        }
        else if (FindForsaken() is { } last)
        {
            LoseHeart(fallen);
            IsDecided = true;
            _plea = Vary(_plea, FighterBody.Pleas.Length);
            After(FinishTime + PleaDelay, () => last.Plead(_plea));
        }
    }

    /// <summary>Shows that only the double of the last master has fallen: he loses his mask, and then the true one steps into the light.</summary>
    void ShowDouble(FighterBody fallen, Character master)
    {
        IsUnmasking = true;
        fallen.LosesMask = true;
        CameraWork.Follow(fallen, MaskTime + FinishTime);
        Tempo.SlowDown(FinishTime);
        CameraWork.Look(fallen.Ground.X * 1.2f, 1.7f, 9);
        Camera.Kick(.12f);
        Game.Sound.PlaySFX("GAME_FINISH");
        // The next turn waits until both have been seen.
        Tempo.HoldTurn(2 * MaskTime);
        After(MaskTime, () => ShowMaster(master));
    }

    /// <summary>The last master steps into the light, because his double is gone.</summary>
    void ShowMaster(Character master)
    {
        IsUnmasking = false;
        if (Find(master) is not { IsDown: false } body) return;
        body.Unmask();
        MasterShown?.Invoke(master);
    }

    /// <summary>The double of the last master has fallen, and nobody has seen yet who the true one is.</summary>
    public bool IsUnmasking { get; private set; }

    /// <summary>The last master stands in the light, because his double has fallen.</summary>
    public Action<Character>? MasterShown { get; init; }

    /// <summary>A leader has fallen, and others of its gang still stand.</summary>
    public Action<Character>? LeaderFell { get; init; }

    /// <summary>One of the player's team is falling, and others still stand.</summary>
    public Action<Character>? OwnFell { get; init; }

    /// <summary>The last enemy of the battle is falling.</summary>
    public Action? KnockedOut { get; init; }

    /// <summary>A leader hits the floor, and its gang feels that.</summary>
    public void Thud(FighterBody leader)
    {
        Films.Play("shockwave", leader, 1.7f);
        Camera.Shake(26);
        Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
        foreach (var body in _bodies)
            if (body != leader && body.LooksRight == leader.LooksRight) body.Toss(40);
    }

    /// <summary>The rest of a gang shrinks back, one after the other, when its leader has fallen. The street goes on cheering.</summary>
    void LoseHeart(FighterBody leader)
    {
        Disheartened = leader.LooksRight;
        Game.Sound.RaiseMusic(MusicOfTriumph);
        Surroundings.Cheer(1, CheerTime);
        foreach (var body in _bodies)
            if (body != leader && body.LooksRight == leader.LooksRight) After(FinishTime + .18f * body.Slot, () => body.ShrinkBack(leader));
    }

    /// <summary>The enemy who stands nearest to its fallen leader.</summary>
    FighterBody? FindMourner(FighterBody leader) => _bodies.Where(body => body.LooksRight == leader.LooksRight && !body.HasLeft && !body.Fighter.isDummy && body.Fighter.HP > 0)
        .MinBy(body => Math.Abs(body.Ground.X - leader.Ground.X));

    /// <summary>The last enemy of a wave, if it has no chance: it is nobody's leader, and most of the player's team stands.</summary>
    FighterBody? FindForsaken()
    {
        if (IsBetweenPeople) return null;
        var (mates, last, count) = (0, (FighterBody?)null, 0);
        foreach (var body in _bodies)
        {
            if (body.HasLeft || body.Fighter.isDummy || body.Fighter.HP <= 0) continue;
            if (IsOwn(body.Fighter)) mates++;
            else (last, count) = (body, count + 1);
        }
        return count == 1 && mates >= LeastCrowd && !Cast.IsLeader(last!.Fighter) ? last : null;
    }

    /// <summary>The victim was the last one standing on its side.</summary>
    bool IsFinish(FighterBody victim)
    {
        foreach (var body in _bodies)
            if (body.LooksRight == victim.LooksRight && !body.HasLeft && !body.Fighter.isDummy && body.Fighter.HP > 0) return false;
        return true;
    }

    /// <summary>The victim was one of an arena team whose others can't win any more, and will give up.</summary>
    bool BreaksTeam(FighterBody victim) => !IsOwn(victim.Fighter) && !victim.Fighter.isDummy && victim.Fighter.Core.FindHopeless().Count > 0;

    /// <summary>Whether those who still stand beside a fallen leader have more HP together than the leader had.</summary>
    bool HasStrongGang(FighterBody leader)
    {
        var left = 0;
        foreach (var body in _bodies)
            if (body.LooksRight == leader.LooksRight && !body.HasLeft && body.Fighter.HP > 0) left += body.Fighter.HP;
        return left > leader.Fighter.maxHP;
    }

    /// <summary>Shows a blow that decides the fight, or beats a leader, from near and in slow motion.</summary>
    void Finish(FighterBody victim)
    {
        victim.ThrowSparks("finish", 1.6f);
        // Where there is a leader, only its fall counts, whoever still stands then.
        if (Cast.IsLeader(victim.Fighter) || !Cast.HasLeader) LastStriker = _star?.Fighter;
        // Once is enough when a blow beats several fighters.
        if (_light.IsDeciding) return;
        var (count, x) = (0, 0f);
        foreach (var body in _bodies)
            if (body.LooksRight == victim.LooksRight && !body.HasLeft && body.Fighter.HP <= 0) (count, x) = (count + 1, x + body.Ground.X);
        var isMaster = Cast.IsLastMaster(victim.Fighter);
        _light.Decide(isLost: victim.LooksRight, showsSilhouettes: isMaster || IsFinish(victim) || BreaksTeam(victim) || !HasStrongGang(victim));
        if (!IsOwn(victim.Fighter) && IsFinish(victim) && victim.Fighter.Core.IsLastWave) After(KnockOutDelay, () => KnockedOut?.Invoke());
        Tempo.SlowDown(isMaster ? SlowFallOfMaster : Cast.IsLeader(victim.Fighter) ? SlowFall : FinishTime);
        if (Cast.IsLeader(victim.Fighter))
        {
            var seconds = isMaster ? FallOfMaster : FallTime;
            CameraWork.Follow(victim, seconds);
            Enjoy(seconds / 2);
        }
        if (isMaster) Celebrate(Salvos);
        CameraWork.Look(x / Math.Max(1, count) * 1.2f, count < 2 ? 1.85f : 1.5f, 9);
        Camera.Kick(.12f);
        Camera.Shake(30);
        Game.Sound.PlaySFX("GAME_FINISH");
    }

    /// <summary>One of the player's team goes down while others still stand: from near, in slow motion, and as long at double speed.</summary>
    void Mourn(FighterBody victim)
    {
        if (OwnFell is not { } tell) return;
        Savour(victim, LossTime);
        CameraWork.Follow(victim, LossTime);
        _light.Darken(HeavyDark);
        Tempo.SlowDown(FinishTime * Tempo.Speed);
        Watch(LossTime);
        Game.Sound.PlaySFX("GAME_FINISH");
        After(KnockOutDelay, () =>
        {
            // The words would cover what the same blow has done to the others.
            var wait = Dealt.Numbers < 2 ? 0 : FighterBody.NumberTime - KnockOutDelay;
            if (wait > 0) Watch(LossTime + wait);
            After(wait, () => tell(victim.Fighter));
        });

        void Watch(float time)
        {
            CameraWork.Linger(time);
            Tempo.Mourn(time);
        }
    }

    /// <summary>Shows a special blow in slow motion, and keeps the camera near for so many seconds.</summary>
    public void Savour(FighterBody victim, float seconds)
    {
        CameraWork.Linger(seconds);
        Tempo.SlowDown(FinishTime);
        CameraWork.Look(victim.Ground.X * .6f, 1.8f, 9);
        Camera.Kick(.12f);
    }

    /// <summary>Shows what the kind of a blow does to everything around its victim.</summary>
    public void Feel(Impact impact, FighterBody victim)
    {
        Tempo.Prolong(impact.Hold);
        if (!IsLight) Camera.Kick(impact.Hold);
        // A victim who slides far stirs up dust all the way.
        if (impact.Push > 1) Films.Play("dust", victim);
        if (impact.Push > 1.5f) After(.12f, () => Films.Play("dust", victim, 1));
        if (impact.Tremor == 0) return;
        Films.Play("shockwave", victim, .9f);
        Camera.Shake(impact.Tremor);
        foreach (var body in _bodies)
            if (body != victim && body != _star) After(.03f * Math.Abs(body.Ground.X - victim.Ground.X), () => body.Toss(impact.Tremor));
    }

    /// <summary>A bomb goes off on a fighter: a flash, fire up to the ceiling, and everybody is lifted off the floor.</summary>
    public void Explode(FighterBody victim)
    {
        _light.Brighten();
        Films.Play("blast", victim, 2);
        Films.Play("shockwave", victim, 2.4f);
        victim.ThrowSparks("finish", 1.4f);
        Camera.Kick(.2f);
        Camera.Shake(60);
        Game.Sound.PlaySFXFromPath("Sound/UltDTY");
        foreach (var body in _bodies)
            if (body != victim) After(.03f * Math.Abs(body.Ground.X - victim.Ground.X), () => body.Toss(BlastHeight));
    }

    /// <summary>A leader has struck: the floor shakes, and the victim's team-mates shrink back.</summary>
    public void Cower(FighterBody victim)
    {
        Films.Play("shockwave", victim, 1.7f);
        Camera.Shake(26);
        foreach (var body in _bodies)
            if (body != victim && body.LooksRight == victim.LooksRight) After(.03f * Math.Abs(body.Ground.X - victim.Ground.X), () => body.Toss(CowerHeight));
    }

    /// <summary>A great blow makes its victim's team flinch. The other one rejoices once nobody is left to fight.</summary>
    void Stir(FighterBody victim, bool isLast)
    {
        foreach (var body in _bodies)
            if (body.LooksRight == victim.LooksRight) body.Flinch();
            else if (isLast) After(.1f + .07f * body.Slot, body.Rejoice);
    }
}
