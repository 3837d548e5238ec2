/*
 * A workshop screen that builds a fighter, places the first effects of a skill on it and shows
 * where they are. Start lays out the controls, CreateCharacter puts a figure on the stage, and
 * CreateSkill fills _vfxList through Show. Update then moves the dragged view and restarts all
 * views at a steady interval, while Tell writes the position below the stage. With isHit, all
 * skills can be chosen from the start; otherwise the list stays empty until a fighter is created,
 * and then holds the skills of that class.
 */
using System.Diagnostics;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>
/// Shows the first effects of a skill on a figure, where they can be moved with the pointer. The skill doesn't change; the new positions are only displayed.
/// </summary>
/// <param name="isHit">True for the effects on the target; false for those on the user, who looks to the left.</param>
public sealed class VFXSkillEditorCore(GameHost game, bool isHit)
    : ToolScene(game, isHit ? "Hit effects" : "Skill effects", "Drag an effect where it belongs, and read its place below.")
{
    /// <summary>
    /// The left panel ends at 28 + 420 = 448 and the stage begins at 464, so a Wide above 436 makes
    /// them overlap unless the positions in Start move too.
    /// </summary>
    const int Wide = 420, Inner = Wide - 56, StageWide = 1428;
    const float RewindTime = 1.5f;

    readonly List<EffectView> _vfxList = [];
    /// <summary>
    /// Holds only the skill list, so that ListSkills can replace it without touching the rest of
    /// the layout.
    /// </summary>
    readonly Panel _skillPlace = new();
    DropDown _dropDownCharacterType = null!, _dropDownMonsterType = null!, _dropDownSkill = null!;
    /// <summary>
    /// The IDs in the order of the drop-down list, whose selected index is looked up here.
    /// </summary>
    List<string> _skills = [];
    EffectStage _stage = null!;
    TextView _textDataDetail = null!;
    Fighter.Class _characterType;
    EffectView? _dragged;
    /// <summary>
    /// From the pointer to the position of the dragged view, taken when it is grabbed, so that the
    /// effect doesn't jump. Grabbed at 90 with the view at 100, it is 10; with the pointer at 190,
    /// the view stands at 200.
    /// </summary>
    Vector2 _offset;
    float _timeRewind = RewindTime;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), EffectStage.Prepare(Game));

    public override void Start()
    {
        base.Start();
        var ui = Game.Ui;
        _stage = new EffectStage(Game, StageWide, High - 100).At(464, Top);
        _textDataDetail = ui.Text("", TextStyles.Subtitle).Centered().Middle();
        var monsters = PartsOf(Monster, PartType.All).Select(part => part.ID).ToList();
        _dropDownMonsterType = ui.DropDown(monsters, 0, _ => { }, Inner);
        _dropDownMonsterType.Visible = false;
        // The index in this list is used as the class itself, here and in CreateCharacter. That
        // holds only while the values of Fighter.Class count up from 0 without gaps.
        _dropDownCharacterType = ui.DropDown(Enum.GetNames<Fighter.Class>(), (int)Fighter.Class.AllRounder,
            type => _dropDownMonsterType.Visible = type == Monster, Inner);
        Root.With(
            ui.Panel().Sized(Wide, High).At(28, Top).With(
                new VerticalStackPanel { Spacing = 14 }.With(
                    ui.Text("Fighter", TextStyles.Subtitle), _dropDownCharacterType, _dropDownMonsterType, ui.Button("CREATE", CreateCharacter, width: Inner),
                    new Panel { Height = 40 },
                    ui.Text("Skill", TextStyles.Subtitle), _skillPlace, ui.Button("SHOW", CreateSkill, width: Inner))),
            _stage,
            new Panel { Background = ui.Frames.Panel, Padding = new Thickness(20) }.Sized(StageWide, 84).At(464, Top + High - 84).With(_textDataDetail));
        ListSkills(isHit ? Game.Content.Skills : []);
        Tell();
        _stage.Hint = "Create a fighter, then show a skill.";
    }

    void ListSkills(IEnumerable<SkillCore.Skill> skills)
    {
        // The placeholder text isn't added to _skills, so selecting it gives CreateSkill an empty
        // ID instead of the text.
        _skills = [.. skills.Select(skill => skill.ID)];
        _skillPlace.Widgets.Clear();
        _skillPlace.Widgets.Add(_dropDownSkill = Game.Ui.DropDown(_skills.Count > 0 ? _skills : ["Create a fighter first"], 0, _ => { }, Inner));
    }

    /// <summary>Creates a fighter of the chosen class from random parts.</summary>
    void CreateCharacter()
    {
        // Set before the stage is filled, because IsTurned depends on it.
        _characterType = (Fighter.Class)_dropDownCharacterType.Selected;
        var whole = PartsOf((int)_characterType, PartType.All).ElementAtOrDefault(_dropDownMonsterType.Selected)?.ID ?? "";
        var look = FighterLooks.Of(PartPicker.Draw(_characterType) with { allID = whole });
        _stage.Show(look, _characterType, whole, looksLeft: IsTurned);
        _stage.Hint = look is null ? $"{_characterType} has no body parts." : "";
        if (!isHit) ListSkills(Game.Content.Skills.Where(skill => skill.characterType == _characterType));
    }

    /// <summary>Enemies look to the left, and the attacks that hit them go to the right.</summary>
    bool IsTurned => !isHit || _characterType == Fighter.Class.Monster;

    void CreateSkill()
    {
        foreach (var view in _vfxList) _stage.Widgets.Remove(view);
        _vfxList.Clear();
        if (Game.Content.GetSkill(_skills.ElementAtOrDefault(_dropDownSkill.Selected) ?? "") is not { } skill) return;
        // Only the first effect of the skill is shown, and of its entries only those of the kind
        // that this screen is for.
        if (skill.effectList.Count == 0) Trace.TraceInformation("no effectList");
        else
            foreach (var entry in skill.effectList[0].vfxDataList.Where(entry => entry.vfxType == (isHit ? VFXCore.VFXType.Hit : VFXCore.VFXType.Skill))) Show(entry);
        _stage.Hint = _vfxList.Count == 0 ? $"{skill.name} begins without an effect of this kind." : "";
        Tell();
        // The animation is converted by its number, so both enums must give the same pose the same
        // value.
        if (isHit) _stage.Fighter?.Play(FigurePose.Damaged);
        else if (skill.actionList.Count > 0) _stage.Fighter?.Play((FigurePose)skill.actionList[0].animationType);
    }

    void Show(SkillCore.VFXEffectData entry)
    {
        if (_stage.Add(entry, loops: true, IsTurned) is not { } view) return;
        // The user is shown looking to the left, so X is mirrored: a stored 30 is placed, and
        // displayed by Tell, as -30.
        if (!isHit) view.Position = new(0 - entry.position.X, entry.position.Y);
        view.TouchDown += (_, _) => (_dragged, _offset) = (view, view.Position - view.PositionOf(Game.Input.Position));
        _vfxList.Add(view);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (!Game.Input.IsDown) _dragged = null;
        if (_dragged is not null)
        {
            _dragged.Position = _dragged.PositionOf(Game.Input.Position) + _offset;
            Tell();
        }
        // All views restart together every 1.5 seconds, including the one being dragged, so that
        // short effects stay visible.
        if ((_timeRewind -= seconds) > 0) return;
        _timeRewind = RewindTime;
        foreach (var view in _vfxList) view.Restart();
        Tell();
    }

    /// <summary>Shows the position of the last effect, if there are several.</summary>
    void Tell() =>
        _textDataDetail.Text = _vfxList is [.., var last] ? $"{last.Id}: {last.Position.X:0.#},{last.Position.Y:0.#}" : "<color=quiet>Here you read where the effect is.";
}
