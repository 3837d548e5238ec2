using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>Something that the player can do now to make the team stronger: the words on its button, and what a click does. Each kind is a class in this folder.</summary>
/// <param name="icon">Its name among the icons.</param>
/// <param name="name">The first line on the button, in capitals.</param>
/// <param name="about">The second line on the button: what the step brings.</param>
/// <param name="who">The fighter that the step is about. Null if it is about several, or none.</param>
abstract class GrowthStep(string icon, string name, string about, Fighter? who = null)
{
    public string Icon => icon;

    public string Name => name;

    public string About => about;

    public Fighter? Who => who;

    /// <summary>Whether it brings somebody new, or something that only has to be opened. The lobby makes such a step stand out, and Enter and Space take it.</summary>
    public virtual bool IsGift => false;

    /// <summary>Whether experienced players may leave a gift for later. It doesn't stand out for them.</summary>
    public virtual bool CanWait => false;

    /// <summary>Whether the screen after a victory suggests it. That screen has a button of its own for gear, and leaves what takes longer to the lobby.</summary>
    public virtual bool FollowsVictory => true;

    /// <inheritdoc cref="Way.Aside"/>
    public virtual (string Title, string Name)? Aside => null;

    /// <summary>The best step for a team, the same on all screens. Null if there is nothing to do but fight.</summary>
    /// <param name="keepsTeam">Whether to leave out suggestions to replace a member.</param>
    public static GrowthStep? Of(GameHost game, IReadOnlyCollection<Fighter?> lineUp, bool keepsTeam = false)
    {
        List<Fighter> team = [.. lineUp.Select(member => game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>()];
        return WelcomeStep.Find(game) ?? MeetStep.Find(game) ?? GiftStep.Find(game)
            ?? (keepsTeam ? null : SwapStep.Find(game, lineUp)) ?? RecruitStep.Find(game)
            ?? TrainStep.Find(game, team) ?? GearStep.Find(game, team) ?? BoxStep.Find(game);
    }

    /// <summary>The best step after a fight. Null after a tournament, where all fighters have level 1. After a victory in the story, it doesn't suggest replacing one of the winners.</summary>
    public static GrowthStep? After(GameHost game, BattleReport fight) => fight.Stage.isTournament ? null
        : Of(game, fight.Battle.GetTeam(game, fight.Stage), keepsTeam: fight.Battle.Kind.IsStage && !fight.IsLost);

    /// <summary>Looks for steps once before a scene needs them, because this code is slow when it runs for the first time.</summary>
    public static async Task Prepare(GameHost game, Fighter? fighter)
    {
        if (fighter is null) return;
        TrainStep.Of(game, fighter);
        await Task.Yield();
        GearStep.Of(game, [fighter]);
    }

    /// <param name="go">Opens another scene, for steps that need one.</param>
    /// <param name="done">Called when the step is done, if it needs no other scene.</param>
    public abstract void Take(GameHost game, Action<string> go, Action done);

    /// <summary>Whether both steps have the same words. Their button can stay then, and the player may just be clicking it.</summary>
    public bool IsLike(GrowthStep? other) => other is not null && (other.Name, other.About, other.Who?.fighter_id) == (Name, About, Who?.fighter_id);

    /// <param name="wraps">The maximum width of a line.</param>
    /// <param name="role">On a primary button, all words are white, because other colours couldn't be read.</param>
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

    protected static string Call(Fighter fighter) => FighterWords.InCapitals(fighter);
}
