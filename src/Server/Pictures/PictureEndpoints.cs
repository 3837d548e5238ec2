using Dorvane.Art.Figures;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Pictures;

/// <summary>Draws fighters for whoever asks. A fighter always looks the same, so every device may keep its pictures for good.</summary>
static class PictureEndpoints
{
    const string ForGood = "public, max-age=31536000, immutable";

    public static void Map(IEndpointRouteBuilder app)
    {
        app.MapGet("/fighters/{classId:int}/{token:int}/sheet.png", (int classId, int token, HttpContext http) =>
            Png(http, FigureSheet.Png(FigureLooks.ForFighter(classId, token))));
        app.MapGet("/fighters/{classId:int}/{token:int}/card.png", (int classId, int token, HttpContext http) =>
            Png(http, FighterCard.Png(FigureLooks.ForFighter(classId, token))));
    }

    static IResult Png(HttpContext http, byte[] picture)
    {
        http.Response.Headers.CacheControl = ForGood;
        return Results.Bytes(picture, "image/png");
    }
}
