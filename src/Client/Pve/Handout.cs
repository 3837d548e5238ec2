using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>Shows how the new gear flies to the fighters who put it on. A click or a key ends it.</summary>
sealed class Handout : Button
{
    const int Most = 10, Wide = 1080, Widest = 156, Gap = 8, RowMiddle = 350, Rise = 125;

    /// <summary>The seconds for which all items are shown together, and for which one flies.</summary>
    const float Stay = .5f, Flight = .35f;

    /// <summary>The seconds between two items.</summary>
    const float Step = .05f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly Point _ground;
    readonly List<(Item Thing, FighterView Taker)> _things;
    readonly Func<FighterView, float> _handed;
    readonly Action _ended;
    readonly Panel _stage = new Panel().Sized(Canvas.Width, Canvas.Height);

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="ground">The point where the items come from, at the feet of the team.</param>
    /// <param name="things">The items, each with the fighter who gets it.</param>
    /// <param name="handed">Called when a fighter has got all its items. Returns the seconds until the next one gets some.</param>
    public Handout(GameHost game, Clock clock, Point ground, List<(Item Thing, FighterView Taker)> things, Func<FighterView, float> handed, Action ended) : base(null)
    {
        (_game, _clock, _ground, _handed, _ended) = (game, clock, ground, handed, ended);
        _things = [.. things.Take(Most)];
        Content = _stage;
        game.Ui.Listen(this, End);
        clock.Start(this, Play());
    }

    void End()
    {
        _clock.Stop(this);
        RemoveFromParent();
        _ended();
    }

    IEnumerator<float> Play()
    {
        var step = Math.Min(Widest, Wide / Math.Max(1, _things.Count));
        var from = new Point(_ground.X, _ground.Y - Rise);
        List<Widget> cells = [];
        foreach (var (index, (thing, _)) in _things.Index())
        {
            var cell = new ItemThumbnail(_game) { TransformOrigin = new(.5f, .5f) };
            cell.Show($"item/{thing.item_id}", "", thing.GetRarity(_game.Content));
            cells.Add(cell);
            _stage.Widgets.Add(cell);
            Move(cell, from, PlaceOf(index), .2f, Size(), Ease.Out);
            _game.Sound.PlaySFX("UI_ITEMACQUIRED");
            yield return Step;
        }
        if (_things.Count > 0) yield return Flight + Stay;
        foreach (var share in _things.Index().GroupBy(static one => one.Item.Taker))
        {
            foreach (var (index, _) in share) Move(cells[index], PlaceOf(index), share.Key.Place().Center, Size(), .3f, Ease.In, vanishes: true);
            yield return Flight;
            share.Key.AnimateJoy();
            _game.Sound.PlaySFX("UI_EQUIP");
            yield return _handed(share.Key);
        }
        End();

        float Size() => (step - Gap) / (float)ItemThumbnail.Size;

        Point PlaceOf(int index) => new(_ground.X + (int)((index - (_things.Count - 1) / 2f) * step), RowMiddle);
    }

    void Move(Widget cell, Point from, Point to, float before, float after, Func<float, float> ease, bool vanishes = false) => _clock.Animate(this, Flight, t =>
    {
        var place = Vector2.Lerp(from.ToVector2(), to.ToVector2(), t) - new Vector2(ItemThumbnail.Size / 2f);
        (cell.Left, cell.Top, cell.Scale) = ((int)place.X, (int)place.Y, new Vector2(MathHelper.Lerp(before, after, t)));
    }, ease, () => cell.Visible = !vanishes);
}
