/*
 * Builds the lists of the skill panel and wires their buttons to the methods that edit skills.
 * Open shows one list at a time, with the preview below it. Opening an entry stores it in a field
 * such as _editingSkill, and the next list and its buttons work on that field, so a list must be
 * opened through its Open method. AskNumber is the window through which times, sizes and lengths
 * are typed.
 */
using System.Globalization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Workshop.Editors;

sealed partial class SkillEditorCore
{
    /// <summary>
    /// The first list. It leads to _effects and _actions, _effects leads to _vfx, and _vfx to
    /// _choices.
    /// </summary>
    readonly EditorList<SkillCore.Skill> _skills;
    readonly EditorList<SkillCore.Effect> _effects;
    readonly EditorList<SkillCore.VFXEffectData> _vfx;
    readonly EditorList<VFXCore.VFXEffect> _choices;
    readonly EditorList<SkillCore.Action> _actions;
    readonly SkillPreview _preview;

    public SkillEditorCore(GameHost game, Clock clock, EffectStage stage, CharacterEditorCore character)
    {
        (_game, _stage, _character) = (game, stage, character);
        // A list is 100 lower than the panel, so these 88 fit below it and leave a gap of 12.
        _preview = new SkillPreview(game, clock, stage, character).Sized(EditorList<object>.Wide, 88).FromBottom();
        // Without a way back, as this is the first list. A click on the entry itself selects it
        // for the preview, and the check marks its row.
        _skills = new(game, skill => (skill.name, skill.ID), ("NEW SKILL", AddNewSkill), null, "This class has no skills.",
        [
            new("EFFECTS", skill => OpenEffects(skill)),
            new("MOVES", skill => OpenActions(skill)),
            new("REMOVE", Remove),
        ], (Select, skill => skill == _preview.Skill));
        _effects = new(game, effect => (Seconds(effect.timeStart), ""), ("NEW TIME", AddNewEffect), OpenSkills, "This skill shows no effects.",
        [
            new("EFFECTS", effect => OpenVFX(effect)),
            new("START", EditEffectStartTime),
            new("REMOVE", effect =>
            {
                // The rows come from the effects of _editingSkill, so that is where the entry is
                // removed. Opening the list again without an argument keeps the skill and shows
                // what is left.
                _editingSkill.effectList.Remove(effect);
                OpenEffects();
            }),
        ]);
        // SIZE and LENGTH write straight into the entry and open nothing again, because a row
        // shows only the effect's id. A changed START in the list before needs sorting and a new
        // display.
        _vfx = new(game, entry => (entry.vfxEffectID, ""), ("NEW EFFECT", OpenChooseVFX), () => OpenEffects(), "Nothing is shown at this time.",
        [
            new("PLACE", EditVFXPosition),
            new("SIZE", entry => AskNumber("SIZE", "1 is its usual size", entry.scale, scale => entry.scale = scale)),
            new("LENGTH", entry => AskNumber("LENGTH", "Seconds for which it is seen", entry.duration, seconds => entry.duration = seconds)),
            new("REMOVE", entry =>
            {
                _editingEffect.vfxDataList.Remove(entry);
                OpenVFX();
            }),
        ]);
        // Going back passes no effect, so the list before still shows the time from which this one
        // was opened.
        _choices = new(game, effect => (effect.ID, ""), null, () => OpenVFX(), "", [new("SHOW", ViewVFXExample), new("ADD", AddNewVFX)]);
        _actions = new(game, action => (action.animationType.ToString(), Seconds(action.timeStart)), ("NEW MOVE", AddNewAction), OpenSkills, "The fighter doesn't move.",
        [
            new("CHANGE", EditActionData),
            new("REMOVE", action =>
            {
                _editingSkill.actionList.Remove(action);
                OpenActions();
            }),
        ]);
        this.Sized(EditorList<object>.Wide, ToolScene.High).With(_skills, _effects, _vfx, _choices, _actions, _preview);
        // No list is opened here; the first appears with the next change of class or a Reset. A
        // later change also leads back to it from any deeper list.
        character.ClassChanged += OpenSkills;
    }

    static string Seconds(float time) => $"{time} s";

    /// <summary>Asks for a number. The window stays open until the input is valid.</summary>
    void AskNumber(string title, string text, float? current, Action<float> done, params Widget[] more)
    {
        const int wide = 640;
        var ui = _game.Ui;
        var reason = ui.Text("", TextStyles.Warning).Centered();
        // Starts empty if current is null, as for a new entry.
        var field = ui.Field("0.5", 300, static letter => char.IsAsciiDigit(letter) || letter is '.' or '-', 12, current?.ToString() ?? "").Centered();
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            ui.Button("OK", Finish, ButtonRole.Primary, 240, 84), ui.Button("CANCEL", () => _game.Screen.CloseTop(), ButtonRole.Quiet, 240, 84));
        // Widgets from the caller, such as the choice of a pose, stand between the field and the
        // reason.
        _game.Screen.Open(ui.Window(title, wide, [ui.Text(text, TextStyles.Body, TextAlign.Center, wide), field, .. more, reason, buttons]), closesOutside: false);
        // Follows the opening, since the focus is set through the desktop that holds the field.
        field.SetKeyboardFocus();
        field.CursorPosition = field.Text?.Length ?? 0;

        void Finish()
        {
            if (!float.TryParse(field.Text, NumberStyles.Float, CultureInfo.CurrentCulture, out var number))
            {
                reason.Text = "Please type a number.";
                return;
            }
            // Closes before done runs: CloseTop takes the uppermost window, which would be the
            // wrong one if done opened another. CANCEL closes without calling done.
            _game.Screen.CloseTop();
            done(number);
        }
    }
}
