/*
 * Works out a player's frames from story progress on each request, so nothing has to be granted or
 * stored when a stage is cleared. Listing and equipping both ask GetFrames, while equipping and
 * removing both end in Wear, which writes the one frame that the player wears.
 */
using Dorvane.Rules.Tables;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Accounts;

/// <summary>Frames around the player's picture. Each is earned with a stage of the story.</summary>
static class FrameEndpoints
{
    /// <summary>
    /// The stage name becomes a count here, so that ownership is a plain comparison of numbers.
    /// </summary>
    static readonly (int Stage, Frame Frame)[] All = [.. GameData.Rows(typeof(FrameEndpoints).Assembly, "frames.tsv").Select(row => (StoryProgress.CountUpTo(row["stage"]), new Frame
    {
        frame_id = row.Int("id"), frame_name = row["name"], rarity = row["rarity"], token_id = row.Int("id"), description = row["description"],
    }))];

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/frame", (GameRequest request) =>
        {
            var own = GetFrames(request);
            return new FramesResponse { frames = own, left = All.Length - own.Count };
        });
        api.MapPost("/frame/equip", (FrameRequest body, GameRequest request) =>
        {
            // Wear writes whatever id it gets, so ownership has to be checked before.
            if (!GetFrames(request).Exists(frame => frame.frame_id == body.frame_id)) throw Refusal.NotFound("This frame");
            return Wear(request, body.frame_id);
        }).WithMetadata(new HarmlessTwice());
        api.MapPost("/frame/remove", (GameRequest request) => Wear(request, null)).WithMetadata(new HarmlessTwice());
    }

    /// <summary>
    /// With a story index of 5, a frame at 5 is owned and one at 6 is not.
    /// </summary>
    public static List<Frame> GetFrames(GameRequest request)
    {
        var cleared = request.GetStoryIndex();
        return [.. All.Where(one => one.Stage <= cleared).Select(one => one.Frame)];
    }

    static CommonResponse Wear(GameRequest request, int? frame_id)
    {
        request.Execute("UPDATE player SET frame_id = @frame_id WHERE user_id = @UserId", new { frame_id, request.UserId });
        return new();
    }
}
