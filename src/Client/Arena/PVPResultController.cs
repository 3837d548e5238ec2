using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Arena;

/// <summary>The result of an arena battle: with stars and rewards for its players, with the winner's name for observers.</summary>
public sealed partial class PVPResultController : PlaceScene
{
    readonly BattleReport _report;
    readonly Celebration _celebration;
    readonly ArenaSide _shown;

    public PVPResultController(GameHost game) : base(game, EndsWell(game.LastBattle!) ? new(186, 160, 214) : new(104, 100, 140))
    {
        _report = game.LastBattle!;
        _celebration = new(game);
        var match = _report.Battle.Live;
        _shown = match is null ? ArenaSide.Of(game, _report.Battle).Left
            : ArenaSide.Of(IsWatched && game.Relay.playerWinner != 1 ? match.Second : IsWatched ? match.First : match.Own);
    }

    /// <summary>Whether the screen celebrates. It does for observers, and if both teams have fought automatically.</summary>
    static bool EndsWell(BattleReport report) => report.Battle.Live is { IsWatched: true } || report.Result.isPassed || report.Battle.Kind.Pvp == PvpType.AI_VS_AI;

    bool IsWatched => _report.Battle.Live is { IsWatched: true };
    bool IsGood => EndsWell(_report);
    /// <summary>Whether the server hasn't registered the battle.</summary>
    bool IsUnbooked => _report.Battle.Token.Length == 0;
    /// <summary>Whether this is a victory for which the player gets points.</summary>
    bool BringsPoints => !IsWatched && !IsUnbooked && _report.Battle.IsRanked && _report.Result.isPassed && _report.Battle.Kind.Pvp != PvpType.AI_VS_AI;
    bool IsFlawless => !IsWatched && _report.Battle.Kind.Pvp != PvpType.AI_VS_AI && _report.Result is { isPassed: true, isFlawlessVictory: true };
    FigurePose Mood => IsGood ? FigurePose.Taunt : FigurePose.Damaged;
    FigurePose Rest => IsGood ? FigurePose.Cheer : FigurePose.Tired;
    PVP Pvp => Game.Session.userStatus?.pvp ?? new();

    protected override string Place => _report.Stage.bgPath;
    protected override bool IsArena => true;

    /// <summary>The scene continues in the place of the battle, without fading to black in between.</summary>
    public override bool HasCurtain => true;

    public override Task Prepare(IProgress<float> progress)
    {
        Backdrop.IsQuiet = true;
        return Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(_shown.Looks, Rest, Mood));
    }

    public override async void Start()
    {
        Build();
        if (IsGood) Backdrop.Cheer();
        Game.Sound.PlaySFX("UI_SCORERESULT", .2f);
        Game.Sound.PlayBGM(SceneMusic.OfResult(IsGood));
        if (IsWatched || IsFlawless) Game.Sound.PlaySFX("GAME_PERFECT", .5f);
        await _report.Answered;
        var friend = BringsPoints && _report.Refusal is null ? await (_welcome = NewFriend.Welcome(Game, _report)) : null;
        if (Game.Scenes.Current != this) return;
        if (!IsWatched) ShowAnswer();
        Game.Screen.NextStep = (Button)_buttons.Widgets[^1];
        if (friend is not null) Clock.Start(_buttons, ShowFriend(friend));
        Game.Screen.Reveal(Clock, () => (_report.Rewards is null || _level.HasGrown) && (friend is null || _hasMet));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _celebration.Update(seconds, isRaining: IsGood);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        _celebration.Draw(sprites);
    }

    /// <summary>Called for Escape.</summary>
    public override void GoBack() => ClickContinue();

    void ClickContinue() => Leave(Game.SceneChanger.PreviousScene);

    void ClickMainMenu() => Leave(() =>
    {
        Game.SceneChanger.BackToLobby();
        Game.Relay.DisconnectWebSocket();
    });

    void Leave(Action go) => _report.GoOn(Game, async () =>
    {
        // A quick click must not skip a fighter who has just joined.
        if (!_welcome.IsCompleted && await _welcome is not null || Game.Scenes.IsChanging) return;
        go();
    });
}
