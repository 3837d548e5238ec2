namespace Dorvane.Client.Widgets;

/// <summary>The player's name, which other players see, and the dialog to change it.</summary>
public sealed class PlayerName(GameHost game)
{
    public string Current => game.Session.userInfo?.playerName ?? "";

    public void Edit(Action onChanged) => Ask(Current, onChanged);

    /// <summary>If the server refuses a name, the dialog opens again with it, so that it can be corrected.</summary>
    void Ask(string name, Action onChanged) => game.Popups.OpenInputPopup(Question(name), typed =>
        game.Popups.Ask(() => game.Backend.User.UpdateUserProfile(typed, ""), () =>
        {
            game.Popups.ShowNotice("Your name is now " + TextMarkup.Plain(typed));
            onChanged();
        }, onError: () => Ask(typed, onChanged)));

    public static TextQuestion Question(string current) => new("Edit Player Name", "Enter player name", "SAVE") { Longest = TextQuestion.LongestName, Current = current };
}
