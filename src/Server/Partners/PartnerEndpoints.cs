namespace Dorvane.Server.Partners;

/// <summary>Stands in for the services of partners, so that the game works without them. Reports are accepted and ignored.</summary>
static class PartnerEndpoints
{
    public static void Map(IEndpointRouteBuilder app)
    {
        app.MapPost("/elixir/game-end", Receive);
        app.MapPost("/elixir/craft", Receive);
        app.MapPost("/v1/token", () => new HalvoraAuthorizationResponse { access_token = "local", token_type = "Bearer", expires_in = 3600 });
        app.MapGet("/v1/quests", () => new List<HalvoraQuest>());
        app.MapPost("/v1/quests/{id}/complete", Receive);
        app.MapGet("/api/referral/get-refcode", (int userId) => new ReferralResponse { referralCode = $"DV{userId:D6}" });
    }

    /// <summary>With a body, so that its fields are checked.</summary>
    public static void MapReports(IEndpointRouteBuilder api) => api.MapPost("/quest/events/earnalliance", (EarnAllianceBody body) => Receive()).WithMetadata(new OnlyReads());

    static CommonResponse Receive() => new() { responseCode = BaseResponse.Good };
}
