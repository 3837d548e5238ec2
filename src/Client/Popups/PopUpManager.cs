using System.Globalization;
using Dorvane.Engine.Input;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Popups;

/// <summary>The small windows that all screens use: messages, questions, warnings, and the wait for the server.</summary>
public sealed class PopUpManager(GameHost game)
{
    const int Width = 760, CharacterLimit = 15, LongestCode = 64;

    /// <summary>The number of a name that no founder has, and how many such names follow.</summary>
    const int FirstFreeName = 1005, FreeNames = 44;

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
    public void OpenConfirmPopup(string title, string text, Action onConfirm, Action? onClose = null, string yes = "YES", string no = "NO", bool isDangerous = false) =>
        Question(title, text, [], onConfirm, onClose, yes, no, isDangerous ? ButtonRole.Danger : ButtonRole.Primary);

    /// <summary>The main button is NO, so that pressing Escape once too often doesn't quit the game.</summary>
    public void AskToExit(Action? otherwise = null) =>
        Question("Exit Game", "Are you sure you want to exit the game?", [], game.Quit, otherwise, role: ButtonRole.Quiet);

    /// <summary>A question that is asked only once a day. For the rest of the day, the answer is assumed to be yes.</summary>
    /// <param name="key">The setting that stores when the question was asked.</param>
    public void OpenConfirmPopup(string title, string text, string key, Action onConfirm, Action? onClose = null)
    {
        if (!CheckShowAgainTime(key))
        {
            onConfirm();
            return;
        }
        game.Settings.SetString(key, DateTime.Now.ToString("s", CultureInfo.InvariantCulture));
        var silence = game.Ui.Toggle("Don't show again for a day", true, static _ => { }).Centered();
        silence.Enabled = false;
        Question(title, text, [silence], onConfirm, onClose);
    }

    /// <summary>Whether the question was never asked, or at least a day ago.</summary>
    public bool CheckShowAgainTime(string key) =>
        !DateTime.TryParse(game.Settings.GetString(key), CultureInfo.InvariantCulture, out var since)
            || DateTime.Now - since >= TimeSpan.FromHours(24) || since > DateTime.Now;

    /// <summary>Asks for a name, a code or an address. Names and codes can't be empty.</summary>
    /// <param name="hint">The placeholder in the field.</param>
    /// <param name="button">The label of the button that confirms the input.</param>
    /// <param name="onDone">Called with the input.</param>
    /// <param name="current">The current name, if there is one. The input is then limited to the length of a name.</param>
    /// <param name="isAddress">Whether the input is an address, which can contain any characters and can be left empty.</param>
    /// <param name="isName">Whether the input is a name, even without a current one.</param>
    public void OpenInputPopup(string title, string text, string hint, string button, Action<string> onDone,
        string current = "", bool isAddress = false, bool isName = false)
    {
        var longest = isName || current.Length > 0 ? CharacterLimit : LongestCode;
        var reason = game.Ui.Text("", TextStyles.Warning).Centered();
        var field = (isAddress ? game.Ui.Field(hint, Width - 80, text: current)
            : game.Ui.Field(hint, Width - 80, static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_', longest, current)).Centered();
        field.Typed += fault => reason.Text = fault switch
        {
            TypingFault.TooLong => $"Can't type more than {longest} character !",
            // Space in an empty field is no fault: elsewhere it confirms.
            TypingFault.StrangeCharacter when !isName || field.Text?.Length > 0 => "Can't type special character !",
            _ => "",
        };
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered()
            .With(game.Ui.Button(button, Finish, ButtonRole.Primary, 320, 84), Answer("CANCEL", ButtonRole.Quiet));
        game.Screen.Open(Window(title, text, field, reason, buttons), closesOutside: false);
        field.SetKeyboardFocus();
        field.CursorPosition = current.Length;

        void Finish()
        {
            var typed = field.Text?.Trim() ?? "";
            if (typed.Length == 0 && !isAddress)
            {
                // Pressing OK without a name suggests one, and the second press takes it.
                if (isName) Suggest("Need an idea? Try this:", FighterNames.Of(FirstFreeName + Random.Shared.Next(FreeNames)));
                else reason.Text = "Please type something first.";
                return;
            }
            // In battles, fighters and player speak under their names.
            if (isName && FighterNames.IsFounder(typed))
            {
                Suggest($"You already have a fighter named {typed}. Try this:", typed);
                return;
            }
            game.Screen.CloseTop();
            onDone(typed);
        }

        void Suggest(string why, string name)
        {
            (reason.Text, field.Text) = ($"<color=gold>{why}", "Coach" + name);
            // Typing replaces the proposed name.
            field.SetKeyboardFocus();
            field.SelectAll();
        }
    }

    /// <summary>Asks for two texts with any characters. Both are required.</summary>
    public void OpenInputPopup(string title, string hint1, string hint2, Action<string, string> onDone, string button = "OK")
    {
        var reason = game.Ui.Text("", TextStyles.Warning).Centered();
        var (first, second) = (Field(hint1), Field(hint2));
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered()
            .With(game.Ui.Button(button, Finish, ButtonRole.Primary, 320, 84), Answer("CANCEL", ButtonRole.Quiet));
        game.Screen.Open(Window(title, "", first, second, reason, buttons), closesOutside: false);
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

    /// <summary>Shows what the player has received beside the screen's content, so that the next reward can be claimed immediately.</summary>
    /// <param name="next">What can be done with it at once.</param>
    public void ShowReceived(IEnumerable<Item> things, string notice, Button? next = null)
    {
        const int edge = 14;
        game.Sound.PlaySFX("UI_QUESTREWARD");
        // Text needs a larger distance from the frame than pictures.
        var row = new HorizontalStackPanel { Spacing = edge, Padding = new(edge, 0, 0, 0) }.With(game.Ui.Text(notice, TextStyles.Subtitle with { Color = Palette.Green }).Middle());
        foreach (var thing in things)
        {
            var cell = new QuestReward(game);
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

    /// <summary>Shows the rewards of a quest, without a fighter who has joined, because he has an entrance of his own.</summary>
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

    void Question(string title, string text, ReadOnlySpan<Widget> more, Action onConfirm, Action? onClose, string yes = "YES", string no = "NO", ButtonRole role = ButtonRole.Primary)
    {
        var confirmed = false;
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            Answer(yes, role, () => confirmed = true, "Confirm"), Answer(no, role == ButtonRole.Quiet ? ButtonRole.Primary : ButtonRole.Quiet));
        game.Screen.Open(Window(title, text, [.. more, buttons]), closesOutside: false, onClosed: () => (confirmed ? onConfirm : onClose)?.Invoke());
    }

    Panel Window(string title, string text, params ReadOnlySpan<Widget> rows) =>
        text.Length == 0 ? game.Ui.Window(title, Width, rows) : game.Ui.Window(title, Width, [game.Ui.Text(text, TextStyles.Body, TextAlign.Center, Width), .. rows]);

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
