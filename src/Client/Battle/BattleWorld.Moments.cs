using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

// How camera, light and both teams react to what happens.
public sealed partial class BattleWorld
{
    /// <summary>How many sparks a thrown light leaves on its way, and how long it flies.</summary>
    const int Sparks = 6;
    const float LightTime = .18f;

    /// <summary>Seconds from a round's last action until all fighters are back in their places.</summary>
    const float RoundPause = .35f;

    /// <summary>Seconds for which everybody watches the last act of the story's last master.</summary>
    const float LastActTime = 2;

    /// <summary>Where the camera looks when an enemy gives up, from the middle of the field: the winners and the loser are both in the picture.</summary>
    const float BesideLoser = 2.4f;

    /// <summary>Seconds from the last blow of a battle until the winners celebrate.</summary>
    const float CheerStart = .5f;

    /// <summary>How dark the street becomes for a heavy blow.</summary>
    const float BlowDark = .42f;

    /// <summary>Seconds for which everybody looks at the first one with full spirit.</summary>
    const float RageTime = .8f;

    /// <summary>The sides that have shown full spirit in this fight.</summary>
    readonly HashSet<int> _raging = [];

    /// <summary>The sides of which somebody has just got full spirit, and the words for that are still there.</summary>
    readonly HashSet<int> _tellsOfSpirit = [];

    int _plea;

    /// <summary>Shows an action before it begins: the fighter draws back, and the targets get marks.</summary>
    public void Plan(FighterBody body, SkillCore.Skill skill, IEnumerable<FighterBody> targets)
    {
        EndPlan();
        body.EndNumbers();
        _planTime = 0;
        _meaning = skill.useOnSide != SkillCore.SideName.Enemy ? Palette.Green : Palette.Red;
        _meant.AddRange(targets);
        _meansLittle = !Cast.IsLeader(body.Fighter) && skill is { skillAttackType: SkillCore.SkillAttackType.Attack, useOnSide: SkillCore.SideName.Enemy } && _meant.TrueForAll(target => target.Foresee(body, skill) < LightWeight);
        // Ultimates, super moves and combinations draw back after their announcement.
        if (skill != body.Fighter.ultimateSkill && skill.skillProcess is { isSuperMove: false, isTeamCombo: false }) body.WindUp(skill, PlayCore.AiThinks);
    }

    /// <summary>Ends what <see cref="Plan"/> shows, because the action begins or another fighter decides.</summary>
    public void EndPlan(FighterBody? striker = null)
    {
        _meant.Clear();
        foreach (var body in _bodies) body.EndWindUp(strikes: body == striker);
    }

    /// <summary>The targets of the planned action, or nobody if it would take hardly anything.</summary>
    public IReadOnlyList<FighterBody> Meant => _meansLittle ? [] : _meant;

    /// <summary>Draws rings that close around the targets of the planned action.</summary>
    public void MarkMeant()
    {
        var share = Ease.Out(Math.Min(1, _planTime / PlayCore.AiThinks));
        foreach (var body in _meant) Rings.Add((body, _meaning * share, MathHelper.Lerp(2, 1.05f, share)));
    }

    /// <summary>Directs camera and light for an action that begins, and plans its blows.</summary>
    public void Focus(FighterBody body, ActionShow show)
    {
        var skill = show.Skill;
        var ahead = IsOwn(body.Fighter) ? 1 : -1;
        EndPlan(striker: body);
        EndWords();
        // What was lost before must not hang over the blow.
        GiveWay(Canvas.Bounds);
        (_star, IsGreat, IsCombination, _hasQuaked, _isLight, Dealt) = (body, show.Kind == ActionKind.Ultimate, show.Kind == ActionKind.Combination, false, false, default);
        _landing = _clock.Now + show.Landing;
        if (IsOwn(body.Fighter)) Deeds.Add(new(body.Fighter, skill.name, 0));
        _great = IsGreat ? skill : null;
        Blows = BlowsOf(body, show);
        _lastBlow = Math.Max(_landing, _clock.Now + show.FirstBlow + LastBlow(body, show));
        switch (show.Kind)
        {
            case ActionKind.Ultimate:
                ShowUltimate(body, show);
                break;
            case ActionKind.Combination:
                ShowCombination(body, show);
                break;
            case ActionKind.Cast:
                CameraWork.Look(skill.useOnSide == SkillCore.SideName.Enemy ? ahead * .8f : -ahead * 3.6f, 1.3f, 6);
                _light.Dim(.35f);
                break;
            default:
                _isUnweighed = true;
                if (body.PlaysActs) Stage(body, BgVfxType.UltimatePurple);
                break;
        }
    }

    /// <summary>Brings camera and light the nearer to a blow, the more it takes. That is known once the rules have settled it, before the next picture.</summary>
    void Approach()
    {
        _isUnweighed = false;
        if (_star is not { } striker) return;
        var weight = striker.PlaysActs ? 1 : _bodies.Max(static body => body.ComingWeight);
        _isLight = weight < LightWeight && !IsRushed;
        CameraWork.Stay();
        if (_isLight) return;
        var share = Math.Min(1, weight / HeavyWeight);
        _light.Dim(BlowDark * share);
        CameraWork.Approach(striker, share);
    }

    /// <summary>How many blows of an action are seen on each target.</summary>
    int BlowsOf(FighterBody body, ActionShow show) => show.Kind switch
    {
        // Each attacker's damage has a number of its own.
        ActionKind.Combination => 1,
        ActionKind.Ultimate => Math.Max(1, CountBlows(body, show.Skill)) + (show.Skill.damageDelay > 0 ? 1 : 0),
        _ => Math.Max(1, show.Skill.effectList.Count(static moment => moment.vfxDataList.Exists(static effect => effect.vfxType == VFXCore.VFXType.Hit))),
    };

    /// <summary>Seconds from the first blow that is seen to the last.</summary>
    float LastBlow(FighterBody body, ActionShow show) => show.Kind == ActionKind.Ultimate ? (CountBlows(body, show.Skill) - 1) * show.Pause
        : show.Skill.effectList.FindLast(static moment => moment.vfxDataList.Exists(static effect => effect.vfxType == VFXCore.VFXType.Hit)) is { } last
        ? last.timeStart - show.Skill.Landing : 0;

    /// <summary>Replaces the street by the background of a great attack, until the attacker goes back.</summary>
    void Stage(FighterBody body, BgVfxType ground)
    {
        _light.Stage(ground, body.LooksRight);
        Films.Play("electric", body, 1.9f);
        Camera.Shake(18);
    }

    /// <summary>All fighters taunt at the beginning of the fight.</summary>
    public void Challenge()
    {
        foreach (var body in _bodies) After(.1f * body.Slot, body.Threaten);
    }

    /// <summary>Reacts to the bell: all fighters hop, and the camera jumps nearer.</summary>
    public void Ring()
    {
        Ripple();
        Camera.Kick(.14f);
    }

    /// <summary>All fighters hop, one after the other from the front to the back.</summary>
    void Ripple()
    {
        foreach (var body in _bodies)
            if (!body.IsDown) After(.07f * body.Slot, body.StepForward);
    }

    /// <summary>Introduces a boss: it stands large below its name, before all others and in the only light. Then it stamps the floor, and its enemies flinch.</summary>
    public void MeetBoss(FighterBody boss, float seconds)
    {
        (Boss, LastStriker) = (boss, null);
        Tempo.HoldTurn(seconds);
        boss.Threaten();
        After(seconds, () =>
        {
            Boss = null;
            if (_star is null) Rest();
            Films.Play("shockwave", boss, 2.2f);
            Camera.Shake(26);
            foreach (var body in _bodies)
                if (body.LooksRight != boss.LooksRight) body.Flinch();
        });
    }

    /// <summary>The last master of the story gives his last act at once, before he can fall: a trick with cards for everybody, and fireworks. It is all show and hurts nobody.</summary>
    /// <param name="seconds">How long he announces it.</param>
    public void PlayLastAct(FighterBody master, float seconds)
    {
        MeetBoss(master, seconds);
        Tempo.HoldTurn(seconds + LastActTime);
        After(seconds, () =>
        {
            Celebrate(Salvos);
            Surroundings.Cheer(1, LastActTime);
            foreach (var body in _bodies)
                if (body.LooksRight != master.LooksRight) Films.Play("cards", body, 1.8f);
        });
    }

    /// <summary>Keeps the light on a fighter who can't act, while everybody waits for so many seconds.</summary>
    public void Dwell(float seconds)
    {
        Tempo.HoldTurnAtLeast(seconds);
        _light.Dim(.5f);
        After(seconds, () =>
        {
            if (_star is null && Boss is null) _light.Dim(0);
        });
    }

    /// <summary>Shows that somebody has full spirit. The first one of each side is a moment of its own. Later ones only have their words, and the turn goes on.</summary>
    /// <returns>It has to be said. If several get it at once, only the first one has words.</returns>
    public bool ShowRage(FighterBody body)
    {
        var side = body.Fighter.side;
        if (_raging.Add(side))
        {
            Enjoy(RageTime);
            Meet(body, RageTime);
        }
        if (!_tellsOfSpirit.Add(side)) return false;
        After(RageTime, () => _tellsOfSpirit.Remove(side));
        return true;
    }

    /// <summary>Moves the camera close to a fighter for some seconds.</summary>
    public void Meet(FighterBody body, float seconds)
    {
        if (IsRushed) return;
        CameraWork.Look(Seen(body.Fighter.Position).X * .9f, 1.45f, 5);
        After(seconds, () =>
        {
            if (_star is null) Rest();
        });
    }

    /// <summary>The rules are done with an action. Its last blow may still be on the way, and keeps its light and its place.</summary>
    public void EndAction()
    {
        var star = _star;
        After(UntilLastBlow > 0 ? UntilLastBlow + AnswerTime : 0, () =>
        {
            if (_star == star) Rest();
        });
    }

    public void Rest()
    {
        if (IsClosed) return;
        _light.GoBack();
        CameraWork.GoBack();
        _hero?.Rejoice();
        if (_star is { } striker && !IsOwn(striker.Fighter)) TellPush();
        // When the camera moves away, the numbers would slide under their sum.
        if (_star is not null && Dealt.Numbers > 1) EndNumbers();
        // The round is over, and the order of the next one isn't known yet.
        if (!Turns.EndAction(hasEnemies: Triumph is null) && Triumph is null && _star is not null) After(RoundPause, Ripple);
        (_star, _hero) = (null, null);
    }

    /// <summary>Says who of the player's team has changed places by an enemy's action, while they go there. Otherwise it would only be noticed when an attack doesn't work any more.</summary>
    void TellPush()
    {
        // Others only move up, also when somebody has fallen.
        if (_bodies.Find(body => IsOwn(body.Fighter) && !body.IsDown && body.Fighter.positionInTeam > body.Slot) is not { } pushed) return;
        var (from, to) = (pushed.Slot, pushed.Fighter.positionInTeam);
        if (_bodies.Find(body => IsOwn(body.Fighter) && body.Slot == to && body.Fighter.positionInTeam == from) is { } other) pushed.TellSwap(other);
        else ((IFighterLook)pushed).ShowNote("PUSHED BACK");
    }

    /// <summary>The battle has ended. The winners come next.</summary>
    /// <param name="won">The player has won.</param>
    public void Close(bool won)
    {
        Rest();
        IsClosed = true;
        Turns.Await([]);
        HasGivenUp = !won && _bodies.Exists(body => IsOwn(body.Fighter) && !body.HasLeft);
        if (!HasGivenUp) _victors = won;
    }

    /// <summary>Shows how the last ones of a side give up: there is no last blow to show.</summary>
    /// <param name="words">What the first of them says.</param>
    public void ShowYield(IReadOnlyList<Character> losers, string words)
    {
        foreach (var loser in losers) Find(loser)?.Yield(loser == losers[0] ? words : "");
        CameraWork.Look(losers.Average(loser => PlaceOf(loser).X), 1.8f, 4);
    }

    /// <summary>Shows the winners, and beside them an opponent who has given up.</summary>
    public void Cheer(bool won, bool besideLoser)
    {
        Surroundings.Cheer(1, float.PositiveInfinity);
        foreach (var body in _bodies)
            if (IsOwn(body.Fighter) == won) After(CheerStart + .13f * body.Slot, body.Celebrate);
        // After giving up, the whole team still stands and stays in the picture.
        if (HasGivenUp) return;
        CameraWork.Look((won ? -1 : 1) * (besideLoser ? BesideLoser : Formation.VictorsPlace), 1.4f, 4);
        if (won) Celebrate(salvos: 5);
    }

    void Celebrate(int salvos)
    {
        for (var salvo = 0; salvo < salvos; salvo++)
            After(.8f + salvo * .35f, () => Particles.Throw("victory", new(Canvas.Width * (.1f + .8f * _decoration.NextSingle()), 420), 1.3f));
    }

    /// <summary>Where a fighter stands between actions, as the player sees it.</summary>
    public System.Numerics.Vector2 PlaceOf(Character fighter) =>
        Seen(Field.SlotPoint(fighter.side, fighter.positionInTeam, fighter.size)) + (Find(fighter)?.Aside ?? default);

    /// <summary>The side that still stands when all fighters on the other one are down.</summary>
    bool? FindTriumph()
    {
        foreach (var looksRight in (ReadOnlySpan<bool>)[true, false])
        {
            var (lie, stand) = (false, false);
            foreach (var body in _bodies)
                if (body.LooksRight == looksRight && !body.HasLeft && !body.Fighter.isDummy) (lie, stand) = (lie || body.IsDown, stand || !body.IsDown);
            if (lie && !stand) return !looksRight;
        }
        return null;
    }

    /// <summary>Throws light from one fighter's hands to another. It arrives when the spell lands.</summary>
    public void ThrowLight(FighterBody from, FighterBody to, float landing)
    {
        for (var spark = 0; spark <= Sparks; spark++)
        {
            var way = spark / (float)Sparks;
            After(landing - (1 - way) * LightTime,
                () => Particles.Throw("spell", Vector2.Lerp(from.Hands, to.Middle, way) - new Vector2(0, MathF.Sin(way * MathF.PI) * 60), .7f + .5f * way));
        }
    }
}
