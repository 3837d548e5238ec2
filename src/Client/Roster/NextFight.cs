using Dorvane.Client.Pve;

namespace Dorvane.Client.Roster;

/// <summary>Leads from something new to the next stage, where it is felt.</summary>
static class NextFight
{
    /// <summary>The button. Null when no stage is left to win.</summary>
    /// <param name="leave">Runs before the player goes.</param>
    public static Button? MakeButton(GameHost game, int width, int height, Action? leave = null)
    {
        if (StoryMap.NextStage(game, StoryMap.StartOf(game).IsHard) is not { } next) return null;
        var button = game.Ui.Button(game.Ui.Text($"<size=20>FEEL IT IN</size>\n{next.stageName}", TextStyles.Button with { Size = 30 }, TextAlign.Center), () =>
        {
            leave?.Invoke();
            StoryMap.Choose(game, next);
            game.SceneChanger.LoadScene("StageDetails", over: "SelectStage");
        }, ButtonRole.Primary).Sized(width, height);
        button.Id = "FEEL IT";
        return button;
    }
}
