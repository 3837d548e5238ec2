using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

// A fighter who joins the player for this victory.
public sealed partial class PlayResultController
{
    /// <summary>How long the new fighter is shown before the rewards come, in seconds.</summary>
    const float FriendStay = 2.4f;

    /// <summary>The middles of the new fighter on the left, and of the team's first fighter on the right.</summary>
    const int FriendMiddle = 290, FirstMiddle = 1004;

    /// <summary>The team stands further back, above the plate, so that all of it is visible.</summary>
    const int FriendHeight = 560, FriendStep = 148, PlateLeft = 490, PlateWide = 636, PlateHigh = 168;

    /// <summary>The fighter who joins. Null if there is none.</summary>
    Fighter? _friend;

    /// <summary>"LEVEL 40: " if the fighter joins for that. Empty if it is for the victory itself.</summary>
    string _friendsReason = "";

    /// <summary>The items that the new fighter brings, for its first training.</summary>
    IReadOnlyList<Item> _friendsGifts = [];

    /// <summary>The gift for a new level of the player. It is already in the bag.</summary>
    IReadOnlyList<Item> _levelGift = [];

    /// <summary>Completes when it is known whether a fighter joins.</summary>
    Task _welcome = Task.CompletedTask;

    /// <summary>The seconds until the new fighter comes in, after the stars.</summary>
    float FriendTime => VictoryStars.TimeOf(Result.resultRate) + .2f;

    /// <summary>Claims the gift for a new level, and the quest that rewards this victory with a fighter. If that fails, both can still be claimed in the lobby.</summary>
    async Task Welcome()
    {
        if (Game.Session.userStatus?.level > _report.LevelBefore.Level && GiftStep.FindGift(Game) is { fighter_rarity: null } gift)
            await UseCase.Init().withAction(() => Game.Backend.Quests.ClaimQuestRewards(gift.quest_id)).withErrorAction(static _ => { })
                .withSuccessAction(() => _levelGift = [.. gift.GetRewards()]).excute();
        if ((Game.Session.userQuests ?? []).Where(quest => quest.IsFighterWaiting && !_report.OlderFriends.Contains(quest.quest_id))
            .MaxBy(static quest => quest.fighter_rarity ?? 0) is not { } quest) return;
        await UseCase.Init().withAction(() => Game.Backend.Quests.ClaimQuestRewards(quest.quest_id)).withErrorAction(static _ => { })
            .withSuccessAction(reply =>
            {
                _friend = reply.fighter;
                if (_friend is not null) OwnChoice.Keep(Game, _friend);
                _friendsReason = quest.mission_type switch
                {
                    Mission.Level => $"LEVEL {quest.total_sub_task}: ",
                    Mission.Stars => $"{quest.total_sub_task} STARS: ",
                    _ => "",
                };
                _friendsGifts = [.. quest.GetRewards().Where(static thing => thing.item_id != Item.RandomFighter)];
                // If the player goes elsewhere first, other screens lead to the fighter.
                Game.Settings.SetInt(SavedKeys.Unmet(Game.Session), _friend?.fighter_id ?? 0);
                Game.Session.mintingGifts = _friendsGifts;
            }).excute();
    }

    /// <summary>Lets the team step back and the new fighter walk in.</summary>
    /// <param name="then">Called when the fighter has been introduced.</param>
    IEnumerator<float> ShowFriend(Fighter friend, Action then)
    {
        var drawing = Game.Films.Prepare([FighterLooks.Of(friend)], FigurePose.Walk, FigurePose.Taunt, FigurePose.Idle);
        yield return Math.Max(0, FriendTime - (float)(Clock.Now - _start));
        while (!drawing.IsCompleted) yield return .05f;
        var view = new FighterView(Game, friend, FriendHeight) { Reflected = .3f }.At(-FriendHeight, Winners.Floor + 8 - FriendHeight);
        Root.Widgets.Insert(Root.Widgets.IndexOf(_sign), view);
        _clever.Visible = false;
        Announce($"{_friendsReason}<color=gold>{TextMarkup.Plain(friend.name)}</color> joins you!  {EventPrize.TellDowry(_friendsGifts)}".TrimEnd(), _clever.Top);
        foreach (var (slot, winner) in _winners.Views.Index()) _winners.Walk(winner, FirstMiddle - slot * FriendStep - Winners.Size / 2, SignEnd - PlateHigh);
        _winners.Walk(view, FriendMiddle - FriendHeight / 2, Winners.Floor);
        yield return Winners.WalkTime;
        IntroduceFriend(friend, view);
        yield return FriendStay;
        then();
    }

    /// <summary>Lets the team cheer, and shows the fighter's name, class and best skill.</summary>
    void IntroduceFriend(Fighter friend, FighterView view)
    {
        var ui = Game.Ui;
        view.AnimateJoy();
        foreach (var winner in _winners.Views) winner.Play(FigurePose.Cheer);
        _celebration.Throw("victory", new(FriendMiddle, Winners.Floor - FriendHeight / 2), 1.4f);
        Game.Sound.PlaySFX("GAME_CHEER");
        var ready = ReadyFighter.Of(Game, friend, []);
        var rows = new VerticalStackPanel { Spacing = 4 }.Centered().Middle().With(
            ui.Text($"<color=gold>{TextMarkup.Plain(friend.name)}</color>  <size=26>{friend.rarity} {friend.class_name}", TextStyles.Subtitle).Centered(),
            ready.traits.Count > 0 ? ui.Text(TraitSign.Tell(ready.traits[^1]), TextStyles.Small with { Color = Palette.Paper }).Centered() : ui.Text(FighterWords.StrengthOf(Game, friend), TextStyles.Body).Centered());
        if (OwnSkills.Greatest(friend, ready) is { } best)
            rows.Widgets.Add(new HorizontalStackPanel { Spacing = 12 }.Centered().With(ui.IconImage("skill/" + best.ID, 44).Middle(),
                ui.Text($"<color=gold>{best.name}</color>  {SkillWords.Introduce(best, ready)}", TextStyles.Small with { Color = Palette.Paper }).Middle()));
        var plate = new Panel { Background = ui.Frames.Card, Padding = new Thickness(16, 6) }
            .At(PlateLeft, SignEnd - PlateHigh).Sized(PlateWide, PlateHigh).With(rows);
        Root.Widgets.Add(plate);
        Pop(plate);
    }

    /// <summary>Leads to the new fighter, who can be trained there.</summary>
    Way WayToMeet(Fighter friend) => new("MEET", "NEW IN YOUR CLUB", $"MEET {FighterWords.InCapitals(friend)}",
        () => Leave(() => new MeetStep(friend).Take(Game, Game.SceneChanger.LoadSceneReplacement, static () => { })));
}
