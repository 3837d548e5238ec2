/*
 * Serves a player's own data under /game/user, and lets them change their name or picture. The
 * reads pass straight to GameRequest, which knows the signed-in player. Change does its slow
 * picture work first, then begins the transaction, writes one column and answers through
 * GetProfile, so the reply shows the stored row.
 */
using Dorvane.Server.Pictures;
using Dorvane.Server.Players;
using Dorvane.Server.Roster;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Accounts;

/// <summary>The player's own data: profile, status, money, things and fighters.</summary>
static class ProfileEndpoints
{
    sealed record Profile(long user_id, string player_name, string profile_image);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/game/user", GetProfile);
        api.MapGet("/game/user/status", (GameRequest request) =>
            new UserStatusResponse { user_status = request.GetStatus(), skill_house_status = new(), char_house_status = new() });
        api.MapGet("/game/user/wallet", (GameRequest request) => request.GetWallet());
        api.MapPost("/game/user/{userId:int}", Change).WithMetadata(new BeginsLater(), new LongestBody(Limits.LongestRequest), new HarmlessTwice());
        api.MapGet("/game/user/inventory/item", (GameRequest request) => new ItemsResponse { items = request.GetItems() }).RequireRateLimiting(Limits.LongAnswers);
        // The int constraint keeps "item" out of this route.
        api.MapGet("/game/user/inventory/{userId:int}",
            (int userId, GameRequest request) => new FightersResponse { fighters = request.GetFighters(request.RequireOwn(userId)) }).RequireRateLimiting(Limits.LongAnswers);
    }

    static UserInfo GetProfile(GameRequest request)
    {
        // Needs a row in both tables. Sign-in inserts the two together when it opens an account.
        var profile = request.Find<Profile>("SELECT user_id, player_name, profile_image FROM user JOIN player USING (user_id) WHERE user_id = @UserId", new { request.UserId })!;
        var name = $"player{profile.user_id}";
        return new UserInfo
        {
            userId = request.UserId,
            username = name,
            email = name + "@dorvane.local",
            playerName = profile.player_name,
            profileImage = profile.profile_image,
        };
    }

    static async Task<UserInfo> Change(int userId, ProfileRequest body, GameRequest request, Limits limits, HttpContext http)
    {
        request.RequireOwn(userId);
        // Exactly one of the two must be set: both null or both given makes the sides equal, and
        // is refused.
        if (body.profileImage is null == body.playerName is null) throw new Refusal("Please change your name or your picture.");
        // Copying may wait its turn, and shouldn't hold a connection meanwhile.
        request.ReleaseConnection();
        var picture = body.profileImage is { } sent ? await limits.Pictures.Do(http, () => PlayerPicture.Copy(sent)) : null;
        // The copy that is stored has to fit the same bounds as the picture that was sent.
        if (body.profileImage is not null && (picture is null || Bounds.FindFault(new ProfileRequest { profileImage = picture }) is not null))
            throw new Refusal("This picture can't be used.");
        await request.Begin(http.RequestAborted);
        // A null picture can only mean a new name here, because a failed copy was refused above.
        request.Execute(picture is null ? "UPDATE player SET player_name = @name WHERE user_id = @UserId" : "UPDATE user SET profile_image = @picture WHERE user_id = @UserId",
            new { picture, name = body.playerName?.Trim(), request.UserId });
        return GetProfile(request);
    }
}
