using Dorvane.Art.Figures;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Recruit;

/// <summary>Two of the player's fighters become masters, who teach a new one.</summary>
public sealed partial class RecruitController(GameHost game) : PlaceScene(game, new(190, 174, 220), isShaded: false)
{
    Masters _masters = new(game);

    /// <summary>The index of the master who is picked next.</summary>
    int _slot;

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), Game.Films.Prepare(Unknown, FigureFinish.Secret));

    public override void Start()
    {
        Game.Settings.DeleteKey(SavedKeys.NewFighter);
        _masters.ChooseBest();
        Build();
        ClickMaster(0);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void ClickMaster(int slot)
    {
        _slot = slot;
        Show();
    }

    /// <summary>A fighter can't be both masters. After the first one is picked, the next pick is for the other.</summary>
    void OnSelectFighter(Fighter fighter)
    {
        if (_masters[1 - _slot] == fighter) return;
        if (!fighter.CanCoach())
        {
            Game.Popups.ShowWarnError($"{TextMarkup.Plain(fighter.name)} has already trained {Coaching.MostCoached} fighters.");
            return;
        }
        _masters[_slot] = fighter;
        if (_masters[1 - _slot] is null) _slot = 1 - _slot;
        Show();
    }

    void GoToScout()
    {
        MarketWay.LeadTo(Game, Product.ScoutTab);
        Game.SceneChanger.LoadScene("Market");
    }

    void ClickCreate() => _masters.Recruit(onRefused: () =>
    {
        // The roster has been loaded again, and a master may no longer be part of it.
        _masters = new(Game);
        if (_masters.FindFree() is >= 0 and var free) _slot = free;
        _balances.Refresh();
        Show();
    });
}
