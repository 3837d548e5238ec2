using System.Diagnostics;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>Plays the effects and movements of a skill on the stage, at the times at which a battle would show them.</summary>
sealed class SkillPreview : Panel
{
    readonly GameHost _game;
    readonly Clock _clock;
    readonly EffectStage _stage;
    readonly CharacterEditorCore _character;
    readonly TextView _name;

    // Copies of the skill's lists, because each entry is removed as it is played.
    readonly Queue<SkillCore.Effect> _effects = [];
    readonly Queue<SkillCore.Action> _actions = [];
    double _begun;
    bool _isPlaying;

    public SkillPreview(GameHost game, Clock clock, EffectStage stage, CharacterEditorCore character)
    {
        (_game, _clock, _stage, _character) = (game, clock, stage, character);
        (Background, Padding) = (game.Ui.Frames.Panel, new Thickness(28, 6));
        _name = game.Ui.Text("None", TextStyles.Body).Middle();
        this.With(_name, game.Ui.Button("PLAY", Play, ButtonRole.Normal, 200, 62).FromRight().Middle());
    }

    public SkillCore.Skill? Skill
    {
        get;
        set
        {
            field = value;
            _name.Text = value is null ? "None" : TextMarkup.Plain($"{value.ID}:{value.name}");
        }
    }

    void Play()
    {
        if (Skill is null)
        {
            Trace.TraceInformation("none skill");
            _game.Popups.ShowWarnError("Choose a skill from the list first.");
            return;
        }
        (_begun, _isPlaying) = (_clock.Now, true);
        _effects.Clear();
        _actions.Clear();
        foreach (var effect in Skill.effectList) _effects.Enqueue(effect);
        foreach (var action in Skill.actionList) _actions.Enqueue(action);
        if (_effects.Count == 0) _clock.After(this, 1, End);
    }

    void End() => _character.SetAnimation(_character.animationType);

    /// <summary>Starts at most one entry of each list per frame. Movements after the last effect are not shown.</summary>
    public void Update()
    {
        if (!_isPlaying) return;
        var elapsed = (float)(_clock.Now - _begun);
        if (_effects.Count == 0) _isPlaying = false;
        else if (elapsed >= _effects.Peek().timeStart)
        {
            var entries = _effects.Dequeue().vfxDataList;
            entries.ForEach(_stage.Play);
            const float never = 999;
            if (_effects.Count == 0) _clock.After(this, entries.Count == 0 ? never : entries.Min(entry => entry.duration), End);
        }
        if (_actions.Count > 0 && elapsed >= _actions.Peek().timeStart) _character.SetAnimation(_actions.Dequeue().animationType);
    }
}
