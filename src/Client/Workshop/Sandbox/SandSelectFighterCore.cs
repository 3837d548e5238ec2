/*
 * Holds the choices and actions of the battle sandbox, from placing fighters to starting the
 * battle. The places and the list of fighters live in the FighterStore, while stage, wave and
 * training are fields that the widgets set. Start empties the places and builds the screen. Play
 * then gathers the placed fighters, checks that each side it needs has one, and hands them to an
 * Encounter before it loads the battle scene.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Arena;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>Lets test fighters fight each other, or on any stage.</summary>
public sealed partial class SandSelectFighterCore(GameHost game) : ToolScene(game, "Battle sandbox", place: Gym)
{
    /// <summary>A kind of battle, with its title and a text that says who controls the two sides.</summary>
    sealed record Mode(BattleKind Kind, string Title, string Text)
    {
        /// <summary>
        /// If false, Play ignores places 4 to 7 and only requires a fighter on side 1.
        /// </summary>
        public bool NeedsBothSides => Kind is { IsStage: false, IsArena: false };
    }

    static readonly Mode[] Modes =
    [
        new(BattleKind.Story, "STAGE", "You lead side 1 through the waves of the stage."),
        new(new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), "ARENA", "You lead side 1 against the first wave, by the arena's clock."),
        new(new(PlayCore.GameMode.PVA, PvpType.HUMAN_VS_AI), "SIDE AGAINST SIDE", "You lead side 1 against side 2."),
        new(new(PlayCore.GameMode.AVA, PvpType.AI_VS_AI), "WATCH", "Both sides fight on their own."),
    ];

    /// <summary>Begins with the stages that no other screen leads to.</summary>
    static readonly string[] Stages = [.. StageLibrary.Names.Where(static name => StageLibrary.Create(name) is { hasTutorial: false } and not ArenaStage)
        .OrderBy(static name => StagePlace.Find(name) is not null).ThenBy(static name => name, StringComparer.Ordinal)];

    readonly FighterStore _store = new(game.Settings);
    /// <summary>
    /// One array for the whole visit, handed to each FighterForm that is opened.
    /// </summary>
    readonly string[] _skills = ["", "", "", ""];
    string _stage = Stages[0];
    bool _isTraining;
    int _wave = 1;

    /// <summary>All positions are empty at the start of each visit.</summary>
    public override void Start()
    {
        base.Start();
        // Has to come before Build, which draws each place from the store. The list of saved
        // fighters is kept.
        for (var place = 0; place < FighterStore.Places; place++) _store[place] = null;
        Build();
    }

    void Select(int place, Character.CharacterData fighter)
    {
        // Stored first, because ShowPlace reads the fighter back from the store.
        _store[place] = fighter;
        ShowPlace(place);
    }

    /// <summary>
    /// False means that the saved list is damaged and the fighter wasn't added. UpdateFighters then
    /// shows the warning.
    /// </summary>
    bool AddFighter(Character.CharacterData fighter)
    {
        var isKept = _store.Add(fighter);
        UpdateFighters();
        return isKept;
    }

    void RemoveFighter(Character.CharacterData fighter)
    {
        // Only the list loses the fighter. A place stores its own copy under another key, so he
        // stays where he was already put.
        _store.Remove(fighter.ID);
        UpdateFighters();
    }

    void ClearFighters() => Game.Popups.OpenConfirmPopup("All fighters", "Do you want to delete every fighter that was made here?", () =>
    {
        // Deletes the list without reading it, so this also works on a damaged one. The places
        // stay filled.
        _store.Clear();
        UpdateFighters();
    }, role: ButtonRole.Danger);

    void FillWithDemo()
    {
        DemoCore.Fill(_store);
        for (var place = 0; place < FighterStore.SideSize; place++) ShowPlace(place);
    }

    void Play(Mode mode)
    {
        List<Character.CharacterData> recruits = [];
        // Integer division gives the side: places 0 to 3 become side 1, and 4 to 7 side 2. Empty
        // places are skipped, so the recruits may be fewer than the places.
        for (var place = 0; place < (mode.NeedsBothSides ? FighterStore.Places : FighterStore.SideSize); place++)
            if (_store[place] is { } fighter) recruits.Add(fighter with { side = 1 + place / FighterStore.SideSize });
        // With a fighter only in place 5 and a mode for both sides, this stops at side 1 and
        // nothing is loaded.
        for (var side = 1; side <= (mode.NeedsBothSides ? 2 : 1); side++)
            if (!recruits.Exists(fighter => fighter.side == side))
            {
                Game.Popups.ShowWarnError($"Nobody fights on side {side}.");
                return;
            }
        // Not null, because Stages only keeps names for which Create returned a stage.
        var stage = StageLibrary.Create(_stage)!;
        // The encounter must be chosen before the scene is loaded. The fighters go in as recruits,
        // so the team stays empty.
        new Encounter(_stage)
        {
            Kind = mode.Kind,
            Name = stage.stageName,
            Area = "Sandbox",
            District = District.Find(stage.zoneId) ?? District.All[0],
            Team = [],
            Recruits = recruits,
            IsTraining = _isTraining,
            StartAtWave = _wave,
            ResultScene = "",
        }.Choose(Game);
        Game.SceneChanger.LoadScene("Play");
    }
}
