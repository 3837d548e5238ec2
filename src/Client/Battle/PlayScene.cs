using System.Diagnostics;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Dialog = Dorvane.Client.Tutorial.Dialog;

namespace Dorvane.Client.Battle;

/// <summary>A battle: the rules play, the world shows them, and the panel asks the player.</summary>
public sealed partial class PlayScene(GameHost game) : Scene(game), IBattleView
{
    const string SpeedKey = "GameSpeed";

    /// <summary>How long a boss is introduced, in seconds.</summary>
    const float BossTime = 1.7f, BossTimeWithWords = 3.8f;

    /// <summary>Seconds from the warning until a boss is introduced, if the stage itself doesn't announce it.</summary>
    const float BossEntrance = 3.3f;

    /// <summary>The song that waves with a boss have.</summary>
    const string BossMusic = "STG009";

    /// <summary>From the start of a wave without a warning until its leader is introduced.</summary>
    const float LeaderEntrance = 2;

    /// <summary>How long the word is shown that opens the fight.</summary>
    const float OpeningTime = 1.1f;

    /// <summary>How many seconds before a script's choice the player's own one for the same fighter is made.</summary>
    const float BeforeScript = .1f;

    ulong _seed = game.Options.Seed ?? (ulong)Random.Shared.NextInt64();
    readonly EffectSheets _effects = game.Effects.Get("battle", () => new(game.Pictures));

    BattleWorld _world = null!;
    UIPlayCore _panel = null!;
    PlayCore _battle = null!;
    Pace _pace = null!;
    FightRecord _record = null!;
    Encounter _encounter = null!;
    BaseStage _stage = null!;
    Cast _cast = null!;
    List<Fighter> _team = [];

    /// <summary>What the fighters take into the fight. The player's own items get fewer with each use, but a repetition needs all of them.</summary>
    Dictionary<int, Item> _packed = [];

    /// <summary>The opponents in the tutorial's practice battle. Empty in all other battles.</summary>
    List<Fighter> _partners = [];
    TutorialController? _tutorial;
    IReadOnlyList<Dialog> _script = [];

    /// <summary>What the fighter who plays automatically is about to do.</summary>
    Choice? _planned;
    bool _isBossSpeaking, _isLeaving;

    public override bool HasCurtain => true;

    public override string Prospect => _cast is null || _stage.hasTutorial || _stage.isTournament || _encounter.Opponents is not null ? base.Prospect
        : $"{Cast.MasterOf(_stage).monsterName.ToUpperInvariant()} IS WAITING";

    public PlayCore Battle => _battle;
    public UIPlayCore Panel => _panel;
    public BattleWorld World => _world;
    public TutorialController? Tutorial => _tutorial;

    /// <inheritdoc cref="FightRecord.Seconds"/>
    public float Seconds => _record.Seconds;

    public override void Start()
    {
        _panel = new(Game, _world, this);
        Root.Widgets.Add(_panel.Root);
        Game.Sound.GameStart();
        _battle = new((_isWarmUp ? Alone(SetUp(_stage)) : SetUp(_stage)) with
        {
            AutoBattle = _isWarmUp || _encounter.Kind.Pvp == PvpType.AI_VS_AI,
            View = this,
            Sound = _isWarmUp ? IBattleSound.Silent : new BattleSound(Game.Sound),
            Log = _isWarmUp ? null : BattleTrace.Begin(Game.Options),
            Failed = static fault => Trace.TraceError(fault.ToString()),
        });
        (_pace, _record) = (new(_battle, _world, _panel), new(_battle, _world));
        if (!_isWarmUp) OpenFight.Begin(Game, _encounter);
        Continue();
        _panel.Begin(_battle);
        StartArena();
        if (_stage.hasTutorial && !_isWarmUp) _tutorial = new(Game, _script, _panel, _battle, _world, new(this, _effects, Apart(_partners)), Root);
    }

    /// <summary>The set-up of the battle without a view.</summary>
    BattleSetup SetUp(BaseStage stage) => new()
    {
        Seed = _seed,
        Content = Game.Content,
        Team = _team,
        Stage = stage,
        StartAtWave = _encounter.StartAtWave,
        Opponents = _encounter.Opponents,
        Recruits = _encounter.Recruits,
        Kind = _encounter.Kind,
        Settings = _encounter.Live?.Settings ?? _encounter.Terms?.Settings ?? Game.Session.consul ?? new(),
    };

    public bool IsFast => Game.Settings.GetFloat(SpeedKey, 1) > 1;

    public void SetSpeed(float speed)
    {
        Game.Settings.SetFloat(SpeedKey, speed);
        Clock.Scale = Speed;
    }

    /// <summary>Pauses the battle, except in the arena.</summary>
    public void Pause()
    {
        if (!_encounter.Kind.IsArena) Clock.Scale = 0;
    }

    public void Continue() => Clock.Scale = Speed;

    /// <summary>Live battles always run at normal speed, and so does the end of every battle.</summary>
    float Speed => _encounter.Kind.IsLive || _battle.gameEnd ? 1 : Game.Settings.GetFloat(SpeedKey, 1);

    public override void Update(float seconds)
    {
        if (!_battle.gameEnd && _tutorial is not { IsExplaining: true }) _record.CountTime(Clock.Delta, Clock.Scale);
        _world.IsRushed = _panel.Auto.IsFinishing;
        var pace = _pace.Find(seconds);
        var time = Clock.Delta * pace;
        _world.Tempo.Run(Clock.Scale, pace);
        // Even in a long frame, a blow, its number and its standstill follow each other in short steps.
        var steps = (int)MathF.Ceiling(time / PlayCore.StepTime);
        for (var step = 0; step < steps; step++) Advance(time / steps);
        UpdateArena(seconds);
        // The key or click that ends the practice fight must not also strike.
        var isSeen = _tutorial?.Practice is null;
        _panel.Choice.IsGuided = _tutorial is { IsGuiding: true };
        _tutorial?.Update(seconds, time);
        _panel.Update(seconds, time);
        if (isSeen && !_isWarmUp) _panel.Listen(seconds);
    }

    /// <summary>Advances the battle, and then what is seen of it.</summary>
    void Advance(float seconds)
    {
        var practice = _tutorial?.Practice;
        var time = (practice?.World ?? _world).Tempo.Slow(seconds);
        _world.Tempo.CountDown(time);
        // Before the first turn, the battle goes on during the introduction, unless the boss has something to say.
        if (_panel.Auto.IsLookingAhead || _world.Tempo.HoldsTurn && (_world.Turns.Current is not null || _isBossSpeaking)) _world.Step(time);
        else _battle.Advance(time * _pace.OfWaits);
        if (practice is not null)
        {
            practice.Advance(seconds, time);
            return;
        }
        _world.Between = _battle.Between;
        _world.Update(seconds, time);
    }

    public override void Draw(SpriteBatch sprites)
    {
        if (_tutorial?.Practice is { } practice)
        {
            practice.Draw(sprites);
            return;
        }
        _world.Draw();
        // What has happened to a fighter is read before what could happen next.
        _panel.DrawMarks(sprites);
        _world.DrawSigns(_panel.ShowsBars);
    }

    public override void GoBack()
    {
        if (!(_tutorial?.Practice?.Panel ?? _panel).Choice.TakeBack()) _panel.OpenPause();
    }

    /// <summary>Closing the window loses the fight. Whoever closes it again during the question means it.</summary>
    public override bool AsksToStay()
    {
        if (_isLeaving || _isWarmUp || !OpenFight.IsAtStake(Game, _encounter)) return false;
        _isLeaving = true;
        if (_battle.gameEnd)
        {
            // It is reported after the closing scene. Without that, a victory would be lost, too.
            Game.Screen.Toast("One moment: your result isn't saved yet.");
            return true;
        }
        Pause();
        Game.Popups.OpenConfirmPopup("Leave the fight?", "It counts as lost.", Game.Quit, () =>
        {
            _isLeaving = false;
            // The pause menu may still be open.
            if (!Game.Screen.HasPopup) Continue();
        }, yes: "LEAVE", no: "FIGHT ON", role: ButtonRole.Danger);
        return true;
    }

    public override void End()
    {
        _live?.Leave();
        _tutorial?.Dispose();
        _world.Dispose();
    }

    // Calls from the battle

    int IBattleView.Side => _world.OwnSide;

    void IBattleView.Step(float seconds) => _world.Step(seconds);

    IFighterLook IBattleView.CreateLook(Character fighter) => _world.Add(fighter).Look;

    void IBattleView.FightStarted()
    {
        _world.Walk(false);
        _world.Moments.Challenge();
        _pace.IsWalking = false;
        // Whoever strikes such an enemy first needs a third of the time, so the player learns it at once.
        _world.Caller = _battle.GetEnemies(_world.OwnSide).Find(Advice.CallsOnAndOn) ?? _world.Caller;
        // Later waves begin at once, unless somebody has something to say.
        _pace.IsBetweenTurns = _battle.wave > 1 && !_battle.player2.fighterList.Exists(static enemy => enemy.greetingMessage.Length > 0);
        // Only in the first wave: later ones are announced by their number.
        if (_stage.hasTutorial || _battle.wave > 1) return;
        _panel.News.Announce("FIGHT!", OpeningTime);
        Game.Sound.PlaySFX("GAME_FIGHT");
    }

    void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order)
    {
        _world.Planned.End();
        _panel.ShowOrder(order);
        _world.Turns.Await(order);
        if (_world.Turns.Next is { } next) Threaten(next);
        _live?.TellRound();
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        _world.Turns.Begin(fighter);
        Threaten(fighter);
        _turns?.StartTurn(_world.IsOwn(fighter));
        _panel.ShowTurn(fighter);
    }

    /// <summary>The next fighter taunts, unless a person still has to choose for it.</summary>
    void Threaten(Character fighter)
    {
        var strikes = Match is null && (!_world.IsOwn(fighter) || _panel.IsAuto) && !fighter.IsHasBuff(Buff.BuffType.Stunned);
        _world.Turns.Threaten(strikes ? fighter : null);
    }

    /// <summary>Tells the server to remove the item while the fight goes on.</summary>
    void IBattleView.ItemUsed(Character fighter)
    {
        if (_isWarmUp || fighter.characterData.combatItem is not { } item) return;
        _ = UseCase.Init().withAction(() => Game.Backend.User.DeleteItem(item, false, _encounter.Token)).excute();
    }

    void IBattleView.Ask(Player player, Character fighter)
    {
        _pace.IsBetweenTurns = false;
        _world.Planned.End();
        _world.EndWords();
        if (_world.IsOwn(fighter) && !IsWatched) _panel.OpenPanelSkillAttack(player, fighter);
    }

    void IBattleView.StopAsking() => _panel.ClosePanelSkillAttack();

    void IBattleView.Planned(Character fighter, Choice choice)
    {
        _pace.IsBetweenTurns = false;
        if (_panel.Auto.Redirect(fighter, choice) is { } better)
        {
            choice = better;
            // Just before the script's own choice would be carried out. The player may have taken over meanwhile.
            _world.After(PlayCore.AiThinks - BeforeScript, () =>
            {
                if (_panel.IsAuto && _planned == better) _battle.Choose(better);
            });
        }
        _planned = choice;
        if (_world.Find(fighter) is not { } body || fighter.FindSkill(choice.Skill) is not { } skill) return;
        _world.Planned.Begin(body, skill, _world.Bodies.Where(other => choice.Targets.Contains(other.Fighter.ID)));
        _panel.ShowPlan(fighter, skill);
    }

    void IBattleView.Chosen(Choice choice)
    {
        // Waits don't pass faster in live battles.
        _pace.IsBetweenTurns = !_encounter.Kind.IsLive;
        CountSkill(choice);
        var fighter = _battle.GetCharacterByID(choice.Fighter);
        if (fighter is not null && _world.IsOwn(fighter))
        {
            _panel.Judge(fighter, choice);
            _tutorial?.Hear(choice);
        }
        else if (fighter is not null)
        {
            _panel.JudgeBlow(fighter);
            _record.CountDowns(fighter, choice);
        }
        TellOthers(choice);
    }

    void CountSkill(Choice choice)
    {
        if (choice.Type != SkillDecision.DecisionType.USE_SKILL || _isWarmUp || IsWatched) return;
        if (_battle.GetCharacterByID(choice.Fighter) is { fighter: { } own } user && _world.IsOwn(user))
            Game.Backend.Get<AnalyticManager>().SendUseSkillEvent(own.class_name, choice.Skill);
    }

    void IBattleView.ActionStarted(Character fighter, ActionShow show)
    {
        if (_world.Find(fighter) is not { } body) return;
        _world.Turns.BeginAction(fighter.usingCombatItem ? [] : _battle.fighterAttackQueueList);
        _world.Shown.Begin(body, show);
        _tutorial?.Enjoy(fighter, show);
        _panel.ShowAction(fighter, show);
    }

    void IBattleView.ActionEnded(Character fighter)
    {
        _world.Shown.End();
        _panel.EndAction();
    }

    void IBattleView.WalkToNextWave(bool isBoss)
    {
        (_pace.IsBetweenTurns, _pace.IsWalking) = (false, !isBoss);
        _world.Cast.NextWave();
        _world.Shown.Rest();
        _world.Walk(true);
        _world.Turns.Clear();
        _panel.ShowWave(isBoss);
        _world.After(isBoss ? BossEntrance : LeaderEntrance, () => IntroduceLeader(hasMusic: isBoss));
    }

    /// <summary>Introduces the leader of a wave for which the stage names no boss, as in the later districts, dungeons and events.</summary>
    /// <param name="hasMusic">The battle has changed the music already.</param>
    void IntroduceLeader(bool hasMusic)
    {
        if (_world.Moments.Boss is not null || _battle.gameEnd || _battle.player2.fighterList.Find(_world.Cast.IsLeader) is not { } leader) return;
        ((IBattleView)this).BossEntered(leader);
        Game.Sound.PlaySFX("GAME_ENTERING");
        if (!hasMusic) Game.Sound.PlayBGM(BossMusic);
    }

    void IBattleView.BossEntered(Character boss)
    {
        _pace.IsWalking = false;
        var words = _world.Cast.WordsOf(boss);
        _isBossSpeaking = words.Length > 0;
        var time = _isBossSpeaking ? BossTimeWithWords * _world.Tempo.Speed : BossTime;
        if (_world.Find(boss) is { } body) _world.Moments.MeetBoss(body, time);
        _panel.News.ShowBoss(boss, words, time + .3f);
    }

    void IBattleView.FighterLeft(Character fighter)
    {
        _world.Leave(fighter);
        _panel.ShowOrder();
    }

    void IBattleView.Stranded(Character last)
    {
        _pace.IsBetweenTurns = false;
        _panel.Close();
        _arena?.Close();
        _panel.News.Announce("NO ATTACK LEFT", PlayCore.StrandedTime, Palette.Red, ReasonOfEnd);
        _world.CameraWork.Look(_world.PlaceOf(last).X, 1.5f, 4);
    }

    void IBattleView.Ended(bool won)
    {
        _pace.IsBetweenTurns = false;
        _world.Planned.End();
        if (_tutorial is { IsSkipped: true })
        {
            // There is nothing to celebrate, so the battle stands still until the result opens.
            Clock.Scale = 0;
            ((IBattleView)this).Leave(won);
            return;
        }
        _world.Close(won);
        _panel.Close();
        _arena?.Close();
        Continue();
        _live?.TellEnd(isSideOne: won == (_world.OwnSide == 1));
        Game.Screen.EndStrikes();
        // The music ends for the fanfare.
        Game.Sound.FadeMusic(0, 1.2f);
        _world.Moments.Cheer(won);
        _panel.ShowEnd(won, won || _world.HasGivenUp || !_encounter.Kind.IsStage ? null : _record.FindFoe(), ReasonOfEnd);
    }

    void IBattleView.Leave(bool won)
    {
        // The player is somewhere else, or about to fight the real battle.
        if (_isWarmUp) return;
        OpenFight.End(Game);
        // Spectators see the winner's result.
        var side = IsWatched && !won ? 3 - _world.OwnSide : _world.OwnSide;
        var result = _battle.GetTally(side).Result;
        if (_encounter.Terms is not null) (result.seed, result.choices) = ((long)_seed, PlayedChoices.Write(_battle.Choices));
        _record.Write(_encounter, _stage, side, _panel.CleverTurns, ReasonOfEnd, isCutOff: _live is { IsCutOff: true }).Show(Game);
    }
}
