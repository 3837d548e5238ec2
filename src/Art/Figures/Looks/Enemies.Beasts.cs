/*
 * Builds the looks of the dogs, drones, machines and dummy, which go through Creature and so get a
 * Kind instead of a style and costume. Hound only supplies a Dog and passes its colours on. Strays
 * is attached to ENE001 as its Others. FarPeople calls both helpers too, so a change to them
 * reaches the shiba and the alligator.
 */
using Dorvane.Art.Figures.Creatures;

namespace Dorvane.Art.Figures.Looks;

static partial class Enemies
{
    /// <summary>
    /// Without a breed the dog gets the default shape of Dog. Belly and collar become the second
    /// colour and the trim of the palette.
    /// </summary>
    static FigureLook Hound(string id, uint fur, uint belly, uint collar, uint eyes, float size = 1.12f, Dog? breed = null) =>
        Creature(id, breed ?? new(), fur, belly, collar, eyes, size);

    /// <summary>
    /// The pink 0xE08A8A is the same third colour for all creatures, and the zeros fill the places
    /// for skin, hair, gloves and boots.
    /// </summary>
    static FigureLook Creature(string id, ICreature kind, uint main, uint second, uint trim, uint eyes, float size = 1) => new(id)
    {
        Kind = kind,
        Size = size,
        Palette = Colours(0, 0, main, second, 0xE08A8A, trim, 0, 0, eyes),
    };

    // All bad dogs wear the red collar.
    static FigureLook[] Strays =>
    [
        Hound("ENE001 bulldog", 0xC98A4E, 0x5A3E44, 0xD8372F, 0xFFD83A, 1.08f, new() { Girth = 1.2f, Skull = 1.16f, HasHangingEars = true, HasShortTail = true }),
        Hound("ENE001 hunter", 0x4A4560, 0xD08A4A, 0xD8372F, 0xFFD83A, 1.16f, new() { Girth = .86f, HasShortTail = true }),
        Hound("ENE001 terrier", 0xE8DCD0, 0xF6EEE6, 0xD8372F, 0xFFD83A, 1.06f, new() { Skull = 1.08f, HasHangingEars = true, Patches = C(0x9A5A3E) }),
        Hound("ENE001 husky", 0x8FA3C0, 0xF2F0F6, 0xD8372F, 0xFFD83A, 1.14f, new() { Girth = 1.08f, Patches = C(0x56648C) }),
        Hound("ENE001 racer", 0xD8BC98, 0xF2E2CC, 0xD8372F, 0xFFD83A, 1.1f, new() { Girth = .78f, Skull = .92f, HasHangingEars = true }),
    ];

    /// <summary>
    /// Only the plain ENE001 carries the strays, as the with applies to that one look. The two
    /// generators differ in nothing but id and eye colour.
    /// </summary>
    static FigureLook[] Beasts =>
    [
        Hound("ENE001", 0x75637C, 0xDDB68E, 0xD8372F, 0xFFD83A) with { Others = Strays },
        Hound("ENE001S", 0x4C4664, 0xA88A8C, 0xE8963A, 0xFF7A2E, 1.2f),
        Hound("ENE001SSM", 0x3B3550, 0x7C6C84, 0xB02038, 0xFF2E3E, 1.2f),
        Hound("ENE001_R", 0x9C3A3C, 0xE0A886, 0x2E2742, 0xFFE45A),
        Creature("ENE001_R_PatrolDrone", new Drone(), 0xE4E8F4, 0xD8403C, 0xFFB52E, 0xFF4A3A),
        Creature("ENE001_R_PatrolDrone_Black", new Drone(), 0x4A4662, 0x2E2A42, 0xE84A5E, 0x4AE8FF),
        Creature("ENE001_BB", new BoomBox(), 0xE8503A, 0xFFC83A, 0x3FB0E0, 0xB6F04A),
        Creature("ENE001_PCG", new Generator(), 0xC23A3A, 0, 0xFFC83A, 0x4AC8F0),
        Creature("ENE001_PCG_Ph_2", new Generator(), 0xC23A3A, 0, 0xFFC83A, 0xFFE84A),
        Creature("ENE000", new Dummy(), 0xC9A574, 0, 0xD8403C, 0),
    ];
}
