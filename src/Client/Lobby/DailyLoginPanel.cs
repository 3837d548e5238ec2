/*
 * Builds a window with one cell for each daily reward and lets the player claim the one for today.
 * Everything is read from the session's check-in data, where the day counts from 1. Open makes the
 * cells through Day, which also remembers today's cell. Claim needs that cell for the place it
 * hands to onClaimed, so it can only run after Open has built the window.
 */
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Lobby;

/// <summary>The daily login rewards, with the one for today.</summary>
/// <param name="onClaimed">Called with the reward, and the place where it was shown.</param>
public sealed class DailyLoginPanel(GameHost game, Action<Item, Rectangle> onClaimed)
{
    const int DayWidth = 164, DayHeight = 290, Gap = 10, Shown = 7;

    Panel? _today;

    DailyCheckin Daily => game.Session.userStatus?.daily_checkin_info ?? new();

    /// <summary>
    /// The list starts at index 0, so day 3 is at index 2. Day 0, or a day past the end of the
    /// list, gives null, and then nothing can be claimed.
    /// </summary>
    DailyCheckin.DailyCheckinReward? Today => Daily.rewards.ElementAtOrDefault(Daily.day - 1);

    /// <summary>Whether today's reward can be claimed.</summary>
    public bool IsWaiting => !Daily.is_claim && Today is not null;

    /// <param name="isAsked">Whether the player has clicked to see it.</param>
    public void Open(bool isAsked = true)
    {
        var ui = game.Ui;
        var days = new HorizontalStackPanel { Spacing = Gap };
        foreach (var (index, reward) in Daily.rewards.Index()) days.Widgets.Add(Day(reward, index + 1));
        const int width = Shown * (DayWidth + Gap) - Gap;
        // Seven cells with six gaps between them: 7 * 174 - 10 = 1208 wide.
        var scroll = ui.Scroll(days, width, DayHeight + Scroller.BarRoom, isHorizontal: true);
        // Scrolls to today, if there are more days than fit.
        scroll.Offset = Math.Max(0, (Daily.day - Shown) * (DayWidth + Gap));

        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered();
        if (IsWaiting) buttons.Widgets.Add(ui.Button("CLAIM", Claim, ButtonRole.Primary, 320, 84));
        buttons.Widgets.Add(ui.Button(IsWaiting ? "LATER" : "CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 240, 84));
        var window = IsWaiting ? ui.Window("DAILY REWARDS", width, scroll, buttons)
            : ui.Window("DAILY REWARDS", width, scroll, ui.Text("Come back tomorrow for the next one.", TextStyles.Small).Centered(), buttons);
        // A click beside the window claims the reward, too.
        Action? onOutside = IsWaiting ? Claim : null;
        if (isAsked) game.Screen.Open(window, onOutside: onOutside);
        else game.Screen.OpenUnasked(window, onOutside);
    }

    Panel Day(DailyCheckin.DailyCheckinReward reward, int day)
    {
        var ui = game.Ui;
        var isToday = day == Daily.day;
        // Earlier days count as claimed, later ones don't, and only today depends on is_claim. On
        // an unclaimed day 3, days 1 and 2 get the check mark.
        var isClaimed = isToday ? Daily.is_claim : day < Daily.day;
        var what = new VerticalStackPanel { Spacing = 8 }.Centered().With(
            // The last reward of each week is the best.
            ui.Text("DAY " + reward.day, TextStyles.SmallButton with { Color = day % Shown == 0 ? Palette.Gold : Palette.Paper }).Centered(),
            ui.IconImage($"item/{reward.reward_item_id}", 92).Centered(),
            ui.Text("x" + reward.reward_amount, TextStyles.Number).Centered(),
            ui.Text(MasterItemData.Find(reward.reward_item_id)?.item_name ?? "", TextStyles.Small, TextAlign.Center, DayWidth - 20));
        var cell = ui.Panel(isToday ? ui.Frames.ChosenCard : ui.Frames.Card, 10).Sized(DayWidth, DayHeight).With(what);
        cell.Tooltip = ItemWords.Explain(game, Unveiling.Thing(game, reward.reward_item_id, reward.reward_amount));
        if (isToday) _today = cell;
        if (!isClaimed) return cell;
        what.Opacity = .35f;
        // The check mark goes on the cell, not into the faded content, so it keeps its full
        // strength.
        return cell.With(ui.IconImage("ui/check", 96).At(0, 42).Centered());
    }

    void Claim()
    {
        // Both are taken before the window closes, because the callback runs later and needs the
        // reward and the place as they were shown. Neither is null here: Claim is only offered
        // while IsWaiting, so today's reward is in the list and Day has made its cell.
        var (today, place) = (Today!, _today!.Place());
        game.Screen.CloseTop();
        game.Popups.Ask(game.Backend.Quests.ClaimCheckinRewards, () =>
        {
            var reward = Unveiling.Thing(game, today.reward_item_id, today.reward_amount);
            onClaimed(reward, place);
            game.Sound.PlaySFX("UI_CLAIMSUCCESS");
            game.Popups.ShowReceived([reward], $"Claim Reward Successfully!\n<color=gold>{ItemWords.Count(reward)}");
        });
    }
}
