using System.Globalization;
using Dorvane.Engine.Input;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Popups;

/// <summary>The small windows that all screens use: messages, questions, warnings, and the wait for the server.</summary>
public sealed class PopUpManager(GameHost game)
{
    const int Width = 760;

    /// <summary>A message with one button.</summary>
    public void OpenDefaultPopup(string title, string text, Action? onClose = null) =>
        game.Screen.Open(Window(title, text, Answer("OK", ButtonRole.Primary)), onClosed: onClose);

    /// <summary>A message with more text that can be unfolded.</summary>
    public void OpenDefaultPopup(string title, string text, string moreDetail, Action? onClose = null)
    {
        var about = game.Ui.Text(text, TextStyles.Body, TextAlign.Center, Width);
        Button more = null!;
        more = game.Ui.Button("View More", () =>
        {
            var isShort = about.Text == text;
            about.Text = isShort ? $"{text}\n{moreDetail}" : text;
            ((TextView)more.Content).Text = isShort ? "View Less" : "View More";
        }, ButtonRole.Quiet, 240).Centered();
        game.Screen.Open(Window(title, "", about, more, Answer("OK", ButtonRole.Primary)), onClosed: onClose);
    }

    /// <summary>A question. Closing it in any other way than with the first button means no.</summary>
    /// <param name="role">That of the first button. If it is quiet, NO is the main button, which Space presses.</param>
    public void OpenConfirmPopup(string title, string text, Action onConfirm, Action? onClose = null, string yes = "YES", string no = "NO", ButtonRole role = ButtonRole.Primary) =>
        Question(title, text, [], onConfirm, onClose, onClose, yes, no, role);

    /// <summary>A question about the way on. Escape is no answer, and nothing happens.</summary>
    public void AskWhether(string title, string text, (string Text, Action Do) yes, (string Text, Action Do) no) =>
        Question(title, text, [], yes.Do, no.Do, null, yes.Text, no.Text);

    /// <summary>The main button is NO, so that pressing Escape once too often doesn't quit the game.</summary>
    public void AskToExit(Action? otherwise = null) =>
        Question("Exit Game", "Are you sure you want to exit the game?", [], game.Quit, otherwise, otherwise, role: ButtonRole.Quiet);

    /// <summary>A question about a price that is asked only once a day. For the rest of the day, the answer is assumed to be yes.</summary>
    /// <param name="key">The setting that stores when the question was asked.</param>
    /// <param name="comesAgain">It is asked again on the same day, unless the player says yes and switches that off.</param>
    /// <param name="isDear"><see cref="Screen.DearWindow"/></param>
    public void OpenConfirmPopup(string title, string text, string key, Action onConfirm, Action? onClose = null, bool comesAgain = false, bool isDear = false)
    {
        if (!CheckShowAgainTime(key))
        {
            onConfirm();
            return;
        }
        var silence = game.Ui.Toggle("Don't show again for a day", !comesAgain, static _ => { }).Centered();
        silence.Enabled = comesAgain;
        KeepSilence();
        Question(title, text, [silence], () =>
        {
            KeepSilence();
            onConfirm();
        }, onClose, onClose, isDear: isDear);

        void KeepSilence()
        {
            if (silence.IsOn) game.Settings.SetString(key, DateTime.Now.ToString("s", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Whether the question was never asked, or at least a day ago.</summary>
    public bool CheckShowAgainTime(string key) =>
        !DateTime.TryParse(game.Settings.GetString(key), CultureInfo.InvariantCulture, out var since)
            || DateTime.Now - since >= TimeSpan.FromHours(24) || since > DateTime.Now;

    /// <summary>Asks for a text. <paramref name="onDone"/> gets it once it is as it should be.</summary>
    public void OpenInputPopup(TextQuestion question, Action<string> onDone)
    {
        var reason = game.Ui.Text("", TextStyles.Warning).Centered();
        var field = game.Ui.Field(question.Hint, Width - 80, question.TakesAll ? null : question.Accepts,
            question.Longest, question.Current).Centered();
        field.Typed += fault => reason.Text = fault switch
        {
            TypingFault.TooLong => $"Can't type more than {question.Longest} character !",
            TypingFault.StrangeCharacter => "Can't type special character !",
            _ => "",
        };
        OpenInput(question.Title, question.About, [field, reason], question.Button, Finish);
        field.SetKeyboardFocus();
        field.CursorPosition = question.Current.Length;

        void Finish()
        {
            var typed = field.Text?.Trim() ?? "";
            if (typed.Length == 0 && !question.TakesAll)
            {
                reason.Text = "Please type something first.";
                return;
            }
            game.Screen.CloseTop();
            onDone(typed);
        }
    }

    /// <summary>Asks for two texts with any characters. Both are required.</summary>
    public void OpenInputPopup(string title, string hint1, string hint2, Action<string, string> onDone, string button = "OK")
    {
        var reason = game.Ui.Text("", TextStyles.Warning).Centered();
        var (first, second) = (Field(hint1), Field(hint2));
        OpenInput(title, "", [first, second, reason], button, Finish);
        first.SetKeyboardFocus();

        TextField Field(string hint) => game.Ui.Field(hint, Width - 80).Centered();

        void Finish()
        {
            var (one, other) = (first.Text?.Trim() ?? "", second.Text?.Trim() ?? "");
            if (one.Length == 0 || other.Length == 0)
            {
                reason.Text = "Please fill in both fields.";
                return;
            }
            game.Screen.CloseTop();
            onDone(one, other);
        }
    }

    void OpenInput(string title, string text, ReadOnlySpan<Widget> fields, string button, Action finish)
    {
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered()
            .With(game.Ui.Button(button, finish, ButtonRole.Primary, 320, 84), Answer("CANCEL", ButtonRole.Quiet));
        game.Screen.Open(Window(title, text, [.. fields, buttons]), closesOutside: false);
    }

    /// <summary>Shows what the player has received beside the screen's content, so that the next reward can be claimed immediately.</summary>
    /// <param name="next">What can be done with it at once.</param>
    public void ShowReceived(IEnumerable<Item> things, string notice, Button? next = null)
    {
        const int edge = 12, widest = 250;
        game.Sound.PlaySFX("UI_QUESTREWARD");
        // Text needs a larger distance from the frame than pictures. All of it is low and short, to have room between the title and the balances.
        var row = new HorizontalStackPanel { Spacing = edge, Padding = new(edge, 0, 0, 0) }.With(game.Ui.Text(notice, TextStyles.Subtitle with { Size = 28, Color = Palette.Green }, wraps: widest).Middle());
        foreach (var thing in things)
        {
            var cell = new QuestReward(game, isSmall: true);
            cell.SetData(thing);
            row.Widgets.Add(cell);
        }
        if (next is not null) row.Widgets.Add(next.Middle());
        row.Widgets.Add(game.Ui.IconButton("ui/close", "Close rewards", () =>
        {
            game.Sound.PlaySFX("UI_BACK");
            game.Screen.CloseBeside();
        }, width: 64).Middle());
        game.Screen.OpenBeside(game.Ui.Panel(game.Ui.Frames.Window, edge).With(row));
    }

    /// <summary>Shows the rewards of a quest. A fighter who has joined is left out, and shown separately.</summary>
    public void ShowClaimRewards(Quest quest, Fighter? newcomer, string notice) =>
        ShowReceived(quest.GetRewards().Where(item => newcomer is null || item.item_id != Item.RandomFighter), notice);

    /// <param name="text">The reason why something isn't possible.</param>
    public void ShowWarnError(string text, string sound = "UI_DISABLE")
    {
        game.Sound.PlaySFX(sound);
        game.Screen.Toast(text);
    }

    /// <summary>Opens a page in the player's browser.</summary>
    public void OpenPage(Uri page)
    {
        if (!WebPage.TryOpen(page)) ShowWarnError("Couldn't open a web browser.");
    }

    /// <summary>Copies a text to the system's clipboard.</summary>
    public void CopyText(string text)
    {
        if (Clipboard.Copy(text)) ShowNotice("Copied successfully!");
        else ShowWarnError("Couldn't copy the text.");
    }

    public void ShowNotice(string text) => game.Screen.Toast(text, isDone: true);

    /// <summary>Tells several things together, because a notice hides the one before. They are written smaller, to find room beside what they are about.</summary>
    public void ShowNotice(IReadOnlyCollection<string> lines)
    {
        if (lines.Count > 0) ShowNotice((lines.Count > 1 ? "<size=25>" : "") + string.Join('\n', lines));
    }

    /// <summary>
    /// Sends a request while the player waits. If it fails, only the error is shown; otherwise <paramref name="then"/> gets the answer.
    /// </summary>
    public Task Ask<T>(Func<Task<T>> call, Action<T> then, Action? onError = null, string refusal = "UI_DISABLE") where T : class? =>
        UseCase.Init(game.Scenes.Current?.Left ?? default).withAction(() => Wait(call))
            .withErrorAction(error =>
            {
                ShowWarnError(error.errorMessage, refusal);
                onError?.Invoke();
            })
            .withSuccessAction(then).excute();

    /// <summary>Blocks the screen until a call has ended.</summary>
    public async Task<T> Wait<T>(Func<Task<T>> call)
    {
        game.Screen.BeginWait();
        try
        {
            return await call();
        }
        finally
        {
            game.Screen.EndWait();
        }
    }

    /// <inheritdoc cref="Ask{T}"/>
    public Task Ask(Func<Task> call, Action? then = null, Action? onError = null, string refusal = "UI_DISABLE") => Ask(async () =>
    {
        await call();
        return (object?)null;
    }, _ => then?.Invoke(), onError, refusal);

    /// <param name="onRefuse">Called for the second button.</param>
    /// <param name="onClose">Called if the window is closed without an answer.</param>
    void Question(string title, string text, ReadOnlySpan<Widget> more, Action onConfirm, Action? onRefuse, Action? onClose, string yes = "YES", string no = "NO", ButtonRole role = ButtonRole.Primary, bool isDear = false)
    {
        var then = onClose;
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            Answer(yes, role, () => then = onConfirm, "Confirm"), Answer(no, role == ButtonRole.Quiet ? ButtonRole.Primary : ButtonRole.Quiet, () => then = onRefuse));
        var window = Window(title, text, [.. more, buttons]);
        if (isDear) game.Screen.DearWindow = window;
        game.Screen.Open(window, closesOutside: false, onClosed: () => then?.Invoke());
    }

    Panel Window(string title, string text, params ReadOnlySpan<Widget> rows) =>
        text.Length == 0 ? game.Ui.Window(title, Width, rows) : game.Ui.Window(title, Width, [game.Ui.Text(text, TextStyles.Body with { Glyphs = game.Ui.IconGlyphs }, TextAlign.Center, Width), .. rows]);

    /// <summary>A button that also closes its window.</summary>
    /// <param name="text">The label.</param>
    /// <param name="before">Called before the window closes.</param>
    /// <param name="name">The id, if it isn't the label.</param>
    Button Answer(string text, ButtonRole role, Action? before = null, string? name = null)
    {
        var button = game.Ui.Button(text, () =>
        {
            before?.Invoke();
            game.Screen.CloseTop();
        }, role, 320, 84).Centered();
        button.Id = name ?? text;
        return button;
    }
}
