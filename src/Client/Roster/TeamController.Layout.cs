using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

public sealed partial class TeamController
{
    const int SideLeft = 1334, SideWide = 560, HalfWide = (SideWide - 14) / 2;
    const int ListHigh = TeamPlace.High, Foot = 874, FootHigh = 182, OfferHigh = 380, BonusTop = 72, BenchHigh = 300;

    static readonly (string Text, string Icon)[] Titles = [("My Teams", "ui/team"), ("Attacker Team", "ui/arena"), ("Defender Team", "class/Bodyguard")];

    /// <summary>As in battle, the front stands on the right.</summary>
    static readonly Rectangle[] Homes = [.. Enumerable.Range(0, Team.Size).Select(HomeOf)];

    static Rectangle HomeOf(int slot) => new(28 + (Team.Size - 1 - slot) * (TeamPlace.Wide + 16), 126, TeamPlace.Wide, TeamPlace.High);

    readonly TeamPlace[] _places = new TeamPlace[Team.Size];
    FighterDrag _drag = null!;
    TextView _teamName = null!, _power = null!, _bonus = null!;

    /// <summary>Explains how to edit the team, or what a change means: skills that no longer work, and gear that other fighters lose.</summary>
    TextView _hint = null!;
    PositionCounts _counts = null!;
    UserStatusBar _balances = null!;

    /// <summary>Holds the button for <see cref="_growth"/>.</summary>
    readonly Panel _growthPlace = new Panel().FromRight().Middle();

    TeamListView _list = null!;

    /// <summary>All fighters while the team is edited, and at other times those who aren't in it.</summary>
    CellGrid<Fighter, FighterThumbnail> _cards = null!, _bench = null!;

    /// <summary>The bench with its title, for which only the list of a single team leaves room, and a button that takes its place while it is empty.</summary>
    Widget _benchSide = null!, _recruit = null!;
    FighterInfoPanel _info = null!;
    Panel _viewSide = null!, _editSide = null!, _infoSide = null!, _offerSide = null!;

    Widget _viewButtons = null!, _editButtons = null!;

    /// <summary>Leads to the next fight, or back to the one that the player comes from. Null if there is none, and in the arena.</summary>
    Button? _toFight;

    /// <summary>What would make the team stronger now. Null while the player edits it.</summary>
    GrowthStep? _growth;

    /// <summary>The button for <see cref="_growth"/>, if it is the next step. It has another colour then.</summary>
    Button? _growthAsNext;

    Button _use = null!, _edit = null!, _undo = null!, _save = null!, _cancel = null!, _fill = null!, _delete = null!, _rename = null!;

    void Build()
    {
        var (title, icon) = Titles[Use < Titles.Length ? Use : 0];
        Root.Widgets.Add(Game.Ui.Heading(GoBack,
            new HorizontalStackPanel { Spacing = 16 }.With(Game.Ui.IconImage(icon, 56).Middle(), Game.Ui.Text(title, TextStyles.Title).Middle())));
        Root.Widgets.Add(_balances = new(Game));
        for (var slot = 0; slot < Team.Size; slot++)
        {
            var place = slot;
            _places[slot] = new(Game, slot, () => SelectFighterPosition(place), () => OnRemoveMemberClick(place), OpenFighterInfoPanel, ClickGrow, () => Swap(_draft!.Place, place));
            Root.Widgets.Add(_places[slot].At(Homes[slot].X, Homes[slot].Y));
        }
        _drag = new(Game, _places, Homes);
        BuildFoot();
        BuildViewSide();
        BuildEditSide();
    }

    void BuildFoot()
    {
        var ui = Game.Ui;
        _teamName = ui.Text("", TextStyles.Title);
        _rename = ui.IconButton("ui/edit", "Rename", ClickEditTeamName, width: 60);
        _power = ui.Text("", TextStyles.Number with { Size = 44, Color = Palette.Gold });
        (_power.Margin, _power.Tooltip) = (new Thickness(24, 0, 0, 0), Power.Meaning);
        _bonus = ui.Text("", TextStyles.Body with { Size = 25, Glyphs = ui.ElementGlyphs }).At(0, BonusTop);
        _bonus.Tooltip = FighterWords.ElementBonus;
        _counts = new PositionCounts(Game).FromRight().Middle();
        Root.Widgets.Add(ui.Panel(padding: 22).At(28, Foot).Sized(1272, FootHigh).With(
            new HorizontalStackPanel { Spacing = 16 }.At(0, 0).With(_teamName, _rename, _power), _bonus, _counts, _growthPlace));
    }

    void BuildViewSide()
    {
        var ui = Game.Ui;
        _list = new(Game, OnSelectTeam, OnNewTeamClick) { OnUndo = OnUndoRemoveClick };
        _viewSide = Side("TEAMS", ui.Scroll(_list, SideWide - 32, ListHigh - 74));
        // Away from the buttons that are used often.
        _delete = ui.IconButton("ui/delete", "DELETE", OnRemoveClick, width: 52).At(0, -10).FromRight();
        (_delete.VerticalAlignment, _delete.Tooltip) = (VerticalAlignment.Top, "Delete the chosen team");
        _bench = Cards(BenchHigh, fighter => EditWith(Game.Advice.Fit(fighter, [.. Stored])));
        var recruit = new HorizontalStackPanel { Spacing = 16 }.Centered().Middle().With(ui.IconImage("ui/recruit", 90).Middle(), ui.Text("RECRUIT", TextStyles.Button).Middle());
        _recruit = ui.Tile(recruit, () => Game.SceneChanger.LoadScene("Recruit"), TeamListView.Wide, BenchHigh);
        _benchSide = new Panel { Height = BenchHigh + 44 }.FromBottom().With(ui.Text("ON THE BENCH", TextStyles.SmallButton), _bench.At(0, 44), _recruit.At(0, 44));
        _viewSide.With(_delete, _benchSide);
        _info = new FighterInfoPanel(Game, SideWide - 32, CloseFighterInfoPanel, new("DETAILS", _ => OnClickFighterInfo()), new("SKILL SET", OnClickOpenSkillMixer));
        _infoSide = ui.Panel(padding: 16).At(SideLeft, 126).Sized(SideWide, ListHigh).With(_info);
        _infoSide.Visible = false;
        Root.Widgets.Add(_infoSide);
        _offerSide = Side("NEW FOR YOUR TEAM", _offerText);
        Root.Widgets.Add(_offerButtons);
        _edit = ui.Button("CHANGE", OnOpenTeamSetup, ButtonRole.Primary, SideWide, 76);
        _use = ui.Button("USE THIS TEAM", OnSelectClick, ButtonRole.Primary, SideWide, 90);
        _undo = ui.Button("", OnUndoClick, ButtonRole.Quiet, HalfWide, 76);
        if (Use == 0) _toFight = ComesFromFight ? ui.Button("BACK TO THE FIGHT", GoBack, ButtonRole.Primary, SideWide, 90) : NextFight.MakeButton(Game, SideWide, 90);
        var wayOn = new Panel().With(_use);
        if (_toFight is not null) wayOn.Widgets.Add(_toFight);
        _viewButtons = Below(wayOn, _edit, _undo);
    }

    void BuildEditSide()
    {
        var ui = Game.Ui;
        _cards = Cards(ListHigh - 160, OnSelectFighter);
        _editSide = Side("FIGHTERS", _cards);
        _editSide.Widgets.Add(_hint = ui.Text("", TextStyles.Small, wraps: SideWide - 40).FromBottom());
        _save = ui.Button("SAVE", OnSaveClick, ButtonRole.Primary, SideWide, 90);
        _fill = ui.Button("AUTO FILL", OnFillClick, ButtonRole.Normal, HalfWide, 76);
        _cancel = ui.Button("CANCEL", OnCancelClick, ButtonRole.Quiet, HalfWide, 76);
        _editButtons = Below(_save, _fill, _cancel);
    }

    CellGrid<Fighter, FighterThumbnail> Cards(int high, Action<Fighter> press) => new(Game, SideWide - 32, high, () => new(Game, press), (card, fighter) =>
    {
        card.SetData(fighter);
        card.Heals = ReadyFighter.HealsOthers(Game, fighter);
        var place = Array.FindIndex(LineUp, member => member?.fighter_id == fighter.fighter_id);
        card.UpdateSelectFighter(place);
        card.IsNew = place < 0 && IsNew(fighter);
        card.Opacity = place < 0 && _draft is not null && fighter.IsMisplacedAt(_draft.Place) ? .6f : 1;
    });

    Panel Side(string title, Widget content)
    {
        var ui = Game.Ui;
        var side = ui.Panel(padding: 16).At(SideLeft, 126).Sized(SideWide, ListHigh).With(
            ui.Text(title, TextStyles.SmallButton), content.At(0, 40));
        Root.Widgets.Add(side);
        return side;
    }

    VerticalStackPanel Below(Widget main, params Button[] others)
    {
        var buttons = new VerticalStackPanel { Spacing = 14 }.At(SideLeft, Foot).With(main, new HorizontalStackPanel { Spacing = 14 }.With(others));
        Root.Widgets.Add(buttons);
        return buttons;
    }

    bool IsUsed => Teams.getSelectedTeam()?.teamId == UsedTeamId;

    /// <summary>Whether the player has come from the page before a fight.</summary>
    bool ComesFromFight => Game.Session.sceneHistory is [.., "StageDetails", _];

    bool IsFightNext => (_hasDecided || _growth is null) && _toFight is not null && IsUsed;

    /// <summary>Suggests what would make the team stronger, unless the player is editing it or deciding about a new fighter.</summary>
    void ShowGrowth()
    {
        var isAtRest = _draft is null && _offer is null && Array.Exists(LineUp, static member => member is not null);
        var before = _growth;
        _growth = isAtRest ? GrowthStep.Of(Game, LineUp) : null;
        var isNext = _growth is not null && IsUsed && !IsFightNext;
        if (_growth?.IsLike(before) != true || isNext != _growthAsNext is not null)
        {
            var button = _growth?.MakeButton(Game, () => Take(_growth), role: isNext ? ButtonRole.Primary : ButtonRole.Quiet);
            _growthAsNext = isNext ? button : null;
            _growthPlace.Widgets.Clear();
            if (button is not null) _growthPlace.Widgets.Add(button);
        }
        ShowButtons();
    }

    /// <summary>Shows the buttons below the list of teams. Only one button of the screen has the colour of the next step, and Enter and Space press it.</summary>
    void ShowButtons()
    {
        var hasTeam = Teams.getSelectedTeam() is not null;
        _use.Visible = hasTeam && !IsUsed;
        // Stays visible when it isn't the next step, because another button in its place could be hit by mistake.
        if (_toFight is not null)
        {
            _toFight.Visible = hasTeam && IsUsed;
            Game.Ui.Paint(_toFight, IsFightNext ? ButtonRole.Primary : ButtonRole.Normal);
        }
        _undo.Visible = _lastChange is not null;
        ((TextView)_undo.Content).Text = _undo.Id = _lastChange?.Call ?? "";
        _edit.Width = _undo.Visible ? HalfWide : SideWide;
        Game.Ui.Paint(_edit, _use.Visible || _toFight?.Visible == true || _growthAsNext is not null ? ButtonRole.Normal : ButtonRole.Primary);
        Game.Screen.NextStep = _draft is not null ? null : ShownOffer?.Answer ?? (IsFightNext ? _toFight : _growthAsNext);
        Game.Screen.IsStepDear = ShownOffer?.IsAnswerDear == true;
    }

    /// <summary>Gear and a better fighter are shown on this screen itself, where they can be undone.</summary>
    void Take(GrowthStep step)
    {
        if (step is GearStep gear) Dress(gear);
        else if (step is SwapStep) Offer(Game.Advice.Next([.. Stored])!);
        else step.Take(Game, scene => Game.SceneChanger.LoadScene(scene), ShowAll);
    }

    void ShowTeams()
    {
        _list.UpdateItems(Teams.getTeams(), Teams.getSelectedTeam(), UsedTeamId, Use, Game.Session.removedTeam);
        _benchSide.Visible = Teams.getTeams().Count == 1 && Game.Session.removedTeam is null;
        if (!_benchSide.Visible) return;
        _bench.Show(Bench);
        _recruit.Visible = Bench.Count == 0;
    }

    void ShowAll()
    {
        var (team, lineUp, isEditing) = (Teams.getSelectedTeam(), LineUp, _draft is not null);
        var chosen = _draft is null ? null : lineUp[_draft.Place];
        for (var slot = 0; slot < Team.Size; slot++)
        {
            var member = lineUp[slot];
            var swapHelps = chosen is not null && Power.Of(Game, Swapped(slot, _draft!.Place)) > Power.Of(Game, lineUp);
            _places[slot].Show(member);
            _places[slot].Mark(isEditing, slot == _draft?.Place, chosen, swapHelps);
            if (ShownOffer is { } offer) MarkOffer(slot, member, offer.Proposal);
        }
        _teamName.Text = TextMarkup.Plain(team?.teamName ?? "");
        ShowPower();
        _counts.Visible = chosen is not null;
        _counts.RenderSkillPosition(chosen);
        ShowGrowth();

        if (isEditing) _infoSide.Visible = false;
        var isOffering = ShownOffer is not null;
        _offerButtons.Visible = isOffering;
        _offerSide.Visible = isOffering && !_infoSide.Visible;
        _editSide.Visible = _editButtons.Visible = isEditing;
        _viewButtons.Visible = !isEditing && !isOffering;
        _viewSide.Visible = _viewButtons.Visible && !_infoSide.Visible;
        if (isEditing) _cards.Show([.. Bench, .. Stored.OfType<Fighter>()]);
        else ShowTeams();
        ((TextView)_fill.Content).Text = _draft?.IsFilled == true ? "UNDO" : "AUTO FILL";
        // An empty team is filled first.
        var isEmpty = Array.TrueForAll(lineUp, static member => member is null);
        Game.Ui.Paint(_fill, isEmpty ? ButtonRole.Primary : ButtonRole.Normal);
        Game.Ui.Paint(_save, isEmpty ? ButtonRole.Normal : ButtonRole.Primary);
        _save.Enabled = team?.teamId == Team.NotStored || !lineUp.SequenceEqual(Stored);
        _edit.Enabled = _delete.Enabled = _rename.Enabled = team is not null;
    }
}
