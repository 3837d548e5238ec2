using Dorvane.Art.Figures.Wardrobe;
using Dorvane.Art.Icons;
using static Dorvane.Art.Figures.Wardrobe.Artifacts;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Shows what a fighter wears of the things from the bag. Of each kind, the first one in the list is seen; of the weapons, the one that its class likes best, if any.</summary>
static class Equipped
{
    /// <summary>What the codes of all spirit stones begin with.</summary>
    const string Stone = "ITM_SS_";

    /// <summary>Boxing shoes cover the ankle: see <see cref="Costume.Boots"/>.</summary>
    const float AnkleHigh = 1.66f;

    /// <param name="Item">The code of the item.</param>
    sealed record Thing(string Item, params Piece[] Pieces)
    {
        /// <summary>Only for gloves.</summary>
        public HandWear Hands { get; init; } = HandWear.Gloved;
        /// <summary>Only for gloves and shoes. Gloves of the class keep their colour.</summary>
        public Dye Colour { get; init; } = Dye.Gloves;
    }

    static readonly Thing[]
        Weapons =
        [
            new("ITM_ATF_022", Bat), new("ITM_ATF_026", Taser), new("ITM_ATF_014", Crowbar(Dye.Gold)), new("ITM_ATF_003", Crowbar(Dye.Red)),
            new("ITM_ATF_025", Fan), new("ITM_ATF_024", Cards(Dye.Black, Dye.Red)), new("ITM_ATF_023", Cards(Dye.White, Dye.Red)),
        ],
        Gloves =
        [
            new("ITM_ATF_013") { Hands = HandWear.Boxing, Colour = Dye.Gold }, new("ITM_ATF_002") { Hands = HandWear.Boxing, Colour = Dye.Red },
            new("ITM_ATF_015") { Colour = Dye.Metal }, new("ITM_ATF_017", Knuckles), new("ITM_ATF_001", Knuckles),
        ],
        Shoes = [new("ITM_ATF_016") { Colour = Dye.Gold }, new("ITM_ATF_004") { Colour = Dye.Red }],
        Armour = [new("ITM_ATF_011", BallisticVest)],
        Shields = [new("ITM_ATF_010", StarShield), new("ITM_ATF_012", RiotShield)],
        Bags = [new("ITM_ATF_018", Medkit), new("ITM_ATF_009", Toolbox)],
        Masks = [new("ITM_ATF_008", Keepsakes.FoxMask), new("ITM_ATF_007", Keepsakes.Domino), new("ITM_ATF_006", IronMask)];

    public static FigureLook Make(FigureLook look, IReadOnlyCollection<string> items)
    {
        var kind = Fighters.Classes[look.ClassId - 1];
        if (kind.Weapons.FirstOrDefault(items.Contains) is { } favourite)
            look = Add(Weapons.First(weapon => weapon.Item == favourite), look with { Style = kind.Armed.In(look.Posture) });
        if (Find(Gloves) is { } gloves)
            look = Add(gloves, look with
            {
                Style = look.IsArmed ? look.Style : kind.Gloved?.In(look.Posture) ?? look.Style,
                Palette = look.Palette with { Gloves = look.Palette[gloves.Colour] },
                Costume = look.Costume with { Hands = look.IsArmed ? HandWear.Gloved : gloves.Hands },
            });
        if (Find(Shoes) is { } shoes) look = Add(shoes, look with
        {
            Palette = look.Palette with { Boots = look.Palette[shoes.Colour] },
            Costume = look.Costume with { Boots = Math.Min(look.Costume.Boots, AnkleHigh), Polished = false },
        });
        if (Find(Armour) is { } armour) look = Add(armour, look);
        if (Find(Shields) is { } shield) look = Add(shield, look);
        if (Find(Bags) is { } bag) look = Add(bag, look);
        if (Find(Masks) is { } mask) look = Add(mask, look);
        if (items.Where(static item => item.StartsWith(Stone, StringComparison.Ordinal)).Min() is { } stone)
        {
            var colour = ItemIcons.ColourOf(stone);
            look = Add(new($"{colour}", Buckle), look with { Palette = look.Palette with { Gem = colour } });
        }
        return look;

        Thing? Find(Thing[] things) => things.FirstOrDefault(thing => items.Contains(thing.Item));
    }

    static FigureLook Add(Thing thing, FigureLook look) =>
        look with { Name = $"{look.Name} with {thing.Item}", Pieces = [.. look.Pieces, .. thing.Pieces] };
}
