using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>The team that has won, on the left of the result. It makes room for what is above its heads and at its feet.</summary>
sealed class Winners : Panel
{
    public const int Middle = 570, Size = 480, Floor = 1020;

    /// <summary>How long it takes to walk to another place, in seconds.</summary>
    public const float WalkTime = .9f;

    const int Step = 236, FootRoom = 6;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly FigurePose _rest;

    /// <param name="clock">The clock of the scene.</param>
    /// <param name="rest">What they do while nothing else happens.</param>
    public Winners(GameHost game, Clock clock, IReadOnlyList<Fighter> team, FigurePose rest)
    {
        (_game, _clock, _rest) = (game, clock, rest);
        Views = [.. team.Select((fighter, slot) => Stand(fighter, slot, LeftOf(slot, team.Count)))];
        foreach (var (slot, view) in Views.Index()) clock.After(this, .3f + slot * .35f, () => view.Play(FigurePose.Taunt));
    }

    /// <summary>In the order of the team, from right to left.</summary>
    public List<FighterView> Views { get; }

    /// <summary>Where the words above the heads end.</summary>
    public int WordsEnd { get; set; }

    public static int LeftOf(int slot, int team) => Middle + (int)(((team - 1) / 2f - slot) * Step) - Size / 2;

    /// <summary>Places somebody who comes from the left into the picture.</summary>
    /// <param name="place">How many others come before.</param>
    public FighterView Call(Fighter fighter, int place) => Stand(fighter, Views.Count + place, -Size - place * Step);

    FighterView Stand(Fighter fighter, int slot, int left)
    {
        var view = new FighterView(_game, fighter, Size) { Reflected = .3f, Rest = _rest }.At(left, Floor - Size + slot % 2 * 16);
        Widgets.Add(view);
        return view;
    }

    /// <summary>Makes them as large as the words above allow.</summary>
    public void Fit()
    {
        foreach (var view in Views) (view.TransformOrigin, view.Scale) = (new(.5f, 1), new(FindScale(view, Floor)));
    }

    public void Cheer()
    {
        foreach (var view in Views) view.AnimateJoy();
    }

    /// <summary>All of them step back or forward.</summary>
    /// <param name="floor">Where their feet are then.</param>
    public void StepTo(int floor)
    {
        foreach (var view in Views) Walk(view, view.Left, floor);
    }

    /// <summary>Somebody goes to another place, and as far back as it takes to be seen whole there.</summary>
    /// <param name="floor">Where the feet are then.</param>
    public void Walk(FighterView view, int left, int floor)
    {
        var (from, high, near) = (view.Left, view.Top, view.Scale.X);
        var (top, scale) = (floor - FootRoom - view.Height!.Value, FindScale(view, floor));
        view.TransformOrigin = new(.5f, 1);
        view.Play(FigurePose.Walk);
        _clock.Animate(view, WalkTime, t =>
        {
            (view.Left, view.Top) = ((int)MathHelper.Lerp(from, left, t), (int)MathHelper.Lerp(high, top, t));
            view.Scale = new(MathHelper.Lerp(near, scale, t));
        }, Ease.Out, () => view.Play(FigurePose.Taunt));
    }

    /// <summary>How large somebody can be whose raised hands, and what they hold, stay below the words above. The whole team is equally near.</summary>
    float FindScale(FighterView view, int floor)
    {
        var reach = Views.Contains(view) ? Views.Max(ReachOf) : ReachOf(view);
        return Math.Min(1, (floor - WordsEnd) / (reach * view.Height!.Value));

        static float ReachOf(FighterView one) => FighterView.ReachOf(one.Look, FigurePose.Cheer);
    }
}
