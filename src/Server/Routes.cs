using Dorvane.Server.Accounts;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Battles;
using Dorvane.Server.Crafting;
using Dorvane.Server.Items;
using Dorvane.Server.Market;
using Dorvane.Server.Partners;
using Dorvane.Server.Pictures;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;
using Dorvane.Server.Teams;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server;

/// <summary>All addresses of the server, one line per feature.</summary>
static class Routes
{
    public static void Map(WebApplication app)
    {
        // Open to everybody: what the game asks before the sign-in.
        PublicEndpoints.Map(app);
        PictureEndpoints.Map(app);
        PartnerEndpoints.Map(app);
        // Not in the group below: its transaction would last as long as the socket.
        RelayEndpoint.Map(app);

        // The game itself: each request has a signed-in player and a transaction of its own.
        var api = app.MapGroup("/api").AddEndpointFilter<GameRequestFilter>().WithMetadata(new LongestBody(LongestBody.Usual));
        SignInEndpoints.Map(api);
        ProfileEndpoints.Map(api);
        FrameEndpoints.Map(api);
        AccessEndpoints.Map(api);
        DemoEndpoints.Map(api);
        TeamEndpoints.Map(api);
        StageEndpoints.Map(api);
        BattleEndpoints.Map(api);
        ArenaEndpoints.Map(api);
        FighterEndpoints.Map(api);
        EquipmentEndpoints.Map(api);
        ItemEndpoints.Map(api);
        CraftingEndpoints.Map(api);
        MarketEndpoints.Map(api);
        ScoutEndpoints.Map(api);
        QuestEndpoints.Map(api);
        PartnerEndpoints.MapReports(api);
    }
}
