using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Tests;

static class Surroundings
{
    /// <summary>Ignores the computer's proxy, which wouldn't find the tests' local servers.</summary>
    [ModuleInitializer]
    public static void Avoid() => HttpClient.DefaultProxy = new WebProxy();
}
