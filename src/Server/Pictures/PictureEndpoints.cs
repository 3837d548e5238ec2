using Dapper;
using Dorvane.Art.Figures;
using Dorvane.Server.Arena;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Caching.Memory;

namespace Dorvane.Server.Pictures;

/// <summary>Pictures of all fighters. A fighter always looks the same, so clients may cache them for good.</summary>
static class PictureEndpoints
{
    const string Type = "image/png";
    const string ForGood = "public, max-age=31536000, immutable";
    const int KeptBytes = 100_000_000;

    static readonly MemoryCache Drawn = new(new MemoryCacheOptions { SizeLimit = KeptBytes });

    public static void Map(IEndpointRouteBuilder app)
    {
        Map(app, "sheet.png", FigureSheet.Png);
        Map(app, "card.png", FighterCard.Png);
    }

    static void Map(IEndpointRouteBuilder app, string picture, Func<FigureLook, byte[]> draw) =>
        app.MapGet("/fighters/{classId:int}/{token:int}/" + picture, async (int classId, int token, Database database, Limits limits, HttpContext http) =>
        {
            if (RarityOf(database, classId, token) is not { } rarity) throw Refusal.NotFound("This fighter");
            var name = (picture, classId, token);
            if (!Drawn.TryGetValue(name, out byte[]? png))
                png = await limits.Pictures.Do(http, () => Drawn.GetOrCreate(name, entry =>
                {
                    var drawn = draw(FigureLooks.ForFighter(classId, token).Of(rarity));
                    entry.Size = drawn.Length;
                    return drawn;
                }));
            http.Response.Headers.CacheControl = ForGood;
            return Results.Bytes(png!, Type);
        });

    /// <summary>Null if no player has this fighter. One row is enough: all players have the same founders, and no two recruits have the same number.</summary>
    static int? RarityOf(Database database, int class_id, int token_id)
    {
        if (Bots.Find(class_id, token_id) is { } bot) return bot.rarity_id;
        using var connection = database.Connect();
        return connection.ExecuteScalar<int?>(
            "SELECT rarity_id FROM (SELECT class_id, rarity_id FROM fighter WHERE token_id = @token_id LIMIT 1) WHERE class_id = @class_id", new { token_id, class_id });
    }
}
