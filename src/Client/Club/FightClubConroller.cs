using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Club;

/// <summary>The player's team among itself, in two pairs who spar: now and then somebody shows off.</summary>
public sealed class FightClubConroller(GameHost game) : PlaceScene(game, Color.White)
{
    const int FighterHeight = 700, Step = 440, Floor = 872;

    /// <summary>There the sign of the hall hangs free, over the middle of the team.</summary>
    const float Sign = 13.7f;

    const float PoseTime = .5f, ShortestPause = 1, LongestPause = 20;

    static readonly FigurePose[] Poses = [FigurePose.AtkLight, FigurePose.AtkHard, FigurePose.AtkMid, FigurePose.Damaged, FigurePose.Walk, FigurePose.Taunt];

    TeamStands _stands = null!;

    List<Fighter?> Line => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    protected override string Place => "Stage/BG_Training";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(Line.OfType<Fighter>().Select(FighterLooks.Of)));

    public override void Start()
    {
        var ui = Game.Ui;
        Backdrop.Camera.Look(Sign, zoom: 1, speed: 5, Floor);
        // It has been looking there all along.
        Backdrop.Camera.Update(10);
        Root.With(
            _stands = new TeamStands(Game, Line, FighterHeight, Step, () => Game.SceneChanger.LoadScene("TeamSetup"))
                .At((Canvas.Width - Team.Size * Step) / 2, Floor - FighterHeight),
            ui.HeadingSign(GoBack, ui.Text("Fight Club", TextStyles.Title), ui.Text($"{TextMarkup.Plain(Game.Backend.Teams.getCurrentTeam()?.teamName ?? "")} trains here. Below is what makes it stronger.", TextStyles.Small)),
            new UserStatusBar(Game),
            new HorizontalStackPanel { Spacing = 18 }.Centered().FromBottom(14).With(
                Door("TEAM", "ui/team", "TeamSetup"), Door("GYM", "milestone/tiger", "Gym"), Door("RECRUIT", "ui/recruit", "Recruit"),
                ui.Button("THE CLUB'S BOOKS", () => FightClubUpgradePanel.Open(Game), ButtonRole.Quiet, 340, 84)));
        _stands.Pair();
        _ = Game.Films.Prepare(Line.OfType<Fighter>().Select(FighterLooks.Of), Poses);
        // Two fighters at a time, each in its own rhythm.
        for (var i = 0; i < 2; i++) Clock.Start(this, ShowOff());
    }

    /// <summary>Where the club grows.</summary>
    Button Door(string name, string icon, string scene)
    {
        var ui = Game.Ui;
        var door = ui.Button(new HorizontalStackPanel { Spacing = 16 }.With(ui.IconImage(icon, 48).Middle(), ui.Text(name, TextStyles.Button).Middle()),
            () => Game.SceneChanger.LoadScene(scene)).Sized(300, 84);
        door.Id = name;
        return door;
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    IEnumerator<float> ShowOff()
    {
        for (; ; )
        {
            var slot = Random.Shared.Next(Team.Size);
            _stands.Play(slot, Poses[Random.Shared.Next(Poses.Length)]);
            yield return PoseTime;
            _stands.Play(slot, FigurePose.Taunt);
            yield return ShortestPause + Random.Shared.NextSingle() * (LongestPause - ShortestPause);
        }
    }
}
