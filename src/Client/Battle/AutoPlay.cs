using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>
/// Decides when the player's team fights automatically. It stops for the last boss, and before a defeat.
/// Turns in which a star can be saved are the player's. Its button stays lit meanwhile, because it goes on afterwards. On mastered stages it only stops before a defeat.
/// </summary>
public sealed class AutoPlay(GameHost game, BattleWorld world, PlayScene scene, Announcements news)
{
    /// <summary>A click that comes so soon after automatic play has stopped by itself was meant to stop it, and doesn't start it again, in seconds.</summary>
    const float Overlap = .5f;

    PlayCore _battle = null!;

    /// <summary>The player hasn't won the first street yet. Beginners want to fight, so FINISH WAVE is only offered in the last wave.</summary>
    bool _isFirstFight;

    /// <summary>Why automatic play has stopped by itself, when, and after how many choices.</summary>
    (string Reason, double Time, int Choices) _stop = ("", -Overlap, 0);
    bool _isCallDue;

    /// <summary>The fighter that the player can save in this turn, and how. Automatic play goes on after it.</summary>
    Rescue? _rescue;

    /// <summary>The last wave that the player leaves to the team, though it would lose.</summary>
    int _lastAcceptedWave;

    Character? _prey;
    Task? _forecast;

    /// <summary>The player's side of the battle.</summary>
    public Player Own => world.OwnSide == 1 ? _battle.player1 : _battle.player2;

    /// <summary>The player can switch automatic play on and off.</summary>
    public bool IsOffered { get; set; } = true;

    /// <summary>The player's team fights automatically. Off at the beginning of every stage.</summary>
    public bool IsOn => Own.AI;

    /// <summary>Automatic play is on, or leaves only this turn to the player.</summary>
    public bool GoesOn => IsOn || _rescue is not null;

    /// <summary>The team plays automatically, but only until this wave is won or a fighter is in danger.</summary>
    public bool IsFinishing { get; private set; }

    /// <summary>The enemies of this wave have lost heart and are no danger. Then the player can only let the team finish the wave.</summary>
    public bool CanFinish { get => field && _battle.GetEnemies(world.OwnSide).Exists(static enemy => enemy.IsStanding); private set; }

    /// <summary>The battle waits until it is known whether the team would lose.</summary>
    public bool IsLookingAhead => _forecast is { IsCompleted: false };

    /// <summary>The player can choose the enemy that the automatic team strikes.</summary>
    public bool CanHunt => IsOn && IsOffered && _battle is { gameEnd: false, Kind.IsArena: false };

    /// <summary>The enemy against which the player has sent the automatic team, until it falls.</summary>
    public Character? Prey => _prey is { IsStanding: true } ? _prey : null;

    /// <summary>Why automatic play has stopped by itself. Empty once the player has made a choice, which may have ended a danger.</summary>
    public string ReasonOfStop => _battle.Choices.Skip(_stop.Choices).Any(static choice => !choice.ByScript) ? "" : _stop.Reason;

    /// <summary>The rescue for which the player is called, until he has made a choice.</summary>
    internal Rescue? Rescue => ReasonOfStop.Length > 0 ? _rescue : null;

    bool HasPlayer => world.HasPlayer && _battle.Kind.IsStage;

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        _isFirstFight = FirstStreets.Include(battle, streets: 1) && game.Backend.Stages.GetStageResultRate(battle.currentStage!.stageId) == 0;
        StartWave();
        var kind = battle.Kind;
        if (kind.IsLive) Save(false);
        // Arena fights have no automatic play.
        if (kind.IsArena && kind.Pvp != PvpType.AI_VS_AI) IsOffered = false;
        else if (kind.IsArena && game.Settings.GetString(SavedKeys.AutoBattler(game.Session)) == "TRUE") Own.SetAutoBattle(true);
    }

    public void StartWave()
    {
        (CanFinish, _isCallDue, _stop.Reason) = (false, false, "");
        EndRescue();
        if (IsFinishing) Finish(false);
        if (IsOn && world.Cast.CallsPlayer) Stop("AUTO leaves the last boss to you");
        else if (IsOn) _forecast = LookForDefeat();
    }

    public void StartTurn()
    {
        // After an item, the fighter still has the turn. It is only left to the player while there is danger.
        if (world.Turns.Current is not { usingCombatItem: true } helper || Battle.Rescue.Find(helper) is null) EndRescue();
        CanFinish = IsOffered && (!_isFirstFight || _battle.IsLastWave) && world.Knockouts.IsRout && AutoChoice.CanFinish(Own);
        if (IsFinishing && world.Turns.Current is { } next && world.IsOwn(next) && AutoChoice.FindThreat(next) is var (victim, striker))
        {
            Finish(false);
            Call($"{world.NameOf(victim)} could fall to {world.NameOf(striker)}");
        }
        if (IsOn && HasPlayer && !world.Cast.IsMastered && world.Turns.Current is { } turn && world.IsOwn(turn)) AskForRescue(turn);
    }

    /// <summary>Leaves the turn to the player if it can save a star that the team would lose.</summary>
    void AskForRescue(Character turn)
    {
        if (Battle.Rescue.Find(turn) is not { } rescue) return;
        _rescue = rescue;
        Own.SetAutoBattle(false);
        Call($"Save {world.NameOf(rescue.Victim)}{(rescue.Striker is { } striker ? " from " + world.NameOf(striker) : "")}, then AUTO goes on");
    }

    /// <summary>The turn is over in which the player could save a fighter.</summary>
    void EndRescue()
    {
        if (_rescue is null) return;
        _rescue = null;
        LetTeamFight(true);
        _forecast = LookForDefeat();
    }

    // The button

    /// <summary>Switches automatic play on or off, or lets the team finish the wave.</summary>
    public void Switch()
    {
        if (_rescue is not null)
        {
            (_rescue, _stop.Reason) = (null, "");
            Set(false);
        }
        else if (!IsOn && game.Clock.Now - _stop.Time < Overlap) game.Screen.Toast("AUTO has just stopped.");
        else if (IsFinishing || CanFinish && !IsOn) Finish(!IsFinishing);
        else
        {
            if (ReasonOfStop.Length > 0) _lastAcceptedWave = Math.Max(_lastAcceptedWave, _battle.wave + 1);
            Set(!IsOn);
            if (!IsOn) return;
            news.EndCall();
            StartTurn();
            _forecast = LookForDefeat();
        }
    }

    void Finish(bool on)
    {
        IsFinishing = on;
        LetTeamFight(on);
    }

    void Set(bool on)
    {
        game.Settings.SetInt(SavedKeys.AutoExplained(game.Session), 1);
        LetTeamFight(on);
        Save(on);
    }

    void LetTeamFight(bool on)
    {
        if (on) _stop.Reason = "";
        Own.SetAutoBattle(on);
    }

    void Save(bool on) => game.Settings.SetString(SavedKeys.AutoBattler(game.Session), on ? "TRUE" : "FALSE");

    // Calls to the player

    void Stop(string reason)
    {
        _rescue = null;
        Set(false);
        Call(reason);
    }

    /// <summary>Calls the player at the team's next turn.</summary>
    void Call(string reason) => (_isCallDue, _stop) = (true, (reason, game.Clock.Now, _battle.Choices.Count));

    /// <summary>Calls the player if automatic play has stopped by itself. False if it hasn't.</summary>
    public bool CallPlayer()
    {
        var calls = _isCallDue && !IsOn;
        _isCallDue = false;
        if (calls) news.CallPlayer(_stop.Reason);
        return calls;
    }

    /// <summary>Stops automatic play if it would lose this wave or the next one. If the player starts it again, it may lose.</summary>
    async Task LookForDefeat()
    {
        var wave = _battle.wave;
        if (!HasPlayer || wave <= _lastAcceptedWave || await FindVictor() is not { } victor) return;
        if ((IsOn || _rescue is not null) && _battle.wave == wave && !_battle.gameEnd && !scene.Left.IsCancellationRequested)
            Stop(victor.Core.wave > wave ? "AUTO would lose the next wave" : $"AUTO would lose to {FighterWords.NameOf(victor)}");
    }

    /// <summary>Fights on in the background, with the same end as the real fight, and finds the enemy who wins. Null if the team does. A last boss who comes next is left to the player.</summary>
    async Task<Character?> FindVictor()
    {
        var (setup, choices, lastWave) = (scene.Apart(), _battle.Choices.ToList(), _battle.wave + (world.Cast.CallsPlayerNext ? 0 : 1));
        var end = await Task.Run(() => Repetition.GoOn(setup, choices, lastWave, static fighter => AutoChoice.Find(fighter)));
        return end is { gameEnd: true, HasWon: false } ? end.player2.fighterList.FindAll(static enemy => enemy.IsStanding).MaxBy(static enemy => enemy.HP) : null;
    }

    // Leading the automatic team

    /// <summary>Sends the team against an enemy. A second click on it changes nothing, because impatient players click again and again.</summary>
    public void SendTeam(Character enemy)
    {
        if (!CanHunt || world.IsOwn(enemy) || !enemy.IsStanding) return;
        _prey = enemy;
        game.Sound.PlaySFX("UI_TRAIT");
        world.Find(enemy)?.Tell("TARGET");
        // Lets the fighter who is about to act choose again.
        Own.SetAutoBattle(false);
        Own.SetAutoBattle(true);
    }

    /// <summary>Sends the team against the next enemy to the left or right.</summary>
    public void SendTeamOn(int step)
    {
        var enemies = _battle.GetEnemies(world.OwnSide).Where(static enemy => enemy.IsStanding).OrderBy(enemy => world.Seen(enemy.Position).X).ToList();
        if (enemies.Count == 0) return;
        var now = Prey is { } prey ? enemies.IndexOf(prey) : step > 0 ? -1 : 0;
        SendTeam(enemies[(now + step + enemies.Count) % enemies.Count]);
    }

    /// <summary>
    /// The choice that is made in place of a script's. Null if the script is right.
    /// </summary>
    public Choice? Redirect(Character fighter, Choice planned)
    {
        if (!CanHunt || !world.IsOwn(fighter)) return null;
        if (Prey is null && IsFinishing) return AutoChoice.Finish(fighter);
        var better = AutoChoice.Find(fighter, planned, Prey);
        if (better?.Type == SkillDecision.DecisionType.MOVE) world.Find(fighter)?.Tell("SWAPS PLACES");
        return better;
    }

    /// <summary>When automatic play stops by itself.</summary>
    public string SayHowLong() => !HasPlayer || world.Cast.IsMastered ? "AUTO fights until you stop it"
        : $"AUTO leaves a turn to you that can save a star{(world.Cast.CallsPlayerLater ? ", and the last boss" : "")}";
}
