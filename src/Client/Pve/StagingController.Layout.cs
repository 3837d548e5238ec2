using Dorvane.Client.Battle;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Dorvane.Client.Lobby;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Pve;

public sealed partial class StagingController
{
    const int Floor = 800, TeamHeight = 470, TeamStep = 208, EnemyMiddle = 1440, EnemyRoom = 860;

    TextView _score = null!;

    int Cost => _stage!.stageEnegyCost;

    void Build(BaseStage stage)
    {
        BuildTitle(stage);
        BuildTeam();
        if (!_choice.Stage.Contains("STGHell")) BuildEnemies();
        var versus = Game.Ui.Text("VS", TextStyles.Headline with { Size = 170, Outline = 9, LowerColor = new(255, 96, 60) });
        (versus.HorizontalAlignment, versus.Left, versus.Top) = (HorizontalAlignment.Center, -10, 196);
        Root.Widgets.Add(versus);
        BuildFoot(stage);
        Root.Widgets.Add(new UserStatusBar(Game));
    }

    void BuildTitle(BaseStage stage)
    {
        var ui = Game.Ui;
        var row = new HorizontalStackPanel { Left = 28, Top = 22, Spacing = 24, VerticalAlignment = VerticalAlignment.Top };
        var back = ui.Back(GoBack);
        back.VerticalAlignment = VerticalAlignment.Top;
        row.Widgets.Add(back);
        var words = new VerticalStackPanel { Spacing = 2 };
        var waves = stage.eventBlockList.Count;
        words.Widgets.Add(ui.Text($"{_choice.Area}, {waves} {(waves == 1 ? "wave" : "waves")}", TextStyles.Quiet));
        words.Widgets.Add(ui.Text("Stage " + _choice.Name, TextStyles.Title));
        words.Widgets.Add(new StarRow(ui, 44, _stars));
        row.Widgets.Add(words);
        Root.Widgets.Add(row);
    }

    void BuildTeam()
    {
        for (var slot = 0; slot < Team.Size; slot++)
        {
            // The front line stands in the middle, where the enemies are.
            var x = 160 + (Team.Size - 1 - slot) * TeamStep;
            if (_team.ElementAtOrDefault(slot) is not { } fighter)
            {
                Place(Game.Ui.Button("+", ClickEditTeam, ButtonRole.Quiet, 110, 110), x, Floor - 160, 110);
                continue;
            }
            var figure = new Panel { Width = TeamStep, Height = TeamHeight };
            figure.Widgets.Add(new FighterView(Game, fighter, TeamHeight) { Width = TeamStep });
            var spot = Game.Ui.Spot(figure, () => FighterDetail.Of(Game, fighter, _team).Open());
            spot.Id = fighter.name;
            Place(spot, x, Floor - TeamHeight, TeamStep);
            Sign($"<sprite={fighter.element}> {TextMarkup.Plain(fighter.name)}  <color=yellow>LV.{fighter.level}", x, TeamStep - 8);
        }
    }

    void BuildEnemies()
    {
        var enemies = Enemies.ToList();
        var step = Math.Min(230, EnemyRoom / enemies.Count);
        var height = enemies.Count > 4 ? TeamHeight - 40 : TeamHeight;
        foreach (var (index, enemy) in enemies.Index())
        {
            var x = (int)(EnemyMiddle + (index - (enemies.Count - 1) / 2f) * step);
            Place(new FighterView(Game, FighterLooks.Of(enemy), height) { IsMirrored = true }, x, Floor - height, height);
            // In a crowd there is no room for names.
            if (step > 120) Sign((enemy.isBoss ? "<color=#FF6A5A>BOSS  </color>" : "") + enemy.monsterName, x, step - 8);
        }
    }

    void Place(Widget widget, int middle, int top, int width)
    {
        (widget.Left, widget.Top) = (middle - width / 2, top);
        Root.Widgets.Add(widget);
    }

    void Sign(string text, int middle, int width)
    {
        var plate = Game.Ui.Panel(Game.Ui.Frames.Strip, 6);
        (plate.Width, plate.Height) = (width, 46);
        var name = Game.Ui.Text(text, TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper, Glyphs = Game.Ui.ElementGlyphs }, TextAlign.Center);
        (name.HorizontalAlignment, name.VerticalAlignment, name.Top) = (HorizontalAlignment.Center, VerticalAlignment.Center, 3);
        plate.Widgets.Add(name);
        Place(plate, middle, Floor + 10, width);
    }

    void BuildFoot(BaseStage stage)
    {
        var ui = Game.Ui;
        var foot = ui.Panel(ui.Frames.Panel, 24);
        (foot.Height, foot.Width, foot.VerticalAlignment, foot.HorizontalAlignment, foot.Top) = (196, 1880, VerticalAlignment.Bottom, HorizontalAlignment.Center, -14);

        var team = ui.Button("EDIT TEAM", ClickEditTeam, ButtonRole.Quiet, 260, 84);
        team.VerticalAlignment = VerticalAlignment.Center;
        foot.Widgets.Add(team);

        var rewards = new VerticalStackPanel { Left = 320, Spacing = 8, VerticalAlignment = VerticalAlignment.Center };
        rewards.Widgets.Add(ui.Text("REWARDS", TextStyles.Small));
        var cells = new HorizontalStackPanel { Spacing = 12 };
        foreach (var (item, amount) in Rewards(stage)) cells.Widgets.Add(RewardCell(item, amount));
        rewards.Widgets.Add(cells);
        foot.Widgets.Add(rewards);

        var best = new VerticalStackPanel { Left = 960, Spacing = 8, VerticalAlignment = VerticalAlignment.Center };
        best.Widgets.Add(ui.Text("YOUR BEST", TextStyles.Small));
        best.Widgets.Add(_score = ui.Text("0", TextStyles.Number with { Size = 44 }));
        foot.Widgets.Add(best);

        var buttons = new HorizontalStackPanel { Spacing = 18, HorizontalAlignment = HorizontalAlignment.Right, VerticalAlignment = VerticalAlignment.Center };
        if (!stage.isDungeon)
        {
            var price = _stars < AllStars ? "needs 3 stars" : HasSkippingFrame ? "free" : "1 skip pass";
            var skip = ui.Button(ui.Text($"SKIP\n<size=20>{price}", TextStyles.Button, TextAlign.Center), OnSkip);
            (skip.Id, skip.Width, skip.Height, skip.Enabled, skip.VerticalAlignment) = ("SKIP", 190, 104, CanSkip, VerticalAlignment.Center);
            buttons.Widgets.Add(skip);
        }
        var fight = new HorizontalStackPanel { Spacing = 26 };
        fight.Widgets.Add(ui.Text("FIGHT!", TextStyles.BigButton with { Size = 70 }));
        fight.Widgets.Add(ui.Price("energy", Cost, Energy >= Cost));
        var start = ui.Button(fight, OnGameStartClick, ButtonRole.Primary);
        (start.Id, start.Width, start.Height) = ("FIGHT!", 440, 132);
        buttons.Widgets.Add(start);
        foot.Widgets.Add(buttons);
        Root.Widgets.Add(foot);
    }

    static IEnumerable<(Item Item, int Amount)> Rewards(BaseStage stage)
    {
        const int Dv = 10, Qel = 11;
        if (stage.dvReward > 0) yield return (MasterItemData.Find(Dv)!, stage.dvReward);
        if (stage.qelReward > 0) yield return (MasterItemData.Find(Qel)!, stage.qelReward);
        foreach (var id in stage.itemRewards)
            if (MasterItemData.Find(id) is { } item) yield return (item, 0);
    }

    Button RewardCell(Item item, int amount)
    {
        var ui = Game.Ui;
        var content = new Panel { Width = 84, Height = 84 };
        if (ui.Icon($"item/{item.item_id}", 128) is { } picture) content.Widgets.Add(ui.Image(picture, 84));
        if (amount > 0)
        {
            var number = ui.Text(amount.ToString(), TextStyles.Number with { Size = 28, Outline = 3 });
            (number.HorizontalAlignment, number.VerticalAlignment, number.Top) = (HorizontalAlignment.Right, VerticalAlignment.Bottom, 6);
            content.Widgets.Add(number);
        }
        var cell = ui.Tile(content, () => Game.Popups.OpenDefaultPopup(item.item_name, item.description));
        (cell.Id, cell.Padding) = (item.item_name, new Thickness(8));
        return cell;
    }

    void ShowScore(int score) => _score.Text = $"{score:N0}";
}
