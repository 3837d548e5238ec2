using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>Adds to the cell an opening animation, a form without numbers, and items given by their id.</summary>
sealed class PrefabItemThumbnail(GameHost game) : ItemThumbnail1(game)
{
    const float OpeningTime = .4f;

    public void SetItemData(Item item, bool hasStartEffect, bool showAllDetail)
    {
        ShowItem(item, showAllDetail);
        if ((item.IsArtifact || item.IsStone) && item.IsWorn) Add("ui/fighters").At(0, Edge).FromRight(Edge);
        if (hasStartEffect) Open();
    }

    public void SetItemData(Fighter fighter, bool hasStartEffect)
    {
        SetItemData(fighter);
        if (hasStartEffect) Open();
    }

    /// <summary>Does nothing for an unknown id.</summary>
    public void SetItemData(int id, int amount, bool hasStartEffect)
    {
        if (MasterItemData.Take(id, amount) is { } item) SetItemData(item, hasStartEffect, showAllDetail: true);
    }

    public void SetBlank()
    {
        Widgets.Clear();
        Background = Game.Ui.Frames.Inset;
    }

    void Open()
    {
        TransformOrigin = new(.5f, .5f);
        Game.Clock.Animate(this, OpeningTime, t => Scale = new(t), Ease.Overshoot);
    }
}
