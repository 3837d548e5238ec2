namespace Dorvane.Rules.Battle;

/// <summary>One side of a battle: its fighters, and whoever chooses for them.</summary>
public sealed partial class Player(PlayCore core, int side)
{
    const float SortDelay = .3f, ReadyCheck = .5f, RageShow = 1, AiThinks = .8f;

    readonly PlayerAI _ai = new(core);
    Character? _playing;
    float _wait, _sortIn = -1;

    public int side { get; } = side;

    /// <summary>The side plays on its own. A person can hand over and take back at any time.</summary>
    public bool AI { get; set; }

    /// <summary>The fighters on the field, from the front to the back.</summary>
    public readonly List<Character> fighterList = [];
    public readonly List<Character> fighterDeadList = [];

    internal void StartInteraction(Character fighter)
    {
        _playing = fighter;
        _wait = AI ? AiThinks : 0;
        core.view.TurnStarted(fighter);
    }

    /// <summary>Nobody's turn is open any more: an answer that comes later would end somebody else's.</summary>
    internal void StopInteraction() => _playing = null;

    /// <summary>Hands the fighter whose turn has begun to the other kind of player.</summary>
    public void SetAutoBattle(bool on)
    {
        if (AI == on) return;
        AI = on;
        if (!core.IsWaitingForChoice || core.GetNowTurnFighter() is not { } fighter || fighter.player != this) return;
        core.StopAsking();
        StartInteraction(fighter);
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
        if (!core.IsAllFighterIdleState()) return;
        if (core.LetFullSpiritsRage())
        {
            _wait = RageShow;
            return;
        }

        _playing = null;
        if (fighter.isPanic)
        {
            core.sound.PlaySFX("GAME_KEEPITUP");
            core.sound.PlaySFX("GAME_BUFF");
            core.EndTurn();
        }
        else if (AI) Decide(fighter);
        else core.Ask(this, fighter);
    }

    void Decide(Character fighter)
    {
        try
        {
            _ai.Process(fighter);
        }
        finally
        {
            // A script that fails must not stop the battle.
            if (!core.HasActed) core.EndTurn();
        }
    }

    /// <summary>Everybody walks to its place as soon as nobody moves any more.</summary>
    public void SortFigther() => _sortIn = SortDelay;

    void SortPlayerFigther()
    {
        if (!core.IsAllFighterIdleState())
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
