using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>Two people of the fight club explain the first battle while it goes on, and guide one attack.</summary>
public sealed class TutorialController(GameHost game, UIPlayCore panel, PlayCore battle, Panel root)
{
    /// <summary>The fighters take their places first.</summary>
    const float Opening = .8f;

    float _time;

    public DialoguePlayer? Dialogue { get; private set; }

    /// <summary>The player listens; the battle's keys do nothing.</summary>
    public bool IsTalking => Dialogue?.IsShown == true;

    public void Update(float seconds)
    {
        if (battle.gameEnd)
        {
            Dialogue?.Close();
            return;
        }
        if (Dialogue is not null) Dialogue.Update(seconds);
        else if (battle.round > 0 && (_time += seconds) > Opening) TutorialStart();
    }

    void TutorialStart()
    {
        Dialogue = new(game, Dialog.Read("STG000_0"), game.Session.userInfo?.playerName is { Length: > 0 } name ? name : "New Coach", panel.Find, panel.IsPressed)
        {
            SkipQuestion = "This skips the whole lesson, and its fight counts as won. Are you sure?",
        };
        Dialogue.Skipped += battle.Victory;
        Dialogue.Finished += () => root.Widgets.Remove(Dialogue.Root);
        root.Widgets.Add(Dialogue.Root);
    }
}
