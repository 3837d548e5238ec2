/*
 * Draws an item or a fighter into a square cell that can be filled again and again. Each public
 * SetItemData ends up in Show, which empties the cell and sets the picture and frame. Add and Say
 * then lay icons and a number over it. Subclasses reuse the same steps through the protected
 * members.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>A cell for items and fighters, with a larger picture than in the game's lists.</summary>
class ItemThumbnail1 : Panel
{
    protected const int Size = 140, Picture = 120, Icon = 34, Edge = 8;

    public ItemThumbnail1(GameHost game)
    {
        (Game, Background) = (game, game.Ui.Frames.Inset);
        this.Sized(Size, Size);
    }

    protected GameHost Game { get; }

    public void SetItemData(Item item) => ShowItem(item, showAllDetail: true);

    public void SetItemData(Fighter fighter)
    {
        Show(new CardView(Game, fighter, Size - 2 * Edge), fighter.rarity_id);
        Add("element/" + fighter.element).At(Edge, Edge);
        Say($"<size=20>LV.</size>{fighter.level}");
        if (fighter.generation_id is 1 or -1000) Add("ui/nft").At(0, Edge).FromRight(Edge);
    }

    /// <param name="showAllDetail">Whether the amount or level is shown.</param>
    protected void ShowItem(Item item, bool showAllDetail)
    {
        // Other items pass rarity 0 and get the plain frame.
        var isGraded = item.IsArtifact || item.IsStone || item.IsClothes;
        Show(Game.Ui.IconImage($"item/{item.item_id}", Picture), isGraded ? item.GetRarity(Game.Content) : 0);
        if (item.GetArtifact(Game.Content) is { } artifact) Add("element/" + artifact.element).At(Edge, 0).FromBottom(Edge);
        // A missing rarity gives 0 stars, and one of 7 is cut to 5.
        if (item.IsClothes) Add("ui/star").At(Edge, Edge).Count = Math.Clamp(item.rarity ?? 0, 0, 5);
        if (showAllDetail && !item.IsArtifact && !item.IsStone) Say(item.IsClothes ? $"lv.{item.level ?? 1}" : $"x{item.amount}");
    }

    /// <summary>
    /// Must run before Add and Say, because it removes whatever they have put into the cell.
    /// </summary>
    protected void Show(Widget picture, int rarity)
    {
        Widgets.Clear();
        Background = rarity > 0 ? Game.Ui.Frames.Lit(Rarities.ColorOf(rarity)) : Game.Ui.Frames.Card;
        Widgets.Add(picture.Centered().Middle());
    }

    protected IconView Add(string icon)
    {
        var view = Game.Ui.IconImage(icon, Icon);
        Widgets.Add(view);
        return view;
    }

    void Say(string text) => Widgets.Add(Game.Ui.Text(text, TextStyles.Number with { Size = 28, Outline = 3 }).FromRight(Edge + 2).FromBottom(4));
}
