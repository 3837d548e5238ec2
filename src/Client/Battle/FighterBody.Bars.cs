using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

// The bars under a fighter: HP, spirit in fifths, and the icons of its buffs.
public sealed partial class FighterBody
{
    const int BarWidth = 138, BarHeight = 16, Pips = 5;

    /// <summary>A row of icons is as wide as the bars with what is beside them, so neighbours don't meet. Only more icons than that get a second row.</summary>
    const int IconsInRow = 6, IconRoom = 192, LargestIcon = 42;

    /// <summary>How much of the HP bar the element's icon covers, and how much is at least visible beside it while the fighter stands.</summary>
    const int Hidden = 8, Sliver = 8;

    /// <summary>The lowest defence that is shown, in per cent.</summary>
    const float LeastDefence = 10;

    const int ElementSize = 38;

    /// <summary>The sign above the bars of a full spirit that burns out soon: its height, the room beside its words, and the gap below it.</summary>
    const int TermHeight = 30, TermRoom = 8, TermGap = 2;

    /// <summary>The size of the sign on the HP bar of a fighter who can enter last stand.</summary>
    const int ReserveSize = 28;

    /// <summary>Seconds in which the parts of a full spirit disappear when it burns out.</summary>
    const float BurnOutTime = .9f;

    /// <summary>For buffs that a fighter has several times, from 2 on. The texts of skills write it like that, too.</summary>
    static readonly TextLayout[] Counts = [.. Enumerable.Range(2, 8).Select(count => new TextLayout($"x{count}", BattleText.Count))];

    /// <summary>Above a full spirit that burns out when this round ends, or with the wave. A single space can hardly be seen in so small letters.</summary>
    static readonly TextLayout Term = new("USE  SPIRIT  OR  LOSE  IT", BattleText.Term);

    /// <summary>How the considered blow ends if it hits.</summary>
    static readonly TextLayout KnockOut = new("K.O.", BattleText.Term), HangingOn = new("LAST  STAND", BattleText.Term), HangingOnOrNot = new("LAST  STAND  OR  K.O.", BattleText.Term);

    /// <summary>Stands in place of a number: the text of a shield has its own.</summary>
    static readonly TextLayout Shielded = new("SHIELD", BattleText.Defence);

    /// <summary>An icon for a state that isn't a buff, and one for all passives together.</summary>
    static readonly Buff NoMoreHealth = new() { buffType = Buff.BuffType.LastStand }, Passives = new() { buffType = Buff.BuffType.PassiveBuff };

    readonly List<(Texture2D Icon, Buff Buff)> _icons = [];
    readonly Texture2D? _element, _reserve;
    float _health = 1, _trail = 1, _target = 1, _burnOut;
    bool _burnsOutSoon, _canSpend, _isMarked;
    (int Kept, TextLayout Text)? _defence;

    /// <summary>The least and the most damage of the blow that the player considers. Lasts one frame.</summary>
    public (int Low, int High) Foreseen
    {
        private get;
        set => (field, _foreseenFrom) = (value, Fighter.HP);
    }

    /// <summary>The HP from which that is taken. The rules already know the rest when the click is seen.</summary>
    int _foreseenFrom;

    /// <summary>The part of that which comes before the last of several blows. If it is enough for last stand, the last blow ends that.</summary>
    public (int Low, int High) ForeseenBefore { private get; set; }

    /// <summary>The fighter won't fall with its last HP, but with the hit after that.</summary>
    public bool CanHangOn => Fighter.hasLastStand && !_isDesperate && !_world.HidesLastStand;

    /// <summary>The share of the HP that the first of several blows have taken. The last one settles it.</summary>
    float _partTaken;

    /// <summary>The share of the HP that is left after the blows that have been seen.</summary>
    public float SeenHealth => _target - _partTaken;

    /// <summary>The next hit beats the fighter, and the player has seen why.</summary>
    public bool IsInLastStand => _isDesperate;

    /// <summary>The fighter's HP in words. In last stand none are left that a hit could take.</summary>
    public static string HealthOf(Character fighter) => fighter is { lastStand: true, HP: > 0 } ? "<color=gold>LAST STAND</color>" : $"HP {fighter.HP}/{fighter.maxHP}";

    /// <summary>How far the bars are beside the feet, because somebody else's need room.</summary>
    public float BarAside { get; set; }

    /// <summary>From the middle of the bars to the end of the element's icon, and to that of the sign for last stand.</summary>
    public (int Left, int Right) BarRoom => (BarWidth / 2 + ElementSize - Hidden, BarWidth / 2 + (CanHangOn ? ReserveSize : 0));

    public bool HasBars => _opacity >= 1 && !_isFalling && !_givesWay && (!Fighter.isDummy || _world.IsOwn(Fighter));

    public Rectangle BarPlace => new((int)(Feet.X + BarAside) - BarWidth / 2, (int)Feet.Y + 16, BarWidth, BarHeight + 18);

    /// <summary>Both bars with their frame and the element's icon, for hints that point at them.</summary>
    public Rectangle BarsPlace => new(BarPlace.X - ElementSize + 8, BarPlace.Y - 4, BarWidth + ElementSize - 4, BarHeight + 22);

    /// <summary>A single bar without the element's icon, for hints that point at it.</summary>
    public Rectangle HealthPlace => new(BarPlace.X + Hidden, BarPlace.Y - 4, BarWidth + 4 - Hidden, BarHeight + 8);

    /// <inheritdoc cref="HealthPlace"/>
    public Rectangle SpiritPlace => new(BarPlace.X - 2, BarPlace.Y + BarHeight + 4, BarWidth + 4, 12);

    /// <summary>The area of the figure, its bars and the element's icon.</summary>
    public Rectangle PlaceWithBars => Rectangle.Union(Wide, BarPlace with { X = BarPlace.X - ElementSize, Width = BarPlace.Width + 2 * ElementSize });

    /// <summary>Animals are longer than the usual place of a figure.</summary>
    Rectangle Wide
    {
        get
        {
            var unit = BattleCamera.Unit * _world.Camera.Zoom;
            var (left, right) = LooksRight ? (Behind, Before) : (Before, Behind);
            return Rectangle.Union(Place, Place with { X = (int)(Feet.X - left * unit), Width = (int)((left + right) * unit) });
        }
    }

    /// <summary>How often the fighter's HP, spirit or buffs have changed.</summary>
    public int Changes { get; private set; }

    /// <summary>The share of the HP after all blows, seen or not.</summary>
    float HealthShare => Math.Clamp(Fighter.HP / (float)Math.Max(1, Fighter.maxHP), 0, 1);

    void IFighterLook.Refresh()
    {
        Changes++;
        _world.After(_world.UntilLanding, ShowState);
    }

    void ShowState()
    {
        (_target, _partTaken) = (HealthShare, 0);
        _isWeak = _target < Weak;
        // The player can do nothing about the spirit of enemies.
        _burnsOutSoon = _world.IsOwn(Fighter) && FirstChoice.LosesSpirit(Fighter);
        // The words would be of no use where nothing can use the spirit.
        _canSpend = _burnsOutSoon && FirstChoice.FindSpending(Fighter.player, Fighter) is not null;
        ShowDizziness(Fighter.IsHasBuff(Buff.BuffType.Stunned) ? "stun" : Fighter.IsHasBuff(Buff.BuffType.Dazed) ? "daze" : null);
        _isDisarmed = Fighter.IsHasBuff(Buff.BuffType.Disarm);
        var wasMarked = _isMarked;
        _isMarked = Fighter.IsHasBuff(Buff.BuffType.SetCombo);
        if (wasMarked && !_isMarked) ShowLostMark();
        ShowAim();
        ShowHands();
        _isHiding = Fighter.IsHasBuff(Buff.BuffType.Stealth);
        // A fallen fighter can be revived before it has left.
        if (_isFalling && Fighter.HP > 0)
        {
            _isFalling = false;
            _animation.Play(FigurePose.Idle);
        }
        _icons.Clear();
        if (Fighter.passiveBuffList.Exists(static passive => passive.GetPassiveBuffStat().Count > 0)) AddIcon(Passives);
        var isDesperate = Fighter.lastStand && Fighter.HP > 0;
        // Last stand is shown with the last of several blows. Otherwise the next ones would seem to beat the fighter.
        if (isDesperate && !_isDesperate && _world.UntilLastBlow > 0)
        {
            _world.After(_world.UntilLastBlow, ShowState);
            isDesperate = false;
        }
        if (isDesperate) AddIcon(NoMoreHealth);
        foreach (var buff in Fighter.WorkingBuffs) AddIcon(buff);
        if (isDesperate && !_isDesperate) ShowLastStand();
        _isDesperate = isDesperate;
    }

    void AddIcon(Buff buff)
    {
        if (BuffKind.Of(buff.buffType).Glyph is { } glyph && _world.Game.Ui.BuffGlyphs($"{glyph}") is { } icon) _icons.Add((icon, buff));
    }

    int IconsAbreast => _icons.Count <= IconsInRow ? _icons.Count : (_icons.Count + 1) / 2;

    /// <summary>Few icons are large, and begin below the bars.</summary>
    Rectangle IconPlace(int index)
    {
        var (inRow, size) = (IconsAbreast, Math.Min(LargestIcon, IconRoom / Math.Min(_icons.Count, IconsInRow)));
        var left = Math.Min(BarPlace.X - 8, BarPlace.Center.X - inRow * size / 2);
        return new(left + index % inRow * size, BarPlace.Y + BarHeight + 18 + index / inRow * size, size, size);
    }

    /// <summary>The room of all icons, or nothing.</summary>
    public Rectangle IconsPlace => _icons.Count == 0 ? default : Rectangle.Union(Rectangle.Union(IconPlace(0), IconPlace(IconsAbreast - 1)), IconPlace(_icons.Count - 1));

    /// <summary>The buff whose icon is at a place of the canvas.</summary>
    public Buff? BuffAt(Point place)
    {
        for (var i = _icons.Count - 1; i >= 0; i--)
            if (IconPlace(i).Contains(place)) return _icons[i].Buff;
        return CanHangOn && ReservePlace.Contains(place) ? NoMoreHealth : null;
    }

    Rectangle ReservePlace => new(BarPlace.Right - 2, BarPlace.Y + (BarHeight - ReserveSize) / 2, ReserveSize, ReserveSize);

    /// <summary>The element's icon, beside both bars.</summary>
    public Rectangle ElementPlace => new(BarPlace.X - ElementSize + 8, BarPlace.Y + BarHeight / 2 - ElementSize / 2 + 6, ElementSize, ElementSize);

    void UpdateBars(float seconds)
    {
        _health = Approach(_health, _target, seconds * 2.4f);
        // The light part behind the bar shows what the last blow took.
        _trail = _trail < _health ? _health : Approach(_trail, _health, seconds * .5f);
        _burnOut -= seconds;
    }

    static float Approach(float value, float target, float step) => value < target ? Math.Min(target, value + step) : Math.Max(target, value - step);

    /// <summary>Draws the part of the HP that the blow would take, pulsing: brightly what is certain, and less what depends on luck.</summary>
    void DrawForeseen(Rectangle place, int width)
    {
        // The bar's colour always shows through, so that it doesn't look empty.
        var beat = .35f + .25f * MathF.Sin(_age * 6);
        var (least, most) = (Take(Foreseen.Low), Take(Foreseen.High));
        _world.Fill(new(place.X + width - most, place.Y, most - least, BarHeight), Color.White * (beat * .45f));
        _world.Fill(new(place.X + width - least, place.Y, least, BarHeight), Color.White * beat);

        int Take(int loss) => Math.Max(0, width - Fill((_foreseenFrom - loss) / (float)Math.Max(1, Fighter.maxHP)));
    }

    /// <summary>Shows by how much the fighter's defence weakens the considered blow.</summary>
    void DrawDefence(TextPainter letters)
    {
        var kept = (int)MathF.Round(Fighter.Defences);
        if (_defence is null || _defence.Value.Kept != kept) _defence = (kept, new($"DEF {kept}%", BattleText.Defence));
        var text = Fighter.IsHasBuff(Buff.BuffType.Shield) || Fighter.IsHasBuff(Buff.BuffType.ShieldEx) ? Shielded : _defence.Value.Text;
        text.Draw(letters, new(BarPlace.Center.X - text.Size.X / 2, BarPlace.Y - text.Size.Y + 2));
    }

    /// <summary>The width of a bar that is filled to this part.</summary>
    static int Fill(float part) => part <= 0 ? 0 : Hidden + Math.Max(Sliver, (int)((BarWidth - Hidden) * part));

    public void DrawBars(SpriteBatch sprites, TextPainter letters)
    {
        if (!HasBars) return;
        var place = BarPlace;
        // In last stand no HP are left: a sliver remains in an empty bar with a pulsing frame.
        _world.Fill(new(place.X - 4, place.Y - 4, place.Width + 8, BarHeight + 8),
            _isDesperate ? Color.Lerp(Palette.Ink, Palette.Red, .5f + .5f * MathF.Sin(_age * 6)) : Palette.Ink);
        _world.Fill(new(place.X, place.Y, place.Width, BarHeight), _isDesperate ? Palette.Ink : new(58, 40, 84));
        _world.Fill(new(place.X, place.Y, Fill(_trail), BarHeight), new(255, 232, 170));
        var width = _isDesperate ? Hidden + Sliver : Fill(_health);
        var color = _isDesperate ? Palette.Gold : _world.IsOwn(Fighter) ? Palette.Green : Palette.Red;
        _world.Fill(new(place.X, place.Y, width, BarHeight), color);
        _world.Fill(new(place.X, place.Y + 2, width, 4), Color.White * .35f);
        if (Foreseen.High > 0 && !_isDesperate) DrawForeseen(place, width);
        if (Foreseen.Low > 0 && Foreseen.Low >= _foreseenFrom) DrawTerm(letters, !CanHangOn || ForeseenBefore.Low >= _foreseenFrom ? KnockOut : ForeseenBefore.High < _foreseenFrom ? HangingOn : HangingOnOrNot, Palette.Gold);
        else if (Foreseen.High > 0 && Fighter.Defences >= LeastDefence) DrawDefence(letters);
        (Foreseen, ForeseenBefore) = (default, default);
        if (CanHangOn && _reserve is not null) sprites.Draw(_reserve, ReservePlace, Color.White);
        if (_element is not null)
            sprites.Draw(_element, ElementPlace, Color.White);

        if (Fighter.maxSP > 0) DrawSpirit(letters);
        for (var i = 0; i < _icons.Count; i++) sprites.Draw(_icons[i].Icon, IconPlace(i), Color.White);
        // After all icons, because a number reaches into the next one.
        for (var i = 0; i < _icons.Count; i++)
        {
            var at = IconPlace(i);
            if (_icons[i].Buff.number < 2) continue;
            var count = Counts[Math.Min(_icons[i].Buff.number, 9) - 2];
            count.Draw(letters, new(at.Right - count.Size.X + 2, at.Bottom - count.Size.Y + 7));
        }
    }

    /// <summary>Draws the parts of the spirit, golden when it is full. It pulses below words when it is about to burn out.</summary>
    void DrawSpirit(TextPainter letters)
    {
        var place = BarPlace;
        // All of it is in the blow for which the fighter takes aim, though the rules have taken it already.
        var full = IsLifting ? Pips : Math.Min(Pips, (int)MathF.Round(Fighter.SP * Pips / (float)Fighter.maxSP));
        var gold = full == Pips && _burnsOutSoon ? Color.Lerp(Palette.Gold, Palette.Red, .5f + .5f * MathF.Sin(_age * 7)) : Palette.Gold;
        var width = (place.Width - (Pips - 1) * 4) / Pips;
        for (var pip = 0; pip < Pips; pip++)
        {
            var at = new Rectangle(place.X + pip * (width + 4), place.Y + BarHeight + 6, width, 8);
            _world.Fill(new(at.X - 2, at.Y - 2, at.Width + 4, at.Height + 4), Palette.Ink);
            _world.Fill(at, pip < full ? IsLifting ? Blaze(pip) : full == Pips ? gold : Palette.Cyan : new Color(58, 40, 84));
            // Spirit burns out part by part, from the last one on.
            if (_burnOut > 0 && pip >= full) _world.Fill(at, Palette.Red * Math.Clamp(_burnOut / BurnOutTime * Pips - pip, 0, 1));
        }
        if (full == Pips && _canSpend && _world.Turns.Current == Fighter) DrawTerm(letters, Term, gold);
    }

    /// <summary>Writes on a small sign above the bars.</summary>
    void DrawTerm(TextPainter letters, TextLayout words, Color color)
    {
        var sign = new Rectangle(BarPlace.Center.X - words.Size.X / 2 - TermRoom, BarPlace.Y - TermGap - TermHeight, words.Size.X + 2 * TermRoom, TermHeight);
        _world.Fill(sign, Palette.Ink);
        sign.Inflate(-2, -2);
        _world.Fill(sign, color);
        words.Draw(letters, new(sign.Center.X - words.Size.X / 2, sign.Center.Y - words.Size.Y / 2));
    }
}
