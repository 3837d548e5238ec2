using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;

namespace Dorvane.Client.Arena;

// A fighter who joins the player for this victory.
public sealed partial class PVPResultController
{
    /// <summary>How long the victory is celebrated before the new fighter comes in, in seconds, and the row of the announcement.</summary>
    const float FriendTime = 1.6f;
    const int FriendTop = 300;

    /// <summary>The size of the team beside the new fighter.</summary>
    const float TeamScale = .66f;

    /// <summary>Completes when it is known whether a fighter joins.</summary>
    Task<NewFriend?> _welcome = Task.FromResult<NewFriend?>(null);

    /// <summary>Whether the new fighter has been introduced.</summary>
    bool _hasMet;

    /// <summary>Offers to meet the new fighter, lets the team step back, and the fighter walk in.</summary>
    IEnumerator<float> ShowFriend(NewFriend friend)
    {
        var drawing = FriendEntrance.Prepare(Game, friend);
        // The way on leads to the fighter. Clicks that were meant for the old button are ignored.
        var meet = friend.WayToMeet(Game, Leave).Large(Game.Ui).Sized(OnwardWide, ButtonHigh);
        Game.Ui.Paint(meet, ButtonRole.Primary);
        _buttons.Widgets.RemoveAt(_buttons.Widgets.Count - 1);
        _buttons.Widgets.Add(meet);
        Game.Screen.NextStep = meet;
        Game.Screen.Surprise();
        yield return FriendTime;
        while (!drawing.IsCompleted) yield return .05f;
        _cause.Visible = false;
        var entrance = new FriendEntrance(Game, Clock, friend, FriendTop);
        Root.Widgets.Insert(Root.Widgets.IndexOf(_side) + 1, entrance);
        var (from, to) = (_side.Top, FriendEntrance.TeamFloor - SideHeight);
        _side.TransformOrigin = new(1, SideHeight / (float)_side.Height!.Value);
        Clock.Animate(_side, FighterView.WalkTime, t => (_side.Top, _side.Scale) = ((int)MathHelper.Lerp(from, to, t), new(MathHelper.Lerp(1, TeamScale, t))), Ease.Out);
        yield return FighterView.WalkTime;
        _side.Play(Game, FigurePose.Cheer);
        entrance.Introduce(_celebration);
        _hasMet = true;
    }
}
