using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

// Somebody joins the player for this victory.
public sealed partial class PlayResultController
{
    /// <summary>How long the new fighter is shown before the rewards come, in seconds.</summary>
    const float FriendStay = 2.4f;

    /// <summary>Where the new fighter stands, and the first of the team on the other side.</summary>
    const int FriendMiddle = 290, FirstMiddle = 1004;

    /// <summary>The team stands further back, above the plate, so that everybody is seen whole.</summary>
    const int FriendHeight = 560, FriendStep = 148, PlateLeft = 490, PlateWide = 636, PlateHigh = 168;

    /// <summary>Who joins.</summary>
    Fighter? _friend;

    /// <summary>What the new fighter brings along for the first training.</summary>
    IReadOnlyList<Item> _dowry = [];

    /// <summary>The gift for a new level of the player, which lies in the bag already.</summary>
    IReadOnlyList<Item> _gift = [];

    /// <summary>Completes when it is known whether somebody joins.</summary>
    Task _welcome = Task.CompletedTask;

    /// <summary>When the new fighter comes in: after the stars.</summary>
    float FriendTime => VictoryStars.TimeOf(Result.resultRate) + .2f;

    /// <summary>Claims the gift for a new level, and the quest whose reward is a fighter who joins for this victory. What fails waits on the quest board and in the lobby.</summary>
    async Task Welcome()
    {
        if (Game.Session.userStatus?.level > _report.LevelBefore.Level && GiftStep.FindGift(Game) is { fighter_rarity: null } gift)
            await UseCase.Init().withAction(() => Game.Backend.Quests.ClaimQuestRewards(gift.quest_id)).withErrorAction(static _ => { })
                .withSuccessAction(() => _gift = [.. gift.GetRewards()]).excute();
        if ((Game.Session.userQuests ?? []).Where(quest => quest.IsFighterWaiting && !_report.OlderFriends.Contains(quest.quest_id))
            .MaxBy(static quest => quest.fighter_rarity ?? 0) is not { } quest) return;
        await UseCase.Init().withAction(() => Game.Backend.Quests.ClaimQuestRewards(quest.quest_id)).withErrorAction(static _ => { })
            .withSuccessAction(reply =>
            {
                _friend = reply.fighter;
                if (_friend is not null) OwnChoice.Keep(Game, _friend);
                _dowry = [.. quest.GetRewards().Where(static thing => thing.item_id != Item.RandomFighter)];
                // Whoever goes elsewhere first is led to them from there.
                Game.Settings.SetInt(SavedKeys.Unmet(Game.Session), _friend?.fighter_id ?? 0);
            }).excute();
    }

    /// <summary>The team steps back, and the new fighter walks in before it.</summary>
    /// <param name="then">Called when the player has seen who it is.</param>
    IEnumerator<float> LetIn(Fighter friend, Action then)
    {
        var drawing = Game.Films.Prepare([FighterLooks.Of(friend)], FigurePose.Walk, FigurePose.Taunt, FigurePose.Idle);
        yield return Math.Max(0, FriendTime - (float)(Clock.Now - _start));
        while (!drawing.IsCompleted) yield return .05f;
        var view = new FighterView(Game, friend, FriendHeight) { Reflected = .3f }.At(-FriendHeight, Winners.Floor + 8 - FriendHeight);
        Root.Widgets.Insert(Root.Widgets.IndexOf(_sign), view);
        _clever.Visible = false;
        Announce($"<color=gold>{TextMarkup.Plain(friend.name)}</color> joins you!  {EventPrize.TellDowry(_dowry)}".TrimEnd(), _clever.Top);
        foreach (var (slot, winner) in _winners.Views.Index()) _winners.Walk(winner, FirstMiddle - slot * FriendStep - Winners.Size / 2, SignEnd - PlateHigh);
        _winners.Walk(view, FriendMiddle - FriendHeight / 2, Winners.Floor);
        yield return Winners.WalkTime;
        Present(friend, view);
        yield return FriendStay;
        then();
    }

    /// <summary>Who it is, and what nobody else in the team can do.</summary>
    void Present(Fighter friend, FighterView view)
    {
        var ui = Game.Ui;
        view.AnimateJoy();
        foreach (var winner in _winners.Views) winner.Play(FigurePose.Cheer);
        _celebration.Throw("victory", new(FriendMiddle, Winners.Floor - FriendHeight / 2), 1.4f);
        Game.Sound.PlaySFX("GAME_CHEER");
        var ready = ReadyFighter.Of(Game, friend, []);
        var rows = new VerticalStackPanel { Spacing = 4 }.Centered().Middle().With(
            ui.Text($"<color=gold>{TextMarkup.Plain(friend.name)}</color>  <size=26>{friend.rarity} {friend.class_name}", TextStyles.Subtitle).Centered(),
            ui.Text(FighterWords.StrengthOf(Game, friend), TextStyles.Body).Centered());
        if (OwnSkills.Greatest(friend, ready) is { } best)
            rows.Widgets.Add(new HorizontalStackPanel { Spacing = 12 }.Centered().With(ui.IconImage("skill/" + best.ID, 44).Middle(),
                ui.Text($"<color=gold>{best.name}</color>  {SkillWords.Introduce(best, ready)}", TextStyles.Small with { Color = Palette.Paper }).Middle()));
        var plate = new Panel { Background = ui.Frames.Card, Padding = new Thickness(16, 6) }
            .At(PlateLeft, SignEnd - PlateHigh).Sized(PlateWide, PlateHigh).With(rows);
        Root.Widgets.Add(plate);
        Pop(plate);
    }

    /// <summary>Leads to the team, where the new fighter can take a place, and on into the next fight. Somebody great has the stage alone before, and is trained there.</summary>
    Way WayToMeet(Fighter friend) => new("MEET", "NEW IN YOUR CLUB", $"MEET {TextMarkup.Plain(friend.name).ToUpperInvariant()}", () => Leave(() =>
    {
        var isGreat = friend.rarity_id >= (int)Fighter.Rarity.Epic;
        if (isGreat) Newcomers.Expect(Game, friend, _dowry);
        else Game.Session.mintedFighter = friend;
        Game.SceneChanger.LoadSceneReplacement(isGreat ? "Gacha" : "TeamSetup");
    }));
}
