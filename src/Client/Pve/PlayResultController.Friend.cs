using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Pve;

// A fighter who joins the player for this victory.
public sealed partial class PlayResultController
{
    /// <summary>The middle of the team's first fighter beside the new one, and the distance to the next.</summary>
    const int FirstMiddle = 1004, FriendStep = 148;

    /// <summary>The fighter who joins. Null if there is none.</summary>
    NewFriend? _friend;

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
        _friend = await NewFriend.Welcome(Game, _report);
    }

    /// <summary>Lets the team step back and the new fighter walk in.</summary>
    /// <param name="then">Called when the fighter has been introduced.</param>
    IEnumerator<float> ShowFriend(NewFriend friend, Action then)
    {
        var drawing = FriendEntrance.Prepare(Game, friend);
        yield return Math.Max(0, FriendTime - (float)(Clock.Now - _start));
        while (!drawing.IsCompleted) yield return .05f;
        _clever.Visible = false;
        var entrance = new FriendEntrance(Game, Clock, friend, _clever.Top);
        Root.Widgets.Insert(Root.Widgets.IndexOf(_sign), entrance);
        _winners.WordsEnd = entrance.NewsEnd;
        foreach (var (slot, winner) in _winners.Views.Index()) _winners.Walk(winner, FirstMiddle - slot * FriendStep - Winners.Size / 2, FriendEntrance.TeamFloor);
        yield return FighterView.WalkTime;
        foreach (var winner in _winners.Views) winner.Play(FigurePose.Cheer);
        entrance.Introduce(_celebration);
        yield return FriendEntrance.Stay;
        then();
    }
}
