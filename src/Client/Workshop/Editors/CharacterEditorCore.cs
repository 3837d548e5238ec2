using Dorvane.Art.Figures;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>Assembles a fighter from the parts of a class, and plays its poses.</summary>
sealed class CharacterEditorCore : Panel
{
    const int Wide = 420;

    readonly EffectStage _stage;
    readonly PartPicker _parts;

    public CharacterEditorCore(GameHost game, EffectStage stage)
    {
        (_stage, _parts) = (stage, new(game, Wide - 56));
        (Background, Padding) = (game.Ui.Frames.Panel, new Thickness(28));
        _parts.ClassChanged += ShowHint;
        _parts.PartChosen += UpdateCharacter;
        this.Sized(Wide, ToolScene.High).With(
            new VerticalStackPanel { Spacing = 14 }.With(game.Ui.Text("Fighter", TextStyles.Subtitle), _parts),
            new VerticalStackPanel { Spacing = 14 }.FromBottom().With(game.Ui.Text("Movement", TextStyles.Subtitle),
                game.Ui.DropDown(Enum.GetNames<Pose>(), 0, SetCharacterAnimation, Wide - 56)));
    }

    public event Action ClassChanged
    {
        add => _parts.ClassChanged += value;
        remove => _parts.ClassChanged -= value;
    }

    public Fighter.Class characterType => _parts.Class;

    public Pose animationType { get; private set; }

    /// <summary>The fighter on the stage stays there until another one is complete.</summary>
    public void SetCharacterType(Fighter.Class type) => _parts.SetClass(type);

    /// <summary>Plays a pose, if there is a fighter.</summary>
    public void SetAnimation(Pose pose) => _stage.Fighter?.Play((FigurePose)pose);

    void SetCharacterAnimation(int pose) => SetAnimation(animationType = (Pose)pose);

    void UpdateCharacter()
    {
        if (_parts.Look is { } look) _stage.Show(look, characterType, _parts.Recruit.allID);
        ShowHint();
    }

    /// <summary>Tells which parts are missing, if any.</summary>
    public void ShowHint() =>
        _stage.Hint = _parts.Look is not null ? "" : characterType == Fighter.Class.Monster ? "Choose a body to see the enemy."
            : "Choose all five parts to see the fighter.";
}
