using Dorvane.Art.Effects;
using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Guidance;

/// <summary>A fighter shows its new ultimate over the whole screen. If it is an attack, some thugs are hit.</summary>
/// <param name="hero">The fighter's look.</param>
/// <param name="fighter">The fighter as it is now.</param>
/// <param name="ultimate">The new ultimate.</param>
sealed class UltimateShow(GameHost game, FigureLook hero, Character fighter, SkillCore.Skill ultimate)
{
    const int Floor = 920, HeroHigh = 660, ThugHigh = 560, HeroMiddle = 560, LastThug = 1670, ThugStep = 270, MostBlows = 6;
    const float Pause = .26f, Shaking = .3f, ShakeSize = 26, Flight = .7f, Arrival = .3f, Held = ActionShow.Announcement - .3f;

    /// <summary>The light around a fighter that its ultimate strengthens, and the seconds between two gains.</summary>
    const string Aura = "legendary";
    const float GainTime = .45f;
    const int GainsLeft = 1010, GainsTop = 300, GainHigh = 104, GainWidth = 830;

    /// <summary>Enlarges the background, so that its edges stay hidden while the screen shakes.</summary>
    const float Larger = 1.08f;

    /// <summary>Marks the places of a skill that hits all targets.</summary>
    const char All = 'c';

    static readonly FigureLook[] Thugs = [FigureLooks.ForMonster("ENE004"), FigureLooks.ForMonster("ENE003_Bottle"), FigureLooks.ForMonster("ENE002")];

    static readonly FigurePose[] Blows = [FigurePose.AtkHard, FigurePose.AtkLight, FigurePose.AtkMid];

    readonly Panel _stage = new Panel().Sized(Canvas.Width, Canvas.Height);
    readonly CutIn _cutIn = new(game);
    readonly FighterView _hero = Place(new(game, hero, HeroHigh) { IsLarge = true }, HeroMiddle, HeroHigh);
    readonly List<FighterView> _thugs = ultimate.useOnSide != SkillCore.SideName.Enemy ? []
        : ultimate.positionSkillTarget.Contains(All) ? [.. Thugs.Select((look, index) => Stand(game, look, LastThug - index * ThugStep))]
        : [Stand(game, Thugs[0], LastThug - ThugStep)];

    static FighterView Stand(GameHost game, FigureLook thug, int middle) => Place(new(game, thug, ThugHigh) { IsMirrored = true }, middle, ThugHigh);

    readonly List<UltimateGain> _gains = UltimateGain.Of(ultimate);

    readonly Button _skip = game.Ui.Button("SKIP", () => game.Screen.CloseTop(), ButtonRole.Quiet, 170, 70).FromRight(36).FromBottom(34);

    static FighterView Place(FighterView view, int middle, int high) => view.At(middle - high / 2, Floor - high);

    /// <summary>Opens the show if the fighter has just reached the level of its ultimate.</summary>
    /// <param name="fighter">The player's fighter.</param>
    /// <param name="level">The new level.</param>
    /// <param name="then">Called when the player has seen it, or at once if there is nothing to see.</param>
    public static void Open(GameHost game, Fighter fighter, int level, Action then)
    {
        if (Find(game, fighter, level) is { ultimateSkill: { } ultimate } ready) new UltimateShow(game, FighterLooks.Of(fighter), ready, ultimate).Open(then);
        else then();
    }

    /// <summary>The ultimate that a fighter gets on this level, and what it does. Empty for all other levels.</summary>
    public static string Tell(GameHost game, Fighter fighter, int level)
    {
        if (Find(game, fighter, level) is not { ultimateSkill: { } ultimate } ready) return "";
        return $"New ultimate: <color=gold>{ultimate.name}</color>\n{UltimateGain.Tell(ultimate, ready)}";
    }

    /// <summary>The fighter with its ultimate. Null if the level doesn't bring one.</summary>
    static Character? Find(GameHost game, Fighter fighter, int level) =>
        level == game.Session.consul?.UltimateLevel ? ReadyFighter.Of(game, game.Session.getFighterById(fighter.fighter_id) ?? fighter) : null;

    void Open(Action closed)
    {
        var drawing = Task.WhenAll(
            game.Films.Prepare([hero], [.. Blows, FigurePose.Cast, FigurePose.Taunt]),
            game.Films.Prepare(Thugs, FigurePose.OneFrameIdle, FigurePose.Damaged, FigurePose.AtkHard),
            FigureLight.Prepare(game, Aura));
        var ground = new Ground(game, ultimate.bgVfxType.ToString()) { Background = new SolidBrush(Palette.Ink), Scale = new(Larger), TransformOrigin = new(.5f, .5f) };
        _stage.With([ground.Sized(Canvas.Width, Canvas.Height), .. _thugs, _hero, _cutIn.Root, _skip]);
        game.Screen.Open(_stage, closesOutside: false, onClosed: () =>
        {
            game.Clock.Stop(_stage);
            closed();
        });
        game.Clock.Start(_stage, Perform(drawing));
    }

    IEnumerator<float> Perform(Task drawing)
    {
        game.Sound.PlaySFX("UI_REVEAL");
        // The banner would cover the fighter's head.
        _hero.Visible = false;
        _cutIn.Show(new([hero], FighterBody.PoseOf(ultimate), "NEW ULTIMATE", ultimate.name.ToUpperInvariant(), fighter.characterElement, IsGreatest: true),
            goesRight: true, ActionShow.Announcement);
        var shown = 0f;
        for (var last = game.Clock.Now; _cutIn.IsShown; last = game.Clock.Now)
        {
            yield return 1 / 60f;
            var passed = (float)(game.Clock.Now - last);
            // The strip stays until all movements are drawn.
            if (!drawing.IsCompleted) passed = Math.Clamp(Held - shown, 0, passed);
            shown += passed;
            _cutIn.Update(passed);
        }

        LeapIn();
        yield return Arrival;

        game.Sound.PlaySFXFromPath(ultimate.soundID);
        _hero.Play(FighterBody.PoseOf(ultimate));
        yield return ultimate.Landing;
        var blows = _thugs.Count == 0 ? 1 : Math.Clamp(ultimate.hitCount, 1, MostBlows);
        for (var blow = 0; blow < blows; blow++)
        {
            if (blow > 0) _hero.Play(Blows[blow % Blows.Length]);
            ShowEffects();
            foreach (var thug in _thugs) thug.Play(FigurePose.Damaged);
            game.Sound.PlaySFX(_thugs.Count == 0 ? "GAME_BUFF" : blow == blows - 1 ? "GAME_CRITICAL" : "GAME_HIT_HEAVY");
            Shake(blow == blows - 1 ? 2 : 1);
            yield return Pause;
        }
        if (ultimate.DealsDamage)
            foreach (var thug in _thugs) FlyAway(thug);
        // The fighter moves to the middle, unless thugs are still there.
        var left = _hero.Left;
        if (_gains.Count > 0)
        {
            _hero.Aura = Aura;
            yield return Pause;
            foreach (var step in StandFirm()) yield return step;
            foreach (var step in ShowGains()) yield return step;
        }
        else if (ultimate.DealsDamage || _thugs.Count == 0) game.Clock.Animate(_cutIn, Flight, t => _hero.Left = left + (int)((Canvas.Width / 2 - HeroMiddle) * t));
        yield return Flight;
        _hero.Play(FigurePose.Taunt);
        game.Sound.PlaySFX("GAME_CHEER");
        Tell();
    }

    /// <summary>A thug strikes without effect, and the fighter strikes back.</summary>
    IEnumerable<float> StandFirm()
    {
        var thug = Stand(game, Thugs[0], HeroMiddle + 2 * ThugStep);
        var place = thug.Left;
        _stage.Widgets.Insert(_stage.Widgets.IndexOf(_hero), thug);
        game.Sound.PlaySFX("GAME_LEAP");
        game.Clock.Animate(thug, Arrival, t => thug.Left = place + (int)((1 - t) * (Canvas.Width - place)));
        yield return Arrival;
        thug.Play(FigurePose.AtkHard);
        yield return FigureMotion.HitSeconds;
        ShowEffects();
        game.Sound.PlaySFX("GAME_HIT");
        Shake(1);
        yield return Flight;
        _hero.Play(FigurePose.AtkHard);
        yield return FigureMotion.HitSeconds;
        thug.Play(FigurePose.Damaged);
        game.Sound.PlaySFX("GAME_CRITICAL");
        Shake(2);
        FlyAway(thug);
        yield return Flight;
    }

    /// <summary>Shows the gains one after the other.</summary>
    IEnumerable<float> ShowGains()
    {
        var ui = game.Ui;
        for (var place = 0; place < _gains.Count; place++)
        {
            var (effect, words) = (_gains[place].Effect, _gains[place].Words);
            var row = ui.Panel(ui.Frames.Strip, 14).Sized(GainWidth, GainHigh - 12).At(GainsLeft, GainsTop + place * GainHigh)
                .With(ui.Text($"<sprite={BuffKind.Of(effect).Glyph}>  {words}", TextStyles.Title with { Size = 38, Glyphs = ui.BuffGlyphs, Outline = 3 }).Middle());
            row.TransformOrigin = new(0, .5f);
            _stage.Widgets.Add(row);
            game.Sound.PlaySFX("GAME_BUFF");
            game.Clock.Animate(row, Arrival, t => row.Scale = new(1.25f - .25f * t));
            yield return GainTime;
        }
    }

    void LeapIn()
    {
        var place = _hero.Left;
        _hero.Visible = true;
        game.Sound.PlaySFX("GAME_LEAP");
        game.Clock.Animate(_stage, Arrival, t => _hero.Left = place - (int)((1 - t) * (HeroMiddle + HeroHigh / 2)));
    }

    /// <summary>Shows the skill's effects on all fighters that it reaches.</summary>
    void ShowEffects()
    {
        foreach (var effect in ultimate.effectList.SelectMany(static moment => moment.vfxDataList))
            foreach (var view in effect.vfxType == VFXCore.VFXType.Skill || _thugs.Count == 0 ? [_hero] : _thugs)
                if (VFXCore.GetVFXEffect(effect.vfxEffectID) is { } row) view.ShowEffect(row.pathPrefab, new((byte)(row.colour >> 16), (byte)(row.colour >> 8), (byte)row.colour));
    }

    void Shake(int strength) => game.Clock.Animate(_hero, Shaking, t =>
        (_stage.Left, _stage.Top) = ((int)(strength * ShakeSize * (1 - t) * MathF.Sin(t * 40)), (int)(strength * ShakeSize * (1 - t) * MathF.Cos(t * 33) / 2)), Ease.Linear);

    void FlyAway(FighterView thug)
    {
        var (left, top) = (thug.Left, thug.Top);
        thug.TransformOrigin = new(.5f, .5f);
        game.Clock.Animate(thug, Flight, t =>
        {
            (thug.Left, thug.Top) = (left + (int)(1100 * t), top - (int)(420 * MathF.Sin(t * 2)));
            thug.Rotation = 300 * t;
        }, Ease.Linear, thug.RemoveFromParent);
    }

    void Tell()
    {
        var ui = game.Ui;
        _skip.Visible = false;
        var about = _gains.Count > 0 ? "Uses up a full spirit bar, and then:" : SkillWords.Describe(ultimate, fighter);
        _stage.With(
            ui.Text("NEW ULTIMATE", TextStyles.Title with { Color = Palette.Gold }).At(0, 18).Centered(),
            ui.Text(ultimate.name.ToUpperInvariant(), BattleText.Name).At(0, 60).Centered(),
            ui.Text(about, TextStyles.Subtitle with { Glyphs = ui.BuffGlyphs, Outline = 3 }, TextAlign.Center, 1300).At(0, 196).Centered(),
            ui.Button("GREAT!", () => game.Screen.Close(_stage), ButtonRole.Primary, 380, 104).Centered().FromBottom(34));
    }

    /// <summary>Lines of light that race behind the fighter, as in a battle.</summary>
    sealed class Ground(GameHost game, string name) : Widget
    {
        readonly FigureLight? _film = Effects.Find(name) is null ? null : new(game, name, loops: true);

        public override void InternalRender(RenderContext context) => _film?.Fill(context, ActualBounds);
    }
}
