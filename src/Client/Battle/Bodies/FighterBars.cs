using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>The bars under a fighter: HP, spirit in fifths, and the icons of its buffs.</summary>
sealed class FighterBars
{
    const int Wide = 138, High = 16, Pips = 5, PipGap = 4;

    /// <summary>A row of icons is as wide as the bars with what is beside them, so neighbours don't meet. Only more icons than that get a second row.</summary>
    const int IconsInRow = 6, IconRoom = 192, LargestIcon = 42;

    /// <summary>How much of the HP bar the element's icon covers, and how much is at least visible beside it while the fighter stands.</summary>
    const int Hidden = 8, Sliver = 8;

    public const int ElementSize = 38;

    static readonly Color Empty = new(58, 40, 84);

    /// <summary>For buffs that a fighter has several times, from 2 on. The texts of skills write it like that, too.</summary>
    static readonly TextLayout[] Counts = [.. Enumerable.Range(2, 8).Select(count => new TextLayout($"x{count}", BattleText.Count))];

    /// <summary>How the considered blow ends if it hits. A single space can hardly be seen in so small letters.</summary>
    static readonly TextLayout KnockOut = new("K.O.", BattleText.Term), HangingOn = new("LAST  STAND", BattleText.Term), HangingOnOrNot = new("LAST  STAND  OR  K.O.", BattleText.Term);

    readonly FighterBody _body;
    readonly Texture2D? _element;
    float _health = 1, _trail = 1;
    Beat _burnOut;

    public FighterBars(FighterBody body)
    {
        _body = body;
        var ui = World.Game.Ui;
        _element = ui.ElementGlyphs(body.Fighter.characterElement.ToUpperInvariant()) ?? ui.ElementGlyphs("EMPTY");
    }

    BattleWorld World => _body.World;
    Character Fighter => _body.Fighter;
    SeenState State => _body.State;

    /// <summary>The least and the most damage of the blow that the player considers. Lasts one frame.</summary>
    public (int Low, int High) Foreseen
    {
        get;
        set => (field, _foreseenFrom) = (value, Fighter.HP);
    }

    /// <summary>The HP from which that is taken. When the blow is seen, the rules have already taken them.</summary>
    int _foreseenFrom;

    /// <summary>The part of that damage which comes before the last of several blows. If it leads to last stand, the last blow beats the fighter.</summary>
    public (int Low, int High) ForeseenBefore { get; set; }

    /// <summary>The fighter won't fall with its last HP, but with the hit after that.</summary>
    bool CanHangOn => Fighter.hasLastStand && !State.IsInLastStand && !World.HidesLastStand;

    /// <summary>How far the bars are beside the feet, because a neighbour's bars need room.</summary>
    public float Aside { get; set; }

    /// <summary>From the middle of the bars to the end of the element's icon, and to the end of the bars.</summary>
    public const int Left = Wide / 2 + ElementSize - Hidden, Right = Wide / 2;

    public bool AreShown => !_body.HasLeft && !_body.IsDown && (!Fighter.isDummy || World.IsOwn(Fighter));

    public Rectangle Place => new((int)(_body.Feet.X + Aside) - Wide / 2, (int)_body.Feet.Y + 16, Wide, High + 18);

    /// <summary>Both bars with their frame and the element's icon, for hints that point at them.</summary>
    public Rectangle WholePlace => new(Place.X - ElementSize + Hidden, Place.Y - 4, Wide + ElementSize - 4, High + 22);

    /// <summary>The element's icon, beside both bars.</summary>
    public Rectangle ElementPlace => new(Place.X - ElementSize + Hidden, Place.Y + High / 2 - ElementSize / 2 + 6, ElementSize, ElementSize);

    int IconsAbreast => State.Signs.Count <= IconsInRow ? State.Signs.Count : (State.Signs.Count + 1) / 2;

    /// <summary>Few icons are large, and begin below the bars.</summary>
    Rectangle IconPlace(int index)
    {
        var (inRow, size) = (IconsAbreast, Math.Min(LargestIcon, IconRoom / Math.Min(State.Signs.Count, IconsInRow)));
        var left = Math.Min(Place.X - 8, Place.Center.X - inRow * size / 2);
        return new(left + index % inRow * size, Place.Y + High + 18 + index / inRow * size, size, size);
    }

    /// <summary>The buff whose icon is at a place of the canvas.</summary>
    public Buff? BuffAt(Point place)
    {
        for (var i = State.Signs.Count - 1; i >= 0; i--)
            if (IconPlace(i).Contains(place)) return State.Signs[i].Buff;
        return null;
    }

    public void Clear() => _health = _trail = 0;
    public void BurnOut() => _burnOut = new(_body.Time, .9f);

    public void Update(float seconds)
    {
        _health = Approach(_health, State.Health, seconds * 2.4f);
        // The light part behind the bar shows what the last blow took.
        _trail = _trail < _health ? _health : Approach(_trail, _health, seconds * .5f);
    }

    static float Approach(float value, float target, float step) => value < target ? Math.Min(target, value + step) : Math.Max(target, value - step);

    /// <summary>The width of a bar that is filled to this part.</summary>
    static int Fill(float part) => part <= 0 ? 0 : Hidden + Math.Max(Sliver, (int)((Wide - Hidden) * part));

    float Beat(float speed) => .5f + .5f * MathF.Sin(_body.Age * speed);

    public void Draw(SpriteBatch sprites, TextPainter letters)
    {
        if (!AreShown) return;
        DrawHealth();
        DrawForecast(letters);
        if (_element is not null) sprites.Draw(_element, ElementPlace, Color.White);
        if (Fighter.maxSP > 0) DrawSpirit();
        for (var i = 0; i < State.Signs.Count; i++) sprites.Draw(State.Signs[i].Icon, IconPlace(i), Color.White);
        // After all icons, because a number reaches into the next one.
        for (var i = 0; i < State.Signs.Count; i++)
        {
            if (State.Signs[i].Buff.number is not (>= 2 and var number)) continue;
            var (at, count) = (IconPlace(i), Counts[Math.Min(number, 9) - 2]);
            count.Draw(letters, new(at.Right - count.Size.X + 2, at.Bottom - count.Size.Y + 7));
        }
    }

    /// <summary>In last stand no HP are left: a sliver remains in an empty bar with a pulsing frame.</summary>
    void DrawHealth()
    {
        var (place, isLast) = (Place with { Height = High }, State.IsInLastStand);
        World.Picture.Fill(new(place.X - 4, place.Y - 4, Wide + 8, High + 8), isLast ? Color.Lerp(Palette.Ink, Palette.Red, Beat(6)) : Palette.Ink);
        World.Picture.Fill(place, isLast ? Palette.Ink : Empty);
        World.Picture.Fill(place with { Width = Fill(_trail) }, new(255, 232, 170));
        var width = isLast ? Hidden + Sliver : Fill(_health);
        World.Picture.Fill(place with { Width = width }, isLast ? Palette.Gold : World.IsOwn(Fighter) ? Palette.Green : Palette.Red);
        World.Picture.Fill(new(place.X, place.Y + 2, width, 4), Color.White * .35f);
    }

    /// <summary>Shows what the considered blow would take, pulsing: brightly what is certain, and less what depends on luck. Above that, how it ends.</summary>
    void DrawForecast(TextPainter letters)
    {
        var (low, high) = Foreseen;
        if (high <= 0) return;
        if (!State.IsInLastStand)
        {
            // The bar's colour always shows through, so that it doesn't look empty.
            var (beat, end) = (.1f + .5f * Beat(6), Place.X + Fill(_health));
            var (least, most) = (Take(low), Take(high));
            World.Picture.Fill(new(end - most, Place.Y, most - least, High), Color.White * (beat * .45f));
            World.Picture.Fill(new(end - least, Place.Y, least, High), Color.White * beat);
        }
        // For the player's own team, the sign of the coming blow says it.
        if (!World.IsOwn(Fighter) && low > 0 && low >= _foreseenFrom) DrawTerm(letters, !CanHangOn || ForeseenBefore.Low >= _foreseenFrom ? KnockOut : ForeseenBefore.High < _foreseenFrom ? HangingOn : HangingOnOrNot, Palette.Gold);
        (Foreseen, ForeseenBefore) = (default, default);

        int Take(int loss) => Math.Max(0, Fill(_health) - Fill((_foreseenFrom - loss) / (float)Math.Max(1, Fighter.maxHP)));
    }

    /// <summary>Draws the parts of the spirit, golden when it is full. It pulses when it is about to burn out.</summary>
    void DrawSpirit()
    {
        // A fighter who takes aim still shows full spirit, though the rules have taken it already.
        var full = _body.IsLifting ? Pips : Math.Min(Pips, (int)MathF.Round(Fighter.SP * Pips / (float)Fighter.maxSP));
        var gold = State.BurnsOut ? Color.Lerp(Palette.Gold, Palette.Red, Beat(7)) : Palette.Gold;
        var width = (Wide - (Pips - 1) * PipGap) / Pips;
        for (var pip = 0; pip < Pips; pip++)
        {
            var at = new Rectangle(Place.X + pip * (width + PipGap), Place.Y + High + 6, width, 8);
            World.Picture.Fill(new(at.X - 2, at.Y - 2, at.Width + 4, at.Height + 4), Palette.Ink);
            World.Picture.Fill(at, pip >= full ? Empty : _body.IsLifting ? Blaze(pip) : full == Pips ? gold : Palette.Cyan);
            // Spirit burns out part by part, from the last one on.
            if (pip >= full) World.Picture.Fill(at, Palette.Red * Math.Clamp((1 - _burnOut.Share(_body.Time)) * Pips - pip, 0, 1));
        }
    }

    /// <summary>Spirit that is in the blow flickers like a flame.</summary>
    Color Blaze(int pip) => Color.Lerp(Palette.Orange, new(255, 244, 190), .5f + .5f * MathF.Sin(_body.Age * 14 + pip * 1.9f) * MathF.Sin(_body.Age * 9 + pip));

    /// <summary>Writes on a small sign above the bars.</summary>
    void DrawTerm(TextPainter letters, TextLayout words, Color color)
    {
        var sign = new Rectangle(Place.Center.X - words.Size.X / 2 - 8, Place.Y - 32, words.Size.X + 16, 30);
        World.Picture.Fill(sign, Palette.Ink);
        sign.Inflate(-2, -2);
        World.Picture.Fill(sign, color);
        words.Draw(letters, new(sign.Center.X - words.Size.X / 2, sign.Center.Y - words.Size.Y / 2));
    }
}
