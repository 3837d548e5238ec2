/*
 * Shows a window in which the player edits a working list of skill settings, and sends that list
 * to the server on request. An empty list stands for the default mode, in which the fighter
 * decides, so the list's count also serves as the mode. The toggles and the reset button change
 * the list and then call SetSkillCustom, which builds all rows anew from it. Open has to run
 * first, because it creates the controls that the other methods write to.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>Sets how a fighter uses its skills in automatic play: which one it opens with, and which buffs it renews.</summary>
sealed class SkillMixer(GameHost game, Fighter fighter, Action onApplied)
{
    const int Width = 1380;

    /// <summary>The opacity of settings that can't be changed.</summary>
    const float Disabled = .4f;

    /// <summary>
    /// The rows look up each skill of the fighter here by its code, to get its name, its spirit and
    /// whether it can stay active.
    /// </summary>
    readonly Character _ready = ReadyFighter.Of(game, fighter);
    /// <summary>
    /// Stays in the window while its content is replaced, so a change of settings doesn't have to
    /// open the window again.
    /// </summary>
    readonly Panel _rows = new();

    /// <summary>Copies, because the roster must not change until the server has accepted the new settings.</summary>
    List<Fighter.CustomSkill> _set = fighter.customSkills.ConvertAll(static entry => entry.Copy());

    /// <summary>
    /// These three are null until Open has set them.
    /// </summary>
    Panel _window = null!;
    Toggle _custom = null!;
    TextView _about = null!;

    public void Open()
    {
        var ui = game.Ui;
        var kind = fighter.generation_id is 1 or -1000 ? "NFT" : "Mercenary";
        var who = new VerticalStackPanel { Spacing = 2 }.Middle().With(
            ui.Text($"{TextMarkup.Plain(fighter.name)} #{fighter.token_id}", TextStyles.Title),
            ui.Text($"{Rarities.Describe(fighter)}   {fighter.class_name}   <color=yellow>LV.{fighter.level} / {fighter.max_level}</color>   Type : {kind}",
                TextStyles.Body));
        var counts = new PositionCounts(game).FromRight().Middle();
        counts.RenderSkillPosition(fighter);
        _custom = ui.Toggle("Custom Skill", _set.Count > 0, ClickEnableCustomSkill);
        _window = ui.Window("SKILL SET", Width,
            new Panel { Width = Width }
                .With(new HorizontalStackPanel { Spacing = 22 }.With(ui.Panel(ui.Frames.Inset, 6).With(new FaceView(game, FighterLooks.Of(fighter), 110)), who), counts),
            new HorizontalStackPanel { Spacing = 30 }
                .With(_custom, _about = ui.Text("", TextStyles.Small).Middle()),
            _rows,
            ui.Text($"""
                <color=white>First turn:</color> opens the fight with it.   <color=white>Always active:</color> casts it again as soon as it has run out.   <color=white>Spirit:</color> what it brings or takes.
                {PlaceStrip.Legend}
                """, TextStyles.Small, wraps: Width),
            new HorizontalStackPanel { Spacing = 20 }.Centered().With(
                ui.Button("APPLY", () => Apply(closes: true), ButtonRole.Primary, 320, 84),
                ui.Button("RESET", ClickReset, ButtonRole.Normal, 240, 84), ui.Button("CLOSE", () => game.Screen.Close(_window), ButtonRole.Quiet, 240, 84)));
        // Has to come after the window is built, because it writes to _custom and _about.
        SetSkillCustom();
        game.Screen.Open(_window, closesOutside: false);
    }

    void ClickEnableCustomSkill(bool isOn)
    {
        // Switching off drops the player's edits. Switching on again starts from the defaults and
        // not from what was set before.
        _set = isOn ? Defaults() : [];
        SetSkillCustom();
    }

    void ClickReset()
    {
        // In default mode the list has to stay empty, or a reset would switch to custom settings.
        if (_set.Count > 0) _set = Defaults();
        SetSkillCustom();
        // A reset is sent at once, without waiting for APPLY, and leaves the window open.
        Apply(closes: false);
    }

    /// <summary>
    /// Sends the whole list, not just what has changed. An empty list is sent too, as that is how
    /// the default mode is saved.
    /// </summary>
    void Apply(bool closes) => game.Popups.Ask(() => game.Backend.User.UpdateCustomSkill(fighter.fighter_id, _set), () =>
    {
        game.Popups.ShowNotice("Skill set saved");
        if (closes) game.Screen.Close(_window);
        onApplied();
    });

    /// <summary>Shows a row for each skill with its settings.</summary>
    void SetSkillCustom()
    {
        (_custom.Label, var who) = _set.Count > 0 ? ("Custom Skill", "You decide") : ("Default", $"{TextMarkup.Plain(fighter.name)} decides");
        _about.Text = $"{who} on AUTO and when your team defends in the arena.";
        var list = new VerticalStackPanel { Spacing = 10 };
        // The slot is the position in fighter.skills, counted before skills that _ready doesn't
        // know are left out. So it still matches skillSlot when a row is missing.
        foreach (var (slot, own) in (fighter.skills ?? []).Index())
            if (_ready.skillList.Find(one => one.ID == own.skill_code) is { } skill) list.Widgets.Add(Row(slot, skill));
        _rows.Widgets.Clear();
        _rows.Widgets.Add(list);
    }

    /// <summary>
    /// The tile takes the first 440 of the width and the switches start at 470 and 730. The slider
    /// ends 100 before the right edge, which leaves room for the percentage.
    /// </summary>
    Panel Row(int slot, SkillCore.Skill skill)
    {
        var ui = game.Ui;
        var tile = ui.Tile(new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage("skill/" + skill.ID, 66).Middle(),
            ui.Text($"{skill.name}\n<size=24>{SkillWords.Spirit(skill)}", TextStyles.Subtitle with { Size = 28 }).Middle()), () => new SkillDetail(game, _ready, skill).Open(), 440, 98);
        tile.Padding = new Thickness(14, 8);
        var row = new Panel().Sized(Width, 98).With(tile);
        var entry = _set.Find(one => one.skillSlot == slot);
        // Some skills are only used in certain situations, and the default skill set has no settings at all.
        var isFixed = entry is null || IsFixed(skill.ID);
        // Only gives the controls something to show. It isn't part of _set, so it is never sent,
        // and the controls that would change it are disabled.
        entry ??= new();
        row.Widgets.Add(Choice("First turn", 470, entry.isFirstTurn, isOn => SetFirstTurn(entry, isOn)));
        // The settings below are about renewing a lasting effect, so other skills end with the
        // switch for the first turn.
        if (!skill.CanStayActive) return row;

        var rate = ui.Text($"{entry.castRate}%", TextStyles.Number).FromRight().Middle();
        var slider = ui.Slider(entry.castRate / 100f, value =>
        {
            // The slider works with fractions and the setting with whole percent. The cast cuts
            // off the rest, so .456 becomes 45. Only the text is updated here, because new rows
            // would replace the slider while it is being dragged.
            entry.castRate = (int)(value * 100);
            rate.Text = $"{entry.castRate}%";
        }, 230).FromRight(100).Middle();
        slider.Tooltip = "How often to use it again while it's still active.";
        var label = ui.Text("Reuse while active", TextStyles.Small with { Size = 24 }).At(0, 0).FromRight(100);
        var always = Choice("Always active", 730, entry.isAlwaysActive, isOn =>
        {
            entry.isAlwaysActive = isOn;
            // New rows are needed because this switch decides whether the slider is enabled.
            SetSkillCustom();
        });
        slider.Enabled = entry.isAlwaysActive && !isFixed;
        slider.Opacity = rate.Opacity = label.Opacity = slider.Enabled ? 1 : Disabled;
        return row.With(always, label, slider, rate);

        // The slot is part of the Id because each row has a switch of the same name: the first
        // row's is "First turn 1".
        Toggle Choice(string name, int left, bool isOn, Action<bool> changed)
        {
            var toggle = ui.Toggle(name, isOn, changed).At(left, 0).Middle();
            (toggle.Id, toggle.Enabled, toggle.Opacity) = ($"{name} {slot + 1}", !isFixed, isFixed ? Disabled : 1);
            return toggle;
        }
    }

    /// <summary>At most one skill can open the fight.</summary>
    void SetFirstTurn(Fighter.CustomSkill entry, bool isOn)
    {
        // Switching one on clears all others, and switching it off leaves no opening skill. The
        // rows are then rebuilt so that the other switches show it.
        foreach (var one in _set) one.isFirstTurn = isOn && one == entry;
        SetSkillCustom();
    }

    /// <summary>The first skill opens the fight, and only skills without settings are always active.</summary>
    List<Fighter.CustomSkill> Defaults() => [.. (fighter.skills ?? []).Select((skill, slot) => new Fighter.CustomSkill
    {
        skillSlot = slot,
        skillCode = skill.skill_code,
        isFirstTurn = slot == 0 && !IsFixed(skill.skill_code),
        isAlwaysActive = IsFixed(skill.skill_code),
        castRate = IsFixed(skill.skill_code) ? 100 : 0,
    })];

    /// <summary>
    /// Decides both which controls are locked and what the defaults are. If the skill in the first
    /// slot is fixed, the defaults have no opening skill at all.
    /// </summary>
    static bool IsFixed(string skill) => Character.NeverByChance.Contains(skill);
}
