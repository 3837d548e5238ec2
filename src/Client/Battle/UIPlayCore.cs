using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The widgets over the battlefield. Each part has its own class; this one puts them together and passes on what the battle reports.</summary>
public sealed class UIPlayCore
{
    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly PlayScene _scene;
    readonly TurnTags _tags;
    readonly ComingBlow _coming;
    readonly CleverTurns _clever;
    readonly Adviser _adviser;
    readonly Explanations _explanations;
    readonly Alarm _alarm;
    readonly MouseCard _mouse;
    readonly BattleKeys _keys;
    readonly MarkSign _mark;
    PlayCore _battle = null!;

    /// <summary>The fighter whose turn it is, until it acts.</summary>
    Character? _turn;
    bool _isGreatMove, _isActing, _isOver, _isKnockOut;

    public UIPlayCore(GameHost game, BattleWorld world, PlayScene scene)
    {
        (_game, _world, _scene, _mark) = (game, world, scene, new(game, world));
        Auto = new(game, world, scene, News = new(game, world));
        Status = new(game, world, scene, Auto);
        _tags = new(game, world, Status.Order);
        _coming = new(game, world, _tags);
        Targets = new(game, world) { Mouse = { Clicked = Auto.SendTeam, TellPlan = _coming.Explain } };
        _clever = new(world, News);
        world.Explanations = _explanations = new(game, world, _tags);
        _adviser = new(game, world, Targets, _coming);
        Skills = new(game, world, Targets, _coming, _adviser);
        _alarm = new(game, world, Auto, News, _explanations, _adviser, Choice, _coming);
        _mouse = new(game, world, Status, _tags, _coming, Skills, Targets);
        _keys = new(game, Status, Auto, Skills, Targets);
        Root.With(_alarm.Root, News.Band, _coming.Root, Status.Root, _tags.Root, _explanations.Root, Skills.Root, News.Root, _mouse.Card);
    }

    public Panel Root { get; } = new();
    public SkillPanel Skills { get; }
    public Targeting Targets { get; }
    public Announcements News { get; }
    public BattleStatus Status { get; }
    public AutoPlay Auto { get; }

    public PlayerChoice Choice => Skills.Choice;

    /// <summary>The upper edge of the skills on the canvas.</summary>
    public int Floor => Skills.Root.Visible ? Canvas.Height - SkillPanel.PanelHeight + Skills.Root.Top : Canvas.Height;

    /// <summary>The opponent that a team-mate has marked in the lesson's practice, and the card that needs the mark.</summary>
    public (Character Enemy, SkillCore.Skill Combination)? Marked { private get; set; }

    /// <inheritdoc cref="Alarm.Foretold"/>
    public Danger? Foretold { set => _alarm.Foretold = value; }

    /// <inheritdoc cref="FieldMouse.CanStrike"/>
    public bool CanStrike => MarksTargets && Targets.Mouse.CanStrike;

    /// <summary>While the lesson asks for a button, targets are only marked once the player has pointed or clicked there, and only for a plain blow.</summary>
    bool MarksTargets => !Choice.HasToChoose || (_mouse.HasMoved || _game.Input.WasPressed) && Chosen is { skillAttackType: SkillCore.SkillAttackType.Attack };

    public SkillCore.Skill? Chosen => Targets.Skill;

    /// <inheritdoc cref="AutoPlay.IsOn"/>
    public bool IsAuto => Auto.IsOn;

    /// <summary>Hidden during great attacks, which fill the screen, and at the end.</summary>
    public bool ShowsBars => !_isGreatMove && !_isOver && !_isKnockOut;

    /// <summary>The player has to choose now.</summary>
    public bool IsOpen => Targets.IsOpen;

    // Calls from the battle

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        Auto.Begin(battle);
        Status.Begin(battle);
    }

    public void OpenPanelSkillAttack(Player player, Character fighter)
    {
        News.EndName();
        _turn = fighter;
        // The banner that calls the player is soon over.
        var call = IsAuto || Auto.ReasonOfStop.Length == 0 ? "" : "<color=gold>Your turn!</color> ";
        _explanations.Call = call.Length > 0 ? $"{call}{Auto.ReasonOfStop}." : "";
        // In the lesson, more signs would distract.
        var isQuiet = _battle.IsLesson && _alarm.Foretold is null;
        _coming.Show(fighter, isQuiet, _alarm.Foretold?.Coming ?? ComingTurn.ForeseeAimed(fighter));
        _explanations.IsHushed = _coming.IsDeadly;
        Skills.Open(player, fighter);
        if (isQuiet) return;
        _clever.Begin(Choice.HasToChoose ? null : Choice.SpaceChoice);
        if (!_battle.IsLesson) Skills.ExplainNews();
        _alarm.Raise(fighter, call, isCalled: Auto.CallPlayer());
        if (Auto.Rescue is { } rescue) Choice.Prepare(rescue.Answer);
    }

    /// <inheritdoc cref="Alarm.Threaten"/>
    public void Threaten(FighterBody striker, SkillCore.Skill skill, FighterBody victim, string warning) => _alarm.Threaten(striker, skill, victim, warning);

    public void ClosePanelSkillAttack()
    {
        _turn = null;
        _coming.End();
        if (IsOpen) Skills.Close();
    }

    /// <summary>Praises the player's fighter if its action pays off, and remembers what the player can do.</summary>
    public void Judge(Character fighter, Choice choice)
    {
        var stopped = _coming.FindStopped();
        var averted = _alarm.Settle(fighter, choice, stopped is not null);
        _clever.Judge(fighter, choice, stopped, averted, Choice.IsSuggested);
        if (choice.ByScript) return;
        // After a first card, the player needs no word about cards. The lesson has only one, and plays it with the player.
        if (!_battle.IsLesson && fighter.cardSkillList.Exists(card => card.ID == choice.Skill)) _game.Settings.SetInt(SavedKeys.CardsExplained(_game.Session), 1);
    }

    /// <inheritdoc cref="CleverTurns.JudgeBlow"/>
    public void JudgeBlow(Character enemy) => _clever.JudgeBlow(enemy);

    public IReadOnlyList<CleverTurn> CleverTurns => _clever.All;

    /// <summary>Shows the order of turns, without fighters who haven't entered yet.</summary>
    public void ShowOrder(IReadOnlyList<Character> order) => Status.ShowOrder([.. order.Where(fighter => _world.Find(fighter) is not { Elsewhere: not null })]);

    /// <summary>Shows the order and the possible targets anew when a fighter has come or left.</summary>
    public void ShowOrder()
    {
        ShowOrder(_battle.fighterAttackQueueList);
        _tags.Arrange();
        Targets.MarkAnew();
    }

    public void ShowTurn(Character fighter)
    {
        _game.Sound.PlaySFX("GAME_TURNSTART", touch: _world.IsOwn(fighter) ? null : BattleSound.EnemyTurn);
        (_turn, _isActing) = (fighter, false);
        Auto.StartTurn();
    }

    /// <summary>Names a skill that will be used in a moment.</summary>
    public void ShowPlan(Character fighter, SkillCore.Skill skill) => News.Name(fighter, skill, PlayCore.AiThinks + Announcements.NameTime);

    public void ShowAction(Character fighter, ActionShow show)
    {
        (_isGreatMove, _isActing) = (show.IsGreat, true);
        _mouse.Rest();
        News.ShowAction(fighter, show);
        _alarm.Regret(fighter);
    }

    public void EndAction() => _isGreatMove = _isActing = false;

    public void ShowWave(bool isBoss)
    {
        Auto.StartWave();
        Status.ShowOrder([]);
        Status.ShowWave();
        // The great warning is for the last boss.
        if (isBoss && !_world.Cast.HasLeaderLater) News.Warn();
        else News.Announce($"WAVE {_battle.wave}{(isBoss ? ": BOSS" : "")}", 1.9f, isBoss ? Palette.Red : null);
    }

    /// <summary>Comes with the fall of the last enemy, and stays until the battle is over.</summary>
    public void TellKnockOut()
    {
        _isKnockOut = true;
        // Nothing is left to decide, so nothing but the fall is shown.
        HideStatus();
        News.Announce("KNOCKOUT!", 6, Palette.Red);
    }

    /// <summary>The battle has ended.</summary>
    public void Close()
    {
        _isOver = true;
        HideStatus();
        Skills.Close();
    }

    /// <summary>Leaves the top row to how the battle ends. The cards end as well, even if the mouse rests on a fighter.</summary>
    void HideStatus()
    {
        Status.Root.Visible = _mouse.Card.Visible = false;
        News.Rise();
    }

    /// <summary>Announces how the battle has ended. The next screen says VICTORY.</summary>
    /// <param name="foe">The enemy who has beaten the player's team; null if the player has won or given up.</param>
    /// <param name="reason">Why it has ended, if a blow wasn't the reason.</param>
    public void ShowEnd(bool won, Character? foe, string reason)
    {
        if (_scene is { IsWatched: true, Match: { } match }) News.Announce(TextMarkup.Plain((won ? match.First : match.Second).Name) + " WINS", 3.4f);
        else if (foe is not null) News.TellDefeat(_world.NameOf(foe), foe.HP, foe.maxHP);
        else if (won && _isKnockOut) News.Keep(2.4f);
        else News.Announce(NameEnd(won), 3.4f, won ? null : Palette.Red, reason);
    }

    string NameEnd(bool won)
    {
        if (_scene.Live is { IsCutOff: true }) return "CUT OFF";
        if (!won) return "DEFEAT";
        return _battle.GetEnemies(_world.OwnSide).Exists(static other => other is { IsStanding: true, isDummy: false }) ? "VICTORY" : "KNOCKOUT!";
    }

    // Mouse and keys

    public void Listen(float seconds)
    {
        if (_isOver) return;
        var isFree = !_game.Screen.IsPointerOverWidget && !_game.Screen.HasPopup;
        _mouse.Find();
        // During the lesson, the player can only aim once a skill is chosen.
        Targets.Mouse.Listen(isFree && MarksTargets && (!Choice.IsGuided || Chosen is not null), _mouse.Sought);
        _mouse.Explain(seconds, isFree, _turn, isBusy: _isActing || News.IsShown);
        _keys.Listen();
    }

    /// <inheritdoc cref="MouseCard.Show"/>
    public void ShowCard(Character fighter) => _mouse.Show(fighter);

    public void OpenPause()
    {
        if (!_isOver) new PauseWindow(_game, _scene, _battle).Open();
    }

    // Each frame

    /// <param name="seconds">Real time.</param>
    /// <param name="time">Time of the battle, for announcements.</param>
    public void Update(float seconds, float time)
    {
        Skills.Update(seconds);
        _coming.Place(Targets);
        _alarm.Update(seconds);
        Status.Update(time);
        News.Update(time);
        _world.Headroom.Heed(News);
        _explanations.Update(seconds, IsOpen && !_isOver && !News.IsShown && !_alarm.IsForOthers ? _turn : null);
    }

    public void DrawMarks(SpriteBatch sprites)
    {
        _world.Rings.Clear();
        _world.Headroom.Arrows.Clear();
        if (!_isOver && _mouse.Sought is { } one && _world.Find(one) is { } sought) _world.Rings.Add((sought, Palette.Paper * .8f, 1.15f));
        // The next fighter has a ring already, which becomes bright when its turn begins.
        var color = Palette.Gold * (_turn is null ? .45f : 1);
        if ((_turn ?? _world.First) is { } first && _world.Find(first) is { } acting) _world.Rings.Add((acting, color, 1.16f + .07f * MathF.Sin((float)_game.Clock.Now * 5)));
        _world.Planned.Mark();
        if (_isGreatMove) return;
        if ((Marked ?? _adviser.Marked) is var (enemy, combination) && _world.Find(enemy) is { IsDown: false } marked)
            _mark.Draw(sprites, marked, combination);
        if (Auto.CanHunt)
        {
            Targets.Signs.DrawPrey(sprites, Auto.Prey, _mouse.HasMoved && Targets.Mouse.Pointed is { } pointed && !_world.IsOwn(pointed) ? pointed : null, _world.Caller);
            return;
        }
        _coming.Draw(sprites);
        // While the tutorial asks for a button, nothing else calls for a click, not even a fighter under a resting mouse.
        if (!Choice.HasToChoose || Targets.Mouse.Pointed is not null) Targets.Signs.Draw(sprites);
    }

    /// <summary>The place of a part of the screen, for explanations that point at it. Null while it isn't shown: most parts need an open panel.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "order" => Status.Order.Place() with { Width = Status.Order.Taken },
        _ when !Skills.IsThere => null,
        "enemy" => Targets.Aimed is { } marked ? _world.Find(marked)?.PlaceWithBars : null,
        _ => Skills.Find(part),
    };
}
