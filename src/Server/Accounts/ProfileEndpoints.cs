using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Accounts;

/// <summary>The player's own data: profile, status, money, things and fighters.</summary>
static class ProfileEndpoints
{
    const int LongestName = 15, LargestPicture = 200_000;

    sealed record Profile(long user_id, string player_name, string profile_image);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/game/user", GetProfile);
        api.MapGet("/game/user/status", (GameRequest request) =>
            new UserStatusResponse { user_status = request.GetStatus(), skill_house_status = new(), char_house_status = new() });
        api.MapGet("/game/user/wallet", (GameRequest request) => request.GetWallet());
        api.MapPost("/game/user/{userId:int}", Change);
        api.MapGet("/game/user/inventory/item", (GameRequest request) => new ItemsResponse { items = request.GetItems() });
        api.MapGet("/game/user/inventory/{userId:int}", (int userId, GameRequest request) => new FightersResponse { fighters = request.GetFighters(request.Own(userId)) });
    }

    static UserInfo GetProfile(GameRequest request)
    {
        var profile = request.Find<Profile>("SELECT user_id, player_name, profile_image FROM user WHERE user_id = @UserId", new { request.UserId })!;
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

    static UserInfo Change(int userId, ProfileRequest body, GameRequest request)
    {
        request.Own(userId);
        if (body.profileImage is { } picture)
        {
            if (picture.Length > LargestPicture || !Convert.TryFromBase64String(picture, new byte[picture.Length], out _)) throw new Refusal("This picture can't be used.");
            request.Execute("UPDATE user SET profile_image = @picture WHERE user_id = @UserId", new { picture, request.UserId });
        }
        else
        {
            var name = body.playerName?.Trim() ?? "";
            if (name.Length is < 1 or > LongestName) throw new Refusal($"A name has 1 to {LongestName} letters.");
            // Names stand in texts whose colours and pictures are written with these.
            if (name.Any(letter => char.IsControl(letter) || letter is '<' or '>')) throw new Refusal("A name is made of letters, digits and simple signs.");
            request.Execute("UPDATE user SET player_name = @name WHERE user_id = @UserId", new { name, request.UserId });
        }
        return GetProfile(request);
    }
}
