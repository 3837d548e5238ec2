using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using DV;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Popups;

/// <summary>The small windows that every screen uses: a message, a question, a warning, and the wait for the server.</summary>
public sealed class PopUpManager(GameHost game)
{
    const int Width = 760;

    /// <summary>A message with one button.</summary>
    public void OpenDefaultPopup(string title, string text, Action? onClose = null, string button = "OK")
    {
        var (window, rows) = Window(title, text);
        rows.Widgets.Add(Centered(game.Ui.Button(button, () => game.Screen.Close(window), ButtonRole.Primary, 320, 84)));
        game.Screen.Open(window, closesOutside: false, onClosed: onClose);
    }

    /// <summary>A question. Closing it any other way than by the first button means no.</summary>
    public void OpenConfirmPopup(string title, string text, Action onConfirm, Action? onClose = null, string yes = "YES", string no = "NO", bool isDangerous = false)
    {
        var (window, rows) = Window(title, text);
        var confirmed = false;
        var buttons = new HorizontalStackPanel { Spacing = 24, HorizontalAlignment = HorizontalAlignment.Center };
        buttons.Widgets.Add(game.Ui.Button(yes, () =>
        {
            confirmed = true;
            game.Screen.Close(window);
        }, isDangerous ? ButtonRole.Danger : ButtonRole.Primary, 300, 84));
        buttons.Widgets.Add(game.Ui.Button(no, () => game.Screen.Close(window), ButtonRole.Quiet, 300, 84));
        rows.Widgets.Add(buttons);
        game.Screen.Open(window, closesOutside: false, onClosed: () => (confirmed ? onConfirm : onClose)?.Invoke());
    }

    /// <summary>Asks for a text. What is refused comes with a reason and leaves the window open.</summary>
    public void OpenInputPopup(string title, string text, string hint, string button, Func<string, string?> refuse, Action<string> onDone, int longest = 15)
    {
        var (window, rows) = Window(title, text);
        var field = game.Ui.Field(hint, Width - 80, longest: longest);
        var reason = game.Ui.Text("", TextStyles.Warning);
        rows.Widgets.Add(Centered(field));
        rows.Widgets.Add(Centered(reason));
        rows.Widgets.Add(Centered(game.Ui.Button(button, () =>
        {
            var typed = (field.Text ?? "").Trim();
            if (refuse(typed) is { } why)
            {
                reason.Text = why;
                return;
            }
            game.Screen.Close(window);
            onDone(typed);
        }, ButtonRole.Primary, 320, 84)));
        game.Screen.Open(window, closesOutside: false);
        field.SetKeyboardFocus();
    }

    public void ShowWarnError(string text)
    {
        game.Sound.PlaySFX("UI_DISABLE");
        game.Screen.Toast(text);
    }

    public void ShowNotice(string text) => game.Screen.Toast(text);

    /// <summary>
    /// Asks the server while the player waits. What it refuses is shown and nothing else happens; <paramref name="then"/> gets the result of the finished call.
    /// </summary>
    public Task Ask(Func<Task> call, Action<object?>? then = null, Action? onError = null)
    {
        game.Screen.BeginWait();
        var waits = true;
        return UseCase.Init().withAction(call)
            .withErrorAction(error =>
            {
                End();
                ShowWarnError(error.errorMessage);
                onError?.Invoke();
            })
            .withSuccessAction(success =>
            {
                if (success.resultType != DvRusult.Type.ALL_SUCCESS) return;
                End();
                then?.Invoke(success.result);
            }).excute().ContinueWith(_ => game.Thread.Post(End));

        void End()
        {
            if (waits) game.Screen.EndWait();
            waits = false;
        }
    }

    (Panel Window, VerticalStackPanel Rows) Window(string title, string text)
    {
        var ui = game.Ui;
        var window = ui.Panel(ui.Frames.Window, 44);
        var rows = new VerticalStackPanel { Spacing = 26, Width = Width };
        rows.Widgets.Add(Centered(ui.Text(title, TextStyles.Title, TextAlign.Center)));
        if (text.Length > 0) rows.Widgets.Add(ui.Text(text, TextStyles.Body, TextAlign.Center, Width));
        window.Widgets.Add(rows);
        return (window, rows);
    }

    static T Centered<T>(T widget) where T : Widget
    {
        widget.HorizontalAlignment = HorizontalAlignment.Center;
        return widget;
    }
}
