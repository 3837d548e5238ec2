using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Club;

/// <summary>The player's team among itself, in two pairs who spar. Below are those whom it has beaten, and who is next.</summary>
public sealed class FightClubConroller(GameHost game) : PlaceScene(game, Color.White)
{
    const int FighterHeight = 700, Step = 440, Floor = 872, Lunge = 130, Recoil = 36;

    /// <summary>There the sign of the hall hangs free, over the middle of the team.</summary>
    const float Sign = 13.7f;

    const float PoseTime = .5f, ShortestPause = 1, LongestPause = 20;

    static readonly FigurePose[]
        Blows = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard],
        Poses = [.. Blows, FigurePose.Damaged, FigurePose.Walk, FigurePose.Taunt];

    readonly Particles _particles = new(game.Pictures);
    readonly int[] _blows = new int[Team.Size];
    TeamStands _stands = null!;
    Task _poses = Task.CompletedTask;

    List<Fighter?> Line => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    protected override string Place => "Stage/BG_Training";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(Line.OfType<Fighter>().Select(FighterLooks.Of)));

    public override void Start()
    {
        var ui = Game.Ui;
        Backdrop.Camera.Look(Sign, zoom: 1, speed: 5, Floor);
        // It has been looking there all along.
        Backdrop.Camera.Update(10);
        var bosses = new BossShelf(Game).Centered().FromBottom(12);
        var books = ui.IconButton("ui/quest", "THE CLUB'S BOOKS", () => FightClubUpgradePanel.Open(Game)).FromRight(28).FromBottom(20);
        books.Tooltip = "The club's books";
        Root.With(
            _stands = new TeamStands(Game, Line, FighterHeight, Step, () => Game.SceneChanger.LoadScene("TeamSetup"), fighter => Strike(Line.IndexOf(fighter)))
                .At((Canvas.Width - Team.Size * Step) / 2, Floor - FighterHeight),
            ui.HeadingSign(GoBack, ui.Text("Fight Club", TextStyles.Title),
                ui.Text($"{TextMarkup.Plain(Game.Backend.Teams.getCurrentTeam()?.teamName ?? "")} spars here. Click somebody to see a blow.", TextStyles.Small)),
            new UserStatusBar(Game), bosses, books);
        Game.Screen.NextStep = bosses.Next;
        _stands.Pair();
        _poses = Game.Films.Prepare(Line.OfType<Fighter>().Select(FighterLooks.Of), Poses);
        // Two fighters at a time, each in its own rhythm.
        for (var i = 0; i < 2; i++) Clock.Start(this, ShowOff());
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _particles.Update(seconds);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        _particles.Draw(sprites);
        sprites.End();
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

    /// <summary>A blow at the partner, each one harder than the last. The third is paid back.</summary>
    void Strike(int slot, bool isAnswer = false)
    {
        var (partner, blow) = (slot ^ 1, _blows[slot]++ % Blows.Length);
        var isHardest = blow == Blows.Length - 1;
        _stands.Play(slot, Blows[blow]);
        Lean(slot, Lunge);
        if (Line.ElementAtOrDefault(partner) is null) return;
        Clock.After(this, FigureMotion.HitSeconds, () =>
        {
            _stands.Play(partner, FigurePose.Damaged);
            Lean(partner, -Recoil);
            Game.Sound.PlaySFX(isHardest ? "GAME_HIT_HEAVY" : "GAME_HIT");
            Backdrop.Camera.Shake(5 + 5 * blow);
            // Between the two; the front line stands on the right.
            var middle = Canvas.Width / 2 + (slot < Team.Size / 2 ? Step : -Step);
            _particles.Throw(isHardest ? "critical" : "heavy", new(middle, Floor - FighterHeight / 2), 1 + .3f * blow);
            if (isHardest && !isAnswer) Clock.After(this, PoseTime, () => Strike(partner, isAnswer: true));
        });
    }

    /// <summary>Toward the partner and back, within the time of a blow.</summary>
    void Lean(int slot, int far)
    {
        // Without its pictures a blow would only glide.
        if (!_poses.IsCompleted) return;
        // The first of a pair stands right of the second.
        var way = slot % 2 == 0 ? -far : far;
        Clock.Animate(_stands, FigureMotion.BlowSeconds, t => _stands.Shift(slot, (int)(way * MathF.Sin(t * MathF.PI))), Ease.Linear);
    }
}
