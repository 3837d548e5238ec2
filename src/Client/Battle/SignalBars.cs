using Dorvane.Client.Battle.Live;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>Shows how good a connection is, in three bars: a poor one lights the first, and one that hasn't been measured yet none.</summary>
public sealed class SignalBars : Widget
{
    const int Bars = 3;

    public SignalBars(int width, int height) => (Width, Height) = (width, height);

    public WebSocketClient.NetworkStatus? Status { get; set; }

    public static Color ColorOf(WebSocketClient.NetworkStatus? status) => status switch
    {
        null => Palette.Muted,
        WebSocketClient.NetworkStatus.High => Palette.Green,
        WebSocketClient.NetworkStatus.Medium => Palette.Orange,
        _ => Palette.Red,
    };

    public override void InternalRender(RenderContext context)
    {
        var place = ActualBounds;
        var (step, lit) = (place.Width / Bars, Status is { } status ? Bars - (int)status : 0);
        for (var bar = 0; bar < Bars; bar++)
        {
            var height = place.Height * (bar + 1) / Bars;
            context.FillRectangle(new(place.X + bar * step, place.Bottom - height, step - step / 4, height), bar < lit ? ColorOf(Status) : Palette.Paper * .25f);
        }
    }
}
