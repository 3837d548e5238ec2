using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>
/// One thing seen closely: its picture, what it is good for, and up to four things to do with it.
/// It opens as a window, or stands in a panel of the screen.
/// </summary>
public sealed class ItemWindow
{
    public const int Width = 900;
    const int PictureSize = 236, Gap = 18;

    readonly GameHost _game;
    readonly Widget _picture;
    readonly string _name, _text;
    readonly List<Button> _actions = [];
    readonly List<Widget> _rows = [];
    Panel? _window;
    Action? _refused;

    /// <param name="game">The running game.</param>
    /// <param name="picture">A little smaller than its frame.</param>
    /// <param name="name">Stands over the window.</param>
    /// <param name="text">What it is good for.</param>
    public ItemWindow(GameHost game, Widget picture, string name, string text) => (_game, _picture, _name, _text) = (game, picture, name, text);

    /// <param name="game">The running game.</param>
    /// <param name="icon">Its name among the icons.</param>
    /// <param name="name">Stands over the window.</param>
    /// <param name="text">What it is good for.</param>
    public ItemWindow(GameHost game, string icon, string name, string text) : this(game, game.Ui.IconImage(icon, PictureSize - 76), name, text)
    {
    }

    /// <summary>An owned thing, or one that could be. Stones and artifacts have names and texts of their own.</summary>
    public ItemWindow(GameHost game, Item item) : this(game, $"item/{item.item_id}",
        item.GetArtifact(game.Content)?.name ?? item.GetSpiritStone(game.Content)?.name ?? item.item_name, Describe(game, item))
    {
        var more = item.GetArtifact(game.Content) is { } artifact
            ? $"<sprite={artifact.element}> {artifact.point} <size=24><color=quiet>spirit points</color></size>\n<size=26>{Purpose(artifact.type)}"
            : item.IsClothes ? $"+{item.level}"
            : item.amount is { } amount ? $"{amount:N0} Each" : "";
        (Kind, Rarity) = ($"{(item.IsArtifact ? "Artifact" : item.IsStone ? "Spirit stone" : item.item_type)}   <color=white>{more}",
            (Item.ItemRariy)item.GetRarity(game.Content));
    }

    /// <summary>The kind of skill that an artifact goes with.</summary>
    static string Purpose(Item.ItemSkillType type) => type == Item.ItemSkillType.ATTACK ? "For skills that attack" : "For skills that help or weaken";

    /// <summary>What clothes are for, and where they come from.</summary>
    const string Trade = "Nobody wears it: clothes are there to trade with. Each level costs something, and raises the price by more than that. "
        + "Loot boxes, hard stages and the patterns in CRAFTING bring them.";

    /// <summary>What a thing does in a fight. Empty for all others.</summary>
    public static string TellEffect(GameHost game, Item item) => item.GetArtifact(game.Content)?.description ?? item.GetSpiritStone(game.Content)?.description
        ?? (item.IsCombatItem && game.Content.GetSkill(MasterItemData.Find(item.item_id)?.skill ?? "") is { } skill ? SkillDetail.ShowBuffs(skill.description) : "");

    /// <summary>What a thing is good for. Of what helps in a fight that is what happens there; the others have the same text for everybody, and the server sends none.</summary>
    public static string TellUse(GameHost game, Item item) =>
        TellEffect(game, item) is { Length: > 0 } effect ? effect : MasterItemData.Find(item.item_id)?.description ?? item.description;

    static string Describe(GameHost game, Item item)
    {
        var text = UserStatusBar.Explain(item.item_id) ?? TellUse(game, item);
        if (item.IsClothes) return $"{text}\n\n{Trade}";
        return game.Session.getFighterById(item.itemSelectedByFighterID) is { } wearer ? $"{text}\n\n<color=yellow>Worn by {TextMarkup.Plain(wearer.name)}" : text;
    }

    /// <summary>A few words over the text: what kind of thing it is, its level.</summary>
    public string Kind { get; init; } = "";

    public Item.ItemRariy Rarity { get; init; } = Item.ItemRariy.COMMON;

    /// <summary>How many there are, in the corner of the picture.</summary>
    public long? Amount { get; init; }

    /// <summary>It has just got better: its picture jumps, and a light goes round behind it.</summary>
    public bool IsImproved { get; init; }

    /// <summary>Something between the text and the buttons: a price, a <see cref="CostRow"/>, an <see cref="AmountSlider"/>.</summary>
    public ItemWindow With(Widget row)
    {
        _rows.Add(row);
        return this;
    }

    /// <summary>A step that leads away from the window, which closes first.</summary>
    public ItemWindow Go(string action, Action onClick, ButtonRole role = ButtonRole.Normal, bool isPossible = true) => Add(action, role, isPossible, () =>
    {
        Close();
        onClick();
    });

    /// <summary>A step that the server has to agree to. The window waits with the player, and stays when the answer is no.</summary>
    /// <param name="action">The word on the button.</param>
    /// <param name="call">Asks the server.</param>
    /// <param name="then">Gets the answer, once the window has closed.</param>
    /// <param name="role">The button's colour.</param>
    /// <param name="question">What the player has to say yes to before.</param>
    /// <param name="isPossible">Otherwise the button is grey.</param>
    public ItemWindow Ask<T>(string action, Func<Task<T>> call, Action<T>? then = null, ButtonRole role = ButtonRole.Normal, string question = "", bool isPossible = true)
        where T : class? => Add(action, role, isPossible, () =>
    {
        if (question.Length == 0) Run();
        else _game.Popups.OpenConfirmPopup($"{action[0]}{action[1..].ToLowerInvariant()} {_name}", question, Run, isDangerous: role == ButtonRole.Danger);

        void Run() => _game.Popups.Ask(call, answer =>
        {
            Close();
            then?.Invoke(answer);
        }, _refused, refusal: "UI_CANCEL");
    });

    /// <summary>The same where the answer is only yes or no.</summary>
    public ItemWindow Ask(string action, Func<Task> call, Action? then = null, ButtonRole role = ButtonRole.Normal, string question = "", bool isPossible = true) =>
        Ask(action, async () =>
        {
            await call();
            return (object?)null;
        }, _ => then?.Invoke(), role, question, isPossible);

    public void Open(Action? onClosed = null)
    {
        var ui = _game.Ui;
        var rows = new VerticalStackPanel { Spacing = 26 }.With(About(Width));
        foreach (var row in _rows) rows.Widgets.Add(row.Centered());
        if (_actions.Count > 0) rows.Widgets.Add(Actions(Width));
        _window = ui.Window(_name, Width, rows);
        _window.Widgets.Add(ui.IconButton("ui/close", "Close", Close, width: 64).At(0, -26).FromRight(-26));
        _game.Screen.Open(_window, onClosed: onClosed);
    }

    /// <summary>The same in a panel of the screen, with its steps at the foot.</summary>
    /// <param name="place">Shows nothing else from now on.</param>
    /// <param name="refused">The server has refused a step, so something may be another than it was shown.</param>
    public void ShowIn(Panel place, Action refused)
    {
        _refused = refused;
        var width = place.Width!.Value - place.Padding.Width;
        var rows = new VerticalStackPanel { Spacing = 26 }.With(_game.Ui.Text(_name, TextStyles.Title, wraps: width), About(width));
        foreach (var row in _rows) rows.Widgets.Add(row.Centered());
        place.Widgets.Clear();
        place.Widgets.Add(rows);
        if (_actions.Count > 0) place.Widgets.Add(Actions(width).FromBottom());
    }

    /// <summary>The picture, and what there is to say beside it.</summary>
    HorizontalStackPanel About(int width)
    {
        var ui = _game.Ui;
        var picture = ui.Panel(ui.Frames.Inset, 0).Sized(PictureSize, PictureSize).With(
            ui.IconImage($"frame/{Rarity}", PictureSize - 16).Centered().Middle(), _picture.Centered().Middle());
        if (IsImproved) Shine(picture);
        if (Amount is { } amount) picture.Widgets.Add(ui.Text($"x{amount:N0}", TextStyles.Number with { Size = 42, Outline = 3 }).FromRight(20).FromBottom(10));
        var words = new VerticalStackPanel { Spacing = 12 }.With(ui.Text(_text, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: width - PictureSize - 30));
        if (Kind.Length > 0)
            words.Widgets.Insert(0, ui.Text(Kind, TextStyles.Subtitle with { Color = Palette.Gold, Glyphs = ui.ElementGlyphs }, wraps: width - PictureSize - 30));
        return new HorizontalStackPanel { Spacing = 30 }.With(picture, words.Middle());
    }

    void Shine(Panel picture)
    {
        // It reaches beyond its place.
        var light = new Rays(_game, Palette.Gold) { Scale = new(2.2f) }.Sized(PictureSize, PictureSize);
        picture.Widgets.Insert(0, light);
        picture.TransformOrigin = new(.5f, .5f);
        _game.Clock.Animate(picture, .35f, t => picture.Scale = new(1.35f - .35f * t), Ease.Overshoot);
        _game.Clock.Animate(light, 2.4f, t => light.Opacity = Math.Min(1, 3 * (1 - t)), Ease.Linear);
    }

    HorizontalStackPanel Actions(int width)
    {
        var wide = Math.Min(340, (width - (_actions.Count - 1) * Gap) / _actions.Count);
        foreach (var action in _actions) action.Width = wide;
        return new HorizontalStackPanel { Spacing = Gap }.Centered().With([.. _actions]);
    }

    public void Close()
    {
        if (_window is not null) _game.Screen.Close(_window);
    }

    ItemWindow Add(string action, ButtonRole role, bool isPossible, Action onClick)
    {
        var button = _game.Ui.Button(action, onClick, role, height: 84);
        (button.Padding, button.Enabled) = (new Thickness(8, 4, 8, 12), isPossible);
        _actions.Add(button);
        return this;
    }
}
