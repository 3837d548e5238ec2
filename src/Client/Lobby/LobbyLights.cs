using Dorvane.Client.Crafting;
using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>
/// Which buttons of the lobby are lit. All of them lead on from the first day, but each stays quiet until the player has a use for it.
/// After the first fight, a dozen bright buttons would hide the one that matters.
/// </summary>
sealed class LobbyLights
{
    /// <summary>Always lit.</summary>
    const string Adventure = "SelectStage";

    /// <summary>The most important first. Each lights up once so many streets are won and the player has a use for it, and says the reason. Without <c>HasUse</c>, it is always of use.</summary>
    static readonly (string Scene, int Streets, string Reason, Func<GameHost, bool>? HasUse)[] Uses =
    [
        ("Gym", 1, "You have enough GRIT to train", static game => LevelPrice.CountPayable(game, Trainees.WorthTraining(game)) > 0),
        ("Quest", 1, "You have earned a reward", static game => QuestController.CountWaiting(game.Session) > 0),
        ("Recruit", 2, "You can afford a new fighter", Recruits.CallsForRecruit),
        ("TeamSetup", 3, "You have more fighters than places", static game => game.Session.fighters?.Count > Team.Size),
        ("Inventory", 2, "New things are in your bag", static game => new NewThings(game).Waiting > 0),
        ("Arena_V2", 3, "", null),
        ("Crafting", 6, "You have what a recipe needs", static game => game.Session.receipeResponse?.recipes.Exists(recipe => Materials.Suffice(game, recipe)) == true),
        ("Dungeon", 4, "", null),
        ("Market", 4, "Have a look at today's goods", null),
        ("Fighters", 5, "Compare your fighters here", static game => game.Session.fighters?.Count > Team.Size),
        ("LeaderBoardNew", 5, "See how others have fought", null),
        ("Play", 6, "", null),
        ("FightClub", 6, "Your team is at home here", null),
    ];

    readonly GameHost _game;
    readonly HashSet<string> _lit;

    /// <summary>Whether one has lit up on this visit. The others wait for the next one.</summary>
    bool _hasLit;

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

    public bool AreAllLit => !StoryMap.IsFirstDistrict(_game);

    public bool IsLit(string scene) => AreAllLit || _lit.Contains(scene);

    /// <summary>Lights the next button for which it is time now. Null if there is none.</summary>
    /// <param name="isMeant">Chooses among the scenes.</param>
    public (string Scene, string Reason)? LightNext(Predicate<string> isMeant)
    {
        if (_hasLit) return null;
        var (scene, _, reason, _) = Array.Find(Uses, use => !IsLit(use.Scene) && isMeant(use.Scene) && _game.Session.userStageIndex >= use.Streets && use.HasUse?.Invoke(_game) != false);
        if (scene is null) return null;
        (_hasLit, _) = (true, _lit.Add(scene));
        Save();
        return (scene, reason);
    }

    /// <summary>Something leads the player to a scene, so its button in the lobby is lit from then on.</summary>
    public static void Open(GameHost game, string scene)
    {
        var (key, isKnown) = (SavedKeys.LobbyLights(game.Session), Array.Exists(Uses, use => use.Scene == scene));
        var lit = game.Settings.GetString(key).Split(',', StringSplitOptions.RemoveEmptyEntries);
        if (isKnown && !lit.Contains(scene)) game.Settings.SetString(key, string.Join(',', [.. lit, scene]));
    }

    void Save() => _game.Settings.SetString(Key, string.Join(',', _lit));
}
