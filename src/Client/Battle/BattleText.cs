/*
 * Defines the text styles of the battle's numbers, words and banners, and prepares their large
 * letters ahead of use. Most styles derive from a few base styles, and traits find theirs by
 * colour. Prepare walks the table of large styles and draws letter by letter through a painter
 * that puts nothing on the screen, so it can run before the texts are needed.
 */
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>How the texts of a battle look.</summary>
static class BattleText
{
    /// <summary>
    /// Static fields are set from top to bottom, so a base style has to stand above the styles
    /// copied from it, and all of them above the two tables below. A copy keeps whatever it doesn't
    /// name: CriticalWord has the colours and outline 6 of Critical, but size 46 instead of 104. A
    /// change to Harm therefore also reaches Swap and LostTurn.
    /// </summary>
    public static readonly TextStyle
        Damage = new(FontFace.Headline, 62, Palette.Paper) { Outline = 5, LowerColor = new(222, 208, 255) },
        Strong = Damage with { Color = new(255, 176, 40), LowerColor = new(255, 110, 0) },
        Weak = Damage with { Color = new(186, 186, 186), LowerColor = new(136, 136, 136) },
        Critical = new(FontFace.Headline, 104, new(255, 250, 90)) { Outline = 6, LowerColor = new(255, 200, 0) },
        CriticalWord = Critical with { Size = 46 },
        Combo = new(FontFace.Headline, 60, new(255, 220, 244)) { Outline = 5, LowerColor = new(255, 40, 150) },
        KnockOut = new(FontFace.Headline, 100, Palette.Paper) { Outline = 7, LowerColor = new(255, 50, 60) },
        KnockOutNumber = KnockOut with { Size = 72 },
        LastStand = new(FontFace.Headline, 66, new(255, 226, 120)) { Outline = 6, LowerColor = new(255, 40, 60) },
        Miss = new(FontFace.Headline, 56, Palette.Paper) { Outline = 4 },
        Heal = new(FontFace.Headline, 56, new(196, 255, 170)) { Outline = 5, LowerColor = new(48, 206, 96) },
        // What helps an enemy is no good news.
        EnemyHeal = Heal with { Color = new(255, 224, 214), LowerColor = new(255, 84, 74) },
        ComingHeal = Heal with { Size = 44 },
        Poison = new(FontFace.Headline, 58, new(226, 160, 255)) { Outline = 4, LowerColor = new(140, 60, 220) },
        Bleed = new(FontFace.Headline, 58, new(255, 150, 140)) { Outline = 4, LowerColor = new(214, 30, 50) },
        Cause = new(FontFace.Headline, 38, Palette.Paper),
        Gain = new(FontFace.Title, 40, new(214, 250, 255)) { Outline = 7, LowerColor = new(80, 190, 255) },
        Resisted = Gain with { Size = 52 },
        Harm = new(FontFace.Title, 40, new(255, 214, 236)) { Outline = 7, LowerColor = new(255, 84, 130) },
        Swap = Harm with { Size = 34 },
        LostTurn = Harm with { Size = 52 },
        Trait = new(FontFace.Title, 42, new(255, 244, 190)) { Outline = 7, LowerColor = new(255, 176, 40) },
        HitCount = new(FontFace.Headline, 120, new(255, 240, 150)) { Outline = 8, LowerColor = new(255, 110, 40) },
        Total = HitCount with { Size = 170 },
        Count = new(FontFace.Title, 24, Palette.Paper) { Outline = 3 },
        Term = new(FontFace.Title, 24, Palette.Ink),
        Speech = new(FontFace.Text, 28, Palette.Paper),
        Skill = new(FontFace.Headline, 58, Palette.Paper) { Outline = 5, LowerColor = new(255, 170, 90) },
        Praise = Skill with { Size = 66, Color = new(255, 244, 190), LowerColor = new(255, 176, 40) },
        Banner = new(FontFace.Headline, 150, Palette.Paper) { Outline = 9, LowerColor = new(255, 150, 60) },
        Name = Banner with { Size = 104, Outline = 7 };

    /// <summary>The size of the word beside a sum of blows, and of the sign beside a critical number, whose letters have to be read.</summary>
    public const int TotalWord = 80, CriticalSign = 84;

    /// <summary>The size of the word over a critical number while several are hit at once.</summary>
    public const int SharedWord = 36;

    /// <summary>The size of the reason below a word.</summary>
    public const int Reason = 28;

    /// <summary>
    /// Only the lower colour tells traits apart; size, outline and upper colour come from Trait,
    /// which serves unchanged for ORANGE.
    /// </summary>
    static readonly Dictionary<Rules.Records.Trait.TraitTextType, TextStyle> Traits = new()
    {
        [Rules.Records.Trait.TraitTextType.BLUE] = Trait with { LowerColor = new(90, 180, 255) },
        [Rules.Records.Trait.TraitTextType.PURPLE] = Trait with { LowerColor = new(190, 110, 255) },
        [Rules.Records.Trait.TraitTextType.GREEN] = Trait with { LowerColor = new(40, 190, 90) },
        [Rules.Records.Trait.TraitTextType.ORANGE] = Trait,
        [Rules.Records.Trait.TraitTextType.LIGHTGREEN] = Trait with { LowerColor = new(150, 230, 90) },
        [Rules.Records.Trait.TraitTextType.RED] = Trait with { LowerColor = new(255, 70, 70) },
    };

    /// <summary>
    /// Throws for a colour without an entry, so a new TraitTextType needs one in the table.
    /// </summary>
    public static TextStyle OfTrait(Rules.Records.Trait.TraitTextType color) => Traits[color];

    /// <summary>
    /// The signs are included because numbers can be drawn with them. A letter missing from a
    /// style's entry below isn't prepared.
    /// </summary>
    const string Digits = "+-0123456789", Capitals = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";

    /// <summary>Letters so large that drawing them for the first time would delay a frame of the battle.</summary>
    static readonly (TextStyle Style, string Letters)[] Large =
    [
        (Damage, Digits), (Critical, Digits), (Heal, Digits), (EnemyHeal, Digits), (Poison, Digits), (Bleed, Digits), (HitCount, Digits + "HITS"), (Total, Digits),
        (CriticalWord, "Critical"), (Combo, "StunnedCombo"), (KnockOut, "KO"), (KnockOutNumber, Digits), (LastStand, "LASTNDIG!"), (Miss, "MISS"),
        (Skill, Capitals), (Name, Capitals), (Banner, Digits + Capitals + "!"),
    ];

    /// <summary>Draws the large letters, some in each frame.</summary>
    public static async Task Prepare(GraphicsDevice device)
    {
        // One painter serves all letters, since it keeps nothing of what it is given.
        var nowhere = new NoTextPainter(device);
        foreach (var (style, letters) in Large)
            foreach (var letter in letters)
            {
                // Each letter gets a layout of its own, in exactly the style used later, as the
                // same letter in another size or outline is a different drawing.
                new TextLayout(letter.ToString(), style).Draw(nowhere, default);
                // Hands control back after each letter; without this, the whole table would be
                // drawn in one go. Banner alone takes 39 steps: 12 digits and signs, 26 capitals
                // and the exclamation mark. The loop resumes on the caller's synchronization
                // context, if there is one.
                await Task.Yield();
            }
    }

    sealed class NoTextPainter(GraphicsDevice device) : TextPainter(device)
    {
        /// <summary>
        /// Drops only the last step, so Draw still does its other work for the letter.
        /// </summary>
        protected override void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale) { }
    }
}
