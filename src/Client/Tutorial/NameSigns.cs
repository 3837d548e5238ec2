using Dorvane.Client.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>The fighters' names below their bars, while the lesson calls somebody by name.</summary>
sealed class NameSigns(Ui ui) : ShowLayer
{
    const int Size = 25, Gap = 2;

    readonly Dictionary<FighterBody, TextView> _signs = [];

    /// <param name="world">Null if there are no names to show.</param>
    public void Show(BattleWorld? world)
    {
        Visible = world is not null;
        if (world is null) return;
        foreach (var (body, sign) in _signs)
            if (!world.Bodies.Contains(body) || body.IsDown)
            {
                sign.RemoveFromParent();
                _signs.Remove(body);
            }
        foreach (var body in world.Bodies)
        {
            if (body.IsDown || body.HasLeft) continue;
            if (!_signs.TryGetValue(body, out var sign)) this.With(_signs[body] = sign = ui.Text(world.NameOf(body.Fighter), TextStyles.Button with { Size = Size }));
            // Enlarged bars take this place.
            sign.Visible = world.Lens?.Body != body;
            // The icons of its state begin on the left. Where they need the whole row, the name is below them.
            var (size, icons) = (sign.Place().Size, body.Bars.IconsPlace);
            var place = new Rectangle(new Point(body.Bars.Place.Right - size.X, body.Bars.Place.Bottom + Gap), size);
            sign.At(place.X, place.Intersects(icons) ? icons.Bottom + Gap : place.Y);
        }
    }
}
