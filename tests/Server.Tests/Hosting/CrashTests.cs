using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests.Hosting;

public class CrashTests
{
    /// <summary>The game repeats requests without an answer, with the same number.</summary>
    [Fact]
    public async Task Killing_the_server_among_purchases_loses_none_and_repeats_none()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        var (server, http, _) = await Start(folder);
        var numbers = Enumerable.Range(0, 10).Select(static _ => Guid.NewGuid()).ToList();
        var answered = 0;
        await Task.WhenAll(numbers.Select(async number =>
        {
            try
            {
                if (await Buy(http, number) && Interlocked.Increment(ref answered) == 4) server.Kill();
            }
            catch (HttpRequestException)
            {
                // Expected: the server has been killed.
            }
        }));
        await server.WaitForExitAsync();

        (server, http, _) = await Start(folder);
        Assert.InRange(await CountBought(http), answered, numbers.Count);
        Assert.DoesNotContain(false, await Task.WhenAll(numbers.Select(number => Buy(http, number))));
        Assert.Equal(numbers.Count, await CountBought(http));
        server.Kill();
        await server.WaitForExitAsync();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Each purchase takes money and gives a stack of plasters in one step.</summary>
    static async Task<bool> Buy(HttpClient http, Guid number)
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, "item-shop/purchase") { Content = JsonContent.Create(new PurchaseRequest("3201", 1)) };
        request.Headers.Add(RequestHeaders.ChangeNumber, number.ToString());
        return (await http.SendAsync(request)).IsSuccessStatusCode;
    }

    /// <summary>How many purchases are stored, by the plasters and by the money alike.</summary>
    static async Task<int> CountBought(HttpClient http)
    {
        var plasters = (await http.Get<ItemsResponse>("game/user/inventory/item")).items.Find(item => item.item_id == 139)!.amount!.Value;
        var bought = (int)(plasters - 3) / 3;
        Assert.Equal(2500 - 40 * bought, (await http.Get<Wallet>("game/user/wallet")).qel);
        return bought;
    }

    /// <summary>Only on Linux, where a test can limit the size of a program's files.</summary>
    [Fact]
    public async Task The_server_survives_a_full_disk()
    {
        if (!OperatingSystem.IsLinux()) return;
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        var (server, http, console) = await Start(folder);
        await LimitFiles(server, "8192");
        // In this time the server tries to move the log into the database file.
        await Task.WhenAny(server.WaitForExitAsync(), Task.Delay(2000));
        for (var purchase = 0; purchase < 500; purchase++)
            Assert.Equal(HttpStatusCode.InternalServerError, (await http.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3201", 1))).StatusCode);
        await LimitFiles(server, "unlimited");
        Assert.True((await http.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3201", 1))).IsSuccessStatusCode);
        server.Kill();
        await server.WaitForExitAsync();
        Assert.Contains("item-shop/purchase failed", await console);
        Directory.Delete(folder, recursive: true);
    }

    static Task LimitFiles(Process program, string bytes) => Process.Start("prlimit", ["--pid", $"{program.Id}", $"--fsize={bytes}:unlimited"]).WaitForExitAsync();

    /// <summary>Starts the server as a process of its own. Returns it with a signed-in player and its whole output.</summary>
    static async Task<(Process, HttpClient, Task<string>)> Start(string folder)
    {
        string[] program = ["dotnet", typeof(GameServer).Assembly.Location, "--data", folder, "--port", "0"];
        // Linux kills a program whose file exceeds the limit. Without that signal it gets an error, as from a full disk.
        if (OperatingSystem.IsLinux()) program = ["sh", "-c", "trap '' XFSZ; exec \"$@\"", "sh", .. program];
        var server = Process.Start(new ProcessStartInfo(program[0], program[1..]) { RedirectStandardOutput = true })!;
        var address = await server.ReadAddress();
        // Read all the time, or the server would block once its log has filled the pipe.
        var console = server.StandardOutput.ReadToEndAsync();
        return (server, await Requests.SignIn(address, new string('c', 40)), console);
    }
}
