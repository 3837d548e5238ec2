using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>A skill to press: its emblem, its key, and the spirit it brings or costs. Holding it opens the details.</summary>
public sealed class SkillButton : Panel
{
    const int SmallestWithName = 100;

    readonly GameHost _game;
    readonly int _size;
    readonly TextView _key, _spirit, _name;
    readonly Panel _face = new(), _shade, _ring;
    readonly Widget _lock;
    bool _isDown;

    public SkillButton(GameHost game, string key, int size)
    {
        (_game, _size, Width, Height, Background) = (game, size, size, size, game.Ui.Frames.Card);
        var ui = game.Ui;
        var letters = TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Outline = 2 };
        _key = size < SmallestWithName ? ui.Text(key, letters with { Size = 21 }).At(6, 0) : ui.Text(key, letters).At(10, 4);
        _spirit = size < SmallestWithName ? ui.Text("", letters).FromRight(6).FromBottom(2) : ui.Text("", letters).At(0, 4).FromRight(10);
        _name = ui.Text("", letters with { Size = 21 }, TextAlign.Center, size - 16).At(8, 0).FromBottom(6);
        _shade = new Panel { Background = new SolidBrush(Palette.Ink * .66f), Margin = new Thickness(3) };
        _ring = new Panel { Background = ui.Frames.Ring, Margin = new Thickness(-5) };
        _lock = ui.IconImage("ui/lock", size / 2).Centered().Middle();
        this.With(_face, _shade, _lock, _name, _key, _spirit, _ring);
        MouseLeft += (_, _) => _isDown = false;
        TouchDown += (_, _) => _isDown = true;
        TouchUp += (_, _) =>
        {
            if (Skill is not null && _isDown) Pressed?.Invoke(Skill);
            _isDown = false;
        };
        ui.Held(this, () =>
        {
            _isDown = false;
            if (Skill is not null) Held?.Invoke(Skill);
        });
    }

    public event Action<SkillCore.Skill>? Pressed, Held;

    public SkillCore.Skill? Skill { get; private set; }

    public bool IsChosen { set => _ring.Visible = value; }

    /// <param name="unlockLevel">The level that the fighter still has to reach, or 0.</param>
    public void Show(SkillCore.Skill? skill, Character fighter, string refusal, int unlockLevel = 0)
    {
        (Skill, Visible, Id) = (skill, skill is not null, skill?.name);
        IsChosen = false;
        if (skill is null) return;
        _face.Widgets.Clear();
        var item = skill == fighter.itemSkill ? fighter.characterData.combatItem : null;
        _face.Widgets.Add(_game.Ui.IconImage(item is null ? "skill/" + skill.ID : $"item/{item.item_id}", _size));
        _name.Text = _size < SmallestWithName ? "" : skill.name;
        _shade.Visible = refusal.Length > 0;
        _lock.Visible = unlockLevel > 0;
        var steps = (int)(skill.magnitue4 / FighterWords.SpiritStep);
        _spirit.Text = item is not null ? $"x{fighter.characterData.itemsLeft}"
            : unlockLevel > 0 ? $"<color=bad>LV. {unlockLevel}"
            : steps > 0 ? $"<color={(fighter.SP < skill.magnitue4 ? "bad" : "gold")}>-{steps}"
            : skill.magnitue3 > 0 ? $"<color=spirit>+{skill.magnitue3 / FighterWords.SpiritStep:0}" : "";
    }
}
