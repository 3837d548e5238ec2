using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>Decides when the player's team fights automatically, and when the player has to lead it again.</summary>
public sealed class AutoPlay(GameHost game, BattleWorld world, PlayScene scene, Announcements news)
{
    /// <summary>Whoever wanted to stop automatic play just when it stopped by itself doesn't start it again, in seconds.</summary>
    const float Overlap = .5f;

    /// <summary>Below this share of its HP, a fighter needs the player. Less could be lost before anybody of the team acts again.</summary>
    const float BadlyHurt = .5f;

    const string LeavesBoss = "AUTO leaves the last boss to you", StillRisky = "This could still go wrong", InDanger = "is in danger";

    readonly Hunt _hunt = new(game, world);
    PlayCore _battle = null!;
    Lookout _lookout = null!;

    /// <summary>Whoever hasn't won the first street yet wants to fight, and isn't asked to leave that to the team before its leader has fallen.</summary>
    bool _isFirstFight;

    /// <summary>The team would finish this wave without a danger, as long as the player doesn't lead it elsewhere.</summary>
    bool _isSafe;

    /// <summary>Why automatic play has stopped by itself in this wave, and after how many choices. Empty once it goes on. Whoever goes on at once isn't called again until Wave is over.</summary>
    (string Reason, int Choices, int Wave) _stop = ("", 0, 0);

    /// <summary>Why automatic play stopped last and the player is called, and when it stopped.</summary>
    (string Reason, double Time) _lastCall = ("", -Overlap);

    /// <summary>Automatic play has stopped by itself, and the player hasn't been called yet.</summary>
    bool _isCallDue;

    /// <summary>The last wave in which the team fights on whatever happens: the player has switched automatic play on again without an answer to what had stopped it.</summary>
    int _warnedUntil;

    /// <summary>Who the player knows to be badly hurt, and the fewest HP that he has seen them with.</summary>
    readonly Dictionary<Character, int> _hurt = [];

    /// <summary>After how many choices the player has switched automatic play on.</summary>
    int _start;

    /// <summary>The player's side of the battle.</summary>
    public Player Own => world.OwnSide == 1 ? _battle.player1 : _battle.player2;

    /// <summary>The player can switch automatic play on and off.</summary>
    public bool IsOffered { get; set; } = true;

    /// <summary>The player's team fights automatically. Off at the beginning of every stage.</summary>
    public bool IsOn => Own.AI;

    /// <summary>The team plays automatically, but only until this wave is won or somebody is in danger.</summary>
    public bool IsFinishing { get; private set; }

    /// <summary>The enemies of this wave have lost heart and are no danger. Then the player can only let the team finish the wave.</summary>
    public bool CanFinish { get; private set; }

    /// <summary>The player can choose whom the automatic team strikes.</summary>
    public bool CanHunt => IsOn && IsOffered && _battle is { gameEnd: false, Kind.IsArena: false };

    /// <summary>The enemy whom the automatic team strikes.</summary>
    public Character? Prey => _hunt.Prey;

    /// <summary>Why automatic play has stopped by itself. Empty once the player has made a choice, which may have ended a danger.</summary>
    public string ReasonOfStop => _stop.Reason.Length > 0 && _battle.Choices.Skip(_stop.Choices).Any(static choice => !choice.ByScript) ? "" : _stop.Reason;

    /// <summary>The same, but empty while the player is called with these words: nobody has to read them twice at once.</summary>
    public string MissedReason => news.IsCalling ? "" : ReasonOfStop;

    /// <summary>The battle waits until it is known whether somebody is in danger.</summary>
    public bool IsLookingAhead { get; private set; }

    public void Begin(PlayCore battle)
    {
        (_battle, _lookout) = (battle, new(battle, world.Cast, () => scene.Apart()));
        _isFirstFight = Habits.IsBeginner(battle, streets: 1) && game.Backend.Stages.GetStageResultRate(battle.currentStage!.stageId) == 0;
        StartWave();
        var kind = battle.Kind;
        if (kind.IsLive) Save(false);
        // Arena fights have no automatic play, and whoever is tried out is led by the player.
        if (battle.Soloist is not null || kind.IsArena && kind.Pvp != PvpType.AI_VS_AI) IsOffered = false;
        else if (kind.IsArena && game.Settings.GetString(SavedKeys.AutoBattler(game.Session)) == "TRUE") Own.SetAutoBattle(true);
    }

    public void StartWave()
    {
        (CanFinish, _isSafe, _isCallDue, _stop.Reason) = (false, false, false, "");
        if (IsFinishing) Finish(false);
        if (IsOn && world.Cast.CallsPlayer) HandOver(LeavesBoss);
        else if (IsOn) _ = LookForDefeat();
    }

    public void StartTurn()
    {
        JudgeDanger();
        if (!IsOffered || world.Turns.Current is not { } turn || !world.IsOwn(turn)) return;
        if (IsOn && !IsFinishing)
        {
            // A team that could finish the wave without a danger needs nobody's help.
            if (!CanFinish) _ = LookForLoss();
        }
        else if (world.Disheartened == false) _ = LookForEnd();
    }

    // The button

    /// <summary>Switches automatic play on or off, or lets the team finish the wave.</summary>
    public void Switch()
    {
        if (IsFinishing || CanFinish && !IsOn)
        {
            Finish(!IsFinishing);
            return;
        }
        // It is off now, as the player wanted.
        if (!IsOn && game.Clock.Now - _lastCall.Time < Overlap) return;
        _warnedUntil = WarnedUntil;
        Set(!IsOn);
        if (!IsOn) return;
        Own.fighterList.ForEach(NoteWound);
        _start = _battle.Choices.Count;
        news.EndCall();
        StartTurn();
    }

    void Finish(bool on)
    {
        IsFinishing = on;
        Lead(on);
    }

    void Set(bool on)
    {
        game.Settings.SetInt(SavedKeys.AutoExplained(game.Session), 1);
        Lead(on);
        Save(on);
    }

    void Lead(bool on)
    {
        if (on) _stop.Reason = "";
        Own.SetAutoBattle(on);
    }

    void Save(bool on) => game.Settings.SetString(SavedKeys.AutoBattler(game.Session), on ? "TRUE" : "FALSE");

    // Calls to the player

    /// <summary>Returns the choice to the player, who is called at the team's next turn.</summary>
    /// <param name="wave">The one in which the danger lies, if that isn't this one.</param>
    void HandOver(string reason, int wave = 0)
    {
        Set(false);
        PlanCall(reason, wave);
    }

    /// <summary>For a moment, a late press doesn't start automatic play again.</summary>
    void PlanCall(string reason, int wave = 0) => (_isCallDue, _stop, _lastCall) = (true, (reason, _battle.Choices.Count, Math.Max(wave, _battle.wave)), (reason, game.Clock.Now));

    /// <summary>Calls the player if automatic play has stopped by itself. False if it hasn't.</summary>
    public bool CallPlayer()
    {
        var calls = _isCallDue && !IsOn;
        _isCallDue = false;
        if (!calls) return false;
        news.CallPlayer(_lastCall.Reason);
        return true;
    }

    // What lies ahead

    /// <summary>The same as <see cref="_warnedUntil"/>, if automatic play went on now.</summary>
    int WarnedUntil => ReasonOfStop.Length > 0 ? Math.Max(_warnedUntil, _stop.Wave) : _warnedUntil;

    bool IsWarned => _battle.wave <= WarnedUntil;
    bool HasLookout => world.HasPlayer && _battle.Kind.IsStage;
    bool IsAt(int wave) => _battle.wave == wave && !_battle.gameEnd && !scene.Left.IsCancellationRequested;

    /// <param name="loss">The HP that a blow is about to take.</param>
    bool IsBadlyHurt(Character fighter, int loss = 0) => fighter is { IsStanding: true, isDummy: false } && fighter.HP - loss < BadlyHurt * fighter.maxHP;

    void NoteWound(Character fighter)
    {
        if (IsBadlyHurt(fighter)) _hurt[fighter] = Math.Min(fighter.HP, _hurt.GetValueOrDefault(fighter, fighter.HP));
    }

    /// <summary>The player has seen the fighter at least as badly hurt, and has left it to the team all the same. Only more than that is news.</summary>
    bool IsOldWound(Character fighter) => _hurt.TryGetValue(fighter, out var health) && fighter.HP >= health;

    /// <summary>What everybody can see: a sign over somebody's head says that the next blow can take the last HP, something huge is about to hurt somebody badly, or a bar is nearly empty. Null if all are well, or on a stage that the player has mastered.</summary>
    (Character Fighter, string Words)? FindWhoNeedsHelp(Character turn)
    {
        if (world.Cast.IsMastered) return null;
        // A shield or a heal only halves what an enemy holds over its head.
        // Whoever has just switched it on sees the same sign, but has to answer something huge.
        var danger = Danger.Find(turn) is { } next && (next.Striker.HeavyBlow > 0 || _battle.Choices.Count > _start || !IsOldWound(next.Victim)) ? next : null;
        if ((danger?.Victim ?? ComingTurn.FindAimed(turn)?.Losses.Find(one => IsBadlyHurt(one.Target, one.Loss.High)).Target) is { } victim) return (victim, InDanger);
        return Own.fighterList.Find(mate => IsBadlyHurt(mate) && !_hurt.ContainsKey(mate)) is { } hurt ? (hurt, "has lost half the HP") : null;
    }

    /// <summary>Hands over while the player can still help somebody whom automatic play would lose.</summary>
    async Task LookForLoss()
    {
        if (!HasLookout || IsWarned || IsLookingAhead) return;
        var wave = _battle.wave;
        IsLookingAhead = true;
        try
        {
            var worry = FindWhoNeedsHelp(world.Turns.Current!) ?? (await _lookout.SeesLoss(IsOldWound) is { } loser ? (loser, InDanger) : null);
            if (worry is not var (fighter, words) || !IsOn || !IsAt(wave)) return;
            NoteWound(fighter);
            HandOver($"AUTO stopped: {world.NameOf(fighter)} {words}");
        }
        finally
        {
            IsLookingAhead = false;
        }
    }

    /// <summary>Hands over before automatic play loses the battle.</summary>
    async Task LookForDefeat()
    {
        var wave = _battle.wave;
        if (!HasLookout || IsWarned || await _lookout.SeesDefeat() is not { } victor || !IsOn || !IsAt(wave)) return;
        HandOver(victor.Core.wave > wave ? "AUTO would lose the next wave" : $"AUTO would lose to {FighterWords.NameOf(victor)}", victor.Core.wave);
    }

    /// <summary>Offers to finish a wave that looks dangerous, but isn't.</summary>
    async Task LookForEnd()
    {
        var (wave, choices) = (_battle.wave, _battle.Choices.Count);
        var isSafe = HasLookout && await _lookout.SeesEnd();
        if (!IsAt(wave) || _battle.Choices.Count != choices) return;
        _isSafe = isSafe;
        JudgeDanger();
    }

    /// <summary>Decides whether the wave can be left to the team, and returns the choice to the player when somebody is in danger.</summary>
    void JudgeDanger()
    {
        var couldFinish = CanFinish;
        CanFinish = IsOffered && (!_isFirstFight || _battle.IsLastWave) && world.Disheartened == false && (_isSafe && Prey is null || Rout.IsSafe(Own));
        if (couldFinish == CanFinish || !IsFinishing) return;
        Finish(false);
        PlanCall(StillRisky);
    }

    // Leading the automatic team

    /// <summary>Sends the team against an enemy.</summary>
    public void SendTeam(Character enemy)
    {
        if (!CanHunt || world.IsOwn(enemy) || !enemy.IsStanding) return;
        _hunt.Choose(enemy);
        ThinkAgain();
    }

    /// <summary>Sends the team against the next enemy to the left or right.</summary>
    public void SendTeamOn(int step)
    {
        if (!CanHunt) return;
        _hunt.ChooseNext(_battle.GetEnemies(world.OwnSide), step);
        ThinkAgain();
    }

    /// <summary>The fighter who is about to act decides anew.</summary>
    void ThinkAgain()
    {
        Own.SetAutoBattle(false);
        Own.SetAutoBattle(true);
    }

    /// <summary>
    /// The choice that is made in place of a script's: the player has sent the team against an enemy, or lets it finish the wave, or there is a better one. Null if the script is right.
    /// </summary>
    public Choice? Redirect(Character fighter, Choice planned)
    {
        if (!CanHunt || !world.IsOwn(fighter)) return null;
        if (Prey is null && IsFinishing) return Rout.FindBlow(fighter);
        var better = AutoChoice.Find(fighter, world.Cast, planned, Prey);
        if (better?.Type == SkillDecision.DecisionType.MOVE) world.Find(fighter)?.Tell("SWAPS PLACES");
        else if (better is not null && fighter.itemSkill is { } item && better.Skill == item.ID) world.Find(fighter)?.Tell($"ITEM USED: {item.name}");
        return better;
    }

    /// <summary>When automatic play stops by itself.</summary>
    public string SayHowLong() => !HasLookout || IsWarned && _battle.IsLastWave ? "AUTO fights until you stop it"
        : IsWarned ? "AUTO fights on in this wave"
        : world.Cast.CallsPlayerLater ? "AUTO stops for the last boss or danger" : "AUTO stops if anyone is in danger";

    /// <summary>Whom the team strikes, or how to choose that. Empty for whoever knows it.</summary>
    public string SayWhom() => _hunt.Say();
}
