using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Asks what the levels of a fighter bring: which cores, and which skills get stronger, once for each skill point. Where there is no choice, it asks nothing.</summary>
static class SkillChoice
{
    const int Width = 760, LevelWide = 104;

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
        var price = $"LEVEL {training.Level} FOR {LevelPrice.Tell(training.Price)}";
        if (skills.Count > points) Choose(game, fighter, ready, skills, (1, points), price, "NOT NOW", Take, static () => { }, rows);
        else if (rows.Length > 0)
            Show(game, $"HOW SHALL {NameOf(fighter)} GROW?", game.Ui.Text($"<size=24>{price}</size>\nTRAIN", TextStyles.Button, TextAlign.Center), "NOT NOW", () => Take(null), static () => { }, rows);
        else Take(null);

        // The choice between the cores of a level. Null if there is none.
        Widget? CoresOf(int level)
        {
            var choices = CoreChoice.Of(game, CatchUp.Raise(game, fighter, level - 1), level);
            return choices.Count < 2 ? null : new Panel { Width = Width }.With(game.Ui.Text($"Level {level}", TextStyles.Small).Middle(),
                new CoreTiles(game.Ui, [.. choices.OrderBy(static choice => choice.Core.id)], level, Width - LevelWide, choices[0], core => cores[level] = core).FromRight());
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
        if (choices.Count <= fighter.skill_point) Spend(choices[0], () => Ask(game, id, done, [.. trained, choices[0].Skill.name], turn));
        else Choose(game, fighter, ready, choices, (turn, turn - 1 + fighter.skill_point), "", "LATER, IN THE GYM", chosen => Spend(chosen, () =>
        {
            game.Sound.PlaySFX("UI_LEVELUP");
            Ask(game, id, done, [], turn + 1);
        }), done);

        // The server counts skills from 1.
        void Spend(SkillTraining choice, Action then) => game.Popups.Ask(() => game.Backend.User.SkillUpgrade(id, choice.Slot + 1), then, done, Growth.Refusal);
    }

    /// <summary>Lets the player choose one of several skills.</summary>
    /// <param name="turn">The number of the question, and of all questions.</param>
    /// <param name="price">Stands above the name of the skill.</param>
    /// <param name="more">What can be chosen besides.</param>
    static void Choose(GameHost game, Fighter fighter, Character ready, List<SkillTraining> choices, (int Now, int All) turn, string price, string later, Action<SkillTraining> train, Action left, params ReadOnlySpan<Widget> more)
    {
        var chosen = choices[0];
        var words = game.Ui.Text("", TextStyles.Button, TextAlign.Center);
        var list = new TrainingList(game, ready, choices, Width);
        list.Clicked = Mark;
        Mark(chosen);
        Show(game, $"{NameOf(fighter)}: WHICH SKILL GETS STRONGER?{(turn.All > 1 ? $" {turn.Now} OF {turn.All}" : "")}", words, later, () => train(chosen), left, [list, .. more]);

        void Mark(SkillTraining choice)
        {
            chosen = choice;
            words.Text = $"{(price.Length > 0 ? $"<size=24>{price}</size>\n" : "")}TRAIN {choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
        }
    }

    /// <param name="words">On the button that trains.</param>
    /// <param name="later">On the button that leaves the window. Escape does the same.</param>
    static void Show(GameHost game, string title, TextView words, string later, Action train, Action left, params ReadOnlySpan<Widget> rows)
    {
        var (ui, then) = (game.Ui, left);
        var button = ui.Button(words, () =>
        {
            then = train;
            game.Screen.CloseTop();
        }, ButtonRole.Primary).Sized(Width, 96);
        button.Id = "TRAIN THE SKILL";
        game.Screen.Open(ui.Window(title, Width, [.. rows, button, ui.Button(later, () => game.Screen.CloseTop(), ButtonRole.Quiet, 380, 64).Centered()]), closesOutside: false, onClosed: () => then());
    }

    static string NameOf(Fighter fighter) => TextMarkup.Plain(fighter.name.ToUpperInvariant());
}
