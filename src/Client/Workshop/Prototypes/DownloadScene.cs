/*
 * Offers two requests to an address that the user types: one for a file and one for a player's
 * data. Start builds the fields and buttons, and both buttons go through Ask. Ask checks the
 * address, clears the last result, and opens a client for that single call. DownloadFile and
 * ReadPlayer then write their result to _answer, and a file that can be read as a picture also
 * goes to _picture.
 */
using System.Net;
using System.Security.Cryptography;
using Dorvane.Art;
using DV;
using SkiaSharp;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>Downloads a file or a player's data from an address. The connection can be restricted to a server with a certain key.</summary>
public sealed class DownloadScene(GameHost game) : ToolScene(game, "Downloads", "A file is kept. The next time its server only says whether it has changed.")
{
    /// <summary>
    /// LargestFile is 8 * 1,048,576 = 8,388,608 bytes.
    /// </summary>
    const int Wide = 1060, PictureWide = 660, LargestFile = 8 << 20, LargestSide = 4096;

    readonly Panel _picture = new Panel().Sized(PictureWide, PictureWide);
    TextField _address = null!, _key = null!;
    TextView _answer = null!;

    public override void Start()
    {
        base.Start();
        var ui = Game.Ui;
        _address = ui.Field("https://…", Wide, longest: 500, text: Game.Session.fighters?.FirstOrDefault()?.image ?? "");
        _key = ui.Field("Any key, if the certificate is good", Wide, longest: 1200);
        (_address.Id, _key.Id) = ("Address", "Key");
        Root.With(
            ui.Panel().At(28, Top).With(new VerticalStackPanel { Spacing = 18, Width = Wide }.With(
                ui.Text("Address", TextStyles.Subtitle), _address,
                ui.Text("Public key that the server must have", TextStyles.Subtitle), _key,
                new HorizontalStackPanel { Spacing = 20 }.With(
                    ui.Button("DOWNLOAD FILE", () => Ask(DownloadFile), ButtonRole.Primary, 400), ui.Button("READ PLAYER", () => Ask(ReadPlayer), width: 400)),
                _answer = ui.Text("", TextStyles.Body, wraps: Wide))),
            ui.Panel().At(28 + Wide + 56 + 32, Top).With(_picture.With(ui.Text("Here stands the file, if it is a picture.", TextStyles.Small).Centered().Middle())));
    }

    void Ask(Func<HttpClient, string, Task> call)
    {
        var address = _address.Text?.Trim() ?? "";
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Game.Popups.ShowWarnError("This is no address of the web.");
            return;
        }
        _answer.Text = "";
        _picture.Widgets.Clear();
        Game.Popups.Ask(async () =>
        {
            // The key is read anew for each request, and the client is disposed once the call has
            // ended.
            using var http = Connect(_key.Text?.Trim() ?? "");
            await call(http, address);
        });
    }

    static HttpClient Connect(string key)
    {
        var line = new SocketsHttpHandler { UseCookies = false, Proxy = new OutwardProxy() };
        // With an empty key the platform's usual certificate check applies. Otherwise the
        // handler's answer decides in its place.
        if (key.Length > 0) line.SslOptions.RemoteCertificateValidationCallback = new CustomCertificateHandler(key).ValidateCertificate;
        return new(line) { Timeout = TimeSpan.FromSeconds(20), MaxResponseContentBufferSize = LargestFile };
    }

    async Task DownloadFile(HttpClient http, string address)
    {
        // Data can come with NotModified, so success is judged by data and not by the status,
        // which is shown only when data is null.
        var (status, data) = await new CacheableDownloadHandler(http, Path.Combine(Game.Options.Profile, "workshop", "WebCache")).GetData(address);
        _answer.Text = data is null ? $"<color=bad>There is no file: {(int)status}"
            : $"{data.Length:N0} bytes, {(status == HttpStatusCode.NotModified ? "unchanged since the last time" : "fresh from the server")}";
        if (data is not null) ShowPicture(data);
    }

    void ShowPicture(byte[] data)
    {
        using var file = SKData.CreateCopy(data);
        using var codec = SKCodec.Create(file);
        if (Bitmaps.Read(codec, LargestSide) is not { } picture) return;
        // The name is a hash of the content, so a changed file at the same address gets a texture
        // of its own.
        var texture = Game.Pictures.Get("download " + Convert.ToHexString(SHA256.HashData(data)), () => picture);
        // The smaller ratio keeps the whole picture inside the square: 1320 x 660 is shown at 0.5
        // as 660 x 330. Small pictures are enlarged.
        var zoom = Math.Min(PictureWide / (float)texture.Width, PictureWide / (float)texture.Height);
        _picture.Widgets.Add(Game.Ui.Image(texture, (int)(texture.Width * zoom), (int)(texture.Height * zoom)).Centered().Middle());
    }

    async Task ReadPlayer(HttpClient http, string address)
    {
        var player = await APIHelper.GetFighter(http, address);
        // The view reads tags such as <color=bad>, so text from the server goes through Plain
        // first.
        _answer.Text = $"{TextMarkup.Plain(player.username)}, level {TextMarkup.Plain(player.level)}";
    }
}
