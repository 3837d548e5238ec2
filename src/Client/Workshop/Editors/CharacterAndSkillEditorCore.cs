/*
 * Puts a fighter, a stage and the skill lists of the fighter's class on one screen, and moves the
 * skills between the game and a file. Start builds the panels, Update drives the skill panel, and
 * GoBack asks that panel before leaving. The panels work on Game.EditedContent, which Load
 * replaces and Start fills only if it is still null, so edits outlast a visit to the screen.
 */
using System.Diagnostics;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>The screen of the character editor and the skill editor, which loads and saves their skill file.</summary>
public sealed class CharacterAndSkillEditorCore(GameHost game)
    : ToolScene(game, "Skills and characters", "Changes count in the battle sandbox. The game itself keeps its own skills.")
{
    /// <summary>In the directory from which the game was started.</summary>
    readonly SkillFile _file = new(Environment.CurrentDirectory);
    /// <summary>
    /// Null until Start has run, so Update and GoBack may only be called after it.
    /// </summary>
    SkillEditorCore _skills = null!;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), EffectStage.Prepare(Game));

    public override void Start()
    {
        base.Start();
        // Edits copies, so that the game's own skills stay unchanged.
        Game.EditedContent ??= Game.Content.WithSkills(Game.Content.Skills.Select(static skill => SkillLine.Read(SkillLine.Write(skill))));
        var ui = Game.Ui;
        var stage = new EffectStage(Game, 632, ToolScene.High).At(464, Top);
        var character = new CharacterEditorCore(Game, stage).At(28, Top);
        _skills = new SkillEditorCore(Game, Clock, stage, character).At(1112, Top);
        Root.With(
            new HorizontalStackPanel { Spacing = 16 }.At(0, 40).FromRight(28).With(
                ui.Button("LOAD", Load, ButtonRole.Quiet, 200), ui.Button("SAVE", Save, ButtonRole.Primary, 200)),
            character, stage, _skills);
        // Comes last, because the skill panel subscribes to ClassChanged in its constructor and
        // its lists stay hidden until one is opened.
        character.SetCharacterType(Fighter.Class.AllRounder);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _skills.Update();
    }

    public override void GoBack()
    {
        if (!_skills.GoBack()) base.GoBack();
    }

    /// <summary>Reads the whole file before anything changes.</summary>
    void Load() => Try(() =>
    {
        Game.EditedContent = Game.Content.WithSkills(_file.Load());
        // Must follow the new content: the list is filled from it, and the preview lets go of a
        // skill that belonged to the old one.
        _skills.Reset();
        return $"{Game.Content.Skills.Count} skills have been loaded.";
    });

    void Save() => Try(() =>
    {
        _file.Save(Game.Content.Skills);
        return $"{Game.Content.Skills.Count} skills have been saved.";
    });

    void Try(Func<string> step)
    {
        try
        {
            Game.Popups.ShowNotice(step());
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Trace.TraceError(failure.ToString());
            // Both types derive from IOException, so the filter above lets them through.
            Game.Popups.ShowWarnError(failure is FileNotFoundException or DirectoryNotFoundException ? "Nothing has been saved yet." : failure.Message);
        }
    }
}
