using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Recruit;

/// <summary>Two fighters of the player's become masters, and what they teach makes a new one.</summary>
public sealed partial class RecruitController(GameHost game) : PlaceScene(game, new(190, 174, 220), isShaded: false)
{
    readonly Fighter?[] _masters = new Fighter?[2];

    /// <summary>The master that the next pick decides.</summary>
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

    /// <summary>Nobody can be both masters. After the first pick the next one is for the other.</summary>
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
        // The roster has been read anew, and somebody may have left it.
        for (var slot = 0; slot < _masters.Length; slot++) _masters[slot] = Game.Session.getFighterById(_masters[slot]?.fighter_id);
        if (Array.IndexOf(_masters, null) is >= 0 and var free) _slot = free;
        _balances.Refresh();
        Show();
    });
}
