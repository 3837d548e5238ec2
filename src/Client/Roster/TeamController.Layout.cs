using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Roster;

public sealed partial class TeamController
{
    const int SideLeft = 1334, SideWide = 560, ListHigh = TeamPlace.High, Foot = 874, FootHigh = 182;

    static readonly string[] Titles = ["My Teams", "Attacker Team", "Defender Team"];

    readonly TeamPlace[] _places = new TeamPlace[Team.Size];
    readonly List<FighterThumbnail> _cards = [];
    TextView _teamName = null!, _power = null!, _bonus = null!;
    PositionCounts _counts = null!;
    TeamListView _list = null!;
    Panel _viewSide = null!, _editSide = null!;
    Widget _viewButtons = null!, _editButtons = null!;
    Button _use = null!, _edit = null!, _delete = null!, _rename = null!;

    void Build()
    {
        var ui = Game.Ui;
        var head = new HorizontalStackPanel { Left = 28, Top = 22, Spacing = 24, VerticalAlignment = VerticalAlignment.Top };
        head.Widgets.Add(ui.Back(GoBack));
        var title = ui.Text(Titles.ElementAtOrDefault(Use) ?? Titles[0], TextStyles.Title);
        title.VerticalAlignment = VerticalAlignment.Center;
        head.Widgets.Add(title);
        Root.Widgets.Add(head);

        for (var slot = 0; slot < Team.Size; slot++)
        {
            var place = slot;
            _places[slot] = new(Game, slot, () => SelectFighterPosition(place), () => OnRemoveMemberClick(place))
            {
                // As in battle, the front stands on the right.
                Left = 28 + (Team.Size - 1 - slot) * (TeamPlace.Wide + 16),
                Top = 126,
            };
            Root.Widgets.Add(_places[slot]);
        }
        BuildFoot();
        BuildViewSide();
        BuildEditSide();
    }

    void BuildFoot()
    {
        var ui = Game.Ui;
        var foot = ui.Panel(ui.Frames.Panel, 22);
        (foot.Left, foot.Top, foot.Width, foot.Height) = (28, Foot, 1272, FootHigh);
        var name = new HorizontalStackPanel { Spacing = 16 };
        name.Widgets.Add(_teamName = ui.Text("", TextStyles.Title));
        _rename = ui.Button(ui.Image(ui.Icon("ui/edit", 48)!, 30), ClickEditTeamName, ButtonRole.Quiet);
        (_rename.Id, _rename.Width, _rename.Height, _rename.Padding) = ("Rename", 60, 56, new Thickness(0, 0, 0, 8));
        name.Widgets.Add(_rename);
        name.Widgets.Add(_power = ui.Text("", TextStyles.Number with { Size = 44, Color = Palette.Gold }));
        _power.Margin = new Thickness(24, 0, 0, 0);
        foot.Widgets.Add(name);
        _bonus = ui.Text("", TextStyles.Body with { Size = 25, Glyphs = ui.ElementGlyphs });
        _bonus.Top = 72;
        foot.Widgets.Add(_bonus);
        _counts = new(ui) { HorizontalAlignment = HorizontalAlignment.Right, VerticalAlignment = VerticalAlignment.Center };
        foot.Widgets.Add(_counts);
        Root.Widgets.Add(foot);
    }

    void BuildViewSide()
    {
        var ui = Game.Ui;
        _list = new(Game, OnSelectTeam);
        _viewSide = Side("TEAMS", _list);
        _use = ui.Button("USE THIS TEAM", OnSelectClick, ButtonRole.Primary, SideWide, 90);
        _edit = ui.Button("CHANGE", OnOpenTeamSetup, ButtonRole.Normal, 178, 76);
        _delete = ui.Button("DELETE", OnRemoveClick, ButtonRole.Danger, 178, 76);
        _viewButtons = Below(_use, _edit, ui.Button("NEW", OnNewTeamClick, ButtonRole.Normal, 176, 76), _delete);
    }

    void BuildEditSide()
    {
        var ui = Game.Ui;
        var cards = new Grid { ColumnSpacing = 8, RowSpacing = 8, VerticalAlignment = VerticalAlignment.Top };
        foreach (var (index, fighter) in Roster.Index())
        {
            var card = new FighterThumbnail(ui, fighter, OnSelectFighter);
            _cards.Add(card);
            Grid.SetRow(card, index / 3);
            Grid.SetColumn(card, index % 3);
            cards.Widgets.Add(card);
        }
        _editSide = Side("FIGHTERS", cards);
        _editButtons = Below(
            ui.Button("SAVE", OnSaveClick, ButtonRole.Primary, SideWide, 90),
            ui.Button("AUTO FILL", OnAutoAssignClick, ButtonRole.Normal, 273, 76), ui.Button("CANCEL", OnCancelClick, ButtonRole.Quiet, 273, 76));
    }

    Panel Side(string title, Widget content)
    {
        var ui = Game.Ui;
        var side = ui.Panel(ui.Frames.Panel, 16);
        (side.Left, side.Top, side.Width, side.Height) = (SideLeft, 126, SideWide, ListHigh);
        side.Widgets.Add(ui.Text(title, TextStyles.SmallButton));
        var scroll = ui.Scroll(content, SideWide - 32, ListHigh - 74);
        scroll.Top = 40;
        side.Widgets.Add(scroll);
        Root.Widgets.Add(side);
        return side;
    }

    VerticalStackPanel Below(Button main, params Button[] others)
    {
        var row = new HorizontalStackPanel { Spacing = 14 };
        foreach (var button in others) row.Widgets.Add(button);
        var buttons = new VerticalStackPanel { Spacing = 14, Left = SideLeft, Top = Foot, VerticalAlignment = VerticalAlignment.Top };
        buttons.Widgets.Add(main);
        buttons.Widgets.Add(row);
        Root.Widgets.Add(buttons);
        return buttons;
    }

    void ShowAll()
    {
        var team = Teams.getSelectedTeam();
        var chosen = _isEditing ? _lineUp[_current] : null;
        var good = chosen?.GetClassPosition() ?? "";
        for (var slot = 0; slot < Team.Size; slot++)
        {
            _places[slot].Show(_lineUp[slot]);
            _places[slot].Mark(_isEditing, _isEditing && slot == _current, good.ElementAtOrDefault(slot) == 'o');
        }
        _teamName.Text = TextMarkup.Plain(_name);
        _power.Text = $"<size=26><color=#BCACE2>POWER</color></size>  {Teams.GetTeamPower(_lineUp):N0}";
        _bonus.Text = ElementBonousData() is { Length: > 0 } bonus ? bonus : "<color=#BCACE2>Two fighters of one element, or four of different ones, make the team stronger.";
        _counts.Visible = chosen is not null;
        _counts.RenderSkillPosition(chosen);

        (_viewSide.Visible, _viewButtons.Visible, _editSide.Visible, _editButtons.Visible) = (!_isEditing, !_isEditing, _isEditing, _isEditing);
        if (_isEditing)
            foreach (var card in _cards) card.UpdateSelectFighter(Array.FindIndex(_lineUp, member => member?.fighter_id == card.Fighter.fighter_id));
        else _list.UpdateItems(Teams.getTeams(), team, UsedTeamId, Use);
        _use.Enabled = team is not null && team.teamId != UsedTeamId;
        _edit.Enabled = _delete.Enabled = _rename.Enabled = team is not null;
    }
}
