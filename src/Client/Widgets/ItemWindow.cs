using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>
/// The details of an item: its picture, its use, and up to four actions.
/// Opens as a window, or in a panel of the screen.
/// </summary>
public sealed class ItemWindow
{
    public const int Width = 900;
    const int PictureSize = 236, LargePicture = 284, Gap = 18, NamedWearers = 3;

    readonly GameHost _game;
    readonly Widget _picture;
    readonly string _name, _text;
    readonly List<Button> _actions = [];
    readonly List<Widget> _rows = [];
    Panel? _window;
    Action? _refused;

    /// <param name="picture">Slightly smaller than its frame.</param>
    /// <param name="name">The title.</param>
    /// <param name="text">Explains its use.</param>
    public ItemWindow(GameHost game, Widget picture, string name, string text) => (_game, _picture, _name, _text) = (game, picture, name, text);

    /// <param name="name">The title.</param>
    /// <param name="text">Explains its use.</param>
    public ItemWindow(GameHost game, string icon, string name, string text) : this(game, game.Ui.IconImage(icon, PictureSize - 76), name, text)
    {
    }

    /// <summary>For any item, owned or not. Spirit stones and artifacts have their own names and texts.</summary>
    public ItemWindow(GameHost game, Item item) : this(game, $"item/{item.item_id}",
        item.GetArtifact(game.Content)?.name ?? item.GetSpiritStone(game.Content)?.name ?? item.item_name, Describe(game, item))
    {
        var more = item.GetArtifact(game.Content) is { } artifact
            ? $"<size=26>for {TellSkills(artifact.type == Item.ItemSkillType.ATTACK)}\n<color=quiet>Takes</color> <sprite={artifact.element}> {artifact.point} <color=quiet>of its wearer's element points"
            : item.IsClothes ? $"+{item.level}"
            : TellAmount(game, item);
        (Kind, Rarity) = ($"{(item.IsArtifact ? "Artifact" : item.IsStone ? "Stone" : item.item_type)}   <color=white>{more}",
            (Item.ItemRariy)item.GetRarity(game.Content));
        if (!IsOwned(game, item) && item.amount > 1) Amount = item.amount;
    }

    static bool IsOwned(GameHost game, Item item) => game.Session.items?.Contains(item) == true;

    /// <summary>How many the player has. Equal stones and artifacts have an entry each in the bag, and what is worn counts for itself.</summary>
    public static string TellAmount(GameHost game, Item item)
    {
        if (!IsOwned(game, item)) return "";
        var all = game.Session.items!.Where(other => other.item_id == item.item_id && other.IsWorn == item.IsWorn).Sum(static other => other.amount);
        return $"<size=26>\n<color=quiet>{(item is { IsWorn: true, IsCombatItem: false } ? "Worn" : "In your bag")}:</color> {all:N0} Each";
    }

    /// <summary>The two kinds of skills. An artifact can only be added to one of them.</summary>
    public static string TellSkills(bool attack) => attack ? "attack skills" : "buff and debuff skills";

    /// <summary>All fighters who wear the same item.</summary>
    public static IEnumerable<Fighter> WearersOf(GameHost game, Item item) =>
        (game.Session.fighters ?? []).Where(fighter => fighter.equipments?.Exists(worn => worn.item_id == item.item_id) == true);

    /// <summary>What clothes are for.</summary>
    const string Trade = "Not to wear, but to trade with: upgraded, they sell for more than you paid.";

    /// <summary>The effect of an item in battle. Empty for items without one.</summary>
    public static string TellEffect(GameHost game, Item item)
    {
        if ((item.GetArtifact(game.Content)?.description ?? item.GetSpiritStone(game.Content)?.description) is { } effect) return effect;
        var skill = item.IsCombatItem ? game.Content.GetSkill(MasterItemData.Find(item.item_id)?.skill ?? "") : null;
        return skill is null ? "" : SkillWords.ShowBuffs(skill.description);
    }

    /// <summary>What an artifact says of "its skill", with the name of the skill that it is on.</summary>
    public static string NameSkill(string effect, SkillCore.Skill? skill) => skill is null ? effect : effect.Replace("its skill", skill.name, StringComparison.Ordinal);

    /// <summary>The use of an item: its effect in battle, or else the fixed text of its kind, because the server doesn't send any.</summary>
    static string TellUse(GameHost game, Item item) =>
        TellEffect(game, item) is { Length: > 0 } effect ? effect : MasterItemData.Find(item.item_id)?.description ?? item.description;

    static string Describe(GameHost game, Item item)
    {
        var text = Balance.Explain(item.item_id) ?? TellUse(game, item);
        // Fighters have no text of their own.
        if (string.IsNullOrWhiteSpace(text)) return ItemWords.TellKind(game, item);
        if (item.IsClothes) return $"{text}\n\n{Trade}";
        if (item.IsMaterial) return $"{ItemWords.TellCrafting(item)}\n\n<color=quiet>{text}";
        return item.IsWorn ? $"{text}\n\n<color=yellow>{(item.IsCombatItem ? "Carried" : "Worn")} by {Phrases.First([.. WearersOf(game, item).Select(static wearer => TextMarkup.Plain(wearer.name))], NamedWearers)}" : text;
    }

    /// <summary>A short line above the text, such as the item's kind and level.</summary>
    public string Kind { get; init; } = "";

    public Item.ItemRariy Rarity { get; init; } = Item.ItemRariy.COMMON;

    /// <summary>The amount, shown in the corner of the picture.</summary>
    public long? Amount { get; init; }

    /// <summary>Whether the item has just been improved, which is celebrated with a short animation.</summary>
    public bool IsImproved { get; init; }

    /// <summary>Whether the highlighted action spends something rare.</summary>
    public bool IsDear { get; init; }

    /// <summary>The highlighted action, if there is one.</summary>
    public Button? MainAction => _actions.Find(static action => action.Tag is ButtonRole.Primary);

    /// <summary>Adds a row between the text and the buttons, such as a price, a <see cref="CostRow"/> or an <see cref="AmountSlider"/>.</summary>
    public ItemWindow With(Widget row)
    {
        _rows.Add(row);
        return this;
    }

    /// <summary>Adds an action that closes the window first.</summary>
    public ItemWindow Go(string action, Action onClick, ButtonRole role = ButtonRole.Normal, bool isPossible = true) => Add(action, role, isPossible, () =>
    {
        Close();
        onClick();
    });

    /// <summary>Adds an action that the server has to confirm. The window stays open until then, and also if the server refuses.</summary>
    /// <param name="action">The label of the button.</param>
    /// <param name="call">Sends the request.</param>
    /// <param name="then">Called with the answer, after the window has closed.</param>
    /// <param name="question">A question that the player has to confirm first.</param>
    /// <param name="isPossible">Whether the button is enabled.</param>
    public ItemWindow Ask<T>(string action, Func<Task<T>> call, Action<T>? then = null, ButtonRole role = ButtonRole.Normal, string question = "", bool isPossible = true)
        where T : class? => Add(action, role, isPossible, () =>
    {
        if (question.Length == 0) Run();
        else _game.Popups.OpenConfirmPopup($"{action[0]}{action[1..].ToLowerInvariant()} {_name}", question, Run, role: role == ButtonRole.Danger ? role : ButtonRole.Primary);

        void Run() => _game.Popups.Ask(call, answer =>
        {
            Close();
            then?.Invoke(answer);
        }, _refused, refusal: "UI_CANCEL");
    });

    /// <summary>For requests without an answer.</summary>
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
        if (IsDear) _game.Screen.DearWindow = _window;
        _game.Screen.Open(_window, onClosed: onClosed);
    }

    /// <summary>Shows the item in a panel of the screen, with the actions at the bottom.</summary>
    /// <param name="place">The panel, whose content is replaced.</param>
    /// <param name="refused">Called when the server refuses an action, because the shown data may be outdated.</param>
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

    /// <summary>The picture, with the texts beside it.</summary>
    HorizontalStackPanel About(int width)
    {
        var ui = _game.Ui;
        var size = width > Width ? LargePicture : PictureSize;
        var picture = ui.Panel(ui.Frames.Inset, 0).Sized(size, size).With(
            ui.IconImage($"frame/{Rarity}", size - 16).Centered().Middle(), _picture.Centered().Middle());
        if (size == LargePicture)
        {
            _picture.Sized(size * 2 / 3, size * 2 / 3);
            picture.Widgets.Insert(0, new Rays(_game, Rarities.ColorOf((int)Rarity)) { Scale = new(1.9f), Opacity = .5f }.Sized(size, size));
        }
        if (IsImproved) Shine(picture);
        if (Amount is { } amount) picture.Widgets.Add(ui.Text($"x{amount:N0}", TextStyles.Number with { Size = 42, Outline = 3 }).FromRight(20).FromBottom(10));
        var words = new VerticalStackPanel { Spacing = 12 }.With(ui.Text(_text, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: width - size - 30));
        if (Kind.Length > 0)
            words.Widgets.Insert(0, ui.Text(Kind, TextStyles.Subtitle with { Color = Palette.Gold, Glyphs = ui.ElementGlyphs }, wraps: width - size - 30));
        return new HorizontalStackPanel { Spacing = 30 }.With(picture, words.Middle());
    }

    void Shine(Panel picture)
    {
        // The light is larger than the picture.
        var light = new Rays(_game, Palette.Gold) { Scale = new(2.2f) }.Sized(PictureSize, PictureSize);
        picture.Widgets.Insert(0, light);
        picture.TransformOrigin = new(.5f, .5f);
        _game.Clock.Animate(picture, .35f, t => picture.Scale = new(1.35f - .35f * t), Ease.Overshoot);
        _game.Clock.Animate(light, 2.4f, t => light.Opacity = Math.Min(1, 3 * (1 - t)), Ease.Linear);
    }

    HorizontalStackPanel Actions(int width)
    {
        var wide = Math.Min(340, (width - (_actions.Count - 1) * Gap) / _actions.Count);
        // Narrower, so that nothing is sold by mistake.
        foreach (var action in _actions) action.Width = action.Tag is ButtonRole.Danger ? Math.Min(wide, 200) : wide;
        return new HorizontalStackPanel { Spacing = Gap }.Centered().With([.. _actions]);
    }

    public void Close()
    {
        if (_window is not null) _game.Screen.Close(_window);
    }

    ItemWindow Add(string action, ButtonRole role, bool isPossible, Action onClick)
    {
        var button = _game.Ui.Button(action, onClick, role, height: 84);
        // Only the question that follows warns in red: here, it would be the first thing to be seen.
        if (role == ButtonRole.Danger) _game.Ui.Paint(button, Palette.Dusk);
        (button.Padding, button.Enabled) = (new Thickness(8, 4, 8, 12), isPossible);
        _actions.Add(button);
        return this;
    }
}
