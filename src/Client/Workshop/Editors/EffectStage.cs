using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>A single figure with the effects of a skill, placed as in a battle.</summary>
sealed class EffectStage : Panel
{
    const float Zoom = 1.7f;

    /// <summary>The distance from the feet to the lower edge.</summary>
    const int Ground = 130;

    /// <summary>The height at which a view shows a fighter in the scale of the battlefield, and the space below its feet.</summary>
    const float ViewHeight = 360 * Zoom, ViewFoot = 9 * Zoom;

    readonly GameHost _game;
    readonly TextView _hint;
    Vector2 _hitPlace;

    public EffectStage(GameHost game, int width, int height)
    {
        _game = game;
        (Background, ClipToBounds) = (game.Ui.Frames.Strip, true);
        _hint = game.Ui.Text("", TextStyles.Body, TextAlign.Center, width - 60).Centered().FromBottom(24);
        _hint.ZIndex = 2;
        this.Sized(width, height).With(_hint);
    }

    /// <summary>Tells what can be done here, or what is missing.</summary>
    public string Hint { set => _hint.Text = value; }

    public FighterView? Fighter { get; private set; }

    /// <summary>Draws all effects in advance, because those that play only once would miss their beginning.</summary>
    public static Task Prepare(GameHost game) =>
        Task.WhenAll(VFXCore.vfxEffectList.Select(effect => effect.pathPrefab).Distinct().Select(film => FigureLight.Prepare(game, film)));

    /// <summary>Replaces the figure, or removes it if <paramref name="look"/> is null.</summary>
    public void Show(FigureLook? look, Fighter.Class kind, string enemy, bool looksLeft = false)
    {
        if (Fighter is not null) Widgets.Remove(Fighter);
        Fighter = null;
        if (look is null) return;
        Fighter = new FighterView(_game, look, (int)ViewHeight) { IsMirrored = looksLeft, LetsMouseThrough = true }
            .At((int)(Feet.X - ViewHeight / 2), (int)(Feet.Y + ViewFoot - ViewHeight));
        Widgets.Add(Fighter);
        // An attack that is first drawn when it is played is over by then.
        _ = _game.Films.Get(look).PrepareAll();
        _hitPlace = VFXCore.GetHitVFXPosition(kind, enemy);
    }

    /// <summary>Null for an unknown effect.</summary>
    /// <param name="isTurned">Whether the fighter looks to the left.</param>
    public EffectView? Add(SkillCore.VFXEffectData entry, bool loops, bool isTurned = false)
    {
        if (VFXCore.GetVFXEffect(entry.vfxEffectID) is not { } effect || Art.Effects.Effects.Find(effect.pathPrefab) is not { } film) return null;
        // Only known once the figure is drawn.
        var height = (Fighter is null ? null : _game.Films.Get(Fighter.Look).At(FigurePose.OneFrameIdle, 0))?.FootY ?? FigureFilm.Height;
        var home = EffectFilms.PlaceOf(entry, film, height * FighterBody.FigureScale, _hitPlace) - entry.position;
        var place = Feet + new Vector2(isTurned ? -home.X : home.X, -home.Y) * Zoom;
        var view = new EffectView(_game, effect, entry, place, Zoom, isMirrored: !isTurned, loops);
        Widgets.Add(view);
        return view;
    }

    /// <summary>Plays an effect for as long as a battle would.</summary>
    public void Play(SkillCore.VFXEffectData entry)
    {
        if (Add(entry, loops: false) is { } view) _game.Clock.After(this, entry.duration, () => Widgets.Remove(view));
    }

    /// <summary>Removes an effect, if there is one.</summary>
    public void Remove(ref EffectView? view)
    {
        if (view is not null) Widgets.Remove(view);
        view = null;
    }

    Vector2 Feet => new(Width!.Value / 2, Height!.Value - Ground);
}
