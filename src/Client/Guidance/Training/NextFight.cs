namespace Dorvane.Client.Guidance;

/// <summary>Leads from something new to the next challenge, where it is felt.</summary>
static class NextFight
{
    /// <summary>The button. Null when everything is won.</summary>
    /// <param name="leave">Runs before the player goes.</param>
    /// <param name="isNew">There is something to try. Otherwise the button says what the fight is for.</param>
    public static Button? MakeButton(GameHost game, int width, int height, Action? leave = null, bool isNew = true)
    {
        if (Challenge.Of(game) is not { } next) return null;
        // In a tournament, the club sends its own team.
        var title = next.Battle.GetStage(game) is { isTournament: true } || !isNew ? next.Title : "TRY IT IN";
        var button = game.Ui.Button(game.Ui.Text($"<size=24>{title}</size>\n{next.Name}", TextStyles.Button with { Size = 30 }, TextAlign.Center).At(0, 4), () =>
        {
            leave?.Invoke();
            next.Choose(game);
            game.SceneChanger.LoadScene("StageDetails", over: next.Place);
        }, ButtonRole.Primary).Sized(width, height);
        button.Id = "TRY IT";
        return button;
    }
}
