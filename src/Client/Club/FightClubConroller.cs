using Dorvane.Art.Figures;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Club;

/// <summary>The player's team, sparring in two pairs. Below are the bosses it has beaten.</summary>
public sealed class FightClubConroller(GameHost game) : PlaceScene(game, Color.White)
{
    const int FighterHeight = 700, Step = 440, Floor = 872, Lunge = 130, Recoil = 36;

    /// <summary>The position at which the sign of the hall is above the middle of the team.</summary>
    const float Sign = 13.7f;

    const float PoseTime = .5f, ShortestPause = 1, LongestPause = 20;

    static readonly FigurePose[]
        Blows = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard],
        Poses = [.. Blows, FigurePose.Damaged, FigurePose.Walk, FigurePose.Taunt];

    readonly Celebration _sparks = new(game);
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
        // Moves the camera there at once.
        Backdrop.Camera.Update(10);
        var bosses = new BossShelf(Game).Centered().FromBottom(12);
        var books = ui.IconButton("ui/quest", "THE CLUB'S BOOKS", () => FightClubUpgradePanel.Open(Game, bosses.CountBeaten, bosses.Count)).FromRight(28).FromBottom(20);
        books.Tooltip = "The club's books";
        Root.With(
            _stands = new TeamStands(Game, Line, FighterHeight, Step, () => Game.SceneChanger.LoadScene("TeamSetup"), fighter => Strike(Line.IndexOf(fighter)))
                .At((Canvas.Width - Team.Size * Step) / 2, Floor - FighterHeight),
            ui.HeadingSign(GoBack, ui.Text("Fight Club", TextStyles.Title), ui.Text("Click a fighter to see a move.", TextStyles.Small)),
            new UserStatusBar(Game), bosses, books,
            ui.Button("FRIENDLY MATCH", () => FriendlyMatch.Offer(Game), ButtonRole.Normal, 360).At(28, 0).FromBottom(20));
        _stands.Pair();
        _poses = Game.Films.Prepare(Line.OfType<Fighter>().Select(FighterLooks.Of), Poses);
        // Up to two fighters pose at a time, each at random intervals.
        for (var i = 0; i < 2; i++) Clock.Start(this, ShowOff());
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _sparks.Update(seconds, isRaining: false);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        _sparks.Draw(sprites);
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

    /// <summary>Attacks the partner, harder each time. The partner returns the third attack.</summary>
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
            // The point between the two. The front line is on the right.
            var middle = Canvas.Width / 2 + (slot < Team.Size / 2 ? Step : -Step);
            _sparks.Throw(isHardest ? "critical" : "heavy", new(middle, Floor - FighterHeight / 2), 1 + .3f * blow);
            if (isHardest && !isAnswer) Clock.After(this, PoseTime, () => Strike(partner, isAnswer: true));
        });
    }

    /// <summary>Moves a fighter toward the partner and back, for as long as an attack takes.</summary>
    void Lean(int slot, int far)
    {
        // Until its pictures are drawn, the fighter would only slide.
        if (!_poses.IsCompleted) return;
        // The first fighter of a pair stands to the right of the second.
        var way = slot % 2 == 0 ? -far : far;
        Clock.Animate(_stands, FigureMotion.BlowSeconds, t => _stands.Shift(slot, (int)(way * MathF.Sin(t * MathF.PI))), Ease.Linear);
    }
}
