using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using DV;

namespace Dorvane.Client.Battle;

// What the battle reports, and how the screen shows it.
public sealed partial class PlayScene
{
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

    /// <summary>What the fighter who plays automatically is about to do.</summary>
    Choice? _planned;

    /// <summary>The first turn waits until the boss has said its words.</summary>
    bool _isBossSpeaking;

    int IBattleView.Side => _world.OwnSide;

    void IBattleView.Step(float seconds) => _world.Step(seconds);

    IFighterLook IBattleView.CreateLook(Character fighter) => _world.Add(fighter).Look;

    void IBattleView.FightStarted()
    {
        _world.Walk(false);
        _world.Moments.Challenge();
        _pace.IsWalking = false;
        // If such an enemy is struck first, the fight takes a third of the time. So the player learns it at once.
        _world.Caller = _battle.GetEnemies(_world.OwnSide).Find(Advice.CallsOnAndOn) ?? _world.Caller;
        // Later waves begin at once, unless an enemy has something to say.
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
        Continue();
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
