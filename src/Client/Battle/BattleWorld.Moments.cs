using Dorvane.Client.Scenery;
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

    /// <summary>Where the camera looks when a team has beaten all its enemies, from the middle of the field.</summary>
    const float TriumphPlace = 4.6f;

    /// <summary>Where it looks when an enemy gives up: the winners and the loser are both in the picture.</summary>
    const float BesideLoser = 2.4f;

    /// <summary>Seconds from the last blow of a battle until the winners celebrate.</summary>
    const float CheerStart = .5f;

    /// <summary>The height of a boss on the canvas while it is introduced, and of its feet. It then stands between its name and its words.</summary>
    const float BossHeight = 580, BossFloor = 968;

    /// <summary>How dark everything else is meanwhile.</summary>
    const float BossDark = .94f;

    /// <summary>The height of the fighters' feet on the canvas: above the panel with room for all icons, without the panel, and during an action.</summary>
    const float FloorOverPanel = 714, FreeFloor = 842, NearFloor = 892;

    /// <summary>Fast enough for the camera to be still before the player can click.</summary>
    const float AskingSpeed = 8;

    /// <summary>How near the camera comes while the player chooses.</summary>
    public const float AskingZoom = 1.24f;

    /// <summary>How far the camera goes to one side when a team takes more room than the other.</summary>
    const float MostAside = 1;

    /// <summary>The room that a fighter and its bars need to each side, in units of the field.</summary>
    const float Elbow = 1.45f;

    /// <summary>How far the camera goes back for capes and tails at the edge, and for something huge that somebody lifts there.</summary>
    const float LeastZoom = .95f, ZoomForBurden = .82f;

    /// <summary>The camera's zoom on a fighter who draws back for a blow. The blow itself zooms in further.</summary>
    const float PlanZoom = 1.34f;

    /// <summary>The camera's places during a blow, of which one is drawn each time.</summary>
    static readonly (float X, float Zoom)[] Views = [(.3f, 1.45f), (.7f, 1.58f), (0, 1.36f)];

    /// <summary>The zoom on a blow that is hardly more than light, and how dark the street becomes for a heavy one.</summary>
    const float MiddlingZoom = 1.16f, BlowDark = .42f;

    /// <summary>The height on the canvas below which something huge stays in the picture until it comes down, and how fast the camera goes to the blow then.</summary>
    const float BurdenTop = 96, CrushSpeed = 16;

    int _view, _plea;
    string _action = "";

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
        (_landing, _action) = (_clock.Now + show.Landing, skill.name);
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
                Look(skill.useOnSide == SkillCore.SideName.Enemy ? ahead * .8f : -ahead * 3.6f, 1.3f, 6);
                _targetDark = .35f;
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
        (_isLight, _isWide) = (weight < LightWeight && !IsRushed, false);
        if (_isLight) return;
        if (!IsRushed) _view = Vary(_view, Views.Length);
        var share = Math.Min(1, weight / HeavyWeight);
        var (x, zoom) = ((IsOwn(striker.Fighter) ? 1 : -1) * Views[_view].X, MathHelper.Lerp(MiddlingZoom, Views[_view].Zoom, share));
        _targetDark = BlowDark * share;
        if (!striker.IsLifting)
        {
            // While somebody else takes aim, the camera stays where it is, so that nobody loses sight of what is coming.
            if (_bodies.Exists(static body => body.IsLifting)) return;
            Look(x, zoom, 8);
            return;
        }
        Look(0, Math.Min(MiddlingZoom, (NearFloor - BurdenTop) / (striker.Height + FighterBody.LeaderLeap)), 8);
        After(UntilLanding, () =>
        {
            if (_star == striker) Look(x, zoom, CrushSpeed);
        });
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
        _ground = ground == BgVfxType.None ? null : ground.ToString();
        (_isStaged, _groundTime, _goesRight) = (true, 0, body.LooksRight);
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

    /// <summary>Keeps the camera on the boss that is introduced, wherever it goes: the whole figure, with its cape or tail.</summary>
    void ShowBoss(FighterBody boss)
    {
        var aside = (boss.Behind - boss.Before) / 2;
        Camera.Look(boss.Ground.X + (boss.LooksRight ? -aside : aside), Math.Min(1.9f, BossHeight / boss.Height), 6, BossFloor);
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
        _targetDark = .5f;
        After(seconds, () =>
        {
            if (_star is null && Boss is null) _targetDark = 0;
        });
    }

    /// <summary>Moves the camera close to a fighter for some seconds.</summary>
    public void Meet(FighterBody body, float seconds)
    {
        if (IsRushed) return;
        Look(Seen(body.Fighter.Position).X * .9f, 1.45f, 5);
        After(seconds, () =>
        {
            if (_star is null) Rest();
        });
    }

    void Look(float x, float zoom, float speed, float floor = NearFloor)
    {
        _isWide = false;
        Camera.Look(x, zoom, speed, floor);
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
        (_targetDark, _isStaged, _isWide, Camera.Speed) = (0, false, true, 4.5f);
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
        Look(losers.Average(loser => PlaceOf(loser).X), 1.8f, 4);
    }

    /// <summary>Shows the winners, and beside them an opponent who has given up.</summary>
    public void Cheer(bool won, bool besideLoser)
    {
        Surroundings.Cheer(1, float.PositiveInfinity);
        foreach (var body in _bodies)
            if (IsOwn(body.Fighter) == won) After(CheerStart + .13f * body.Slot, body.Celebrate);
        // After giving up, the whole team still stands and stays in the picture.
        if (HasGivenUp) return;
        Look((won ? -1 : 1) * (besideLoser ? BesideLoser : Formation.VictorsPlace), 1.4f, 4);
        if (won) Celebrate(salvos: 5);
    }

    void Celebrate(int salvos)
    {
        for (var salvo = 0; salvo < salvos; salvo++)
            After(.8f + salvo * .35f, () => Particles.Throw("victory", new(Canvas.Width * (.1f + .8f * _decoration.NextSingle()), 420), 1.3f));
    }

    /// <summary>Shows all fighters as large as the canvas allows. Spare room goes to the side of the fighter whose turn it is.</summary>
    void ShowAll()
    {
        if (Triumph is { } victors)
        {
            Camera.Look(victors ? -TriumphPlace : TriumphPlace, 1.42f, 3.2f, FreeFloor);
            return;
        }
        var leastZoom = _bodies.Exists(static body => body.IsLifting) ? ZoomForBurden : LeastZoom;
        // What the camera can show, from the middle of the field.
        var pictureEdge = Canvas.Width / (2 * BattleCamera.Unit * leastZoom);
        float left = -2 - Elbow, right = 2 + Elbow;
        foreach (var body in _bodies)
        {
            if (body.HasLeft) continue;
            // Capes and hammers get more room.
            var x = PlaceOf(body.Fighter).X;
            // The camera can go aside for what somebody lifts.
            var furthest = pictureEdge + (body.IsLifting ? MostAside : 0);
            var edge = Math.Clamp(x + Math.Sign(x) * Math.Max(Elbow, body.Behind), -furthest, furthest);
            (left, right) = (Math.Min(left, edge), Math.Max(right, edge));
        }
        var middle = (left + right) / 2;
        if (IsAsking || IsSteady)
        {
            // The player always finds the fighters in the same places, whoever has the turn and however many are left.
            middle = Math.Clamp(middle, -MostAside, MostAside);
            var half = Math.Max(right - middle, middle - left);
            Camera.Look(middle, Math.Clamp(Canvas.Width / (2 * half * BattleCamera.Unit), leastZoom, MostZoom), AskingSpeed, FloorOverPanel);
            return;
        }
        var zoom = Math.Clamp(Canvas.Width / ((right - left) * BattleCamera.Unit), leastZoom, 1.3f);
        var room = Math.Max(0, Canvas.Width / (zoom * BattleCamera.Unit) - (right - left) - Elbow) / 2;
        // Slowly moves closer to the attacker and the targets of the planned action, and keeps them all in the picture.
        if (_meant.Count > 0 && !_meansLittle && Turns.Threat is { } striker)
        {
            (left, right) = (PlaceOf(striker).X - Elbow, PlaceOf(striker).X + Elbow);
            foreach (var body in _meant) (left, right) = (Math.Min(left, body.Ground.X - Elbow), Math.Max(right, body.Ground.X + Elbow));
            Camera.Look((left + right) / 2, Math.Clamp(Canvas.Width / ((right - left) * BattleCamera.Unit), 1, PlanZoom), 2.4f, FreeFloor);
            return;
        }
        // The player doesn't choose now, so the camera can move toward the next attacker, as long as everybody stays in the picture.
        if (Turns.Threat is { } threat)
        {
            var near = Math.Clamp(Canvas.Width / ((right - left) * BattleCamera.Unit), zoom, zoom * 1.14f);
            var spare = Math.Max(0, Canvas.Width / (near * BattleCamera.Unit) - (right - left)) / 2;
            Camera.Look(middle + Math.Clamp((PlaceOf(threat).X - middle) * .2f, -spare, spare), near, 3, FreeFloor);
            return;
        }
        if ((Turns.Next ?? Turns.Current) is { } fighter) middle += Math.Clamp(PlaceOf(fighter).X / 2 - middle, -room, room);
        Camera.Look(middle, zoom, Camera.Speed, FreeFloor);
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
