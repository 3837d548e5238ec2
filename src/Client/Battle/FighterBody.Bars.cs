using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// The bars under a fighter: HP, spirit in fifths, and what it carries.
public sealed partial class FighterBody
{
    const int BarWidth = 138, BarHeight = 16, Pips = 5, IconSize = 32, IconsInRow = 5;

    readonly List<(Texture2D Icon, int Count)> _icons = [];
    float _health = 1, _trail = 1, _target = 1;

    /// <summary>Where the bars are, for whoever wants to point at them.</summary>
    public Rectangle BarPlace => new((int)Feet.X - BarWidth / 2, (int)Feet.Y + 16, BarWidth, BarHeight + 18);

    void IFighterLook.Refresh()
    {
        var share = Math.Clamp(Fighter.HP / (float)Math.Max(1, Fighter.maxHP), 0, 1);
        // A blow that is on its way shows only when it lands.
        if (share < _target && Fighter.Core.skillUsed is not null) _world.After(HitDelay, () => _target = Math.Min(_target, share));
        else _target = share;
        _icons.Clear();
        foreach (var buff in Fighter.buffList)
            if (BuffKind.Of(buff.buffType).Glyph is { } glyph && _world.Game.Ui.Icon($"buff/{glyph}", IconSize * 2) is { } icon) _icons.Add((icon, buff.number));
    }

    void UpdateBars(float seconds)
    {
        _health = Approach(_health, _target, seconds * 2.4f);
        // The light part behind the bar shows what the last blow took.
        _trail = _trail < _health ? _health : Approach(_trail, _health, seconds * .5f);
    }

    static float Approach(float value, float target, float step) => value < target ? Math.Min(target, value + step) : Math.Max(target, value - step);

    public void DrawBars(SpriteBatch sprites)
    {
        if (_opacity < 1 || Fighter.isDummy && Fighter.side == 2) return;
        var place = BarPlace;
        _world.Fill(new(place.X - 4, place.Y - 4, place.Width + 8, BarHeight + 8), Palette.Ink);
        _world.Fill(new(place.X, place.Y, place.Width, BarHeight), new(58, 40, 84));
        _world.Fill(new(place.X, place.Y, (int)(place.Width * _trail), BarHeight), new(255, 232, 170));
        var color = Fighter.lastStand ? Palette.Red : Fighter.side == 1 ? Palette.Green : Palette.Orange;
        _world.Fill(new(place.X, place.Y, (int)(place.Width * _health), BarHeight), color);
        _world.Fill(new(place.X, place.Y + 2, (int)(place.Width * _health), 4), Color.White * .35f);

        if (Fighter.maxSP > 0)
        {
            var full = (int)MathF.Round(Fighter.SP * Pips / (float)Fighter.maxSP);
            var width = (place.Width - (Pips - 1) * 4) / Pips;
            for (var pip = 0; pip < Pips; pip++)
            {
                var at = new Rectangle(place.X + pip * (width + 4), place.Y + BarHeight + 6, width, 8);
                _world.Fill(new(at.X - 2, at.Y - 2, at.Width + 4, at.Height + 4), Palette.Ink);
                _world.Fill(at, pip < full ? full == Pips ? Palette.Gold : Palette.Cyan : new Color(58, 40, 84));
            }
        }
        for (var i = 0; i < Math.Min(_icons.Count, IconsInRow * 2); i++)
        {
            var at = new Rectangle(place.X - 8 + i % IconsInRow * (IconSize - 1), place.Y + BarHeight + 18 + i / IconsInRow * IconSize, IconSize, IconSize);
            sprites.Draw(_icons[i].Icon, at, Color.White);
        }
    }
}
