using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Lobby;

/// <summary>The rewards for looking in, day by day, and the one that waits today.</summary>
public sealed class DailyLoginPanel(GameHost game, Action onRefresh)
{
    const int DayWidth = 164, DayHeight = 216, Gap = 10, Shown = 7;

    DailyCheckin Daily => game.Session.userStatus?.daily_checkin_info ?? new();

    public void Open()
    {
        var ui = game.Ui;
        var days = new HorizontalStackPanel { Spacing = Gap };
        foreach (var (index, reward) in Daily.rewards.Index()) days.Widgets.Add(Day(reward, index + 1));
        const int width = Shown * (DayWidth + Gap) - Gap;
        var scroll = ui.Scroll(days, width, DayHeight);
        // A longer round is opened at today.
        scroll.ScrollPosition = new(Math.Max(0, (Daily.day - Shown) * (DayWidth + Gap)), 0);

        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered();
        if (!Daily.is_claim) buttons.Widgets.Add(ui.Button("CLAIM", Claim, ButtonRole.Primary, 320, 84));
        buttons.Widgets.Add(ui.Button(Daily.is_claim ? "CLOSE" : "LATER", () => game.Screen.CloseTop(), ButtonRole.Quiet, 240, 84));
        game.Screen.Open(ui.Window("DAILY REWARDS", width, scroll,
            ui.Text(Daily.is_claim ? "The next one waits tomorrow." : "Come back every day: the round starts again after the last one.", TextStyles.Small).Centered(), buttons));
    }

    Panel Day(DailyCheckin.DailyCheckinReward reward, int day)
    {
        var ui = game.Ui;
        var isToday = day == Daily.day;
        var isClaimed = isToday ? Daily.is_claim : day < Daily.day;
        var cell = ui.Panel(isToday ? ui.Frames.ChosenCard : ui.Frames.Card, 12).Sized(DayWidth, DayHeight).With(
            ui.Text("DAY " + reward.day, TextStyles.SmallButton).Centered(),
            ui.IconImage($"item/{reward.reward_item_id}", 92).Centered().Middle(),
            ui.Text("x" + reward.reward_amount, TextStyles.Number).Centered().FromBottom());
        if (!isClaimed) return cell;
        foreach (var part in cell.Widgets) part.Opacity = .35f;
        return cell.With(ui.IconImage("ui/check", 96).Centered().Middle());
    }

    void Claim()
    {
        var today = Daily.rewards[Daily.day - 1];
        game.Screen.CloseTop();
        game.Popups.Ask(async () =>
        {
            await game.Backend.Quests.ClaimCheckinRewards();
            await game.Backend.User.GetUserStatus(false);
            game.Sound.PlaySFX("UI_CLAIMSUCCESS");
            onRefresh();
            if (MasterItemData.Find(today.reward_item_id) is { } item)
                game.Popups.ShowRewards([new ItemReward(game.Ui, $"item/{item.item_id}", item.item_name, today.reward_amount)]);
            game.Popups.ShowNotice("Claim Reward Successfully!");
        });
    }
}
