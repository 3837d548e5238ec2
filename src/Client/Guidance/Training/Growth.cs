using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Guidance;

/// <summary>Trains a fighter and celebrates it: the place goes dark, the fighter cheers in a light, and a sign below it shows what it has gained.</summary>
/// <param name="clock">The clock of the scene in which the fighter stands.</param>
sealed class Growth(GameHost game, Clock clock)
{
    const float NightTime = 2.5f, RiseTime = .8f, Swelling = .1f;

    /// <summary>How fast the fighter moves up onto the sign, in pixels a second.</summary>
    const float LiftSpeed = 1200;

    /// <summary>How high a fighter and its hat may reach, below the heading of the screen, and the additional room for words above its head.</summary>
    const int HeadTop = 134, WordsHigh = 76;

    /// <summary>How high the fighter stands above its usual place, in pixels.</summary>
    float _lift;

    /// <summary>The sound when the server refuses a training.</summary>
    public const string Refusal = "UI_CANCEL";

    /// <summary>When the fighter finished showing its last trained skill. Until it has finished, this is <see cref="double.MaxValue"/>, and no window should open.</summary>
    public double ShownAt { get; private set; }

    /// <summary>Darkens the place behind the fighter.</summary>
    public Panel Night { get; } = new Panel { Background = new SolidBrush(Palette.Ink * .8f), Opacity = 0 }.Sized(Canvas.Width, Canvas.Height);

    /// <summary>Holds the sign with what has been gained. The fighter stands on it.</summary>
    public Panel Gains { get; } = new();

    /// <summary>The view of the fighter.</summary>
    public FighterView Figure { get; set; } = null!;

    /// <summary>Raises a fighter to a level. If the next fight won't show the gain, the celebration is smaller.</summary>
    /// <param name="level">The new level, mostly the next one. Levels before it bring the proposed cores.</param>
    /// <param name="core">The core that the player has chosen for it.</param>
    /// <param name="done">Called when the session has the new record.</param>
    /// <param name="refused">Called when the server has refused. Levels that were already paid for stay.</param>
    public void RaiseLevel(Fighter fighter, int level, MasterCoreTree.CoreBenefit core, Action done, Action refused)
    {
        var before = CatchUp.Raise(game, fighter, level - 1);
        var dressed = before.Copy();
        // The stone has a line of its own, so it is no part of the forecast.
        dressed.TakeGift(level, game.Content);
        var forecast = new FighterForecast(game, dressed, next => next.UpdateUpgradeCoreSlot(level, core.id));
        var gift = LevelGains.TellGift(game, fighter, level);
        var isGiftFelt = LevelGift.Of(fighter, level, game.Content) is var (socket, stone) && LevelGift.IsFree(fighter, socket) && Outfit.IsFelt(game, fighter, socket, stone);
        var fewer = FewerBlows.Tell(game, forecast);
        var way = new CatchUp(fighter, level, Price: []) { Cores = new Dictionary<int, int> { [level] = core.id } };
        game.Popups.Ask(() => way.Take(game), () => UltimateShow.Open(game, fighter, level, Celebrate), refused, Refusal);

        void Celebrate()
        {
            var ultimate = UltimateShow.Tell(game, fighter, level);
            var canTrain = LevelGains.TellTraining(game, fighter) is not null;
            // With a warning, some of the gain is lost in the team, so the bars would promise too much.
            IReadOnlyList<Gain> raised = forecast.Warning.Length == 0 ? [.. forecast.Raised.Take(CoreChoice.MostGains)] : [];
            // A few points more aren't noticed in a fight.
            var isFelt = ultimate.Length > 0 || fewer.Length > 0 || isGiftFelt || canTrain && LevelGains.BringsSkillPoint(fighter, level) || raised.Any(static gain => gain.IsFelt);
            game.Sound.PlaySFX(SoundOf(isFelt));
            if (isFelt) Figure.AnimateLevelUp();
            else Figure.AnimateJoy();
            Rise(level);
            if (isFelt) Darken();
            Favourites.Add(game, fighter.fighter_id);
            done();
            var hasMore = raised.Count > 0 || gift.Length > 0 || ultimate.Length > 0;
            Show($"LEVEL {level}", [ultimate, fewer, gift, hasMore ? "" : TellRest(canTrain)], raised, isFelt);
        }

        string TellRest(bool canTrain)
        {
            if (forecast.Stats.Any()) return string.Join("   ", forecast.Stats);
            return canTrain ? "Now train a skill" : LevelGains.TellLure(game, fighter, level);
        }
    }

    static string SoundOf(bool isFelt) => isFelt ? "UI_LEVELUP" : "UI_EQUIP";

    /// <summary>The height of a fighter's view, so that its hat stays below the heading of the screen.</summary>
    /// <param name="most">The height on the highest level, without a tall hat.</param>
    /// <param name="floor">The row on which the fighter stands.</param>
    public static int HeightOf(Fighter fighter, int most, int floor) =>
        HeightAt(Math.Min(most, (int)((floor - HeadTop) / FighterView.ReachOf(FighterLooks.Of(fighter), FigurePose.OneFrameIdle))), fighter.level);

    /// <summary>The height of a fighter's view: with each level, it is a little taller.</summary>
    /// <param name="most">The height on the highest level.</param>
    /// <param name="level">The fighter's level.</param>
    public static int HeightAt(int most, int level) => most * (100 - 3 * (Fighter.HighestLevel - level)) / 100;

    /// <summary>Lets the fighter grow visibly to the height of its new level.</summary>
    void Rise(int level)
    {
        var (figure, high, floor) = (Figure, Figure.Height!.Value, Figure.Top + Figure.Height.Value);
        var then = high * HeightAt(1000, level) / HeightAt(1000, level - 1);
        clock.Animate(figure, RiseTime, t =>
        {
            var now = (int)(high + (then - high) * t + Swelling * high * MathF.Sin(t * MathF.PI));
            (figure.Height, figure.Top) = (now, floor - now);
        }, Ease.Linear);
    }

    /// <summary>Opens the details of a skill. If a skill point makes it stronger, now or on a later level, the window offers to train it.</summary>
    public void OpenSkill(Fighter fighter, Character ready, SkillCore.Skill skill, Action done, Action refused)
    {
        var getsPoints = fighter.skill_point > 0 || LevelGains.NextSkillLevel(fighter) is not null;
        var training = getsPoints ? SkillTraining.Of(game, fighter, ready).Find(choice => choice.Helps && choice.Skill.ID == skill.ID) : null;
        new SkillDetail(game, ready, skill) { OnUpgrade = training is null ? null : () => TrainSkill(fighter, ready, skill, training.Number, done, refused) }.Open();
    }

    /// <summary>Spends a skill point.</summary>
    /// <param name="number"><inheritdoc cref="SkillTraining" path="/param[@name='Number']"/></param>
    /// <param name="level">The level that brings the skill point and has to be paid first. Null if the fighter already has a point.</param>
    public void TrainSkill(Fighter fighter, Character ready, SkillCore.Skill skill, int number, Action done, Action refused, CatchUp? level = null) =>
        game.Popups.Ask(() => level?.Take(game, number) ?? game.Backend.User.SkillUpgrade(fighter.fighter_id, number), () =>
        {
            if (level is not null) Rise(level.Level);
            game.Popups.ShowNotice("Upgrade Successfully");
            Favourites.Add(game, fighter.fighter_id);
            done();
            var now = ReadyFighter.Of(game, game.Session.getFighterById(fighter.fighter_id) ?? fighter);
            var trained = now.skillList.Find(one => one.ID == skill.ID);
            var isFelt = trained is null || SkillWords.IsFelt(skill, ready, trained, now);
            game.Sound.PlaySFX(SoundOf(isFelt));
            if (isFelt) Darken();
            if (trained is null) return;
            var ((low, high), (newLow, newHigh)) = (SkillWords.GetDamage(skill, ready), SkillWords.GetDamage(trained, now));
            ShowBlow(fighter, skill, low + high, newLow + newHigh, () =>
            {
                if (!isFelt) Figure.AnimateJoy();
                else if (level is null) Figure.AnimateTraining();
                else Figure.AnimateLevelUp();
                Show($"{trained.name.ToUpperInvariant()}  LV. {trained.level}",
                    [FewerBlows.Tell(game, low, newLow), SkillWords.Compare(skill, ready, trained, now)], isFelt: isFelt);
            });
        }, refused, Refusal);

    /// <summary>Lets the fighter show the trained skill. Calls the action only if the fighter is still on the screen then.</summary>
    /// <param name="before">The sum of the lowest and the highest damage.</param>
    /// <param name="now">The same after the training.</param>
    void ShowBlow(Fighter fighter, SkillCore.Skill skill, int before, int now, Action then)
    {
        var figure = Figure;
        ShownAt = double.MaxValue;
        new TrainingBlow(game, clock, figure, skill, before / 2, skill.DealsDamage && now > before ? now / 2 : 0).Show(TrainingBlow.Prepare(game, fighter, [skill]), () =>
        {
            ShownAt = clock.Now;
            if (figure == Figure) then();
        });
    }

    /// <summary>Celebrates that the selected fighter has put something on.</summary>
    /// <param name="name">The title of the sign.</param>
    /// <param name="gains">What the fighter gains by it.</param>
    /// <param name="isFelt">Whether the next fight will show it.</param>
    public void CelebrateOutfit(string name, IEnumerable<string> gains, bool isFelt)
    {
        if (SelectedFighter.Of(game) is { } dressed) Favourites.Add(game, dressed.fighter_id);
        Figure.AnimateJoy();
        if (isFelt) Darken();
        Show(name, gains, isFelt: isFelt);
    }

    /// <summary>Darkens everything but the fighter for a moment.</summary>
    void Darken()
    {
        clock.Stop(Night);
        clock.Animate(Night, NightTime, t => Night.Opacity = Math.Min(1, Math.Min(t * 10, (1 - t) * 5)), Ease.Linear);
    }

    /// <summary>Shows the sign with what has been gained, the best first.</summary>
    void Show(string title, IEnumerable<string> gains, IReadOnlyList<Gain>? bars = null, bool isFelt = true)
    {
        Gains.Widgets.Clear();
        Gains.Widgets.Add(new GainSign(game, clock, Gains.Width ?? 0, title, gains, bars, isSmall: !isFelt));
        clock.Stop(Gains);
        // A new level is written above the fighter's head.
        clock.Start(Gains, StandOnGains(FighterView.ReachOf(Figure.Look, FigurePose.Taunt), HeadTop + (bars is null ? 0 : WordsHigh)));
    }

    /// <summary>Lifts the fighter onto the sign until that is gone, so that all of the fighter is visible. If it is too tall for that, it gets smaller.</summary>
    /// <param name="reach">The part of its view's height that the cheering fighter fills.</param>
    /// <param name="top">How high the fighter may reach.</param>
    IEnumerator<float> StandOnGains(float reach, int top)
    {
        var highest = _lift;
        for (var last = clock.Now; _lift > 0 || Gains.Widgets.Count > 0; last = clock.Now)
        {
            yield return 0;
            if (Figure.Parent is not { } stage) continue;
            var (target, step) = (Gains.Widgets.FirstOrDefault()?.Bounds.Height ?? 0, LiftSpeed * (float)(clock.Now - last));
            if (target > 0) highest = target;
            _lift = _lift < target ? Math.Min(target, _lift + step) : Math.Max(target, _lift - step);
            var floor = Gains.Top + Gains.Height!.Value;
            var size = Math.Min(1, (floor - highest - top) / (Figure.Height!.Value * reach));
            stage.TransformOrigin = new((Gains.Left + Gains.Width!.Value / 2f) / Canvas.Width, floor / (float)Canvas.Height);
            stage.Scale = new(1 - (1 - size) * _lift / Math.Max(1, highest));
            stage.Top = -(int)_lift;
        }
    }
}
