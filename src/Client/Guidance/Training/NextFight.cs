namespace Dorvane.Client.Guidance;

/// <summary>The button for the player's next fight, for screens on which a fighter has just become stronger.</summary>
static class NextFight
{
    /// <summary>Null if everything is won.</summary>
    /// <param name="leave">Called first when the button is clicked.</param>
    /// <param name="role">A quiet button is low and has a single line.</param>
    /// <param name="comesBack">Whether BACK leads from the fight's page to this screen again, and not to the map. So players who find the fight too hard go on training.</param>
    public static Button? MakeButton(GameHost game, int width, int height, Action? leave = null, ButtonRole role = ButtonRole.Primary, bool comesBack = false)
    {
        if (Challenge.Of(game) is not { } next) return null;
        var words = role == ButtonRole.Quiet ? $"{next.Title}: {next.Name}" : $"<size=24>{next.Title}</size>\n{next.Name}";
        var button = game.Ui.Button(game.Ui.Text(words, TextStyles.Button with { Size = 30 }, TextAlign.Center).At(0, 4), () =>
        {
            leave?.Invoke();
            next.Choose(game);
            game.SceneChanger.LoadScene("StageDetails", over: comesBack ? null : next.Place);
        }, role).Sized(width, height);
        button.Id = StoryMap.NextTitle;
        return button;
    }
}
