using Dorvane.Rules.Records;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Widgets;

/// <summary>The opening of a box: it shakes, light bursts out, and the items appear one after the other.</summary>
/// <param name="icon">The picture of the closed box.</param>
/// <param name="things">The content. The rarest items are shown first.</param>
sealed class Unveiling(GameHost game, string title, string icon, IEnumerable<Item> things)
{
    const int Width = Canvas.Width, Middle = 420, Columns = 5, CellWidth = 310, CellHeight = 204, RowsTop = 200, TitleOverRows = 58, LightSize = 1000, AboutTop = 160, ExplainedTop = 280, ChestUp = 100, BelowChest = 460;
    const float Step = .22f, Longest = 2.4f;

    /// <summary>How bright the light still is behind the items and their words.</summary>
    const float RestingLight = .42f;

    /// <summary>Without an alpha it adds light, and what lies below doesn't turn brown.</summary>
    static readonly Color Flash = new(255, 226, 250, 0);

    /// <summary>How long the open box is seen before its content comes, and the last item before Enter can close all, in seconds.</summary>
    const float OpenTime = .7f, LastLook = .6f;

    /// <summary>Seconds until a click shows all at once.</summary>
    const float AfterDoubleClick = .4f;

    readonly List<Item> _things = [.. things.OrderByDescending(static item => item.rarity)];
    readonly Panel _stage = new Panel().Sized(Width, Canvas.Height);
    Widget _title = null!;

    /// <summary>Whether all items are shown, and whether the player has skipped the suspense.</summary>
    bool _isComplete, _isHurried;

    /// <summary>How long the box shakes, in seconds. 0 for items that were just crafted.</summary>
    public float Suspense { get; init; } = 1.1f;

    /// <summary>All is shown at once, without a ceremony.</summary>
    public bool IsPlain { init => _isHurried = value; }

    /// <summary>The sound of the opening.</summary>
    public string Fanfare { get; init; } = "UI_OPENINGDV";

    /// <summary>A text below the items that tells what has been done.</summary>
    public string Notice { get; init; } = "";

    /// <summary>Offers to put on one of the items at once, or says why not. Null if there is nothing to wear.</summary>
    public Func<IReadOnlyList<Item>, UnveilingOffer?>? Offer { get; init; }

    bool IsChest => icon == "chest/closed" || icon == $"item/{Item.LootBox}";

    /// <summary>An item with its amount and rarity, as the player gets it.</summary>
    public static Item Thing(GameHost game, int item_id, int amount)
    {
        var item = Quest.TakeReward(item_id, amount) ?? new() { item_id = item_id, amount = amount };
        item.rarity = item.GetRarity(game.Content);
        return item;
    }

    /// <param name="collected">Called when the player has closed the view.</param>
    public void Open(Action? collected = null)
    {
        var ui = game.Ui;
        // Common items get a golden light, too.
        var rarity = _things.Max(static item => item.rarity);
        var light = new Rays(game, rarity > 1 ? Rarities.ColorOf(rarity) : Palette.Gold).Sized(LightSize, LightSize).At((Width - LightSize) / 2, Middle - LightSize / 2);
        var box = ui.IconImage(icon, 300).At(Width / 2 - 150, Middle - 150);
        // Only chests have a lid. The picture is drawn from the beginning, so that it is there when the lid opens.
        var open = ui.IconImage(IsChest ? "chest/open" : icon, 300).At(box.Left, box.Top);
        (box.TransformOrigin, open.TransformOrigin, open.Opacity) = (new(.5f, .5f), new(.5f, .5f), 0);
        _stage.With(Sheet(Palette.Ink * .95f), light, box, open, _title = ui.Text(title.ToUpperInvariant(), TextStyles.Headline).At(0, 116).Centered());
        game.Screen.Open(_stage, closesOutside: false, onClosed: () =>
        {
            game.Clock.Stop(_stage);
            if (_isComplete || _isHurried)
            {
                collected?.Invoke();
                return;
            }
            // Escape or a click first shows what has come.
            _isHurried = true;
            _stage.Widgets.Clear();
            Open(collected);
        });
        // The second click of a double click was meant for the button that has opened this.
        game.Clock.After(_stage, AfterDoubleClick, () => _stage.TouchDown += (_, _) =>
        {
            if (!_isComplete && !_isHurried) game.Screen.Close(_stage);
        });
        var suspense = _isHurried ? 0 : Suspense;
        if (suspense > 0) game.Sound.PlaySFX("UI_REVEAL");
        game.Clock.Animate(_stage, suspense, t =>
        {
            light.Opacity = t * .7f;
            light.Scale = new Vector2(.3f + .3f * t);
            box.Rotation = 9 * t * MathF.Sin(t * 42);
            box.Scale = new Vector2(1 + .12f * t);
        }, Ease.Linear, () => Burst(light, box, open));
    }

    /// <summary>Larger than the screen, to cover it while the stage is still growing to its size.</summary>
    static Panel Sheet(Color color) => new Panel { Background = new SolidBrush(color), Scale = new(1.5f), TransformOrigin = new(.5f, .5f) }.Sized(Width, Canvas.Height);

    void Burst(Widget light, Widget box, Widget open)
    {
        game.Sound.PlaySFX(Fanfare);
        var flash = Sheet(Flash);
        _stage.Widgets.Add(flash);
        (box.Visible, open.Opacity, light.Opacity) = (false, 1, 1);
        game.Clock.Animate(_stage, .45f, t =>
        {
            flash.Opacity = .5f * (1 - t) * (1 - t);
            light.Scale = new Vector2(.6f + .6f * t);
            open.Scale = new(1.12f + .2f * MathF.Sin(t * MathF.PI));
        }, then: () => _stage.Widgets.Remove(flash));
        game.Clock.After(_stage, Suspense > 0 && !_isHurried ? OpenTime : 0, () =>
        {
            var offer = Offer?.Invoke(_things);
            // Where nothing else needs the room, the chest stands open above what was in it.
            var stays = IsChest && offer is null && _things.Count is > 1 and <= Columns;
            game.Clock.Animate(_stage, .45f, t =>
            {
                light.Opacity = 1 - (1 - RestingLight) * t;
                if (stays) (open.Scale, open.Top) = (new Vector2(1.12f - .27f * t), (int)(box.Top - ChestUp * t));
                else (open.Scale, open.Opacity) = (new Vector2(1.12f + t), 1 - t);
            });
            game.Clock.Start(_stage, ShowThings(offer, stays));
        });
    }

    /// <param name="isBelowChest">Then the things are larger, too.</param>
    IEnumerator<float> ShowThings(UnveilingOffer? offer, bool isBelowChest)
    {
        // If there are more than fit into a row, all that does nothing in a fight shares a line, so that there is room to explain the rest.
        var small = _things.Count > Columns ? _things.FindAll(thing => ItemWindow.TellEffect(game, thing).Length == 0) : [];
        if (small.Count == _things.Count) small.Clear();
        List<Item> large = [.. _things.Except(small)];
        var rows = (large.Count + Columns - 1) / Columns;
        // Six are three and three, so that none stands alone.
        var columns = rows > 2 ? Columns : (large.Count + rows - 1) / rows;
        var grid = new Panel().Sized(columns * CellWidth, CellHeight);
        if (rows > 1) _title.Top = TitleOverRows;
        var around = MakeFrame(small, isRow: rows == 1);
        _stage.Widgets.Add(around);
        Widget place = rows > 2 ? game.Ui.Scroll(grid, Columns * CellWidth + 20, 2 * CellHeight) : grid;
        _stage.Widgets.Add(place.At(0, isBelowChest ? BelowChest : rows > 1 ? RowsTop : _things.Count > 1 ? ExplainedTop : Middle - ItemThumbnail.Size / 2).Centered());
        if (isBelowChest) (place.Scale, place.TransformOrigin) = (new(1.2f), new(.5f, 0));
        // A single item is shown larger.
        var size = _things.Count == 1 ? 1.35f : 1;
        foreach (var (index, item) in large.Index())
        {
            if (!_isHurried) yield return Math.Min(Step, Longest / large.Count);
            // Centres the last row if it is shorter.
            var missing = index / columns == rows - 1 && rows > 1 ? rows * columns - large.Count : 0;
            // A single item has its text below, and more than one row has no room for it.
            var thing = MakeCell(item, isExplained: _things.Count > 1 && rows == 1).At(index % columns * CellWidth + missing * CellWidth / 2, index / columns * CellHeight);
            grid.Widgets.Add(thing);
            // Grows with the shown items, so that nobody can scroll to empty rows.
            grid.Height = (index / columns + 1) * CellHeight;
            game.Sound.PlaySFX("UI_ITEMACQUIRED");
            game.Clock.Animate(_stage, .3f, t => thing.Scale = new Vector2(size * (.2f + .8f * t)), Ease.Overshoot);
        }
        yield return LastLook;
        _isComplete = true;
        var about = MakeText(offer);
        _stage.Widgets.Add(about);
        game.Screen.StepOver = _stage;
        // A click that was meant to skip the show mustn't answer the offer.
        game.Screen.Surprise();
        if (offer is not (null or UnveilingRemark))
        {
            Show(offer, place, about, around);
            yield break;
        }
        if (offer is not null) _stage.Widgets.Add(offer.Centered().FromBottom(250));
        _stage.Widgets.Add(CloseButton("COLLECT", 380, 110).FromBottom(70));
    }

    /// <summary>Below the title, what needs only a line.</summary>
    Panel MakeFrame(List<Item> small, bool isRow)
    {
        var ui = game.Ui;
        var line = ui.Text(string.Join("      ", small.Select(thing => $"<sprite=item/{thing.item_id}> {ItemWords.Count(thing)}")), TextStyles.Body with { Outline = 2, Glyphs = ui.IconGlyphs });
        if (line.Measure(Canvas.Bounds.Size).X > Columns * CellWidth) line.Style = line.Style with { Size = 24 };
        return new Panel().Sized(Width, Canvas.Height).With(line.At(0, isRow ? 214 : 130).Centered());
    }

    VerticalStackPanel MakeCell(Item item, bool isExplained)
    {
        var ui = game.Ui;
        var cell = new ItemThumbnail(game, one => new ItemWindow(game, one).Open());
        cell.SetItemData(item);
        // The cells of these items show no amount.
        var name = (item.IsArtifact || item.IsStone) && item.amount > 1 ? $"{item.item_name} x{item.amount}" : item.item_name;
        var thing = new VerticalStackPanel { Spacing = 10, Width = CellWidth, TransformOrigin = new(.5f, .3f) }
            .With(cell.Centered(), ui.Text(name, TextStyles.SmallButton, TextAlign.Center, CellWidth - 20).Centered());
        if (!isExplained) return thing;
        var style = TextStyles.Small with { Color = Palette.Paper, Outline = 2, Glyphs = ui.BuffGlyphs };
        return thing.With(ui.Text(ItemWords.TellUseBriefly(game, item), style, TextAlign.Center, CellWidth - 20).Centered());
    }

    /// <summary>The use of a single item, and the notice.</summary>
    Panel MakeText(UnveilingOffer? offer)
    {
        var (ui, text) = (game.Ui, new Panel().Sized(Width, Canvas.Height));
        // The offer says what it would change.
        if (_things is [var only] && offer is null or UnveilingRemark)
            text.Widgets.Add(ui.Text(ItemWords.TellUseBriefly(game, only), TextStyles.Subtitle with { Glyphs = ui.BuffGlyphs }).At(0, Middle + AboutTop).Centered());
        if (Notice.Length == 0) return text;
        var notice = ui.Text(Notice, TextStyles.Subtitle with { Color = Palette.Green, Outline = 3 }, TextAlign.Center);
        // The offer has its words where the notice would be, so that stands above the title.
        text.Widgets.Add((offer is null ? notice.FromBottom(250) : notice.At(0, 24)).Centered());
        return text;
    }

    /// <summary>Makes the offer the way on. Players who don't want it find a small button below.</summary>
    /// <param name="shown">What the wearer of an item replaces.</param>
    void Show(UnveilingOffer offer, params Widget[] shown)
    {
        const int low = 40, laterHigh = 64;
        var later = CloseButton("LATER", 240, laterHigh).FromBottom(low);
        game.Ui.Paint(later, ButtonRole.Quiet);
        _stage.With(offer.Sized(Width, Canvas.Height - low - laterHigh - UnveilingOffer.Gap), later);
        offer.Taken = () =>
        {
            foreach (var widget in shown.Append(_title)) widget.Visible = false;
            _stage.Widgets.Remove(later);
            _stage.Widgets.Add(CloseButton("CONTINUE", 380, 110).FromBottom(low));
            game.Screen.StepOver = _stage;
        };
    }

    Button CloseButton(string text, int width, int height)
    {
        var button = game.Ui.Button(text, () => game.Screen.Close(_stage), ButtonRole.Primary, width, height).Centered();
        button.Id = "Collect";
        return button;
    }
}
