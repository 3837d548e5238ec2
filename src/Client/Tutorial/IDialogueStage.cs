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

    /// <summary>It is to be seen among the fighters, so words about it keep out of their way.</summary>
    bool IsOnField(string part) => true;

    /// <summary>The key of such a part has just done what a click on it does.</summary>
    bool IsPressed(string part) => false;

    /// <summary>Shows what belongs to a page that has been read.</summary>
    void Show(Dialog page) { }

    /// <summary>The player wants to read on. What would cover the words comes to its end.</summary>
    void EndShow() { }

    sealed class Nothing : IDialogueStage;
}
