namespace Dorvane.Rules.Battle;

/// <summary>One side of a battle: its fighters, and the person or the scripts that play them.</summary>
public sealed partial class Player(PlayCore core, int side)
{
    const float SortDelay = .3f, ReadyCheck = .1f, RageShow = 1;

    readonly PlayerAI _ai = new(core);
    Character? _playing;
    float _wait, _sortIn = -1;

    public int side { get; } = side;

    /// <summary>The side belongs to a person, even while it plays automatically.</summary>
    internal bool IsLedByPerson => side == 1 || core.Kind.IsLive;

    /// <summary>A fighter of this side has moved a target to another place. Reset for each wave of enemies.</summary>
    internal bool HasPushed { get; set; }

    /// <summary>The round in which a fighter of this side last took aim for a <see cref="Character.HeavyBlow"/>, or 0.</summary>
    internal int LastAim { get; set; }

    /// <summary>The fighter who took aim in that round.</summary>
    internal Character? LastAimer { get; set; }

    /// <summary>Scripts play this side. A person can hand over and take back at any time.</summary>
    public bool AI { get; internal set; }

    /// <summary>The elements of all fighters who began on this side. Their bonuses stay the same when fighters fall or return.</summary>
    internal List<string> Elements { get; init; } = [];

    /// <summary>The fighters on the field, from the front to the back.</summary>
    public readonly List<Character> fighterList = [];
    public readonly List<Character> fighterDeadList = [];

    /// <summary>The same side in a copy of the battle.</summary>
    internal Player Copy(PlayCore battle)
    {
        var copy = new Player(battle, side) { HasPushed = HasPushed, LastAim = LastAim, AI = AI, Elements = Elements, _sortIn = _sortIn };
        copy.fighterList.AddRange(fighterList.Select(fighter => fighter.Copy(battle, copy)));
        copy.fighterDeadList.AddRange(fighterDeadList.Select(fighter => fighter.Copy(battle, copy)));
        _ai.GiveMemory(copy._ai);
        return copy;
    }

    internal void StartInteraction(Character fighter)
    {
        (_playing, _wait) = (fighter, 0);
        core.log?.SaveLog($"player{side}:StartInteraction from {fighter.ID}");
        core.log?.SaveLog("StartInteraction");
        core.log?.SaveLog("PlayerInteractionState.CheckingPlayerReady");
        core.view.TurnStarted(fighter);
    }

    internal void StopInteraction() => _playing = null;

    /// <summary>Switches between a person and the scripts, at any time.</summary>
    public void SetAutoBattle(bool on)
    {
        if (AI == on) return;
        AI = on;
        core.AskAgain(this);
    }

    internal void Update(float time)
    {
        if (_playing is not null && (_wait -= time) <= 0) Interact(_playing);
        if (_sortIn >= 0 && (_sortIn -= time) < 0) SortPlayerFigther();
    }

    /// <summary>Waits until the field is at rest, lets fighters with full spirit rage, and then asks for a choice.</summary>
    void Interact(Character fighter)
    {
        _wait = ReadyCheck;
        if (!fighter.IsStanding)
        {
            _playing = null;
            core.EndTurn();
            return;
        }
        if (!core.ComesToRest()) return;
        core.log?.SaveLog("playerInteractionState = PlayerInteractionState.Interaction");
        if (core.LetFullSpiritsRage())
        {
            _wait = RageShow;
            return;
        }

        _playing = null;
        core.log?.SaveLog("PlayerInteractionState.Interaction");
        if (fighter.isPanic)
        {
            core.sound.PlaySFX("GAME_KEEPITUP");
            core.sound.PlaySFX("GAME_BUFF");
            core.EndTurn();
        }
        else
        {
            core.log?.SaveLog(AI ? "ProcessPlayerAI" : "ProcessPlayerHuman");
            core.AwaitChoice(fighter);
        }
        core.log?.SaveLog("playerInteractionState = PlayerInteractionState.None");
    }

    /// <summary>Asks the fighter's script, without carrying out its choice.</summary>
    internal Choice Decide(Character fighter) => _ai.Process(fighter);

    /// <summary>What a fighter's script would choose if it was its turn now, also while a person plays it.</summary>
    public Choice Foresee(Character fighter) => _ai.Foresee(fighter);

    /// <summary>Sends all fighters to their places as soon as none is moving.</summary>
    public void SortFigther() => _sortIn = SortDelay;

    /// <summary>Like <see cref="SortFigther"/>, but without the delay.</summary>
    internal void TakePlaces()
    {
        if (_sortIn < 0) return;
        _sortIn = -1;
        SortPlayerFigther();
    }

    void SortPlayerFigther()
    {
        // Ultimates and combinations are announced before they strike. Their changes of place are shown afterwards.
        if (!core.IsAllFighterIdleState() || core.GetNowTurnFighter() is { IsActing: true })
        {
            _sortIn = SortDelay;
            return;
        }
        Character.SortByPosition(fighterList);
        foreach (var fighter in fighterList) fighter.SetUpdatePositionInTeam();
    }

    /// <summary>Closes gaps in the team. A big fighter takes several places.</summary>
    public void ReAssignPositionInTeam()
    {
        var place = 0;
        foreach (var fighter in fighterList)
        {
            fighter.positionInTeam = place;
            place += fighter.size;
        }
    }
}
