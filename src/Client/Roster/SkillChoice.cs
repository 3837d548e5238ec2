using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Asks what the levels of a fighter bring: which cores, and which skills get stronger, once for each skill point. Where there is no choice, it asks nothing.</summary>
static class SkillChoice
{
    /// <summary>The width of "Level 5" beside the cores of that level.</summary>
    const int LevelWide = 104;

    /// <param name="id">The fighter's.</param>
    /// <param name="done">Called when no point can be spent any more, or when the player keeps the rest for later.</param>
    public static void Open(GameHost game, int id, Action done) => Ask(game, id, done, [], turn: 1);

    /// <summary>Trains a fighter over several levels, once the player has chosen what they bring. Until then, nothing is paid.</summary>
    /// <param name="done">Called like that of <see cref="Open"/>.</param>
    /// <param name="refused">Called when the server has refused one of the levels.</param>
    public static void Train(GameHost game, CatchUp training, Action done, Action refused)
    {
        var (fighter, cores) = (training.Fighter, new Dictionary<int, int>());
        List<int> levels = [.. Enumerable.Range(fighter.level + 1, training.Level - fighter.level)];
        var points = fighter.skill_point + levels.Count(level => CoreTreePanel.BringsSkillPoint(fighter, level));
        var ready = ReadyFighter.Of(game, fighter);
        var skills = points == 0 ? [] : SkillTraining.Of(game, fighter, ready, fighter.skill_point > 0 ? 0 : CoreTreePanel.NextSkillLevel(fighter) ?? 0).FindAll(static choice => choice.Helps);
        Widget[] rows = [.. levels.Select(CoresOf).OfType<Widget>()];
        var choosesSkill = skills.Count > points;
        if (choosesSkill || rows.Length > 0)
            new GrowthQuestion(game, ready)
            {
                Title = choosesSkill ? AskForSkill(fighter, 1, points) : $"WHAT SHOULD {NameOf(fighter)} TRAIN?",
                Skills = choosesSkill ? skills : [],
                More = rows,
                Price = $"{NameOf(fighter)} TO LEVEL {training.Level} FOR {LevelPrice.Tell(training.Price)}",
                Later = "NOT NOW",
            }.Open(Take);
        else Take(null);

        // The choice between the cores of a level. Null if there is none.
        Widget? CoresOf(int level)
        {
            var choices = CoreChoice.Of(game, CatchUp.Raise(game, fighter, level - 1), level);
            return choices.Count < 2 ? null : new Panel { Width = GrowthQuestion.Width }.With(game.Ui.Text($"Level {level}", TextStyles.Small).Middle(),
                new CoreTiles(game.Ui, [.. choices.OrderBy(static choice => choice.Core.id)], level, GrowthQuestion.Width - LevelWide, choices[0], core => cores[level] = core).FromRight());
        }

        void Take(SkillTraining? skill)
        {
            var way = training with { Cores = cores };
            game.Popups.Ask(() => skill is null ? way.Take(game) : way.Take(game, skill.Slot), () => Ask(game, fighter.fighter_id, done, [], turn: skill is null ? 1 : 2), refused);
        }
    }

    /// <param name="trained">The skills that have got stronger because there were points for all.</param>
    /// <param name="turn">The number of the question.</param>
    static void Ask(GameHost game, int id, Action done, List<string> trained, int turn)
    {
        if (game.Session.getFighterById(id) is not { } fighter || !SkillTraining.IsDue(game, fighter))
        {
            if (trained.Count > 0) game.Popups.ShowNotice($"{string.Join(" and ", trained)} {(trained.Count == 1 ? "gets" : "get")} stronger");
            done();
            return;
        }
        var ready = ReadyFighter.Of(game, fighter);
        var choices = SkillTraining.Of(game, fighter, ready).FindAll(static choice => choice.Helps);
        if (choices.Count <= fighter.skill_point)
        {
            Spend(choices[0], () => Ask(game, id, done, [.. trained, choices[0].Skill.name], turn));
            return;
        }
        var question = new GrowthQuestion(game, ready) { Title = AskForSkill(fighter, turn, turn - 1 + fighter.skill_point), Skills = choices, Later = "LATER, IN THE GYM", Left = done };
        question.Open(chosen => Spend(chosen!, () =>
        {
            game.Sound.PlaySFX("UI_LEVELUP");
            Ask(game, id, done, [], turn + 1);
        }));

        // The server counts skills from 1.
        void Spend(SkillTraining choice, Action then) => game.Popups.Ask(() => game.Backend.User.SkillUpgrade(id, choice.Slot + 1), then, done, Growth.Refusal);
    }

    /// <param name="turn">The number of the question.</param>
    /// <param name="all">The number of all questions.</param>
    static string AskForSkill(Fighter fighter, int turn, int all) => $"{NameOf(fighter)}: WHICH SKILL GETS STRONGER?{(all > 1 ? $" {turn} OF {all}" : "")}";

    static string NameOf(Fighter fighter) => TextMarkup.Plain(fighter.name.ToUpperInvariant());
}
