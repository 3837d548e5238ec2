using Dorvane.Art.Figures.Creatures;

namespace Dorvane.Art.Figures.Looks;

static partial class Enemies
{
    static FigureLook Hound(string id, uint fur, uint belly, uint collar, uint eyes, float size = 1.12f) => new(id) { Kind = new Dog(), Size = size, Palette = Colours(0, 0, fur, belly, 0xE08A8A, collar, 0, 0, eyes) };

    static FigureLook[] Beasts =>
    [
        Hound("ENE001", 0x75637C, 0xDDB68E, 0xD8372F, 0xFFD83A),
        Hound("ENE001S", 0x4C4664, 0xA88A8C, 0xE8963A, 0xFF7A2E, 1.2f),
        Hound("ENE001SSM", 0x3B3550, 0x7C6C84, 0xB02038, 0xFF2E3E, 1.2f),
        Hound("ENE001_R", 0x9C3A3C, 0xE0A886, 0x2E2742, 0xFFE45A),
    ];
}
