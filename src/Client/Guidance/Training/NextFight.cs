namespace Dorvane.Client.Guidance;

/// <summary>Leads from something new to the next challenge, where it is felt.</summary>
static class NextFight
{
    /// <summary>The button. Null when everything is won.</summary>
    /// <param name="leave">Runs before the player goes.</param>
    public static Button? MakeButton(GameHost game, int width, int height, Action? leave = null)
    {
        if (Challenge.Of(game) is not { } next) return null;
        var button = game.Ui.Button(game.Ui.Text($"<size=24>{next.Title}</size>\n{next.Name}", TextStyles.Button with { Size = 30 }, TextAlign.Center).At(0, 4), () =>
        {
            leave?.Invoke();
            next.Choose(game);
            game.SceneChanger.LoadScene("StageDetails", over: next.Place);
        }, ButtonRole.Primary).Sized(width, height);
        button.Id = StoryMap.NextTitle;
        return button;
    }
}
