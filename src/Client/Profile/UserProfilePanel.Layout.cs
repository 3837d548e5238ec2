/*
 * Builds the profile screen and keeps it up to date. Build creates the widgets once, with one page
 * for each tab, and must run before the other methods, which use the fields it fills.
 * OnSelectPanel shows one page by its index. ShowPlayer reads the session and settings again and
 * replaces the card, the hero and both lists, so it is the call to make after a change.
 * ShowReferral fills the invitation page once the server's answer is there.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Profile;

public sealed partial class UserProfilePanel
{
    /// <summary>
    /// The widths follow from each other. Inside is 520 - 72 = 448, because the card has a padding
    /// of 36 on both sides, and PageLeft is 500 + 520 + 24 = 1044. A wider card therefore moves the
    /// pages to the right and makes them narrower.
    /// </summary>
    const int HeroHigh = 860, HeroWide = 480, CardLeft = 500, CardWidth = 520, Inside = CardWidth - 72, PageLeft = CardLeft + CardWidth + 24, PageWidth = Canvas.Width - PageLeft - 28,
        PageTop = 238, PageHigh = 806, PageEdge = 28, PageInside = PageWidth - 2 * PageEdge, LongestIntroduction = 100, Badge = 84;

    /// <summary>
    /// The hero's top is worked out from his height, so that he ends 36 above the bottom of the
    /// canvas.
    /// </summary>
    readonly Panel _player = new(), _hero = new Panel().At(10, Canvas.Height - 36 - HeroHigh);
    readonly List<Widget> _pages = [];
    CellGrid<Frame?, FrameThumbnail> _frames = null!;
    CellGrid<Fighter, FighterThumbnail> _faces = null!;
    TextField _introduction = null!;
    TextView _frameText = null!, _referral = null!, _code = null!;
    Button _invite = null!;

    void Build()
    {
        var ui = Game.Ui;
        Root.With(
            _hero, ui.Heading(GoBack, ui.Text("Profile", TextStyles.Title)), new UserStatusBar(Game),
            ui.Panel(padding: 36).Sized(CardWidth, 914).At(CardLeft, 130).With(_player),
            new Tabs(Game, [new("FRAME"), new("PICTURE"), new("ABOUT ME"), new("INVITE")], OnSelectPanel).At(PageLeft, 130));

        // The lists start 62 down, which leaves a line for the text above them. Their height is
        // what remains within the page's padding: 806 - 56 - 62 = 688. A null frame is a place
        // still to be earned and never counts as worn.
        _frames = new CellGrid<Frame?, FrameThumbnail>(Game, PageInside, PageHigh - 2 * PageEdge - 62, () => new(Game, OnSelectFrame),
            (cell, frame) => cell.SetProfile(frame, isSelect: frame is not null && frame.frame_id == Status.equipped_frame_id),
            empty: "Win story stages to earn frames.").At(0, 62);
        _frameText = ui.Text("", TextStyles.Body, TextAlign.Center, PageInside).Centered();
        AddPage(ui.Panel(padding: PageEdge).With(_frames, _frameText), PageHigh);

        const int inRow = 4;
        // The width is that of four cells with the three gaps between them, so one gap is taken
        // off again, plus room for the scroll bar.
        _faces = new CellGrid<Fighter, FighterThumbnail>(Game, inRow * (FighterThumbnail.Wide + CellGrid.Gap) - CellGrid.Gap + Scroller.BarRoom, PageHigh - 2 * PageEdge - 62, () => new(Game, OnSelectProfile), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter == _picture.Fighter;
        }).At(0, 62).Centered();
        AddPage(ui.Panel(padding: PageEdge).With(_faces, ui.Text("Choose the face other players see. A second click brings back your first one.", TextStyles.Body).Centered()), PageHigh);

        _introduction = ui.Field("A few words about you", PageWidth - 72, longest: LongestIntroduction, text: Game.Settings.GetString(IntroductionKey));
        _introduction.Id = "Introduction";
        var reason = ui.Text("", TextStyles.Warning);
        // Any report other than TooLong empties the warning, so it disappears once the text fits.
        _introduction.Typed += fault => reason.Text = fault == TypingFault.TooLong ? $"{LongestIntroduction} letters are enough." : "";
        AddPage(ui.Panel(padding: 36).With(new VerticalStackPanel { Spacing = 26 }.With(
            ui.Text("Your introduction", TextStyles.Subtitle), ui.Text("Shown on your card here. It stays on this computer.", TextStyles.Body),
            _introduction, reason, ui.Button("SAVE", UpdateIntroduction, ButtonRole.Primary, 320, 84))));

        var address = $"player{Game.Session.getUserId()}@dorvane.local";
        _code = ui.Text("", TextStyles.Headline);
        _referral = ui.Text("...", TextStyles.Body);
        // The code is read at the click, not here, where it is still empty. The button stays off
        // until ShowReferral has set the code, or else an invitation without one could be copied.
        _invite = ui.Button("COPY INVITATION", () => Game.Popups.CopyText(Invitation + _code.Text), ButtonRole.Primary, 440, 84);
        _invite.Enabled = false;
        AddPage(ui.Panel(padding: 36).With(new VerticalStackPanel { Spacing = 26 }
            .With(ui.Text("Your code", TextStyles.Subtitle),
                ui.Text("It's part of your invitation, so your friends know it's from you.", TextStyles.Body, wraps: PageWidth - 72), _code, _referral, _invite,
                ui.Text("Your team's address", TextStyles.Subtitle),
                ui.Text("With it, friends can fight your team: CLUB, then FRIENDLY MATCH.", TextStyles.Body, wraps: PageWidth - 72),
                new HorizontalStackPanel { Spacing = 26 }.With(ui.Text(address, TextStyles.Body).Middle(), ui.Button("COPY", () => Game.Popups.CopyText(address), width: 160)))));

        // Comes after the last AddPage, because it hides only pages that are already in the list.
        OnSelectPanel(0);
        ShowPlayer();
    }

    /// <param name="page">The content of a tab.</param>
    /// <param name="high">The height. Only lists need the whole space.</param>
    void AddPage(Panel page, int? high = null)
    {
        (page.Width, page.Height) = (PageWidth, high);
        // The position in this list is the tab's index, so pages must be added in the order of the
        // tabs: 0 is FRAME, 3 is INVITE.
        _pages.Add(page);
        Root.Widgets.Add(page.At(PageLeft, PageTop));
    }

    void OnSelectPanel(int index)
    {
        // Both lists go back to their top with every change of tab, even if they aren't on the
        // page that opens.
        _frames.Offset = _faces.Offset = 0;
        foreach (var (at, page) in _pages.Index()) page.Visible = at == index;
    }

    /// <summary>Updates the player's card, and the selected frame and picture.</summary>
    void ShowPlayer()
    {
        // The card is built anew each time rather than changed in place, so nothing may hold on to
        // its widgets between two calls.
        var (ui, status) = (Game.Ui, Status);
        var level = new LevelBar(Game, Inside);
        level.Show(PlayerLevel.Of(status));
        // Renaming gets this method as its callback, which brings the new name onto the card.
        var name = new HorizontalStackPanel { Spacing = 16 }.Centered().With(
            ui.Text(TextMarkup.PlainLine(_name.Current), TextStyles.Title).Middle(), ui.IconButton("ui/edit", "Rename", () => _name.Edit(ShowPlayer), width: 60));
        var rows = new VerticalStackPanel { Spacing = 26, Width = Inside }.With(
            PlayerPicture.Own(Game, 300).Centered(), name,
            ui.Text("UID " + Game.Session.getUserId(), TextStyles.Small).Centered());
        // Neither null nor an empty text matches, so without an introduction the card has no gap
        // for it. It is added before the level bar and thus stands above it.
        if (Game.Settings.GetString(IntroductionKey) is { Length: > 0 } text)
            rows.Widgets.Add(ui.Text(TextMarkup.Plain(text), TextStyles.Body, TextAlign.Center, Inside));
        var (milestone, division) = (status.player_milestone, status.pvp.pvp_division);
        rows.With(level,
            Line(new MilestoneBadge(Game, milestone, Badge), $"{milestone.total_archivements} / {milestone.required_achievements}",
                MilestoneBadge.IsLast(milestone.milestone_id) ? "stages won" : "stages to the next title"),
            Line(new HorizontalStackPanel { Spacing = Badge / 6 }.With(RankBadge.Crest(Game, division, Badge).Middle(),
                ui.Text(MasterRankData.GetRank(division).rankName, TextStyles.Subtitle).Middle()), $"{status.pvp.pvp_score}", "Arena score"));
        _player.Widgets.Clear();
        _player.Widgets.Add(rows.Middle());
        _hero.Widgets.Clear();
        // Without any fighter the place stays empty.
        if (Hero is { } hero) _hero.Widgets.Add(new FighterView(Game, hero, HeroHigh) { Width = HeroWide, IsLarge = true, FitsWidth = true });

        // Owned frames come first, then one null for each frame still to be earned: with 2 owned
        // and 3 to earn there are 5 cells, the last three locked. The count must not be negative,
        // because Repeat throws then.
        _frames.Show([.. OwnFrames, .. Enumerable.Repeat<Frame?>(null, Game.Session.framesToEarn)]);
        _faces.Show(Game.Session.fighters ?? []);
        // The hint appears if no frame is worn, if the worn one isn't among the owned, or if it
        // has no description.
        _frameText.Text = OwnFrames.Find(frame => frame.frame_id == status.equipped_frame_id)?.description
            ?? $"Choose a frame for your picture.{(Game.Session.framesToEarn > 0 ? " Win story stages to earn more." : "")}";
    }

    /// <summary>A title of the player, with the numbers behind it.</summary>
    Panel Line(Widget title, string figure, string meaning) => new Panel { Width = Inside }.With(title.Middle(),
        Game.Ui.Text($"{figure}\n<size=24><color=quiet>{meaning}", TextStyles.Number, TextAlign.Right).FromRight().Middle());

    void ShowReferral(ReferralResponse reply)
    {
        _code.Text = TextMarkup.PlainLine(reply.referralCode);
        _referral.Text = $"Total Referral : {reply.totalReferrals} \nSuccessfully : {reply.totalSuccessPoints}";
        // Only an answer from the server gets here. After a failed request the button stays off.
        _invite.Enabled = true;
    }
}
