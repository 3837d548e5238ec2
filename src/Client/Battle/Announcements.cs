using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>The large texts of a battle: waves, bosses, ultimates and their hit counts, and the result.</summary>
public sealed class Announcements
{
    const int BandTop = 132, BandHeight = 236;

    /// <summary>Where the lower half of the band begins, below the word of an announcement.</summary>
    const int BelowWord = 168;

    /// <summary>The moving tapes along both edges of the band that warn of a boss.</summary>
    const int TapeHeight = 32, TapeStep = 240, Tapes = Canvas.Width / TapeStep + 1, TapeSpeed = 90;
    const float WarningTime = 4;

    const float FallTime = 1.4f, DefeatTime = 3.4f, HandoverTime = 2.2f;

    /// <summary>How long a skill's name is shown once it is used: shorter if the player knows it. It then ends with the blow, whose words need the room.</summary>
    public const float NameTime = .55f;
    const float LongNameTime = 1.3f;

    /// <summary>The room that a skill's name needs below and beside it. Any nearer, other texts would seem to belong to it.</summary>
    const int NameShadow = 70, BesideName = 64;

    /// <summary>How long a praise is shown, unless the next skill is named before.</summary>
    public const float PraiseTime = 1.6f;

    /// <summary>Where a skill's name is, and where a praise is. The words of the lesson are above both of them.</summary>
    const int StripTop = 140, PraiseTop = 136;

    /// <summary>Seconds until a boss speaks: its name is read first.</summary>
    const float SpeechStart = .6f;

    const float BannerFade = .25f;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Panel _banner = new(), _strip, _praise, _speech;
    readonly TextView _action, _praiseText, _speechText;
    readonly Curtain _curtain = new();
    readonly HitNumbers _numbers;
    readonly CutIn _cutIn;
    readonly Panel[] _tapes;

    /// <summary>The great attacks that have been announced in this fight, by fighter and skill.</summary>
    readonly HashSet<string> _announced = [];

    /// <summary>The last words that have called the player.</summary>
    Widget? _call;

    float _bannerTime, _bannerLife, _actionTime, _praiseTime = PraiseTime, _warningTime;

    /// <summary>Older texts have been told to make room for the banner.</summary>
    bool _hasCleared;

    public Announcements(GameHost game, BattleWorld world)
    {
        (_game, _world) = (game, world);
        var ui = game.Ui;
        (Band.Width, Band.Height, Band.Background) = (Canvas.Width, BandHeight, new SolidBrush(Palette.Ink * .74f));
        foreach (var edge in (int[])[0, BandHeight - 6])
            Band.Widgets.Add(new Panel { Width = Canvas.Width, Height = 6, Top = edge, Background = new SolidBrush(Palette.Orange) });
        _banner.Centered().Middle().TransformOrigin = new(.5f, .5f);
        PlaceBand(BandTop);
        _action = ui.Text("", BattleText.Skill);
        _strip = ui.Panel(ui.Frames.DenseStrip, 12).At(0, StripTop).Centered().With(_action);
        (_strip.Visible, _strip.Padding) = (false, new Thickness(40, 4, 40, 10));
        _praiseText = ui.Text("", BattleText.Praise);
        _praise = ui.Panel(ui.Frames.DenseStrip, 12).At(0, PraiseTop).Centered().With(_praiseText);
        (_praise.Visible, _praise.Padding, _praise.TransformOrigin) = (false, new Thickness(44, 4, 44, 12), new(.5f, .5f));
        _speechText = ui.Text("", TextStyles.Title);
        _speech = ui.Panel(ui.Frames.Strip, 12).Centered().FromBottom(16).With(_speechText);
        (_speech.Visible, _speech.Padding) = (false, new Thickness(44, 6, 44, 14));
        _tapes = [Tape(BandTop), Tape(BandTop + BandHeight - TapeHeight)];
        (_cutIn, _numbers) = (new(game), new(game, world));
        Root.With([_strip, _praise, _speech, _cutIn.Root, _numbers, .. _tapes, _banner, _curtain]);
    }

    public ShowLayer Root { get; } = new();

    /// <summary>The dark band behind the words. It lies under everything else on the screen.</summary>
    public ShowLayer Band { get; } = new();

    /// <summary>An announcement covers the space above the fighters.</summary>
    public bool IsShown => _strip.Visible || _banner.Visible || _cutIn.IsShown;

    /// <inheritdoc cref="HitNumbers.Place"/>
    public Rectangle Sum => _numbers.Place;

    /// <summary>The place of the words that praise the player, while they are shown.</summary>
    public Rectangle Praised => _praise.Visible ? _praise.Place() : default;

    /// <summary>The place of a banner, or of what announces a great attack, while one of them is shown.</summary>
    public Rectangle Banner => _cutIn.IsShown ? _cutIn.Covered : _banner.Visible ? new(0, Band.Top, Canvas.Width, BandHeight) : default;

    /// <summary>A banner or a large number lies over the heads of the fighters.</summary>
    public bool HasBanner => _banner.Visible || _numbers.HasTotal;

    /// <summary>The player has seen the great attack in this fight that is announced now.</summary>
    public bool IsRepetition { get => field && _cutIn.IsShown; private set; }

    /// <param name="reason">A sentence below the word.</param>
    public void Announce(string text, float seconds, Color? color = null, string reason = "")
    {
        var word = _game.Ui.Text(text, color is { } lower ? BattleText.Banner with { LowerColor = lower } : BattleText.Banner);
        Show(reason.Length == 0 ? word : new VerticalStackPanel { Spacing = -20 }.Middle().With(word.Centered(), _game.Ui.Text(reason, TextStyles.Subtitle with { Outline = 3 }).Centered()), seconds);
    }

    /// <summary>Shows the current announcement for so many more seconds.</summary>
    public void Keep(float seconds) => _bannerLife = _bannerTime + seconds;

    /// <summary>Puts the band where the top row was, so that it covers none of the winners.</summary>
    public void Rise() => PlaceBand(0);

    void PlaceBand(int top) => (Band.Top, _banner.Top) = (top, top + BandHeight / 2 - Canvas.Height / 2);

    /// <summary>Names a fallen leader, or a fallen fighter of the player, and says how many of its team are left.</summary>
    public void TellFall(Character fighter)
    {
        var left = fighter.player.fighterList.Count(other => other is { IsStanding: true, isDummy: false } && other != fighter);
        // At double speed, the words need as long to be read.
        if (left > 0) Show(Lines($"{_world.NameOf(fighter)} is down!", $"{left} left", isBad: _world.IsOwn(fighter)), FallTime * _world.Tempo.Speed);
    }

    /// <summary>Calls the player, because automatic play has stopped.</summary>
    public void CallPlayer(string reason)
    {
        Show(_call = Lines("Your turn!", reason), HandoverTime * _world.Tempo.Speed);
        _game.Sound.PlaySFX("GAME_FIGHT");
    }

    /// <summary>Names the enemy who has beaten the player's team, and says how near it was.</summary>
    public void TellDefeat(string foe, int left, int most) => Show(Lines("Defeat", $"{foe} had {left} of {most} HP left", isBad: true), DefeatTime);

    VerticalStackPanel Lines(string news, string more, bool isBad = false) => new VerticalStackPanel().Middle().With(
        _game.Ui.Text(news.ToUpperInvariant(), isBad ? BattleText.Name with { LowerColor = Palette.Red } : BattleText.Name).Centered(),
        _game.Ui.Text(more.ToUpperInvariant(), BattleText.Skill).Centered());

    /// <summary>The words of <see cref="CallPlayer"/> are shown.</summary>
    public bool IsCalling => _bannerTime < _bannerLife && _call is not null && _banner.Widgets.Contains(_call);

    /// <summary>Automatic play goes on, so the player isn't called any more.</summary>
    public void EndCall()
    {
        if (IsCalling) _bannerLife = 0;
    }

    /// <summary>Warns of a boss. Its name replaces the word once it is there, while the tapes keep moving.</summary>
    public void Warn()
    {
        Announce("WARNING", WarningTime, Palette.Red);
        _warningTime = WarningTime;
    }

    Panel Tape(int top)
    {
        // One word more than the screen shows, so that the tape can move.
        var words = new HorizontalStackPanel { Width = Tapes * TapeStep }.Middle();
        for (var i = 0; i < Tapes; i++)
            words.Widgets.Add(_game.Ui.Text("WARNING", TextStyles.SmallButton with { Color = Palette.Ink, Outline = 0 }, TextAlign.Left, TapeStep));
        return new Panel
        {
            Height = TapeHeight,
            Width = Canvas.Width,
            ClipToBounds = true,
            Visible = false,
            Background = new SolidBrush(Palette.Red),
        }.At(0, top).With(words);
    }

    public void ShowAction(Character fighter, ActionShow show)
    {
        switch (show.Kind)
        {
            case ActionKind.Ultimate:
                var isUltimate = show.Skill == fighter.ultimateSkill;
                ShowCutIn(fighter, show.Skill, isUltimate ? "ULTIMATE" : "SUPER MOVE", show.Skill.name, isUltimate);
                if (show.Skill.skillAttackType == SkillCore.SkillAttackType.Attack) _numbers.Count(show, isOwn: _world.IsOwn(fighter), show.Skill.hitCount < 1 ? [show.Hits] : HitNumbers.Of(show.Hits));
                break;
            case ActionKind.Combination:
                ShowCutIn(fighter, show.Skill, "TEAM", "COMBINATION!");
                _numbers.Count(show, isOwn: _world.IsOwn(fighter), [.. Enumerable.Range(1, show.Hits)]);
                break;
            default:
                Name(fighter, show.Skill, _strip.Visible || _world.IsOwn(fighter) ? NameTime : LongNameTime);
                break;
        }
    }

    /// <summary>Shows a skill's name above the fighters. In the lesson, the fighter's name comes first, because some skills read like a shout.</summary>
    public void Name(Character fighter, SkillCore.Skill skill, float seconds) =>
        (_action.Text, _actionTime, _praiseTime) = ($"{(fighter.Core.IsLesson ? _world.NameOf(fighter) + ": " : "")}{_world.NameOf(fighter, skill)}".ToUpperInvariant(), seconds, PraiseTime);

    /// <summary>Praises the player in the place where skills are named.</summary>
    public void Praise(string words) => (_praiseText.Text, _praiseTime, _actionTime) = (words, 0, 0);

    /// <summary>The place of a skill's name with the room beside it, also before it is shown.</summary>
    Rectangle NamePlace
    {
        get
        {
            var size = _strip.Measure(Canvas.Bounds.Size);
            return new((Canvas.Width - size.X) / 2 - BesideName, _strip.Top, size.X + 2 * BesideName, size.Y);
        }
    }

    /// <summary>Hides the skill's name, because the skill isn't used after all.</summary>
    public void EndName() => _actionTime = 0;

    void ShowCutIn(Character fighter, SkillCore.Skill skill, string title, string name, bool isGreatest = true)
    {
        // It replaces the previous announcement.
        (_bannerLife, _actionTime) = (0, 0);
        IsRepetition = !_announced.Add($"{fighter.ID} {skill.ID}");
        List<FigureLook> looks = [_world.Cast.Of(fighter), .. _world.Bodies.Where(body => body.Fighter != fighter && body.Fighter.side == fighter.side && body.Fighter.JoinsCombination).Select(body => _world.Cast.Of(body.Fighter))];
        _cutIn.Show(new(looks, FighterBody.PoseOf(skill), title, name.ToUpperInvariant(), fighter.characterElement, isGreatest), _world.IsOwn(fighter), ActionShow.Announcement);
    }

    /// <summary>Shows the name of a boss, who stands below it while everything else is dark, and what it says.</summary>
    public void ShowBoss(Character boss, string words, float seconds)
    {
        // The name has room above it, which the tapes of a warning don't leave.
        Show(new VerticalStackPanel { Spacing = -24 }.Middle().With(
            _game.Ui.Text("BOSS", TextStyles.Title with { Color = _world.IsOwn(boss) ? Palette.Gold : Palette.Red }).Centered(),
            _game.Ui.Text(boss.fighterName.ToUpperInvariant(), BattleText.Name with { LowerColor = Palette.Red }).Centered()), seconds);
        _speechText.Text = words.Length > 0 ? $"“{words}”" : "";
    }

    void Show(Widget content, float seconds)
    {
        _banner.Widgets.Clear();
        _banner.Widgets.Add(content);
        _speechText.Text = "";
        (_bannerTime, _bannerLife, _actionTime, _praiseTime) = (0, seconds, 0, PraiseTime);
    }

    /// <param name="time">Battle time, so that announcements pause with the battle.</param>
    public void Update(float time)
    {
        _curtain.Update(time);
        _cutIn.Update(time);
        UpdateName(time);
        UpdatePraise(time);
        MoveTapes(time);
        _numbers.Update(time, isCovered: _cutIn.IsShown || _bannerTime < _bannerLife);
        UpdateBanner(time);
    }

    void UpdateName(float time)
    {
        _strip.Top = Math.Max(StripTop, _world.Headroom.Ceiling);
        var isTaken = _actionTime > 0 && _world.HasWordsIn(NamePlace);
        // During an action, other texts matter more than the skill's name.
        if (isTaken && _world.Star is not null && (_strip.Visible || _world.UntilLanding <= 0)) EndName();
        // A name that comes waits until older words there have faded.
        var waits = isTaken && !_strip.Visible;
        if (waits) _world.GiveWay(NamePlace);
        else _actionTime -= time;
        // The banner covers the place of skill names.
        _strip.Visible = _actionTime > 0 && !waits && _bannerTime >= _bannerLife;
    }

    void UpdatePraise(float time)
    {
        _praiseTime += time;
        _praise.Visible = _praiseTime < PraiseTime;
        _praise.Top = _banner.Visible ? Band.Top + BelowWord : Math.Max(PraiseTop, _world.Headroom.Ceiling);
        _praise.Scale = Pop(_praiseTime);
    }

    void MoveTapes(float time)
    {
        if (_warningTime <= 0) return;
        _warningTime -= time;
        var way = (int)(_warningTime * TapeSpeed) % TapeStep;
        (_tapes[0].Widgets[0].Left, _tapes[1].Widgets[0].Left) = (-way, way - TapeStep);
        foreach (var tape in _tapes) tape.Visible = _warningTime > 0;
    }

    void UpdateBanner(float time)
    {
        _bannerTime += time;
        // It would cover the number of the blow that is about to land. But how the battle has ended matters more.
        if (!_world.IsClosed && _world.UntilLanding is > 0 and < BannerFade) _bannerLife = Math.Min(_bannerLife, _bannerTime + _world.UntilLanding);
        Band.Visible = _banner.Visible = _bannerTime < _bannerLife;
        ClearAir();
        _speech.Visible = _banner.Visible && _bannerTime > SpeechStart && _speechText.Text.Length > 0;
        if (!_banner.Visible) return;
        var grown = _bannerTime < .16f ? 2.2f - _bannerTime / .16f * 1.2f : 1 + _bannerTime * .03f;
        _banner.Scale = new Vector2(grown);
        Band.Opacity = _banner.Opacity = Math.Clamp(Math.Min(_bannerTime / .12f, (_bannerLife - _bannerTime) / BannerFade), 0, 1);
    }

    /// <summary>Older texts over the fighters make room for an announcement, and for a skill's name that they would seem to belong to.</summary>
    void ClearAir()
    {
        if (!Banner.IsEmpty && !_hasCleared) _world.GiveWay(_cutIn.IsShown ? Canvas.Bounds : Banner);
        _hasCleared = !Banner.IsEmpty;
        if (_strip.Visible && (_world.Star is null || _world.UntilLanding > 0) && NamePlace is var name) _world.GiveWay(name with { Height = name.Height + NameShadow });
    }

    /// <summary>The scale of a new text: it appears large and quickly shrinks to its size.</summary>
    public static Vector2 Pop(float age) => new(age < .14f ? 1.9f - age / .14f * .9f : 1);
}
