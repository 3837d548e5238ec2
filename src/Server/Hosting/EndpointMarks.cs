using Microsoft.AspNetCore.Http.Metadata;

namespace Dorvane.Server.Hosting;

// What an endpoint says about itself: .WithMetadata(new OnlyReads()).

/// <summary>In bytes: the longest request that the game sends to an endpoint, and a little more.</summary>
sealed class LongestBody(int bytes) : IRequestSizeLimitMetadata
{
    /// <summary>For endpoints without a limit of their own. A sealed report has 4,000 letters.</summary>
    public const int Usual = 8000;

    public long? MaxRequestBodySize => bytes;
}

/// <summary>Marks an endpoint that needs no token: the sign-in itself.</summary>
sealed class OpenToAll;

/// <summary>Marks a GET that changes data all the same.</summary>
sealed class ChangesData;

/// <summary>Marks a POST that changes nothing, so that it doesn't hold up writers.</summary>
sealed class OnlyReads;

/// <summary>Marks an endpoint whose changes can be repeated without harm, so its answers needn't be kept. A choice that the player makes again after another one has to count again, too.</summary>
sealed class HarmlessTwice;

/// <summary>Marks an endpoint with slow work of its own. It calls <see cref="GameRequest.Begin"/> when that is done.</summary>
sealed class BeginsLater;
