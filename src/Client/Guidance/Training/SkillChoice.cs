using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Asks what the levels of a fighter bring: which cores, and which skills get stronger, once for each skill point. Where there is no choice, it asks nothing.</summary>
static class SkillChoice
{
    /// <summary>The width of "Level 5" beside the cores of that level.</summary>
    const int LevelWide = 72;

    /// <param name="id">The fighter's.</param>
    /// <param name="done">Called when no point can be spent any more, or when the player keeps the rest for later. Gets a line for each skill that has got stronger, unless the player has just been shown that.</param>
    public static void Open(GameHost game, int id, Action<IReadOnlyList<string>> done) => Ask(game, id, trained => Show(game, id, trained, done), [], turn: 1);

    /// <summary>Trains a fighter over several levels, once the player has chosen what they bring. Until then, nothing is paid.</summary>
    /// <param name="done">Called like that of <see cref="Open"/>, when the player has seen what the fighter can do now.</param>
    /// <param name="refused">Called when the server has refused one of the levels.</param>
    public static void Train(GameHost game, CatchUp training, Action<IReadOnlyList<string>> done, Action refused)
    {
        var (fighter, cores) = (training.Fighter, new Dictionary<int, int>());
        List<int> levels = [.. Enumerable.Range(fighter.level + 1, training.Level - fighter.level)];
        var points = fighter.skill_point + levels.Count(level => LevelGains.BringsSkillPoint(fighter, level));
        var ready = ReadyFighter.Of(game, fighter);
        var skills = points == 0 ? [] : SkillTraining.Of(game, fighter, ready, training.Level).FindAll(static choice => choice.Helps);
        var choosesSkill = skills.Count > points;
        // In the first streets, cores alone are no reason to ask: they are the gym's tip then.
        Widget[] rows = !choosesSkill && !Novelty.LongTraining.IsOpen(game) && !training.IsDear ? [] : [.. levels.Select(CoresOf).OfType<Widget>()];
        // Without a choice, the player still sees what gets stronger.
        var isOnly = !choosesSkill && skills.Count == 1;
        if (!choosesSkill && rows.Length > 0)
            rows = [.. isOnly ? [Line("Training changes nothing about the other skills.")] : skills.Select(skill => Line($"Gets stronger: {Tell(skill)}")), .. rows];
        if (choosesSkill || rows.Length > 0)
            new GrowthQuestion(game, ready)
            {
                Title = choosesSkill ? AskForSkill(fighter, 1, points) : $"WHAT SHOULD {NameOf(fighter)} TRAIN?",
                Skills = choosesSkill || isOnly ? skills : [],
                More = rows,
                Price = $"{NameOf(fighter)} TO LEVEL {training.Level} FOR {LevelPrice.Tell(training.Price)}",
                IsDear = training.IsDear,
                Later = "NOT NOW",
            }.Open(Take);
        else Take(null);

        TextView Line(string text) => game.Ui.Text(text, TextStyles.Small with { Glyphs = game.Ui.BuffGlyphs }, wraps: GrowthQuestion.Width);

        // The choice between the cores of a level. Null if there is none.
        Widget? CoresOf(int level)
        {
            var choices = CoreChoice.Of(game, CatchUp.Raise(game, fighter, level - 1), level);
            return choices.Count < 2 ? null : new Panel { Width = GrowthQuestion.Width }.With(game.Ui.Text($"Level {level}", TextStyles.Small).Middle(),
                new CoreTiles(game.Ui, fighter, [.. choices.OrderBy(static choice => choice.Core.id)], level, GrowthQuestion.Width - LevelWide, choices[0], core => cores[level] = core).FromRight());
        }

        void Take(SkillTraining? skill)
        {
            var way = training with { Cores = cores };
            if (skill is null) game.Popups.Ask(() => way.Take(game), () => AskForRest([], turn: 1), refused);
            else game.Popups.Ask(() => way.Take(game, skill.Number), () => AskForRest([skill], turn: 2), refused);
        }

        void AskForRest(List<SkillTraining> trained, int turn) =>
            Ask(game, fighter.fighter_id, all => Show(game, fighter.fighter_id, all, done, training.Level), trained, turn);
    }

    /// <summary>The fighter shows its new ultimate, or else the skill that has got stronger.</summary>
    /// <param name="level">The new level, if it has one.</param>
    static void Show(GameHost game, int id, IReadOnlyList<SkillTraining> trained, Action<IReadOnlyList<string>> done, int level = 0)
    {
        if (game.Session.getFighterById(id) is not { } fighter) End();
        else if (level == game.Session.consul?.UltimateLevel) UltimateShow.Open(game, fighter, level, End);
        else if (trained.Any(static one => one.IsFelt)) TrainingShow.Open(game, fighter, trained, () => done([]));
        else End();

        void End() => done([.. trained.Select(Tell)]);
    }

    /// <param name="trained">The skills that have got stronger.</param>
    /// <param name="turn">The number of the question.</param>
    static void Ask(GameHost game, int id, Action<IReadOnlyList<SkillTraining>> done, List<SkillTraining> trained, int turn)
    {
        if (game.Session.getFighterById(id) is not { } fighter || !SkillTraining.IsDue(game, fighter))
        {
            done(trained);
            return;
        }
        var ready = ReadyFighter.Of(game, fighter);
        var choices = SkillTraining.Of(game, fighter, ready).FindAll(static choice => choice.Helps);
        if (choices.Count <= fighter.skill_point)
        {
            Spend(choices[0], () => Ask(game, id, done, [.. trained, choices[0]], turn));
            return;
        }
        new GrowthQuestion(game, ready)
        {
            Title = AskForSkill(fighter, turn, turn - 1 + fighter.skill_point),
            Skills = choices,
            Later = "LATER, IN THE GYM",
            Left = () => done(trained),
        }.Open(chosen => Spend(chosen!, () =>
        {
            game.Sound.PlaySFX("UI_LEVELUP");
            Ask(game, id, done, [.. trained, chosen!], turn + 1);
        }));

        void Spend(SkillTraining choice, Action then) => game.Popups.Ask(() => game.Backend.User.SkillUpgrade(id, choice.Number), then, () => done(trained), Growth.Refusal);
    }

    static string Tell(SkillTraining choice) => $"<color=gold>{choice.Skill.name}</color>  {choice.Gain}";

    /// <param name="turn">The number of the question.</param>
    /// <param name="all">The number of all questions.</param>
    static string AskForSkill(Fighter fighter, int turn, int all) => $"{NameOf(fighter)}: WHICH SKILL GETS STRONGER?{(all > 1 ? $" {turn} OF {all}" : "")}";

    static string NameOf(Fighter fighter) => TextMarkup.Plain(fighter.name.ToUpperInvariant());
}
