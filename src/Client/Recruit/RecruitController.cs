using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Recruit;

/// <summary>Two of the player's fighters become masters, who teach a new one.</summary>
public sealed partial class RecruitController(GameHost game) : PlaceScene(game, new(190, 174, 220), isShaded: false)
{
    readonly Fighter?[] _masters = new Fighter?[2];

    /// <summary>The index of the master who is picked next.</summary>
    int _slot;

    List<Fighter> Roster => Game.Session.fighters ?? [];

    PotentialOutcome? Outcome => _masters is [{ } first, { } second] ? Game.Backend.Get<IMintingUseCase>().GetPotentialOutcome(first, second) : null;

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), Game.Films.Prepare([Nobody, .. Unknown], FigureFinish.Secret));

    public override void Start()
    {
        Game.Settings.DeleteKey(SavedKeys.NewFighter);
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
        _masters[_slot] = fighter;
        if (_masters[1 - _slot] is null) _slot = 1 - _slot;
        Show();
    }

    void ClickCreate() => _ = Game.Popups.Ask(() => Game.Backend.Shop.MintOffChainFighter(0, _masters[0]!.fighter_id, _masters[1]!.fighter_id), minted =>
    {
        Game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        var newcomer = new Fighter();
        newcomer.GetDataFromMintedFighter(minted);
        GachaController.Open(Game, newcomer);
    }, () =>
    {
        // The roster has been loaded again, and a master may no longer be part of it.
        for (var slot = 0; slot < _masters.Length; slot++) _masters[slot] = Game.Session.getFighterById(_masters[slot]?.fighter_id);
        if (Array.IndexOf(_masters, null) is >= 0 and var free) _slot = free;
        _balances.Refresh();
        Show();
    });
}
