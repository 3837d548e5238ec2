using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>The winning team on the result screen. It moves and changes its size, to leave room for the words above and below it.</summary>
sealed class Winners : Panel
{
    public const int Middle = 570, Size = 480, Floor = 1020;

    const int Step = 236;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly FigurePose _rest;

    /// <param name="clock">The clock of the scene.</param>
    /// <param name="rest">The pose of the fighters while nothing else happens.</param>
    public Winners(GameHost game, Clock clock, IReadOnlyList<Fighter> team, FigurePose rest)
    {
        (_game, _clock, _rest) = (game, clock, rest);
        Views = [.. team.Select((fighter, slot) => Stand(fighter, slot, LeftOf(slot, team.Count)))];
        foreach (var (slot, view) in Views.Index()) clock.After(this, .3f + slot * .35f, () => view.Play(FigurePose.Taunt));
    }

    /// <summary>The fighters in the order of the team, from right to left.</summary>
    public List<FighterView> Views { get; }

    /// <summary>The row where the words above the heads end.</summary>
    public int WordsEnd { get; set; }

    public static int LeftOf(int slot, int team) => Middle + (int)(((team - 1) / 2f - slot) * Step) - Size / 2;

    /// <summary>Adds a fighter outside the screen, on the left.</summary>
    /// <param name="place">The number of fighters who come in before this one.</param>
    public FighterView Call(Fighter fighter, int place) => Stand(fighter, Views.Count + place, -Size - place * Step);

    FighterView Stand(Fighter fighter, int slot, int left)
    {
        var view = new FighterView(_game, fighter, Size) { Reflected = .3f, Rest = _rest }.At(left, Floor - Size + slot % 2 * 16);
        Widgets.Add(view);
        return view;
    }

    /// <summary>Makes the fighters as large as the words above them allow.</summary>
    public void Fit()
    {
        foreach (var view in Views) (view.TransformOrigin, view.Scale) = (new(.5f, 1), new(FindScale(Floor)));
    }

    public void Cheer()
    {
        foreach (var view in Views) view.AnimateJoy();
    }

    /// <summary>Lets the whole team step back or forward.</summary>
    /// <param name="floor">The row of their feet then.</param>
    public void StepTo(int floor)
    {
        foreach (var view in Views) Walk(view, view.Left, floor);
    }

    /// <summary>Lets a fighter walk to another place. If it wouldn't fit below the words there, it gets smaller.</summary>
    /// <param name="floor">The row of its feet then.</param>
    public void Walk(FighterView view, int left, int floor) => view.Walk(_clock, left, floor, FindScale(floor));

    /// <summary>The scale at which all raised hands stay below the words. It is the same for the whole team.</summary>
    float FindScale(int floor) => Views.Min(view => view.ScaleBelow(WordsEnd, floor));
}
