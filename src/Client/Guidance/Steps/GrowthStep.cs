using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>Something that makes the team stronger and that the player can do now: what its button says, and what a click does. The kinds are in the folder Steps.</summary>
/// <param name="icon">Its name among the icons.</param>
/// <param name="name">What is done, as the button says it.</param>
/// <param name="about">What it brings.</param>
/// <param name="who">Whom it is about. Null if that is nobody in particular.</param>
abstract class GrowthStep(string icon, string name, string about, Fighter? who = null)
{
    public string Icon => icon;

    public string Name => name;

    public string About => about;

    public Fighter? Who => who;

    /// <summary>The best for a team, the same on all screens. Null if there is nothing to do but fight.</summary>
    /// <param name="keepsTeam">Nobody is offered in place of a member.</param>
    public static GrowthStep? Of(GameHost game, IReadOnlyCollection<Fighter?> lineUp, bool keepsTeam = false)
    {
        List<Fighter> team = [.. lineUp.Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>()];
        return MeetStep.Find(game) ?? WelcomeStep.Find(game) ?? GiftStep.Find(game)
            ?? (keepsTeam ? null : SwapStep.Find(game, lineUp)) ?? RecruitStep.Find(game)
            ?? TrainStep.Find(game, team) ?? GearStep.Find(game, team) ?? BoxStep.Find(game);
    }

    /// <summary>What would have helped in a fight. Null after a tournament, where everybody fights at level 1. Nobody who has just won is told to make room for somebody else.</summary>
    public static GrowthStep? After(GameHost game, BattleReport fight) => fight.Stage.isTournament ? null
        : Of(game, fight.Battle.GetTeam(game, fight.Stage), keepsTeam: fight.Battle.Kind.IsStage && !fight.IsLost);

    /// <summary>Looks for the steps of a fighter before a scene shows them. Their code is slow when it runs for the first time.</summary>
    public static async Task Prepare(GameHost game, Fighter? fighter)
    {
        if (fighter is null) return;
        TrainStep.Of(game, fighter);
        await Task.Yield();
        GearStep.Of(game, [fighter]);
    }

    /// <param name="go">Opens a scene, if the step is taken in another one.</param>
    /// <param name="done">Called when it is taken here.</param>
    public abstract void Take(GameHost game, Action<string> go, Action done);

    /// <summary>Both say the same, so the button can stay. Somebody may be pressing it.</summary>
    public bool IsLike(GrowthStep? other) => other is not null && (other.Name, other.About, other.Who?.fighter_id) == (Name, About, Who?.fighter_id);

    /// <param name="wraps">No line of the text gets longer.</param>
    /// <param name="role">On a bright button, all words are white, because colours couldn't be read.</param>
    public Button MakeButton(GameHost game, Action onClick, int wraps = 420, ButtonRole role = ButtonRole.Quiet)
    {
        const int size = 60;
        var ui = game.Ui;
        Widget picture = Who is null ? ui.IconImage(Icon, size) : new FaceView(game, FighterLooks.Of(Who), size);
        var text = $"{Name}\n{About}".TrimEnd();
        var words = ui.Text(role == ButtonRole.Primary ? TextMarkup.Strip(text) : text, TextStyles.SmallButton with { Size = 24, Glyphs = ui.BuffGlyphs }, wraps: wraps);
        var button = ui.Button(new HorizontalStackPanel { Spacing = 14 }.With(picture.Middle(), words.Middle(), ui.IconImage("ui/go", 34).Middle()), onClick, role);
        (button.Id, button.Height, button.Padding) = (Name, Math.Max(86, words.Measure(Canvas.Bounds.Size).Y + 30), new Thickness(20, 2, 20, 10));
        return button;
    }

    protected static string Call(Fighter fighter) => TextMarkup.Plain(fighter.name).ToUpperInvariant();
}
