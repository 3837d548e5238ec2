using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Profile;

/// <summary>The player's name, picture, frame and achievements, as others see them.</summary>
public sealed partial class UserProfilePanel(GameHost game) : PlaceScene(game, new(150, 140, 190))
{
    const string IntroductionKey = "Introduction", Invitation = "Fight with me in Dorvane! My code: ";

    readonly PlayerName _name = new(game);
    readonly ProfilePicture _picture = new(game);

    UserStatus Status => Game.Session.userStatus ?? new();

    /// <summary>Each frame only once, even if it has been earned several times.</summary>
    List<Frame> OwnFrames => [.. (Game.Session.userFrames ?? []).DistinctBy(frame => frame.frame_id)];

    protected override string Place => "Screen/Lobby";

    /// <summary>The fighter who stands for the player: the one on the picture, or else the rarest of the team.</summary>
    Fighter? Hero => _picture.Fighter ?? Game.Backend.Teams.GetMembers().MaxBy(static member => member.rarity_id) ?? Game.Session.fighters?.FirstOrDefault();

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), FetchFrame(), Game.Films.Prepare(Hero is { } hero ? [FighterLooks.Of(hero)] : []));

    public override void Start()
    {
        Build();
        GetReferral();
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Updates the frames, because stages won recently may have brought one. A worn frame that the player no longer owns is taken off.</summary>
    Task FetchFrame() => UseCase.Init(Left).withAction(async () =>
    {
        await Game.Backend.User.GetFrame();
        if (Status.equipped_frame_id is > 0 and var worn && !OwnFrames.Exists(frame => frame.frame_id == worn)) await Game.Backend.User.RemoveFrame();
    }).excute();

    /// <summary>Puts on a frame, or takes it off if it is worn.</summary>
    void OnSelectFrame(Frame frame)
    {
        var isWorn = Status.equipped_frame_id == frame.frame_id;
        Game.Popups.Ask(() => isWorn ? Game.Backend.User.RemoveFrame() : Game.Backend.User.EquipFrame(frame.frame_id), () =>
        {
            Game.Sound.PlaySFX("UI_QUESTREWARD");
            ShowPlayer();
        });
    }

    void OnSelectProfile(Fighter fighter) => _picture.Take(fighter, ShowPlayer);

    void UpdateIntroduction()
    {
        Game.Settings.SetString(IntroductionKey, _introduction.Text?.Trim() ?? "");
        ShowPlayer();
        Game.Popups.ShowNotice("Saved");
    }

    /// <summary>The code is shown once the server has sent it.</summary>
    void GetReferral() => _ = UseCase.Init(Left).withAction(Game.Backend.User.GetReferral)
        .withErrorAction(_ => _referral.Text = "Can't load your code right now.")
        .withSuccessAction(ShowReferral).excute();
}
