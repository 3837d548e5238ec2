namespace Dorvane.Client.Tutorial;

/// <summary>What lies behind a dialogue: the parts of the screen that it is about, and those who act out what was said.</summary>
public interface IDialogueStage
{
    static IDialogueStage Empty { get; } = new Nothing();

    /// <summary>Something that has been asked for is yet to be seen.</summary>
    bool IsActing => false;

    /// <summary>Where the speakers stand on the canvas.</summary>
    int Floor => Canvas.Height;

    /// <summary>Where the part of the screen is that a page is about; null while it isn't there.</summary>
    Rectangle? Find(string part) => null;

    /// <summary>Where else a click does what a page about a button is about, so that the player can choose.</summary>
    IReadOnlyList<Rectangle> FindOthers(string part) => [];

    /// <summary>It is to be seen among the fighters, so words about it keep out of their way.</summary>
    bool IsOnField(string part) => true;

    /// <summary>The player has done there what the page asks for, with the mouse or a key.</summary>
    bool IsUsed(string part) => false;

    /// <summary>The player has pressed the key of such a button.</summary>
    bool IsKeyPressed(string part) => false;

    /// <summary>Who will be struck by the click that goes on, on the canvas; null where nobody is.</summary>
    Rectangle? Victim => null;

    /// <summary>Whom the player could aim at instead.</summary>
    IEnumerable<Rectangle> OtherVictims => [];

    /// <summary>Shows what belongs to a page that has been read.</summary>
    /// <param name="page">Which has an act.</param>
    /// <param name="place">Where the player has clicked on a button for it; a key is pressed nowhere.</param>
    void Show(Dialog page, Point? place) { }

    /// <summary>The player wants to read on. Whatever is still to be seen goes faster.</summary>
    void Hurry() { }

    sealed class Nothing : IDialogueStage;
}
