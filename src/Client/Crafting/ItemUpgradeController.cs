using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Crafting;

/// <summary>The forge: crafts artifacts and stones from materials. New recipes open with the player's crafting level.</summary>
public sealed partial class ItemUpgradeController(GameHost game) : PlaceScene(game, new(190, 176, 210), isShaded: false)
{
    /// <summary>The minimal duration of the crafting animation, and the time from its end to the result, in seconds.</summary>
    const float WorkTime = 2.5f, CoolingTime = 1;

    List<Recipe> _recipes = [];

    /// <summary>What the market sells, for materials that are missing.</summary>
    List<Product> _products = [];
    Recipe? _recipe;
    ForgeView? _work;

    Task<Hopes> _hopes = null!;

    int CraftLevel => Game.Session.userStatus?.craft_level ?? 1;

    protected override string Place => "Screen/Workshop";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), _hopes = Hopes.Find(Game));

    public override void Start()
    {
        Build();
        Game.Popups.Ask(Game.Backend.Shop.GetAllRecipe, answer =>
        {
            _recipes = Sort(answer.recipes);
            ShowRecipes();
            SelectRecipe(Propose());
            if (Game.Settings.TakeInt(SavedKeys.UpgradeEquipment) is > 0 and var brought) new UpgradeWindow(Game, brought, _balances.Refresh).Open();
            if (MarketWay.IsOpen(Game)) LoadProducts();
        }, () => Game.SceneChanger.LoadScene("Lobby"));
    }

    /// <summary>What can be made now comes first, then what is paid only with materials, and of that what helps most. The list keeps this order while the player is here.</summary>
    List<Recipe> Sort(List<Recipe> recipes) =>
    [
        .. recipes.OrderByDescending(recipe => Materials.Suffice(Game, recipe)).ThenBy(recipe => Materials.IsLocked(Game, recipe) ? recipe.required_lv : 0)
            .ThenBy(Materials.TakesMoney).ThenByDescending(_hopes.Result.ChanceOf).ThenByDescending(static recipe => recipe.Price),
    ];

    void LoadProducts() => _ = UseCase.Init(Left).withAction(Game.Backend.Shop.GetAllProduct).withSuccessAction(listing =>
    {
        _products = listing.products;
        // Only a recipe that can't be made offers any. Where the player is choosing an amount, nothing changes.
        if (_work is not null || _recipe is not { } recipe || Materials.Suffice(Game, recipe)) return;
        ShowRecipe();
        Game.Screen.Surprise();
    }).excute();

    /// <summary>Buys missing materials without a way to the market.</summary>
    void Buy(Product product) => _ = Game.Popups.Ask(() => Game.Backend.Shop.Purchase(product, 1), _ =>
    {
        Game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        Game.Popups.ShowNotice("You have been received " + product.product_name);
        _balances.Refresh();
        ShowRecipes();
        ShowRecipe();
    }, () =>
    {
        _balances.Refresh();
        LoadProducts();
    });

    /// <summary>A recipe from the material that the player has just looked at, or else the first one.</summary>
    Recipe? Propose()
    {
        var material = Game.Settings.TakeInt(SavedKeys.CraftMaterial);
        return _recipes.Find(recipe => Materials.Of(recipe).Any(part => part.Item == material))
            ?? _recipes.FirstOrDefault();
    }

    /// <summary>The player can't leave during crafting.</summary>
    public override void GoBack()
    {
        if (_work is null) Game.SceneChanger.PreviousScene();
    }

    void GoTo(Stage stage)
    {
        StoryMap.Choose(Game, stage);
        Game.SceneChanger.LoadScene("StageDetails");
    }

    void SelectRecipe(Recipe? recipe)
    {
        _recipe = recipe;
        ShowRecipe();
    }

    void ClickCraft()
    {
        if (_recipe is not { } recipe || _work is not null) return;
        var (amount, level) = (_amount.Amount, CraftLevel);
        Game.Sound.FadeMusic(0, .3f);
        Game.Sound.PlaySFX("UI_CRAFTING_START");
        Root.Widgets.Add(_work = new ForgeView(Game, Forge, $"recipe/{recipe.recipe_id}", Materials.Of(Game, recipe).Select(static material => material.Icon)));
        Clock.After(this, WorkTime, () =>
        {
            Game.Sound.PlaySFXLoops("UI_CRAFTING_SPIN");
            _ = UseCase.Init(Left).withAction(() => Game.Backend.Shop.CraftItem(recipe.recipe_id, amount))
                .withErrorAction(error => Finish(() => Fail(error.errorMessage, amount)))
                .withSuccessAction(made => Finish(() => Receive(made.craft_items, level))).excute();
        });
    }

    void Finish(Action then)
    {
        Game.Sound.PlaySFX("UI_CRAFTING_END");
        _work!.Cool(CoolingTime);
        Clock.After(this, CoolingTime, () =>
        {
            var done = _work;
            _work = null;
            // The result opens on top of the animation first, so that the forge doesn't become visible in between.
            Clock.After(this, .3f, () => Root.Widgets.Remove(done));
            Game.Sound.FadeMusic(1, .5f);
            then();
        });
    }

    /// <summary>Keeps the recipe and the amount for another try, as far as there are enough materials.</summary>
    void Fail(string reason, int amount)
    {
        ShowRecipes();
        ShowRecipe();
        _amount.Set(amount);
        _balances.Refresh();
        Game.Sound.PlaySFX("UI_CANCEL");
        Game.Screen.Toast(reason);
    }

    /// <param name="items">The crafted items, as sent by the server.</param>
    /// <param name="level">The crafting level before.</param>
    void Receive(List<ItemCraft> items, int level)
    {
        // The new crafting level may open another recipe.
        ShowRecipes();
        _balances.Refresh();
        // Hides the recipe, because its name would be visible through the light behind the result.
        _detail.Visible = false;
        var things = items.GroupBy(static item => item.item_id).Select(kind => Unveiling.Thing(Game, kind.Key, kind.Count()));
        new Unveiling(Game, _recipe!.recipe_name, $"recipe/{_recipe.recipe_id}", things)
        {
            Suspense = 0,
            Fanfare = "UI_CRAFTING_RECIEVED",
            Offer = got => WearOffer.Make(Game, got),
            Notice = $"You have been received {items.Count} craft items{(CraftLevel > level ? $"   <color=gold>CRAFTING LV {level} › {CraftLevel}" : "")}",
        }.Open(() =>
        {
            // Something may have been put on already.
            _hopes = Hopes.Find(Game);
            // Once the materials are used up, another recipe that can be made is the next one.
            SelectRecipe(Materials.Suffice(Game, _recipe) ? _recipe : _recipes.Find(recipe => Materials.Suffice(Game, recipe)) ?? _recipe);
            _detail.Visible = true;
        });
        Game.Sound.PlaySFX("UI_LEVELUP", .6f);
    }
}
