/*
 * Fills the skill panel for the choosing fighter, swaps its texts while the mouse points at
 * something, and calls out turns, hits, waves and the end. Most announcements only set a text and
 * a time. Update then ages those times on each call and derives visibility, size and opacity from
 * them, so nothing moves unless it is called. Skills and their descriptions need _fighter to be
 * set, and ShowSkills has to run before a description, because the texts are fitted to the widths
 * it sets.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

// What the widgets of the battle show, and how they move.
public sealed partial class UIPlayCore
{
    const string Aiming = "Click a marked fighter, or press SPACE.";

    /// <summary>
    /// The index is a place in the team, counted from 0 at the front. PlaceTip uses the same index
    /// for the class's positions.
    /// </summary>
    static readonly string[] PlaceNames = ["in front", "second", "third", "at the back"];

    void ShowSkills(List<SkillCore.Skill> offered)
    {
        var fighter = _fighter!;
        // All buttons are emptied first, or a slot that isn't filled below would keep the skill of
        // an earlier fighter.
        foreach (var button in _buttons) button.Show(null, fighter, "");
        var cards = offered.FindAll(skill => fighter.cardSkillList.Contains(skill));
        // Cards and the ultimate have slots of their own, so they must not also take an ordinary
        // one.
        var skills = offered.FindAll(skill => !cards.Contains(skill) && skill != fighter.ultimateSkill);
        for (var i = 0; i < skills.Count; i++) Fill(i, skills[i]);
        for (var i = 0; i < cards.Count; i++) Fill(FirstCard + i, cards[i]);
        var unlockLevel = _battle.settings.ULTIMATE_SKILL_UNLOCK_LEVEL;
        // The ultimate gets its button even if it isn't among the offered skills. A level above 0
        // is passed only while the fighter is below it, so 0 means unlocked.
        if (fighter.ultimateSkill is { } ultimate) Fill(Ultimate, ultimate, fighter.level < unlockLevel ? unlockLevel : 0);
        var x = SkillsLeft + 158;
        foreach (var (index, button) in _buttons.Index())
        {
            // Hidden buttons take no room, so the visible ones close up and x ends where the
            // description begins.
            if (!button.Visible) continue;
            if (index is FirstCard or Ultimate) x += Gap;
            button.Left = x;
            x += button.Width!.Value + Gap;
        }
        (_info.Left, _info.Width) = (x, Canvas.Width - x - 24);
        _skillText.Width = _info.Width - 30;
        // Advise measures against this width to choose between one line and two, as Fit does with
        // the width of _skillText.
        _advice.Width = x - _advice.Left - Gap;
        // The visibility of this button is also the rule for the texts: PlaceTip and SayWhatIsLeft
        // suggest moving only while it is shown.
        _move.Visible = !fighter.IsHasBuff(Buff.BuffType.Locked);
        _game.Ui.Paint(_move, _player!.GetSwapPartners(fighter).Count > 0 ? ButtonRole.Normal : ButtonRole.Quiet);
        ShowFighter(fighter);

        void Fill(int index, SkillCore.Skill skill, int unlockLevel = 0) => _buttons[index].Show(skill, fighter, GetRefusal(skill), unlockLevel);
    }

    void ShowFighter(Character fighter)
    {
        _name.Text = _world.Find(fighter)?.Name ?? "";
        // Forgetting the last numbers makes ShowNumbers write again, even if this fighter has the
        // same HP and SP as the one before but other maxima.
        _shown = default;
        ShowNumbers(fighter);
        _portrait.Widgets.Clear();
        _portrait.Widgets.Add(new FaceView(_game, FighterLooks.Of(fighter), 130).Centered().Middle());
    }

    void ShowChosen(SkillCore.Skill? skill)
    {
        // Without the null test, choosing nothing would mark the buttons that hold no skill.
        foreach (var button in _buttons) button.IsChosen = skill is not null && button.Skill == skill;
        Describe(skill);
    }

    /// <summary>Shows a skill while the mouse is on it, and the chosen one again afterwards.</summary>
    void Preview(SkillCore.Skill? skill)
    {
        if (_player is null) return;
        if (skill is not null) _game.Sound.PlaySFX("Button_Hover");
        Describe(skill ?? _skill);
        // The marks on the field follow the text: the chosen targets come back after a preview, a
        // skill that can't be aimed shows none, and any other shows its own.
        if (skill is null) ShowChosenTargets();
        else if (!CanAim(skill)) ClearMarks();
        else ShowTargets(skill);
        _isPreview = skill is not null;
    }

    /// <summary>From where the fighter stands the skill would reach somebody.</summary>
    bool CanAim(SkillCore.Skill skill) => skill == _fighter!.ultimateSkill ? _fighter.SP >= _fighter.maxSP : skill.IsPositionCanUseSkill(_fighter.positionInTeam);

    void Describe(SkillCore.Skill? skill)
    {
        _skillName.Text = skill?.name ?? (_isMoving ? "Change places" : "");
        _skillText.Text = Fit(skill is not null ? SkillDetail.Describe(skill, _fighter!) : _isMoving ? MoveText : "");
        _skillNumbers.Text = skill is null ? "" : SkillDetail.Numbers(skill, _fighter!) + SkillDetail.Uses(skill, _fighter!);
        _places.Show(skill, _fighter!.positionInTeam);
        var refusal = skill is null ? "" : GetRefusal(skill);
        // The first reason that applies wins: a refusal, then moving, then a better place, then
        // how to aim. Only without a skill is it told what is left to do. The refusal loses its
        // own markup so that the whole line stays in one colour.
        Advise(refusal.Length > 0 ? $"<color=bad>{TextMarkup.Strip(refusal)}" : _isMoving ? Aiming : PlaceTip() ?? (skill is not null ? Aiming : SayWhatIsLeft()));
    }

    /// <summary>For a fighter whose skills are all out of use.</summary>
    string SayWhatIsLeft() => (Offered.Any(skill => GetRefusal(skill).Length == 0) ? "Spend spirit, " : "Nothing works from here: ") + (_move.Visible ? "MOVE or PASS." : "PASS.");

    /// <summary>What is too long for one line takes two small ones.</summary>
    void Advise(string text)
    {
        var isLong = new TextLayout(text, TextStyles.Small).Size.X > _advice.Width;
        (_advice.Text, _advice.Top) = isLong ? ("<size=20>" + text, 8) : (text, 14);
    }

    /// <summary>In the first district a player still learns who belongs where.</summary>
    string? PlaceTip()
    {
        // No stage at all also ends here, because the comparison then gives null, which isn't
        // true.
        if (!_move.Visible || _battle.currentStage?.stageId.Contains("STG001", StringComparison.Ordinal) != true || _fighter is not { fighter: { } own } || _fighter.isInGoodPosition()) return null;
        // A small team has no place further back.
        var places = PlaceNames.Take(_player!.fighterList.Count).Where((_, place) => own.GetClassPosition()[place] == 'o').ToList();
        // With 'o' at places 0 and 1 this says "in front or second". If the class fits only places
        // that the team is too small for, there is no tip.
        return places.Count == 0 ? null : $"<color=yellow>{own.class_name} fights best {string.Join(" or ", places)}: MOVE there.";
    }

    /// <summary>Says what a button beside the skills does while the mouse is on it.</summary>
    void Explain(Button button, string name, string text) => WhilePointedAt(button, () =>
    {
        // This has to come first, since it writes the texts of the chosen skill into the same
        // fields that are replaced next.
        Preview(null);
        (_skillName.Text, _skillText.Text, _skillNumbers.Text, _advice.Text) = (name, text, "", "");
        _places.Show(null);
    });

    /// <summary>Shows something about a button until the mouse leaves it. The chosen skill comes back then.</summary>
    void WhilePointedAt(Widget button, Action show)
    {
        // Nobody points at a button that has slid under a resting mouse.
        button.MouseEntered += (_, _) =>
        {
            if (_game.Input.HasMoved) Point();
        };
        // A button that slid under a resting mouse was ignored on entering, and is noticed here
        // with the first movement.
        button.MouseMoved += (_, _) => Point();
        button.MouseLeft += (_, _) =>
        {
            // A quick mouse is on the next button before this one hears that it has gone.
            if (_pointedAt != button) return;
            _pointedAt = null;
            Preview(null);
        };

        void Point()
        {
            // Each movement over the button ends up here. The second test lets the text be shown
            // once per visit instead of every time.
            if (_player is null || _pointedAt == button) return;
            _pointedAt = button;
            show();
        }
    }

    /// <summary>The longest texts are a little smaller.</summary>
    string Fit(string text) =>
        new TextLayout(text, TextStyles.Small with { Glyphs = _game.Ui.BuffGlyphs }, _skillText.Width!.Value).Size.Y > _info.Height - 80 ? "<size=21>" + text : text;

    /// <summary>
    /// Setting the time to 0 makes Update show the number large again.
    /// </summary>
    void ShowWaveNumber() => (_wave.Text, _waveTime) = ($"Wave {_battle.wave} <size=24>/</size> {_battle.score.maxWaveCount}", 0);

    public void ShowOrder(IReadOnlyList<Character> order)
    {
        // Before there is a battle, or while its round is still 0, this reads "Round 1".
        _round.Text = "Round " + Math.Max(1, _battle?.round ?? 1);
        _order.Show(order);
    }

    public void ShowTurn(Character fighter)
    {
        _game.Sound.PlaySFX("GAME_TURNSTART");
        _turn = fighter;
    }

    public void ShowAction(Character fighter, SkillCore.Skill skill, ActionKind kind, int hits)
    {
        // Only the two great actions set this. It stays set until EndAction.
        _isActing = kind is ActionKind.Ultimate or ActionKind.Combination;
        if (kind == ActionKind.Ultimate)
        {
            ShowCutIn(fighter, "ULTIMATE", skill.name, 1.6f);
            // Seven hits are called out as 2, 4 and 7, and a single hit not at all. An ultimate
            // that isn't an attack counts nothing.
            if (skill.skillAttackType == SkillCore.SkillAttackType.Attack) CountHits(Counted(hits), .2f);
            return;
        }
        if (kind == ActionKind.Combination)
        {
            ShowCutIn(fighter, "TEAM", "COMBINATION!", 1.6f);
            CountHits([.. Enumerable.Range(1, hits)], 1);
            return;
        }
        _action.Text = skill.name.ToUpperInvariant();
        _actionTime = 1.3f;
    }

    /// <summary>The numbers that are called out while so many blows fall: every second one, and the last.</summary>
    public static int[] Counted(int hits) =>
        hits == 24 ? [3, 6, 9, 12, 15, 24] : [.. Enumerable.Range(1, hits / 2).Select(pair => pair == hits / 2 ? hits : pair * 2)];

    /// <summary>
    /// All calls are scheduled at once, each with a delay from now rather than from the call
    /// before. With a pause of .2 the sixth comes 5 * .2 + .4 = 1.4 after the first.
    /// </summary>
    void CountHits(int[] counts, float pause)
    {
        foreach (var (turn, count) in counts.Index())
        {
            // The sixth is the great finish.
            _world.After(BattleWorld.Announcement + FighterBody.HitDelay + turn * pause + (turn == 5 ? .4f : 0), () =>
            {
                _count.Text = count == 1 ? "1 HIT" : count + " HITS";
                // Starting the age again makes the count visible and lets it pop for each number.
                _countTime = 0;
            });
        }
    }

    /// <summary>The face of whoever gives everything, and the name of what comes now.</summary>
    void ShowCutIn(Character fighter, string title, string name, float seconds)
    {
        var ui = _game.Ui;
        var words = new VerticalStackPanel().Middle().With(
            ui.Text(title, TextStyles.Title with { Color = fighter.side == 1 ? Palette.Gold : Palette.Red }), ui.Text(name.ToUpperInvariant(), BattleText.Name));
        ShowBanner(new HorizontalStackPanel { Spacing = 26 }.With(Framed(fighter), words), seconds);
    }

    Panel Framed(Character fighter)
    {
        var ui = _game.Ui;
        return ui.Panel(ui.Frames.Button(fighter.side == 1 ? Palette.Orange : Palette.Red).Normal, 14)
            .With(new FaceView(_game, FighterLooks.Of(fighter), FaceSize, mirrored: fighter.side == 2));
    }

    public void EndAction() => _isActing = false;

    public void ShowWave(bool isBoss)
    {
        _order.Show([]);
        ShowWaveNumber();
        Announce(isBoss ? "WARNING" : $"WAVE {_battle.wave}", 1.9f, isBoss ? Palette.Red : null);
    }

    public void IntroduceBoss(Character boss) => ShowCutIn(boss, "BOSS", boss.fighterName, 2);

    public void Announce(string text, float seconds, Color? color = null) =>
        ShowBanner(_game.Ui.Text(text, color is { } lower ? BattleText.Banner with { LowerColor = lower } : BattleText.Banner), seconds);

    void ShowBanner(Widget content, float seconds)
    {
        // There is one banner at a time. A new one replaces the last, even if that hasn't faded
        // yet, and starts its time from 0.
        _banner.Widgets.Clear();
        _banner.Widgets.Add(content);
        (_bannerTime, _bannerLife) = (0, seconds);
    }

    /// <summary>
    /// Update doesn't repaint these, so this has to be called whenever one of the two settings
    /// changes.
    /// </summary>
    void ShowSwitches()
    {
        _game.Ui.Paint(_auto, IsAuto ? ButtonRole.Primary : ButtonRole.Quiet);
        _game.Ui.Paint(_fast, _scene.IsFast ? ButtonRole.Primary : ButtonRole.Quiet);
        _speed.Text = _scene.IsFast ? "x2" : "x1";
    }

    // Motion

    void SlidePanel(bool open)
    {
        _world.IsAsking = open;
        // Only the target is set here, and Update brings the panel there. Closed, it lies 40
        // further down than its own height.
        _slideTarget = open ? 0 : PanelHeight + 40;
    }

    /// <param name="seconds">Of the player.</param>
    /// <param name="time">Of the battle, which is what announcements last.</param>
    public void Update(float seconds, float time)
    {
        // Each call covers a share of the distance that is left, so the panel slows down towards
        // its target. _slide keeps the fraction that the cast to whole pixels drops.
        _slide += (_slideTarget - _slide) * Ease.Share(11, seconds);
        _panel.Top = (int)_slide;
        if (_fighter is not null && _player is not null) ShowNumbers(_fighter);
        foreach (var button in _buttons) button.Update();
        // This time runs down to 0, while the others below count up from it.
        _actionTime -= time;
        _actionStrip.Visible = _actionTime > 0;
        _countTime += time;
        _count.Visible = _countTime < CountTime;
        _count.Scale = Pop(_countTime);
        _waveTime += time;
        _wave.Scale = Pop(_waveTime);
        _bannerTime += time;
        _band.Visible = _banner.Visible = _bannerTime < _bannerLife;
        if (!_banner.Visible) return;
        // The size falls from 2.2 at the start through 1.6 at .08 to about 1 at .16, and then
        // creeps up by .03 per unit of time.
        var grown = _bannerTime < .16f ? 2.2f - _bannerTime / .16f * 1.2f : 1 + _bannerTime * .03f;
        _banner.Scale = new Vector2(grown);
        // The smaller of fading in and fading out counts. A banner with a life of 1.9 is full from
        // .12 to 1.65 and gone at 1.9.
        _band.Opacity = _banner.Opacity = Math.Clamp(Math.Min(_bannerTime / .12f, (_bannerLife - _bannerTime) / .25f), 0, 1);
    }

    /// <summary>What is new comes large and takes its size at once.</summary>
    static Vector2 Pop(float age) => new(age < .14f ? 1.9f - age / .14f * .9f : 1);

    void ShowNumbers(Character fighter)
    {
        // A maximum of 0 counts as 1, so that the bar never divides by zero.
        _health.Value = fighter.HP / (float)Math.Max(1, fighter.maxHP);
        _spirit.Value = fighter.SP / (float)Math.Max(1, fighter.maxSP);
        // Update comes here again and again, so the text is built anew only when HP or SP has
        // changed.
        if (_shown == (fighter.HP, fighter.SP)) return;
        _shown = (fighter.HP, fighter.SP);
        _numbers.Text = $"HP {fighter.HP}/{fighter.maxHP}   FS {FighterCard.Spirit(fighter)}";
    }

    // The end

    public void ShowEnd(bool won)
    {
        (_isOver, _sought) = (true, null);
        // Nothing is left to be read, wherever the mouse rests.
        _top.Visible = _status.Visible = false;
        // This also takes back IsAsking, so the world no longer waits for a choice.
        SlidePanel(false);
        ClearMarks();
        Announce(won ? "VICTORY" : "DEFEAT", 3.4f, won ? null : Palette.Red);
    }
}
