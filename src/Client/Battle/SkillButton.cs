using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>A button for a skill: its emblem, its key, the spirit it brings or costs, and from which places it reaches which others. Holding it opens the details.</summary>
public sealed class SkillButton : Panel
{
    /// <summary>Where the letters beside a small button are: from its right and upper edge, and the room for the key.</summary>
    const int BesideGap = 8, BesideUp = 6, BesideKey = 26;

    const int SmallestWithName = 100, PlacesGap = 7, NameEdge = 5;

    /// <summary>The sign of a card that helps against a danger. It takes the room of the places, or of an item's name.</summary>
    const int RescueGap = 4, RescueHeight = 32, RescueWidth = 128;

    static readonly TextStyle Letters = TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Outline = 2 };

    readonly GameHost _game;
    readonly int _size;
    readonly TextView _key, _spirit, _name, _need;
    readonly Panel _shade, _ring, _glow, _rescue;
    readonly TextView _saves;
    readonly IconView _face;
    readonly Widget _lock;
    bool _isDown;

    public SkillButton(GameHost game, string key, int size)
    {
        var ui = game.Ui;
        var hasName = size >= SmallestWithName;
        (Key, _game, _size, Width, Height, Background) = (key, game, size, size, size, ui.Frames.Card);
        // A small picture has no room for letters, so they are beside it.
        _key = hasName ? ui.Text(key, Letters).At(4, 4) : ui.Text(key, Letters with { Size = 24 }).At(size + BesideGap, -BesideUp);
        _spirit = hasName ? ui.Text("", Letters).At(0, 4).FromRight(4) : ui.Text("", Letters with { Size = 24 }).At(size + BesideGap + BesideKey, -BesideUp);
        // Cards and ultimates have rich frames, on which letters would be hard to read.
        if (hasName)
            foreach (var corner in (TextView[])[_key, _spirit]) (corner.Background, corner.Padding) = (new SolidBrush(Palette.Ink * .82f), new Thickness(7, 0, 7, 1));
        _name = ui.Text("", Letters with { Size = 24 }, TextAlign.Center, size - 2 * NameEdge).At(NameEdge, 0).FromBottom(6);
        _need = ui.Text("", Letters with { Size = 24, Color = Palette.Gold }, TextAlign.Center, size - 2 * NameEdge).At(NameEdge, 0).Middle();
        // Below the button. An item works everywhere, and its name needs that room.
        Places = new(ui, cell: 12, high: 28);
        Places.At((size - Places.Width!.Value) / 2, size + PlacesGap);
        _shade = new Panel { Background = new SolidBrush(Palette.Ink * .66f), Margin = new Thickness(3) };
        _ring = new Panel { Background = ui.Frames.Ring, Margin = new Thickness(-5) };
        _glow = new Panel { Background = ui.Frames.Lit(Palette.Gold), Opacity = 0 };
        _face = ui.IconImage("", size);
        // Above the name.
        _lock = hasName ? ui.IconImage("ui/lock", size / 3).At(0, size / 5).Centered() : ui.IconImage("ui/lock", size / 2).Centered().Middle();
        _saves = ui.Text("", Letters with { Color = Palette.Ink, Outline = 0 }).Centered().Middle();
        _rescue = new Panel { Background = new SolidBrush(Palette.Gold), Visible = false }.Sized(RescueWidth, RescueHeight).With(_saves);
        if (hasName) _rescue.At(0, size + RescueGap).Centered();
        else _rescue.At(size + RescueGap, size - RescueHeight);
        // A long name reaches into the ring.
        this.With(_face, _shade, _glow, _lock, _need, _key, _spirit, _rescue, _ring, _name);
        if (hasName) Widgets.Add(Places);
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

    /// <summary>The letter that presses it.</summary>
    public string Key { get; }

    public event Action<SkillCore.Skill>? Pressed, Held;

    /// <summary>The places from which the skill works and those that it reaches.</summary>
    public PlaceStrip Places { get; }

    public SkillCore.Skill? Skill { get; private set; }

    public bool IsChosen { set => _ring.Visible = value; }

    /// <summary>It can save a fighter from the coming blow.</summary>
    public bool IsRescue => _rescue.Visible;

    /// <summary>The chance that it saves a fighter from the coming blow, in per cent.</summary>
    public int RescueChance
    {
        set
        {
            _rescue.Visible = value > 0;
            Places.Visible = !IsRescue;
            _saves.Text = value < Danger.Sure ? "MAY SAVE" : "SAVES";
        }
    }

    /// <param name="need">What the skill lacks, if that isn't seen otherwise. Null if it can be used.</param>
    /// <param name="unlockLevel">The level that the fighter still has to reach, or 0.</param>
    /// <param name="isShut">Shows a lock, because the skill can't be used yet.</param>
    /// <param name="isUrgent">It is the best use of a full spirit that is lost otherwise.</param>
    public void Show(SkillCore.Skill? skill, Character fighter, string? need, int unlockLevel = 0, bool isShut = false, bool isUrgent = false)
    {
        (Skill, Visible, Id) = (skill, skill is not null, skill?.name);
        IsChosen = false;
        RescueChance = 0;
        if (skill is null) return;
        var item = skill == fighter.itemSkill ? fighter.characterData.combatItem : null;
        _face.Icon = item is null ? "skill/" + skill.ID : $"item/{item.item_id}";
        var hasName = _size >= SmallestWithName;
        // When a locked skill opens is more important than what it is called.
        // In two lines, it would cover the picture.
        _name.Fit(!hasName ? "" : unlockLevel > 0 ? $"<color=gold>LV. {unlockLevel}" : SkillWords.IsNamesake(skill, fighter) ? $"<color=gold>CARD</color>\n{skill.name}" : skill.name, _size - 2 * NameEdge);
        Places.Show(skill, fighter.positionInTeam);
        _shade.Visible = need is not null;
        _need.Text = hasName ? need ?? "" : "";
        _lock.Visible = isShut || unlockLevel > 0;
        var steps = (int)(skill.magnitue4 / FighterWords.SpiritStep);
        _spirit.Text = item is not null ? $"x{fighter.characterData.itemsLeft}"
            // This is more important than the cost.
            : isUrgent ? "<size=24><color=gold>USE NOW"
            : unlockLevel > 0 ? hasName ? "" : $"<color=bad>LV. {unlockLevel}"
            : steps > 0 ? $"<color={(fighter.SP < skill.magnitue4 ? "bad" : "gold")}>-{steps}"
            : SkillWords.GainOf(skill) is > 0 and var gain ? $"<color=spirit>+{gain}" : "";
        _spirit.Visible = _spirit.Text.Length > 0;
    }

    /// <summary>Glows and pulses, because the skill has just become usable.</summary>
    public void Beat()
    {
        const float seconds = 1.6f, size = .13f;
        const int beats = 3;
        TransformOrigin = new(.5f, .5f);
        _game.Sound.PlaySFX("GAME_BUFF");
        _game.Clock.Animate(this, seconds, time =>
        {
            var beat = MathF.Abs(MathF.Sin(time * beats * MathF.PI)) * (1 - time * time);
            (Scale, _glow.Opacity) = (new Vector2(1 + size * beat), .6f * beat);
        });
    }
}
