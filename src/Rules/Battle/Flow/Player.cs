namespace Dorvane.Rules.Battle;

/// <summary>One side of a battle: its fighters, and whoever chooses for them.</summary>
public sealed partial class Player(PlayCore core, int side)
{
    const float SortDelay = .3f, ReadyCheck = .1f, RageShow = 1;

    readonly PlayerAI _ai = new(core);
    Character? _playing;
    float _wait, _sortIn = -1;

    public int side { get; } = side;

    /// <summary>A person leads this side, also while it plays on its own.</summary>
    internal bool IsLedByPerson => side == 1 || core.Kind.IsLive;

    /// <summary>The side plays on its own. A person can hand over and take back at any time.</summary>
    public bool AI { get; internal set; }

    /// <summary>The fighters on the field, from the front to the back.</summary>
    public readonly List<Character> fighterList = [];
    public readonly List<Character> fighterDeadList = [];

    internal void StartInteraction(Character fighter)
    {
        (_playing, _wait) = (fighter, 0);
        core.log?.SaveLog($"player{side}:StartInteraction from {fighter.ID}");
        core.log?.SaveLog("StartInteraction");
        core.log?.SaveLog("PlayerInteractionState.CheckingPlayerReady");
        core.view.TurnStarted(fighter);
    }

    internal void StopInteraction() => _playing = null;

    /// <summary>Hands the side to the other kind of player, at any moment.</summary>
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

    /// <summary>Waits until the field is quiet, lets full spirits rage, and then asks for a choice.</summary>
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

    /// <summary>What the fighter's script wants. Nothing has happened yet.</summary>
    internal Choice Decide(Character fighter) => _ai.Process(fighter);

    /// <inheritdoc cref="PlayCore.Foresee"/>
    internal Choice Foresee(Character fighter) => _ai.Foresee(fighter);

    /// <summary>Everybody walks to its place as soon as nobody moves any more.</summary>
    public void SortFigther() => _sortIn = SortDelay;

    /// <summary>Does not wait for the moment of <see cref="SortFigther"/>.</summary>
    internal void TakePlaces()
    {
        if (_sortIn < 0) return;
        _sortIn = -1;
        SortPlayerFigther();
    }

    void SortPlayerFigther()
    {
        // A great attack is announced while everybody still stands: what it does to the order is seen when it has struck.
        if (!core.IsAllFighterIdleState() || core.GetNowTurnFighter() is { IsActing: true })
        {
            _sortIn = SortDelay;
            return;
        }
        Character.SortByPosition(fighterList);
        foreach (var fighter in fighterList) fighter.SetUpdatePositionInTeam();
    }

    /// <summary>Closes the gaps. A big fighter takes several places.</summary>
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
