using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The way into an event that asks for a password the first time.</summary>
static class EventDoor
{
    /// <summary>Lets the player into an event, or any other stage.</summary>
    public static void Pass(GameHost game, string stage, Action enter)
    {
        // The server remembers who has entered the code, also on other devices.
        if (StreetEvent.Find(stage) is { Door.Length: > 0 } one) Try(game, one, enter);
        else enter();
    }

    /// <summary>The open event with a password that a news item is about, or null.</summary>
    public static StreetEvent? Find(GameHost game, Banner news) => StreetEvent.Open(game).FirstOrDefault(one => one.Door.Length > 0 && IsAbout(news, one));

    static bool IsAbout(Banner news, StreetEvent one) => news.title.Contains(one.Name, StringComparison.Ordinal);

    static void Try(GameHost game, StreetEvent one, Action enter) => _ = UseCase.Init(game.Scenes.Current?.Left ?? default).withAction(() => game.Popups.Wait(async () =>
    {
        await game.Backend.User.OpenDoor(one.Door, "");
        return one;
    })).withErrorAction(error =>
    {
        // Without an answer, nobody knows whether the door is still closed.
        if (BaseUseCase.IsUnheard(error.errorCode)) game.Popups.ShowWarnError(error.errorMessage);
        else AskForCode(game, one, enter);
    }).withSuccessAction(_ => enter()).excute();

    /// <summary>The doorman asks until he has heard the password once. What the news tell needn't be typed.</summary>
    static void AskForCode(GameHost game, StreetEvent one, Action enter)
    {
        var told = News.Read(game).Where(banner => IsAbout(banner, one)).Select(News.FindPassword).FirstOrDefault("");
        game.Popups.OpenInputPopup(new(one.Name, "Access code", "WHISPER IT")
        {
            About = "\"Tovrek's friends only,\" says the doorman." + (told.Length > 0 ? "\nYou know the password from the news." : " \"What's the password?\""),
            Current = told,
        }, code => game.Popups.Ask(() => game.Backend.User.OpenDoor(one.Door, code), enter));
    }
}
