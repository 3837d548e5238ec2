using Dorvane.Client.Crafting;
using Dorvane.Client.Inventory;
using Dorvane.Client.Market;
using Dorvane.Client.Quests;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>
/// Which buttons of the lobby are lit. All of them lead on from the first day, but each stays small and quiet until the player has a use for it.
/// After the first fight, a dozen bright buttons would hide the one that matters.
/// </summary>
sealed class LobbyLights
{
    /// <summary>Always lit.</summary>
    const string Adventure = "SelectStage";

    /// <summary>So many more light up with each stage that is won. After the first district, all are lit.</summary>
    const int PerStage = 2;

    /// <summary>The most important first. <c>Reason</c> is said when the button lights up.</summary>
    static readonly (string Scene, string Reason, Func<GameHost, bool> HasUse)[] Uses =
    [
        ("Quest", "You have earned a reward", static game => QuestController.CountWaiting(game.Session) > 0),
        ("Gym", "You have enough GRIT to train", static game => LevelPrice.CountPayable(game, GrowthStep.WorthTraining(game)) > 0),
        ("Recruit", "You can afford a new fighter", GrowthStep.CallsForRecruit),
        ("TeamSetup", "You have more fighters than places", static game => game.Session.fighters?.Count > Team.Size),
        ("Inventory", "New things are in your bag", static game => new NewThings(game).Waiting > 0),
        ("Arena_V2", "", HasWon(3)),
        ("Crafting", "You have what a recipe needs", static game => game.Session.receipeResponse?.recipes.Exists(recipe => Materials.Suffice(game, recipe)) == true),
        ("Dungeon", "", HasWon(4)),
        ("Market", "Have a look at today's goods", static game => MarketController.IsOpen(game) && HasWon(4)(game)),
        ("Fighters", "Compare your fighters here", static game => game.Session.fighters?.Count > Team.Size),
        ("LeaderBoardNew", "See how others have fought", HasWon(5)),
        ("Play", "", HasWon(6)),
        ("FightClub", "Your team is at home here", HasWon(6)),
        ("Profile", "", HasWon(3)),
    ];

    readonly GameHost _game;
    readonly HashSet<string> _lit;

    public LobbyLights(GameHost game)
    {
        _game = game;
        _lit = [.. game.Settings.GetString(Key).Split(',', StringSplitOptions.RemoveEmptyEntries)];
        if (!_lit.Add(Adventure)) return;
        IsFirstVisit = !AreAllLit;
        Save();
    }

    string Key => SavedKeys.LobbyLights(_game.Session);

    /// <summary>Whether the player has never seen the lobby before on this computer.</summary>
    public bool IsFirstVisit { get; }

    public bool AreAllLit => _game.Session.userStageIndex >= StagePlace.StagesBeforeHard;

    public bool IsLit(string scene) => AreAllLit || _lit.Contains(scene);

    /// <summary>Whether a lit button is of use at this moment. Nobody is called to the gym without GRIT.</summary>
    public bool Calls(string scene) => AreAllLit || _lit.Contains(scene) && Array.Find(Uses, use => use.Scene == scene).HasUse(_game);

    /// <summary>Lights the next button for which the player has a use now. Null if there is none.</summary>
    /// <param name="isMeant">Chooses among the scenes.</param>
    public (string Scene, string Reason)? LightNext(Predicate<string> isMeant)
    {
        if (_lit.Count > PerStage * _game.Session.userStageIndex) return null;
        var (scene, reason, _) = Array.Find(Uses, use => !IsLit(use.Scene) && isMeant(use.Scene) && use.HasUse(_game));
        if (scene is null) return null;
        _lit.Add(scene);
        Save();
        return (scene, reason);
    }

    void Save() => _game.Settings.SetString(Key, string.Join(',', _lit));

    static Func<GameHost, bool> HasWon(int stages) => game => game.Session.userStageIndex >= stages;
}
