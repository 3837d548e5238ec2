using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>Grit becomes the experience of one fighter.</summary>
public sealed partial class GymController(GameHost game) : PlaceScene(game, new(170, 160, 205))
{
    const float OutlineTime = 1.5f;

    Fighter _selected = null!;
    Task? _outline;

    int Grit => (int)(Game.Session.wallet?.grit ?? 0);

    /// <summary>What is missing for the next level; 0 when it has been earned.</summary>
    int Missing => MissingFor(_selected);

    /// <summary>So many can reach their next level one after the other with the GRIT that is there.</summary>
    public static int CountTrainable(IGameSession session)
    {
        var grit = session.wallet?.grit ?? 0;
        return (session.fighters ?? []).Select(MissingFor).Where(static missing => missing > 0).Order().TakeWhile(missing => (grit -= missing) >= 0).Count();
    }

    /// <summary>Who of a team could reach the next level now; first whoever is behind the others.</summary>
    public static Fighter? FindTrainable(IGameSession session, IEnumerable<Fighter> team) => team.Select(fighter => session.getFighterById(fighter.fighter_id)).OfType<Fighter>()
        .Where(fighter => MissingFor(fighter) is > 0 and var missing && missing <= session.wallet?.grit).OrderBy(static fighter => fighter.level).ThenBy(MissingFor).FirstOrDefault();

    static int MissingFor(Fighter fighter) => fighter.level >= Fighter.HighestLevel ? 0 : Math.Max(0, fighter.next_level_exp - fighter.exp);

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game));

    public override void Start()
    {
        if (SelectedFighter.Of(Game) is not { } fighter)
        {
            Game.Popups.OpenDefaultPopup("Gym", "There is nobody to train yet.", GoBack);
            return;
        }
        _selected = fighter;
        Build();
        OnSelectFighter(fighter);
        _grid.ScrollTo(Math.Max(0, Game.Session.fighters!.IndexOf(fighter)));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void OnSelectFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        _selected = fighter;
        ShowFigure();
        UpdateData();
        _grid.Show(Game.Session.fighters!);
    }

    void ExchangeExp(int grit) => Game.Popups.Ask(() => Game.Backend.User.ExchangeExp(_selected.fighter_id, grit), trained =>
    {
        if (trained.fighter_lv == _selected.level)
        {
            _figure.AnimateExpRecieved(trained.recieved_exp);
            _figure.Play(FigurePose.AtkMid);
            Outline(_figure);
            Game.Sound.PlaySFX("UI_OBJECTIVE");
        }
        else
        {
            _figure.AnimateLevelUp();
            Game.Sound.PlaySFX("UI_COMPLETE");
        }
        UpdateData();
    }, Reload);

    /// <summary>While the experience comes in, a bright line runs around the fighter.</summary>
    void Outline(FighterView figure)
    {
        if (_outline is not { IsCompletedSuccessfully: true }) return;
        figure.Finish = FigureFinish.Outlined;
        Clock.After(figure, OutlineTime, () => figure.Finish = FigureFinish.Plain);
    }

    /// <summary>What was refused may have been spent in another window already, and the fighter itself may have left.</summary>
    void Reload() => _ = UseCase.Init(Left).withAction(() => Game.Backend.User.GetUserStatus(fetchFighter: true)).withSuccessAction(() =>
    {
        if (SelectedFighter.Of(Game) is { } fighter) OnSelectFighter(fighter);
        else GoBack();
    }).excute();

    /// <summary>The level itself is a choice, and that is made on the fighter's own page.</summary>
    void GoToCore(int core = 0) => SelectedFighter.ShowCores(Game, core);
}
