using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Battle;

/// <summary>
/// The widgets over the battlefield. Each part has its own class; this one puts them together, handles the keys, and passes on what the battle reports.
/// </summary>
public sealed class UIPlayCore
{
    static readonly Keys[] SkillKeys = [Keys.Q, Keys.W, Keys.E, Keys.D, Keys.R, Keys.T, Keys.F, Keys.G];

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly PlayScene _scene;
    readonly Announcements _news;
    readonly BattleStatus _status;
    readonly AutoPlay _play;
    readonly Targeting _targets;
    readonly TurnTags _tags;
    readonly ComingBlow _coming;
    readonly Peril _peril;
    readonly CleverTurns _clever;
    readonly Habits _habits;
    readonly SkillPanel _skills;
    readonly Adviser _adviser;
    readonly Explanations _explanations;
    readonly FighterCard _card;

    /// <summary>How long a warning is shown, in seconds.</summary>
    public const float WarningTime = 1.1f;

    /// <summary>Seconds from a blow that should have prevented another one, and misses, until that is said.</summary>
    const float AfterMiss = .4f;

    /// <summary>How long the mouse is on a fighter before the card covers a part of the field, in seconds.</summary>
    const float CardDelay = .4f;

    PlayCore _battle = null!;
    FighterBody? _threatened;
    readonly MarkSign _mark;
    Danger? _danger;

    /// <summary>The fighter whose turn it is, until it acts, and the one whose face in the turn order is under the mouse.</summary>
    Character? _turn, _sought;

    /// <summary>The fighter on the field under the mouse, and for how long.</summary>
    Character? _pointed;
    float _pointedFor;
    bool _isInOrder, _isActing, _isBusy, _hasPointed, _isOver, _isKnockOut;

    public UIPlayCore(GameHost game, BattleWorld world, PlayScene scene)
    {
        (_game, _world, _scene) = (game, world, scene);
        _play = new(game, world, scene, _news = new(game, world));
        (_status, _targets, _card) = (new(game, world, scene, _play), new(game, world) { Called = _play.SendTeam }, new(game.Ui));
        _tags = new(game, world, _status.Order);
        (_coming, _peril, _clever) = (new(game, world, _tags), new(game, world), new(world, _news));
        world.Explanations = _explanations = new(game, world, _tags);
        _adviser = new(game, world, _targets, _coming, _habits = new(game));
        _skills = new(game, world, _targets, _coming, _adviser);
        _mark = new(game, world);
        Root.With(_peril.Root, _news.Band, _coming.Root, _status.Root, _tags.Root, _explanations.Root, _skills.Root, _news.Root, _card);
    }

    public Panel Root { get; } = new();

    public SkillPanel Skills => _skills;
    public Targeting Targets => _targets;
    public Announcements News => _news;

    /// <summary>The upper edge of the skills on the canvas.</summary>
    public int Floor => _skills.Root.Visible ? Canvas.Height - SkillPanel.PanelHeight + _skills.Root.Top : Canvas.Height;

    /// <inheritdoc cref="AutoPlay.IsOffered"/>
    public bool HasAuto { set => _play.IsOffered = value; }

    /// <summary>The opponent whom a team-mate has marked in practice, and the card that this is for.</summary>
    public (Character Enemy, SkillCore.Skill Combination)? Marked { private get; set; }

    /// <summary>The next blow of an opponent in practice, where no script decides.</summary>
    public Danger? Foretold
    {
        private get;
        set
        {
            field = value;
            _skills.LeavesChoice = value is not null;
            if (value is not null) return;
            _peril.Forget();
            _threatened = null;
        }
    }

    /// <inheritdoc cref="Targeting.CanStrike"/>
    public bool CanStrike => MarksTargets && _targets.CanStrike;

    /// <summary>While the lesson asks for a button, targets are only marked once the player has pointed or clicked there. A plain blow is all that a click on them does then.</summary>
    bool MarksTargets => !_skills.HasToChoose || (_hasPointed || _game.Input.WasPressed) && Chosen is { skillAttackType: SkillCore.SkillAttackType.Attack };

    /// <inheritdoc cref="BattleStatus.Occasion"/>
    public string Occasion { get => _status.Occasion; set => _status.Occasion = value; }

    public SkillCore.Skill? Chosen => _targets.Skill;

    /// <inheritdoc cref="AutoPlay.IsOn"/>
    public bool IsAuto => _play.IsOn;

    /// <inheritdoc cref="AutoPlay.IsFinishing"/>
    public bool IsFinishing => _play.IsFinishing;

    /// <inheritdoc cref="AutoPlay.IsLookingAhead"/>
    public bool IsLookingAhead => _play.IsLookingAhead;

    /// <summary>Hidden during great attacks, which fill the screen, and at the end.</summary>
    public bool ShowsBars => !_isActing && !_isOver && !_isKnockOut;

    /// <summary>The large text at the top: the wave, or the time of a turn.</summary>
    public TextView Headline => _status.Headline;

    /// <summary>The player has to choose now.</summary>
    public bool IsOpen => _targets.IsOpen;

    // Calls from the battle

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        _play.Begin(battle);
        _status.Begin(battle);
        if (battle.IsLesson) return;
        _world.After(Announcements.TeamsStart, () =>
        {
            if (!_isOver) _news.ShowTeams(battle.GetFighterList(_world.OwnSide), battle.GetEnemies(_world.OwnSide));
        });
    }

    public void OpenPanelSkillAttack(Player player, Character fighter)
    {
        _news.EndName();
        // The banner that calls the player is soon over.
        var call = IsAuto || _play.ReasonOfStop.Length == 0 ? "" : "<color=gold>Your turn!</color> ";
        (_turn, _explanations.Call) = (fighter, call.Length > 0 ? $"{call}{_play.ReasonOfStop}." : "");
        // In the lesson, more signs would distract.
        var isLesson = _battle.IsLesson;
        _coming.Show(fighter, isSilent: isLesson && Foretold is null, Foretold?.Coming ?? ComingTurn.ForeseeAimed(fighter));
        _explanations.IsHushed = _coming.IsDeadly;
        _skills.Open(player, fighter);
        if (isLesson && Foretold is null) return;
        _clever.Begin(fighter, _skills.HasToChoose ? null : _skills.Plain);
        if (!isLesson) _skills.ExplainNews();
        var isCalled = _play.CallPlayer();
        var isBeginner = Habits.IsBeginner(_battle);
        // No star is at stake in the arena, so much is only made of a blow for which somebody has taken aim.
        var asks = isBeginner || _adviser.IsPromised || _battle.Kind.IsArena && FindAimed(fighter) is not null;
        var danger = !IsAuto && !isLesson && (asks || _battle.IsLastWave || call.Length > 0) ? FindDanger(fighter) : null;
        _danger = asks ? danger : null;
        // The last round of the lesson asks as well, but has its own words for the outcome.
        if (Foretold is { Striker.HeavyBlow: > 0 } lifted) _skills.Face(lifted, asks: true);
        // Everybody sees what an enemy holds over its head, also whoever can't help.
        if ((danger ?? (IsAuto || isLesson ? null : FindAimed(fighter))) is { } threat)
        {
            _skills.Face(threat, asks: _danger is not null);
            _explanations.Call = call + _adviser.SayDanger(threat);
        }
        if (IsAuto || (Foretold ?? _danger) is not var (striker, skill, victim) || _world.Find(striker) is not { } body || _world.Find(victim) is not { } target) return;
        // The panel also opens anew when the player reads on, and others of the team may act before the enemy does.
        // That automatic play has stopped is said already, and whom it is about.
        if (_threatened != target && !isCalled) Threaten(body, skill, target, SayWhatToDo(striker, skill, victim));
        else _peril.Begin(body, skill, target);
    }

    /// <summary>What to do about a coming blow. In the lesson, each card that it asks for has words of its own.</summary>
    string SayWhatToDo(Character striker, SkillCore.Skill skill, Character victim) => (_danger is null ? _skills.Wanted switch
    {
        "buff" => $"SHIELD {_world.NameOf(victim)}!",
        "debuff" => $"MAKE {_world.NameOf(striker)} MISS!",
        "ultimate" => "STOP THEM BOTH!",
        // A barbell over somebody's head is seen before it comes.
        _ when striker.HeavyBlow > 0 => $"STOP {_world.NameOf(striker)}'s {_world.NameOf(striker, skill).TrimEnd('!')}!",
        _ => $"STOP {_world.NameOf(striker)}'s hit on {_world.NameOf(victim)}!",
    } : $"SAVE {_world.NameOf(victim)}!").ToUpperInvariant();

    /// <summary>
    /// A blow that costs a star, or in the arena somebody's last HP, and that this fighter can answer. The first two streets make much of it.
    /// It is also named if Space would answer it: any other line could lead the player away from that.
    /// </summary>
    static Danger? FindDanger(Character fighter) => Danger.Find(fighter) is { } danger && danger.FindAnswers(fighter).Count > 0 ? danger : null;

    static Danger? FindAimed(Character fighter) => Danger.Find(fighter) is { Striker.HeavyBlow: > 0 } danger ? danger : null;

    /// <summary>Shows a coming blow larger than all others.</summary>
    public void Threaten(FighterBody striker, SkillCore.Skill skill, FighterBody victim, string warning)
    {
        _threatened = victim;
        _peril.Begin(striker, skill, victim);
        _news.Announce(warning, WarningTime, Palette.Red);
    }

    public void ClosePanelSkillAttack()
    {
        _turn = null;
        _coming.End();
        if (IsOpen) _skills.Close();
    }

    /// <summary>Praises the player's fighter if its action pays off.</summary>
    public void Judge(Character fighter, Choice choice)
    {
        var stopped = _coming.FindStopped();
        var isStopped = stopped is not null;
        var averted = _danger is { } danger && (isStopped || Danger.Find(fighter)?.Striker != danger.Striker) ? danger : null;
        // Whoever does what a tip says needs no praise for the idea.
        _clever.Judge(fighter, choice, stopped, averted, _skills.IsSuggested, _adviser.HasNamed(choice));
        if (!choice.ByScript && !_skills.IsSuggested && !IsAuto) _habits.Learn(fighter, choice, isStopped);
        // Whoever has played a card needs no word about the first one. The lesson has only one, and plays it with the player.
        if (!choice.ByScript && !_battle.IsLesson && fighter.cardSkillList.Exists(card => card.ID == choice.Skill)) _game.Settings.SetInt(SavedKeys.CardsExplained(_game.Session), 1);
        if (averted is not null && !_skills.IsSuggested)
        {
            _game.Settings.SetInt(SavedKeys.DangerAnswered(_game.Session), (int)Adviser.Reaction.Answered);
            if (averted.IsAimed) _game.Settings.SetInt(SavedKeys.AimAnswered(_game.Session), 1);
        }
        if (_danger is { } missed && averted is null && choice.Targets.Contains(missed.Striker.ID) && missed.Striker.LastHit is { Damage: SkillProcess.Miss })
            _world.After(_world.UntilLastBlow + AfterMiss, () => _news.Announce($"MISSED! {_world.NameOf(missed.Striker, missed.Blow).TrimEnd('!').ToUpperInvariant()} STILL COMES", WarningTime, Palette.Red));
        if (averted is not null && !isStopped) _peril.Forgive();
        else _peril.End(fighter, choice, isStopped);
        _danger = null;
    }

    /// <inheritdoc cref="CleverTurns.JudgeBlow"/>
    public void JudgeBlow(Character enemy) => _clever.JudgeBlow(enemy);

    /// <summary>What the player has thought of.</summary>
    public IReadOnlyList<CleverTurn> CleverTurns => _clever.All;

    /// <inheritdoc cref="CleverTurns.HasTriedCombination"/>
    public bool HasTriedCombination => _clever.HasTriedCombination;

    /// <inheritdoc cref="CleverTurns.IsAutomatic"/>
    public bool WasAutomatic => _clever.IsAutomatic;

    /// <summary>Shows whose turns come. Whoever is still outside isn't among them.</summary>
    public void ShowOrder(IReadOnlyList<Character> order) => _status.ShowOrder([.. order.Where(fighter => _world.Find(fighter) is not { Elsewhere: not null })]);

    /// <summary>Shows the order and the possible targets anew when somebody has come or left.</summary>
    public void ShowOrder()
    {
        ShowOrder(_battle.fighterAttackQueueList);
        _tags.Arrange();
        _skills.MarkAnew();
    }

    public void ShowTurn(Character fighter)
    {
        _game.Sound.PlaySFX("GAME_TURNSTART", touch: _world.IsOwn(fighter) ? null : BattleSound.EnemyTurn);
        (_turn, _isBusy) = (fighter, false);
        _play.StartTurn();
    }

    /// <summary>Names a skill that will be used in a moment.</summary>
    public void ShowPlan(Character fighter, SkillCore.Skill skill) => _news.Name(fighter, skill, PlayCore.AiThinks + Announcements.NameTime);

    public void ShowAction(Character fighter, ActionShow show)
    {
        (_isActing, _isBusy, _hasPointed) = (show.IsGreat, true, false);
        _news.ShowAction(fighter, show);
        if (IsFinishing && _world.IsOwn(fighter)) _news.CountOn(show);
        _peril.Regret(fighter);
    }

    public void EndAction()
    {
        _isActing = _isBusy = false;
        _news.EndCount();
    }

    public void ShowWave(bool isBoss)
    {
        _play.StartWave();
        _status.ShowOrder([]);
        _status.ShowWave();
        // The great warning is for the last boss.
        if (isBoss && !_world.Cast.HasLeaderLater) _news.Warn();
        else _news.Announce($"WAVE {_battle.wave}{(isBoss ? ": BOSS" : "")}", 1.9f, isBoss ? Palette.Red : null);
    }

    /// <param name="boss">Who has entered.</param>
    /// <param name="words">What it says; empty for most.</param>
    /// <param name="seconds">How long nobody acts.</param>
    public void IntroduceBoss(Character boss, string words, float seconds) => _news.ShowBoss(boss, words, seconds + .3f);

    /// <summary>Names the last master of the story once his double has fallen.</summary>
    public void ShowMaster(Character master) => _news.ShowBoss(master, Cast.Unmasking, FighterBody.UnmaskingTime + .3f, "THE REAL");

    /// <inheritdoc cref="Announcements.TellLoss"/>
    public void TellLoss(string fighter, int left) => _news.TellLoss(fighter, left, _world.Tempo.Speed);

    /// <summary>Comes with the fall of the last enemy, and stays until the battle is over.</summary>
    public void TellKnockOut()
    {
        _isKnockOut = true;
        // Nothing is left to decide, so nothing but the fall is shown.
        HideStatus();
        _news.Announce("KNOCKOUT!", 6, Palette.Red);
    }

    /// <summary>The battle has ended.</summary>
    public void Close()
    {
        (_isOver, _sought) = (true, null);
        HideStatus();
        _skills.Close();
    }

    /// <summary>Leaves the top row to how the battle ends. The cards end as well, even if the mouse rests on a fighter.</summary>
    void HideStatus()
    {
        _status.Root.Visible = _card.Visible = false;
        _news.Rise();
    }

    /// <summary>Announces how the battle has ended. The next screen says VICTORY.</summary>
    /// <param name="foe">Who has beaten the player's team; null if the player has won or given up.</param>
    public void ShowEnd(bool won, Character? foe)
    {
        if (_scene is { IsWatched: true, Match: { } match }) _news.Announce(TextMarkup.Plain((won ? match.First : match.Second).Name) + " WINS", 3.4f);
        else if (foe is not null) _news.TellDefeat(_world.NameOf(foe), foe.HP, foe.maxHP);
        else if (won && _isKnockOut) _news.Keep(2.4f);
        else _news.Announce(NameEnd(won), 3.4f, won ? null : Palette.Red);
    }

    string NameEnd(bool won)
    {
        if (_scene.Live is { IsCutOff: true }) return "CUT OFF";
        if (!won) return "DEFEAT";
        if (_battle.Yielding.Count > 0) return "THEY GIVE UP!";
        return _battle.GetEnemies(_world.OwnSide).Exists(static other => other is { IsStanding: true, isDummy: false }) ? "VICTORY" : "KNOCKOUT!";
    }

    /// <inheritdoc cref="AutoPlay.Redirect"/>
    public Choice? Redirect(Character fighter, Choice planned) => _play.Redirect(fighter, planned);

    // Mouse and keys

    /// <summary>Handles mouse and keyboard.</summary>
    public void Listen(float seconds)
    {
        if (_isOver) return;
        var hasPopup = _game.Screen.HasPopup;
        var isFree = !_game.Screen.IsPointerOverWidget && !hasPopup;
        // A face in the turn order marks its fighter on the field, and so do its tag and the bar of a leader.
        var inOrder = hasPopup ? null : _status.Order.FighterAt(_game.Input.Position) ?? _tags.FighterAt(_game.Input.Position);
        (_isInOrder, _sought) = (inOrder is not null, hasPopup ? null : inOrder ?? _status.FighterAt(_game.Input.Position));
        _hasPointed |= _game.Input.HasMoved || _skills.HasToChoose && _game.Input.WasPressed;
        // During the lesson, the player can only aim once a skill is chosen.
        _targets.Listen(seconds, isFree && MarksTargets && (!_skills.IsGuided || _targets.Skill is not null), _sought);
        (_pointed, _pointedFor) = (_targets.Pointed, _targets.Pointed == _pointed ? _pointedFor + seconds : 0);
        ExplainPointed(isFree);

        var input = _game.Input;
        if (_game.Screen.HasPopup) return;
        if (_skills.IsGuided)
        {
            // The lesson itself listens to Space.
            if (!_skills.IsAtRest) PressSkills();
            return;
        }
        if (input.IsKeyDown(Keys.LeftShift) || input.IsKeyDown(Keys.RightShift))
        {
            // Not in battles that the server knows: those must be won by fighting.
            if (_game.Options.Workshop && _game.Battle is { Token: "", Live: null } && input.IsKeyDown(Keys.S) && input.WasKeyPressed(Keys.P)) FillSpirit();
            return;
        }
        if (input.WasKeyPressed(Keys.Z)) _status.PressAuto();
        if (input.WasKeyPressed(Keys.X)) _status.PressFast();
        if (input.WasKeyPressed(Keys.Left)) _play.SendTeamOn(-1);
        else if (input.WasKeyPressed(Keys.Right)) _play.SendTeamOn(1);
        if (!IsOpen) return;
        PressSkills();
        if (input.WasKeyPressed(Keys.S)) _skills.PressMove();
        if (input.WasKeyPressed(Keys.Left)) _skills.AimNext(-1);
        if (input.WasKeyPressed(Keys.Right)) _skills.AimNext(1);
        if (input.WasKeyPressed(Keys.A)) _skills.PressPass();
        else if (input.WantsToGoOn) PressSpace();
    }

    void PressSkills()
    {
        for (var i = 0; IsOpen && i < SkillKeys.Length; i++)
            if (_game.Input.WasKeyPressed(SkillKeys[i])) _skills.Press(i);
    }

    /// <summary>The lesson has more to say once the card that it asks for is picked. Space only does that then, and strikes when it is pressed again.</summary>
    public bool PicksFirst { private get; set; }

    /// <summary>What Space does: uses what is chosen, or else finds a way on. A danger is left to the player.</summary>
    void PressSpace()
    {
        if (IsOpen && !_skills.AskForChoice()) Act();
    }

    /// <summary>Uses what is chosen, or else finds a way on.</summary>
    public void Act()
    {
        if (!IsOpen) return;
        var hasToPick = PicksFirst && _skills.HasToChoose;
        _skills.ChooseWanted();
        if (hasToPick) return;
        if (!_skills.Strike()) _skills.FindWayOn();
    }

    /// <summary>Uses a plain blow on the opponent under the mouse in place of the card that the lesson asks for. False if nobody is there.</summary>
    public bool StrikePointed()
    {
        if (!_skills.HasToChoose || _skills.IndexOf("attack") is not (>= 0 and var attack) || _world.FighterAt(_game.Input.Position, []) is not { } pointed || _world.IsOwn(pointed)) return false;
        _skills.Press(attack);
        return _targets.StrikePointed();
    }

    /// <summary>Uses the chosen skill on the marked target.</summary>
    public void Strike() => _skills.Strike();

    /// <summary>Whether the player has used the part of the screen that the lesson explains. Space does the same as a click.</summary>
    /// <param name="isMeant">Uses it in any case, because the player keeps clicking elsewhere.</param>
    public bool IsUsed(string part, bool isMeant = false)
    {
        isMeant |= _game.Input.WantsToGoOn;
        // The panel closes when the enemy has been struck.
        if (part == "enemy") return !IsOpen || isMeant && _skills.Strike();
        if (!IsOpen || _skills.IndexOf(part) is not (>= 0 and var index)) return false;
        if (isMeant) _skills.Press(index);
        return _skills.IsChosen(index);
    }

    /// <summary>Fills the team's spirit, to try expensive skills in the workshop.</summary>
    void FillSpirit()
    {
        foreach (var fighter in _play.Own.fighterList) fighter.IncreaseFS(fighter.maxSP);
        if (IsOpen) _skills.Open(_play.Own, _battle.GetNowTurnFighter()!);
    }

    /// <summary>Explains the fighter, the buff icon or the word under the mouse.</summary>
    void ExplainPointed(bool isFree)
    {
        var place = _game.Input.Position;
        // Announcements and actions need the place above the fighters. Afterwards, the camera can move fighters under a resting mouse. Why a click did nothing is read alone.
        if (_isBusy || _news.IsShown || !_hasPointed || _targets.IsRefusing)
        {
            ShowCard(null);
            return;
        }
        if (_turn is not null && !_game.Screen.HasPopup && Enum.TryParse<Buff.BuffType>(_skills.PointedWord, out var word))
        {
            _card.Explain(BuffKind.Of(word), _turn, new(place.X, _skills.Root.Place().Y));
            return;
        }
        if (isFree && _world.ElementAt(place) is { } body && FighterWords.TellElement(body.Fighter.characterElement) is { Length: > 0 } element)
        {
            _card.Explain(element, new(body.ElementPlace.Center.X, body.ElementPlace.Y));
            return;
        }
        // Whoever considers a change of places sees above the heads whom the next blow would hit then.
        var (signed, sign) = isFree ? _world.SignAt(place) : default;
        // A mouse that still rests where the player has clicked must not open a card over a speech bubble or the lesson's text.
        var hasWords = _battle.IsLesson && _world.Headroom.Ceiling > 0 || _world.Bodies.Any(static body => body.IsSpeaking);
        var pointed = (isFree ? _coming.StrikerAt(place) : null) ?? (hasWords || _targets.Partner is not null || _pointedFor < CardDelay ? null : _pointed);
        ShowCard(_sought ?? signed ?? pointed, sign, _isInOrder ? place.X : null);
    }

    /// <param name="below">The place in the turn order at which the player points.</param>
    public void ShowCard(Character? fighter, Buff? sign = null, int? below = null) =>
        _card.Show(fighter is null ? null : _world.Find(fighter), sign, _world.Headroom.Ceiling, fighter is null ? "" : _coming.Explain(fighter), below);

    /// <summary>Takes back a choice that hasn't been carried out. False if there is none.</summary>
    public bool TakeBack() => !_skills.IsGuided && _skills.TakeBack();

    public void OpenPause()
    {
        if (!_isOver) new PauseWindow(_game, _scene, _battle).Open();
    }

    // Each frame

    /// <param name="seconds">Real time.</param>
    /// <param name="time">Time of the battle, for announcements.</param>
    public void Update(float seconds, float time)
    {
        _skills.Update(seconds);
        _coming.Place(_targets);
        _peril.Update(seconds);
        _status.Update(seconds, time);
        _news.Update(time);
        _world.Headroom.Heed(_news);
        _explanations.Update(seconds, IsOpen && !_isOver && !_news.IsShown && (!_peril.IsThere || _danger is not null) ? _turn : null);
    }

    public void DrawMarks(SpriteBatch sprites)
    {
        _world.Rings.Clear();
        _world.Arrows.Clear();
        if (_sought is not null && _world.Find(_sought) is { } sought) _world.Rings.Add((sought, Palette.Paper * .8f, 1.15f));
        // The next fighter has a ring already, which becomes bright when its turn begins.
        if ((_turn ?? _world.First) is { } first && _world.Find(first) is { } acting) _world.Rings.Add((acting, (_targets.IsOutOfReach ? Palette.Faint : Palette.Gold) * (_turn is null ? .45f : 1), 1.16f + .07f * MathF.Sin((float)_game.Clock.Now * 5)));
        _world.MarkMeant();
        if (_isActing) return;
        if ((Marked ?? _adviser.Marked) is var (enemy, combination) && _world.Find(enemy) is { IsDown: false } marked)
            _mark.Draw(sprites, marked, combination, Marked is not null || _habits.Lacks(Habit.Combine, _battle) ? Find("combination") : null);
        if (_play.CanHunt)
        {
            _targets.DrawPrey(sprites, _play.Prey, _hasPointed && _targets.Pointed is { } pointed && !_world.IsOwn(pointed) ? pointed : null, _world.Caller);
            return;
        }
        _coming.Draw(sprites);
        // While the tutorial asks for a button, nothing else calls for a click, not even a fighter under a resting mouse.
        if (!_skills.HasToChoose || _targets.Pointed is not null) _targets.Draw(sprites);
    }

    /// <summary>The place of a part of the screen, for explanations that point at it. Null while it isn't shown: most parts need an open panel.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "order" => _status.Order.Place() with { Width = _status.Order.Taken },
        _ when !_skills.IsThere => null,
        "enemy" => _targets.Aimed is { } marked ? _world.Find(marked)?.PlaceWithBars : null,
        _ => _skills.Find(part),
    };
}
