using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>
/// Edits the skills of the class in the character editor: which effects and poses they show, and when. All changes go to the game's edited content.
/// </summary>
sealed partial class SkillEditorCore : Panel
{
    readonly GameHost _game;
    readonly EffectStage _stage;
    readonly CharacterEditorCore _character;

    // What the open list or window is about.
    SkillCore.Skill _editingSkill = null!;
    SkillCore.Effect _editingEffect = null!;
    SkillCore.VFXEffectData _editingVFXEffectData = null!;
    EffectView? _placed, _example;

    // Lists, each opened from the previous one

    /// <summary>Returns to the first list, with no skill selected for the preview.</summary>
    public void Reset()
    {
        Select(null);
        OpenSkills();
    }

    void OpenSkills()
    {
        Open(_skills);
        _skills.Show("Skills", [.. _game.Content.Skills.Where(skill => skill.characterType == _character.characterType)]);
    }

    /// <param name="skill">Null for the one that is being edited already.</param>
    void OpenEffects(SkillCore.Skill? skill = null)
    {
        _editingSkill = skill ?? _editingSkill;
        Open(_effects);
        _effects.Show(_editingSkill.name, _editingSkill.effectList);
    }

    /// <inheritdoc cref="OpenEffects"/>
    void OpenActions(SkillCore.Skill? skill = null)
    {
        _editingSkill = skill ?? _editingSkill;
        Open(_actions);
        _actions.Show(_editingSkill.name, _editingSkill.actionList);
    }

    void OpenVFX(SkillCore.Effect? effect = null)
    {
        _editingEffect = effect ?? _editingEffect;
        Open(_vfx);
        _vfx.Show($"At {Seconds(_editingEffect.timeStart)}", _editingEffect.vfxDataList);
    }

    void OpenChooseVFX()
    {
        Open(_choices);
        _choices.Show("Add an effect", VFXCore.vfxEffectList);
    }

    /// <summary>Goes one step back: stops placing an effect, or opens the previous list. False if there is nothing to go back to.</summary>
    public bool GoBack() => CloseEditVFXPosition() || _effects.GoBack() || _vfx.GoBack() || _choices.GoBack() || _actions.GoBack();

    void Open(Widget list)
    {
        CloseEditVFXPosition();
        foreach (var one in Widgets) one.Visible = one == list || one == _preview;
    }

    // Changes

    void AddNewSkill() => _game.Popups.OpenInputPopup("NEW SKILL", "Id, like SKI_ACB_050", "Name", (id, name) =>
    {
        _game.EditedContent = _game.Content.WithSkills([.. _game.Content.Skills, new SkillLine { ID = id, name = name }.ToSkill()]);
        OpenSkills();
        _game.Popups.ShowNotice("It is listed under the class None until the file gives it another.");
    }, "ADD");

    void Remove(SkillCore.Skill skill)
    {
        if (skill == _preview.Skill) Select(null);
        _game.EditedContent = _game.Content.WithSkills(_game.Content.Skills.Where(one => one != skill));
        OpenSkills();
    }

    void AddNewEffect() => AskNumber("NEW EFFECTS", "Seconds after the skill begins", null, time =>
    {
        _editingSkill.effectList.Add(new() { timeStart = time });
        SortEffects();
    });

    void EditEffectStartTime(SkillCore.Effect effect) => AskNumber("START", "Seconds after the skill begins", effect.timeStart, time =>
    {
        effect.timeStart = time;
        SortEffects();
    });

    void SortEffects()
    {
        _editingSkill.effectList = [.. _editingSkill.effectList.OrderBy(effect => effect.timeStart)];
        OpenEffects();
    }

    void AddNewVFX(VFXCore.VFXEffect effect)
    {
        _editingEffect.vfxDataList.Add(new() { vfxEffectID = effect.ID });
        _editingEffect.vfxDataList = [.. _editingEffect.vfxDataList.OrderBy(entry => entry.vfxEffectID, StringComparer.CurrentCulture)];
        _stage.Remove(ref _example);
        OpenVFX();
    }

    /// <summary>The example stays until another one is shown, or an effect is added.</summary>
    void ViewVFXExample(VFXCore.VFXEffect effect)
    {
        _stage.Remove(ref _example);
        _example = _stage.Add(new() { vfxEffectID = effect.ID }, loops: true);
    }

    void AddNewAction() => AskAction("NEW MOVEMENT", null, _editingSkill.actionList.Add);

    void EditActionData(SkillCore.Action action) =>
        AskAction("MOVEMENT", action, changed => (action.timeStart, action.animationType) = (changed.timeStart, changed.animationType));

    void AskAction(string title, SkillCore.Action? action, Action<SkillCore.Action> done)
    {
        var pose = action?.animationType ?? default;
        AskNumber(title, "Seconds after the skill begins", action?.timeStart, time =>
        {
            done(new() { timeStart = time, animationType = pose });
            _editingSkill.actionList = [.. _editingSkill.actionList.OrderBy(one => one.timeStart)];
            OpenActions();
        }, _game.Ui.DropDown(Enum.GetNames<Pose>(), (int)pose, chosen => pose = (Pose)chosen).Centered());
    }

    // Placing an effect with the pointer

    void EditVFXPosition(SkillCore.VFXEffectData entry)
    {
        CloseEditVFXPosition();
        _editingVFXEffectData = entry;
        _placed = _stage.Add(entry, loops: true);
        _stage.Hint = "Press where the effect belongs. Right click or Escape when it is right.";
    }

    /// <summary>False if no effect was being placed.</summary>
    bool CloseEditVFXPosition()
    {
        if (_placed is null) return false;
        _stage.Remove(ref _placed);
        _character.ShowHint();
        return true;
    }

    void PlaceVFX(EffectView placed)
    {
        var input = _game.Input;
        if (input.IsDown && _stage.Place().Contains(input.Position)) _editingVFXEffectData.position = (placed.Position = placed.PositionOf(input.Position)).ToNumerics();
        if (input.Pointer.IsRightButtonDown) CloseEditVFXPosition();
    }

    /// <param name="skill">For the preview.</param>
    void Select(SkillCore.Skill? skill)
    {
        _preview.Skill = skill;
        _skills.Refresh();
    }

    public void Update()
    {
        if (_placed is not null) PlaceVFX(_placed);
        _preview.Update();
    }
}
