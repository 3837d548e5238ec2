using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A picture of the prototypes. Its name begins with N for a fighter, T for a ticket, or G for an item of the game.</summary>
sealed record Sprite(string Name, FigureLook? Look = null, string Icon = "")
{
    /// <summary>The size of a picture in a list, alone and with the space to the next one.</summary>
    public const int Size = 160, Step = Size + CellGrid.Gap;

    public char Kind => Name[0];

    public Widget Show(GameHost game, int size) => Look is { } look ? new FaceView(game, look, size) : game.Ui.IconImage(Icon, size);

    public void ShowIn(PickCell cell, GameHost game, Action pick, string word = "", bool isOffered = false) => cell.Show(Show(game, Size - 16), word, pick, isOffered, Name);
}
