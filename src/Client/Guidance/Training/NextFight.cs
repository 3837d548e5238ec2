namespace Dorvane.Client.Guidance;

/// <summary>The button for the player's next fight, for screens on which a fighter has just become stronger.</summary>
static class NextFight
{
    /// <summary>Null if everything is won.</summary>
    /// <param name="leave">Called first when the button is clicked.</param>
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
