namespace Dorvane.Client.Widgets;

/// <summary>What the others call the player, and how the player takes another name.</summary>
public sealed class PlayerName(GameHost game)
{
    public string Current => game.Session.userInfo?.playerName ?? "";

    public void Edit(Action onChanged) => Ask(Current, onChanged);

    /// <summary>A name that the server refuses is still there to be mended.</summary>
    void Ask(string name, Action onChanged) => game.Popups.OpenInputPopup("Edit Player Name", "", "Enter player name", "SAVE", typed =>
        game.Popups.Ask(() => game.Backend.User.UpdateUserProfile(typed, ""), () =>
        {
            game.Popups.ShowNotice("From now on you are " + TextMarkup.Plain(typed));
            onChanged();
        }, onError: () => Ask(typed, onChanged)), name);
}
