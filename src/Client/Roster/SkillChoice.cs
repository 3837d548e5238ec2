using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Asks which skill of a fighter gets stronger, once for each skill point. If there are points for all that can, there is nothing to ask.</summary>
static class SkillChoice
{
    const int Width = 760;

    /// <param name="id">The fighter's.</param>
    /// <param name="done">Called when no point can be spent any more, or when the player keeps the rest for later.</param>
    public static void Open(GameHost game, int id, Action done) => Ask(game, id, done, [], turn: 1);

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
        var (ui, ready) = (game.Ui, ReadyFighter.Of(game, fighter));
        var choices = SkillTraining.Of(game, fighter, ready).FindAll(static choice => choice.Helps);
        var (chosen, then) = (choices[0], done);
        if (choices.Count <= fighter.skill_point)
        {
            Spend(() => Ask(game, id, done, [.. trained, chosen.Skill.name], turn), refused: done);
            return;
        }
        var questions = turn - 1 + fighter.skill_point;
        var words = ui.Text("", TextStyles.Button, TextAlign.Center);
        var list = new TrainingList(game, ready, choices, Width);
        list.Clicked = Choose;
        var train = ui.Button(words, () => Spend(() =>
        {
            then = () => Ask(game, id, done, [], turn + 1);
            game.Sound.PlaySFX("UI_LEVELUP");
            game.Screen.CloseTop();
        }), ButtonRole.Primary).Sized(Width, 96);
        train.Id = "TRAIN THE SKILL";
        // Escape does the same.
        var later = ui.Button("LATER, IN THE GYM", () => game.Screen.CloseTop(), ButtonRole.Quiet, 380, 64).Centered();
        Choose(chosen);
        game.Screen.Open(ui.Window($"{TextMarkup.Plain(fighter.name.ToUpperInvariant())}: WHICH SKILL GETS STRONGER?{(questions > 1 ? $" {turn} OF {questions}" : "")}", Width, list, train, later),
            closesOutside: false, onClosed: () => then());

        // The server counts skills from 1.
        void Spend(Action trained, Action? refused = null) => game.Popups.Ask(() => game.Backend.User.SkillUpgrade(id, chosen.Slot + 1), trained, refused, Growth.Refusal);

        void Choose(SkillTraining choice)
        {
            chosen = choice;
            words.Text = $"TRAIN {choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
        }
    }
}
