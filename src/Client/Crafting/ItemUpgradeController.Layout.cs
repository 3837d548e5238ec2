/*
 * Builds and refreshes what the forge scene displays: the recipes and the crafting level on the
 * left, the chosen recipe with its odds, costs and main button on the right. Build runs once and
 * lays out the lasting widgets. After that, ShowRecipes refills the list and ShowRecipe the right
 * side from _recipe, _recipes, _products and _hopes. ShowRecipes makes new tiles without a mark,
 * so ShowRecipe has to follow before the choice is visible again. The main button starts
 * ClickCraft or, through FindWays, leads to what is missing.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Crafting;

public sealed partial class ItemUpgradeController
{
    const int Top = 124, High = 928, Edge = 28, Gap = 12;
    /// <summary>
    /// Three tiles and their gaps have to fit beside the 24 kept free in the scrolled list: (592 -
    /// 56 - 24 - 24) / 3 gives 162, rounded down.
    /// </summary>
    const int ListWidth = 592, Columns = 3, Tile = (ListWidth - 2 * Edge - 24 - (Columns - 1) * Gap) / Columns;
    /// <summary>
    /// The bench begins one margin after the list: 28 + 592 + 28 = 648. It ends 28 before the right
    /// border.
    /// </summary>
    const int BenchLeft = 648, BenchWide = Canvas.Width - BenchLeft - 28, BenchHigh = 208, MainWide = 356;
    /// <summary>
    /// The anvil stands in the middle of what the odds leave free. ClickCraft gives the same
    /// position to the animation, so the anvil stays in place when crafting starts.
    /// </summary>
    const int OddsWidth = 400, OddsInner = OddsWidth - 2 * Edge, Forge = BenchLeft + (BenchWide - OddsWidth) / 2;

    /// <summary>The colours of the rarities' names.</summary>
    static readonly Dictionary<Fighter.Rarity, string> Colors = new()
    {
        [Fighter.Rarity.Common] = "#FFFFFF",
        [Fighter.Rarity.Superior] = "#75F94D",
        [Fighter.Rarity.Rare] = "#02F8FC",
        [Fighter.Rarity.Epic] = "#8E2AD9",
        [Fighter.Rarity.Legendary] = "#E8BD16",
    };

    readonly TextView _level = game.Ui.Text("", TextStyles.Title), _exp = game.Ui.Text("", TextStyles.Number);
    readonly Meter _progress = game.Ui.Meter(Palette.Orange, ListWidth - 2 * Edge);
    readonly VerticalStackPanel _list = new() { Spacing = 18 };
    /// <summary>
    /// Holds all that belongs to the chosen recipe. ShowRecipe empties and refills it, and Receive
    /// hides it while the result is open.
    /// </summary>
    readonly Panel _detail = new();

    /// <summary>For whom the chosen recipe is.</summary>
    Panel _use = new();
    /// <summary>
    /// Each recipe with its tile, filled by Grid, so that ShowRecipe can mark the chosen one
    /// without building the list again.
    /// </summary>
    readonly List<(Recipe Recipe, Button Tile)> _tiles = [];
    UserStatusBar _balances = null!;
    /// <summary>
    /// Replaced by Order each time a recipe is shown, so a chosen amount is lost then. Fail sets it
    /// again for this reason.
    /// </summary>
    AmountSlider _amount = null!;
    CostRow _materials = null!;

    /// <summary>
    /// Must run before ShowRecipes and before anything refreshes _balances, which is null until
    /// then.
    /// </summary>
    void Build()
    {
        var ui = Game.Ui;
        var skill = new VerticalStackPanel { Spacing = 8 }.With(new Panel().With(_level, _exp.FromRight().Middle()), _progress);
        _balances = new(Game);
        // The detail comes first so that the heading, the balances and the list lie on top of it.
        Root.With(
            _detail,
            ui.Heading(GoBack, ui.Text("Crafting", TextStyles.Title)),
            _balances,
            ui.Panel(ui.Frames.Panel, Edge).At(28, Top).Sized(ListWidth, High).With(
                skill,
                ui.Scroll(_list, ListWidth - 2 * Edge, High - 2 * Edge - 122).At(0, 122)));
    }

    /// <summary>
    /// Runs again after a purchase or a craft, because ticks, locks and the level may have changed.
    /// It keeps the order of _recipes, which isn't sorted again.
    /// </summary>
    void ShowRecipes()
    {
        var status = Game.Session.userStatus;
        _level.Text = $"LV {CraftLevel}";
        _exp.Text = $"{status?.craft_exp} <size=40><b>/</b></size> {status?.craft_next_level_exp}";
        // Without a positive goal there is nothing to divide by, and the meter keeps its value.
        // The cast keeps the fraction: 30 of 120 gives .25.
        if (status?.craft_next_level_exp is > 0 and var next) _progress.Value = (float)status.craft_exp / next;

        // Both are emptied together, or ShowRecipe would go on marking tiles that are no longer in
        // the list.
        _tiles.Clear();
        _list.Widgets.Clear();
        var locked = _recipes.FindAll(recipe => Materials.IsLocked(Game, recipe));
        _list.Widgets.Add(Grid(_recipes.Except(locked)));
        if (locked.Count > 0) _list.With(Game.Ui.Text("Unlocks at higher crafting levels", TextStyles.Small), Grid(locked));
    }

    /// <summary>
    /// Fills the rows from left to right: the fifth recipe, index 4, gets column 1 and row 1. It
    /// also adds to _tiles, so the caller has to clear that first.
    /// </summary>
    Grid Grid(IEnumerable<Recipe> recipes)
    {
        var grid = new Grid { ColumnSpacing = Gap, RowSpacing = Gap }.At(0, 0);
        foreach (var (index, recipe) in recipes.Index())
        {
            var tile = RecipeTile(recipe);
            // The full name is needed because Grid alone means the method here.
            Myra.Graphics2D.UI.Grid.SetColumn(tile, index % Columns);
            Myra.Graphics2D.UI.Grid.SetRow(tile, index / Columns);
            grid.Widgets.Add(tile);
            _tiles.Add((recipe, tile));
        }
        return grid;
    }

    Button RecipeTile(Recipe recipe)
    {
        var ui = Game.Ui;
        var isLocked = Materials.IsLocked(Game, recipe);
        // A locked recipe gets a smaller icon, 162 - 98 = 64 instead of 96, which makes room for
        // the line with its level.
        var (icon, size, when) = isLocked ? ("ui/lock", Tile - 98, $"\n<color=quiet>Lv.{recipe.required_lv}") : ($"recipe/{recipe.recipe_id}", Tile - 66, "");
        var face = new VerticalStackPanel { Spacing = 6 }.Centered().Middle().With(
            ui.IconImage(icon, size).Centered(), ui.Text(recipe.recipe_name + when, TextStyles.SmallButton with { Size = 24 }, TextAlign.Center).Centered());
        var content = new Panel { HorizontalAlignment = HorizontalAlignment.Stretch, VerticalAlignment = VerticalAlignment.Stretch }.With(face);
        if (Materials.Suffice(Game, recipe))
        {
            var tick = new Panel { Background = ui.Frames.Disc(Palette.DeepGreen), Tooltip = "You can make this now" }.Sized(42, 42);
            content.Widgets.Add(tick.At(0, 8).FromRight(8).With(ui.IconImage("ui/check", 30).Centered().Middle()));
        }
        // A locked tile can't be clicked, but Propose may still choose its recipe, so ShowRecipe
        // has to cope with locked ones too.
        var tile = ui.Tile(content, () => SelectRecipe(recipe), Tile, Tile);
        (tile.Id, tile.Enabled, tile.Padding) = (recipe.recipe_name, !isLocked, default);
        return tile;
    }

    void ShowRecipe()
    {
        var ui = Game.Ui;
        foreach (var (recipe, tile) in _tiles) ui.Choose(tile, recipe == _recipe);
        _detail.Widgets.Clear();
        // There is no recipe only if the list is empty. The slider and the next step are then left
        // as they were.
        if (_recipe is not { } chosen)
        {
            _detail.Widgets.Add(ui.Text("Nothing to craft today.", TextStyles.Title).At(BenchLeft + 60, 300));
            return;
        }
        var materials = Materials.Of(Game, chosen).ToList();
        var canCraft = Materials.Suffice(Game, chosen);
        // The large button always does something: without materials, it leads to them.
        var ways = canCraft || Materials.IsLocked(Game, chosen) ? [] : FindWays(chosen);
        // The first way takes the place of the craft button, and a second one goes to Order.
        // FindWays returns at least one, so the button is disabled only for a locked recipe that
        // can't be made.
        var main = ways.FirstOrDefault() ?? ui.Button("CRAFT", ClickCraft, ButtonRole.Primary);
        (main.Width, main.Height, main.Enabled) = (MainWide, BenchHigh - 2 * Edge, canCraft || ways.Count > 0);
        // ShowHopes may still be waiting for the last recipe. It writes to whatever _use holds
        // when it wakes, so it has to be stopped before the new panel takes over.
        Clock.Stop(_use);
        _use = new();
        _detail.With(
            ForgeView.Bench(Game, Forge, $"recipe/{chosen.recipe_id}"),
            new VerticalStackPanel { Spacing = 6, Width = BenchWide - OddsWidth - 20 }.At(BenchLeft, Top).With(
                ui.Text(chosen.recipe_name, TextStyles.Headline).Centered(), ui.Text(chosen.description, TextStyles.Body).Centered()),
            new VerticalStackPanel { Spacing = Gap }.At(0, Top).FromRight(28).With(ShowOdds(chosen), _use),
            ui.Panel(ui.Frames.Panel, Edge).At(BenchLeft, Top + High - BenchHigh).Sized(BenchWide, BenchHigh).With(
                Order(chosen, materials, ways.ElementAtOrDefault(1)), main.FromRight().Middle()));
        if (!chosen.MakesClothes) Clock.Start(_use, ShowHopes(chosen));
        Game.Screen.NextStep = main;
        Game.Screen.IsStepDear = canCraft && materials.Exists(static material => material.IsDear);
    }

    /// <summary>The materials, and below them how many to make, or another way to what is missing.</summary>
    VerticalStackPanel Order(Recipe recipe, List<Cost> materials, Button? way)
    {
        var ui = Game.Ui;
        // The scarcest material decides: 7 owned at 2 each allow 3 works, even if another would
        // allow 5. Recipe.MostAtOnce caps this, and the lower limit keeps the slider at 1 when
        // something is missing. Min would throw on an empty list.
        var most = materials.Count == 0 ? 1 : (int)Math.Clamp(materials.Min(static material => material.Owned / material.Needed), 1, Recipe.MostAtOnce);
        // A slider or a button below it leaves no room for names.
        _materials = new CostRow(Game, isNamed: most == 1 && way is null, materials);
        // Moving the slider works out the costs for the new amount and shows them in the row
        // above.
        _amount = new AmountSlider(Game, most, amount => _materials.Show(Materials.Of(Game, recipe, amount)), width: 680);
        var order = new VerticalStackPanel { Spacing = 8 }.Middle().With(_materials);
        if (Materials.IsLocked(Game, recipe)) return order.With(ui.Text($"Unlocks at crafting level {recipe.required_lv}", TextStyles.Body));
        if (way is not null) return order.With(way);
        var max = ui.Button("MAX", () => _amount.Set(_amount.Most), width: 120);
        // With only one work possible the slider is hidden but still exists, because ClickCraft
        // reads the amount from it.
        return order.With(new HorizontalStackPanel { Spacing = 14, Visible = most > 1 }.With(_amount, max));
    }

    /// <summary>Shows things that the recipe can make, each with the face of somebody whom it would help.</summary>
    IEnumerator<float> ShowHopes(Recipe recipe)
    {
        // Receive starts a new search after each craft, so the wait can be real. The field is read
        // anew each time, and a newer search is therefore the one awaited.
        const int most = 2;
        while (!_hopes.IsCompleted) yield return .1f;
        // After a failed search the panel stays empty, as reading its result would throw.
        if (!_hopes.IsCompletedSuccessfully) yield break;
        var (ui, hopes) = (Game.Ui, _hopes.Result);
        var helped = hopes.Of(recipe);
        var rows = new VerticalStackPanel { Spacing = 12, Width = OddsInner };
        _use.Widgets.Add(ui.Panel(ui.Frames.Inset, 20).With(rows));
        if (helped.Count == 0)
        {
            rows.Widgets.Add(ui.Text($"Your team would hardly feel it. It sells for about <color=gold>{recipe.Price:0} QEL", TextStyles.Small, wraps: OddsInner));
            yield break;
        }
        var examples = new VerticalStackPanel { Spacing = 8 };
        rows.With(new Panel { Tooltip = "How many of them make a member of your team stronger" }.With(
            ui.Text("HELPS YOUR TEAM", TextStyles.SmallButton with { Color = Palette.Gold }),
            ui.Text($"{hopes.ChanceOf(recipe):0}%", TextStyles.SmallButton).FromRight()), examples);
        // Of leaves out fighters without things and puts the likeliest thing first, so index 0
        // exists and is the best example.
        foreach (var (fighter, things) in helped.Take(most)) examples.Widgets.Add(Example(fighter, things[0].Item));
    }

    HorizontalStackPanel Example(Fighter fighter, Item thing)
    {
        const int size = 64;
        // The name goes through TextMarkup.Plain because these texts can contain tags for colour
        // and size.
        return new HorizontalStackPanel { Spacing = 12, Tooltip = $"{thing.item_name} for {TextMarkup.Plain(fighter.name)}: {ItemWindow.TellEffect(Game, thing)}" }.With(
            Game.Ui.IconImage($"item/{thing.item_id}", size), Game.Ui.Text("for", TextStyles.Small).Middle(),
            new FaceView(Game, FighterLooks.Of(fighter), size), Game.Ui.Text(TextMarkup.Plain(fighter.name), TextStyles.Body).Middle());
    }

    /// <summary>The ways to the missing materials, the cheapest first: a stage that can bring them, and what the market sells.</summary>
    List<Button> FindWays(Recipe recipe)
    {
        // Called only when materials are missing. The order of the calls to Add decides which way
        // becomes the main button.
        List<Button> ways = [];
        if (Materials.FindSource(Game, recipe) is var (material, stage))
            Add("FIND IT", $"WIN {material.Name.ToUpperInvariant()}S", stage.stageName, () => GoTo(stage)).Tooltip = $"One victory in {stage.itemRewards.Count} brings some";
        // _products is empty until the market has answered. LoadProducts then shows the recipe
        // again, and this way can appear.
        if (Materials.FindOffer(Game, recipe, _products) is { items: [var first, ..] } offer && offer.Price() is var (currency, price))
        {
            var name = offer.items.Count == 1 ? ItemWords.Count(Unveiling.Thing(Game, first.item_id, (int)(first.amount ?? 1))) : offer.product_name;
            Add("BUY", $"BUY {name.ToUpperInvariant()}", $"{price:N0} {currency}", () => ImgItemInfoPanel.Open(Game, offer, reason: "", canAsk: true, () => Buy(offer)));
        }
        var materials = Materials.Of(Game, recipe).ToList();
        // With neither a stage nor an offer, the first material that falls short decides where to
        // go. There is one, since the caller has checked that they don't suffice.
        if (ways.Count == 0) ways.Add(PaySource.Of(Game, materials.Find(static material => !material.IsMet)!, materials).MakeButton(Game, MainWide, BenchHigh - 2 * Edge));
        return ways;

        Button Add(string id, string text, string about, Action go)
        {
            // Read before the button is added, so only the first is large, with its details on a
            // second line. The height of 72 lasts only for the second, as ShowRecipe resizes the
            // first.
            var isMain = ways.Count == 0;
            var way = Game.Ui.Button(Game.Ui.Text(isMain ? $"{text}\n<size=30>{about}" : $"{text}  <size=27>{about}", TextStyles.Button with { Size = isMain ? 38 : 28 }, TextAlign.Center),
                go, isMain ? ButtonRole.Primary : ButtonRole.Quiet);
            (way.Id, way.Height) = (id, 72);
            ways.Add(way);
            return way;
        }
    }

    /// <summary>The possible results and their chances.</summary>
    Panel ShowOdds(Recipe recipe)
    {
        var ui = Game.Ui;
        var rows = new VerticalStackPanel { Spacing = 10, Width = OddsInner };
        if (recipe.MakesClothes) rows.Widgets.Add(Line("Clothes", "ui/bag", 100));
        else rows.With(Line("Artifacts", "ui/arena", recipe.oc_artifact_rate), Line("Stones", "socket/1", recipe.oc_stone_rate));
        if (recipe.mitable is not null) rows.Widgets.Add(ui.Text("<color=#75F94D>[Mintable]</color>", TextStyles.Body));
        // The same flag picks the rates below, so the bars show the chances of this very work and
        // not the usual ones.
        var isFirst = Game.Session.userStatus is { IsNewToCrafting: true };
        // Otherwise nobody would know why later works have other chances.
        var isBetterOnce = isFirst && recipe.RarityRates.Any(static one => one is { Rarity: Fighter.Rarity.Common, Rate: > 0 });
        rows.Widgets.Add(ui.Text(isBetterOnce ? "<color=gold>Your first one is never Common" : "RARITY", TextStyles.Small));
        foreach (var (rarity, share) in recipe.RarityRatesOf(isFirst))
        {
            // Not every recipe has Superior things.
            if (share == 0 && rarity == Fighter.Rarity.Superior) continue;
            var meter = ui.Meter(Rarities.ColorOf((int)rarity), 116, 16).At(138, 0).Middle();
            // Shares are percentages, while the meter takes a fraction: 25 becomes .25.
            meter.Value = share / 100;
            // A rarity with no chance keeps its row but loses its colour. One with a chance needs
            // an entry in Colors, or the lookup throws.
            rows.Widgets.Add(new Panel().With(
                ui.Text(share == 0 ? $"{rarity}" : $"<color={Colors[rarity]}>{rarity}</color>", TextStyles.Small),
                meter,
                ui.Text(RarityOdds.Percent(share), TextStyles.Small).FromRight()));
        }
        return ui.Panel(ui.Frames.Inset, Edge).With(rows);

        Panel Line(string name, string icon, int share) => new Panel().With(
            new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage(icon, 44), ui.Text(name, TextStyles.Subtitle).Middle()),
            ui.Text($"{share}%", TextStyles.Number).FromRight().Middle());
    }
}
