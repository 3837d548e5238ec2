using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Battle;

/// <summary>
/// What the player reads and presses in a battle: whose turn it is, what the fighter can do, to whom and from where, and the switches of the battle.
/// </summary>
public sealed partial class UIPlayCore
{
    static readonly (Keys Key, int Index)[] SkillKeys = [(Keys.Q, 0), (Keys.W, 1), (Keys.E, 2), (Keys.D, 3), (Keys.R, FirstCard), (Keys.T, FirstCard + 1), (Keys.F, Ultimate)];

    /// <summary>Numbers of the buttons: skills from 0, then two cards and the ultimate.</summary>
    const int FirstCard = 4, Ultimate = 6;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly PlayScene _scene;

    PlayCore _battle = null!;
    Player? _player;
    /// <summary>Whom the player acts with, and whose turn it is on either side until it acts.</summary>
    Character? _fighter, _turn;
    SkillCore.Skill? _skill;
    bool _isMoving, _isActing, _isOver, _isPreview;

    public UIPlayCore(GameHost game, BattleWorld world, PlayScene scene)
    {
        (_game, _world, _scene) = (game, world, scene);
        Build();
    }

    /// <summary>The team fights on its own. Every battle begins in the player's hands.</summary>
    public bool IsAuto => _battle.player1.AI;

    /// <summary>Bars would hide an attack that fills the screen.</summary>
    public bool ShowsBars => !_isActing && !_isOver;

    /// <summary>The player is asked now.</summary>
    public bool IsOpen => _player is not null;

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        ShowWaveNumber();
        // Just before the fight, everybody looks at what lies ahead.
        _world.After(2.5f, () =>
        {
            _waveTime = 0;
            _game.Sound.PlaySFX("GAME_BUFF");
        });
        ShowSwitches();
    }

    // The turn of a person

    public void OpenPanelSkillAttack(Player player, Character fighter)
    {
        (_player, _fighter, _isMoving, _pointedAt) = (player, fighter, false, null);
        ShowSkills(player.GetOfferedSkills(fighter));
        SlidePanel(true);
        // A skill that works is chosen already. Cards and the ultimate are dear: they wait for the player's word.
        if (Offered.FirstOrDefault(skill => fighter.skillList.Contains(skill) && GetRefusal(skill).Length == 0) is { } first) Choose(first);
        else ShowChosen(null);
    }

    public void ClosePanelSkillAttack()
    {
        _turn = null;
        if (_player is null) return;
        (_player, _skill, _isMoving) = (null, null, false);
        ClearMarks();
        SlidePanel(false);
    }

    /// <summary>A click on a skill: it is chosen, or the player hears why not.</summary>
    void Press(SkillCore.Skill skill)
    {
        if (_player is null || _fighter is null) return;
        var refusal = GetRefusal(skill);
        if (refusal.Length > 0)
        {
            Refuse(refusal);
            return;
        }
        _game.Sound.PlaySFX("Button_Click");
        Choose(skill);
    }

    void Refuse(string reason)
    {
        _game.Sound.PlaySFX("Button_Unavaliable");
        _game.Screen.Toast(reason);
    }

    void Choose(SkillCore.Skill skill)
    {
        (_skill, _isMoving) = (skill, false);
        ShowChosen(skill);
        ShowTargets(skill);
        _isPreview = false;
    }

    /// <summary>Uses the chosen skill on whoever was clicked, or on the whole group that it hits.</summary>
    void Confirm(Character target)
    {
        if (_player is not { } player || _fighter is not { } fighter) return;
        if (_isMoving)
        {
            player.SwapFighterToPosition(fighter, target.positionInTeam);
            return;
        }
        if (_skill is not { } skill) return;
        var aim = Aim.Of(fighter, skill);
        var refusal = player.UseSkill(fighter, skill, aim.Group.Contains(target) ? aim.Group : [target]);
        if (refusal.Length > 0) Refuse(refusal);
    }

    void PressMove()
    {
        if (_player is null || _fighter is null) return;
        var partners = _player.GetSwapPartners(_fighter);
        if (partners.Count == 0)
        {
            Refuse("Nobody can change places with this fighter now.");
            return;
        }
        (_isMoving, _skill) = (true, null);
        ShowChosen(null);
        ShowChosenTargets();
    }

    void PressPass()
    {
        if (_player is { } player && _fighter is { } fighter) player.Pass(fighter);
    }

    // Switches

    void SetAuto(bool on)
    {
        _battle.player1.SetAutoBattle(on);
        ShowSwitches();
    }

    void SetFast(bool on)
    {
        _scene.SetSpeed(on ? 2 : 1);
        ShowSwitches();
    }

    /// <summary>What the player does with mouse and keyboard.</summary>
    public void Listen(float seconds)
    {
        if (_isOver) return;
        PointAtFighters(seconds);
        var input = _game.Input;
        if (IsGuided || _game.Screen.HasPopup || input.IsKeyDown(Keys.LeftShift) || input.IsKeyDown(Keys.RightShift)) return;
        if (input.WasKeyPressed(Keys.Z)) _auto.DoClick();
        if (input.WasKeyPressed(Keys.X)) _fast.DoClick();
        if (_player is null) return;
        foreach (var (key, index) in SkillKeys)
            if (input.WasKeyPressed(key) && SkillAt(index) is { } skill) Press(skill);
        if (input.WasKeyPressed(Keys.S)) _move.DoClick();
        if (input.WasKeyPressed(Keys.Left)) AimNext(-1);
        if (input.WasKeyPressed(Keys.Right)) AimNext(1);
        if (input.WasKeyPressed(Keys.A)) _pass.DoClick();
        else if ((input.WasKeyPressed(Keys.Space) || input.WasKeyPressed(Keys.Enter)) && Aimed is { } aimed) Confirm(aimed);
    }

    public void OpenPause()
    {
        if (_isOver) return;
        _scene.Pause();
        var (ui, sound) = (_game.Ui, _game.Sound);
        _game.Screen.Open(ui.Window("PAUSE", 460,
            ui.Button("CONTINUE", Close, ButtonRole.Primary, 460, 92),
            ui.Toggle("Music", !sound.IsBGMMuted, on => sound.IsBGMMuted = !on),
            ui.Toggle("Sounds", !sound.IsSFXMuted, on => sound.IsSFXMuted = !on),
            ui.Button("START AGAIN", StartAgain, ButtonRole.Normal, 460),
            ui.Button("GIVE UP", GiveUp, ButtonRole.Danger, 460)), closesOutside: false, onClosed: _scene.Continue);

        void Close() => _game.Screen.CloseTop();

        void StartAgain()
        {
            Close();
            // What is over for the player must not end on its own while the new battle loads.
            _scene.Pause();
            _game.Scenes.Load("Play", fades: true);
        }

        void GiveUp()
        {
            Close();
            _battle.GiveUp();
        }
    }
}
