using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Tests;

static class Surroundings
{
    /// <summary>A proxy that this computer is set to would look for the tests' servers elsewhere.</summary>
    [ModuleInitializer]
    public static void Avoid() => HttpClient.DefaultProxy = new WebProxy();
}
