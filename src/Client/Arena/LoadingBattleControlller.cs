/*
 * Runs the versus screen between the choice of a battle and the scene "Play". Prepare loads the
 * backdrop, the light and the films of both teams; Start then builds the screen and registers the
 * battle. Success, refusal and watching all end in GoOn, which starts the countdown to the next
 * scene. Meanwhile the clock slides the teams in, drops the sign between them and calls Land.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Scenery;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Arena;

/// <summary>Shows both sides facing each other, while the server prepares the battle.</summary>
public sealed class LoadingBattleControlller(GameHost game) : PlaceScene(game, new(150, 128, 196))
{
    const int SideWidth = 940, SideHeight = 860, Floor = 880;

    /// <summary>The seconds between the server's answer and the battle, which begins even if the server has refused it.</summary>
    const float ShownTime = 2.6f;

    readonly Particles _particles = new(game.Pictures);
    readonly Encounter _battle = game.Battle!;
    /// <summary>
    /// Read once, before the battle is registered. GoOn reads the sides again, because registration
    /// can fill in the opponent.
    /// </summary>
    readonly (ArenaSide Left, ArenaSide Right) _sides = ArenaSide.Of(game, game.Battle!);

    protected override string Place => _battle.GetStage(Game)?.bgPath ?? "";
    protected override bool IsArena => true;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), VersusLight.Prepare(Game),
        Game.Films.Prepare(_sides.Left.Looks.Concat(_sides.Right.Looks)));

    /// <summary>
    /// Builds the screen before registering, because GoOn adds its widgets to what Build has
    /// placed.
    /// </summary>
    public override void Start()
    {
        Build();
        _ = PlayScene.GetReady(Game, _battle, Left);
        // Observers pay nothing, so the server needn't register the battle for them.
        if (_battle.Live is { IsWatched: true }) GoOn();
        else _ = UseCase.Init(Left).withAction(() => _battle.Register(Game)).withErrorAction(error =>
        {
            Game.Popups.ShowWarnError(error.errorMessage);
            GoOn();
        }).withSuccessAction(GoOn).excute();
    }

    /// <summary>
    /// Reached once the battle is registered, refused or merely watched, so the countdown starts
    /// after the answer and not when the scene opens.
    /// </summary>
    void GoOn()
    {
        // The bots' name is known only now.
        if (IsAgainstBots) NameOpponent(ArenaSide.Of(Game, _battle).Right, "   bots");
        if (IsAgainstBots && !_battle.IsPractice)
            Root.Widgets.Add(Game.Ui.Panel(Game.Ui.Frames.Strip, 18).Centered().FromBottom(12)
                .With(Game.Ui.Text("No opponent was found, so you fight bots of your rank.", TextStyles.Subtitle)));
        Clock.After(this, ShownTime, () => Game.SceneChanger.LoadSceneReplacement("Play"));
    }

    /// <summary>
    /// Looks at the sides as they were at construction, so the answer stays the same after
    /// registration, and Build and GoOn agree on which of them adds the opponent's plate.
    /// </summary>
    bool IsAgainstBots => _sides.Right.Team.Count == 0;

    void NameOpponent(ArenaSide side, string more = "") => Root.Widgets.Add(new PlayerPlate(Game, side, isMirrored: true, more).At(0, 890).FromRight(40));

    void Build()
    {
        var left = new SideView(Game, _sides.Left, SideWidth, SideHeight).At(0, Floor - SideHeight);
        var right = new SideView(Game, _sides.Right, SideWidth, SideHeight, isMirrored: true).At(Canvas.Width - SideWidth, Floor - SideHeight);
        // Placed above the tallest fighters of the front row.
        var versus = VersusLight.Sign(Game.Ui).At(-10, -36).Centered();
        versus.TransformOrigin = new(.5f, .5f);
        versus.Visible = false;
        Root.With(left, right, new PlayerPlate(Game, _sides.Left, isMirrored: false).At(40, 890), versus);
        if (!IsAgainstBots) NameOpponent(_sides.Right);

        // As t goes from 0 to 1, the left team moves from -940 to 0, and the right team from just
        // outside the right edge to 940 before it.
        Clock.Animate(left, .45f, t => (left.Left, right.Left) = ((int)((t - 1) * SideWidth), Canvas.Width - (int)(t * SideWidth)));
        // Waits until the slide of .45 seconds is over, so that the sign lands between teams that
        // already stand still.
        Clock.After(versus, .5f, () =>
        {
            versus.Visible = true;
            Clock.Animate(versus, .22f, t => versus.Scale = new Vector2(5 - 4 * t), Ease.In, () => Land(left, right));
        });
    }

    /// <summary>When the sign lands, the screen shakes, and both teams react.</summary>
    void Land(SideView left, SideView right)
    {
        Game.Sound.PlaySFX("GAME_VS");
        _particles.Throw("critical", new(Canvas.Width / 2f, 110), 3);
        _particles.Throw("victory", new(Canvas.Width / 2f, 110), 1.6f);
        // The factor 1 - t lets the shaking fade, and brings the root back to exactly 0, 0 at the
        // end. The differing speeds 40 and 31 keep it from swinging along a straight line.
        Clock.Animate(this, .5f, t => (Root.Left, Root.Top) = ((int)(MathF.Sin(t * 40) * 22 * (1 - t)), (int)(MathF.Sin(t * 31) * 16 * (1 - t))), Ease.Linear);
        left.Play(Game, FigurePose.Taunt);
        right.Play(Game, FigurePose.Taunt);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _particles.Update(seconds);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        VersusLight.Draw(Game, sprites);
        // A batch of its own, because the particles need additive blending. It comes last, so they
        // glow over the scene and the light.
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        _particles.Draw(sprites);
        sprites.End();
    }
}
