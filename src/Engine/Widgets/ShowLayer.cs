namespace Dorvane.Engine.Widgets;

/// <summary>A layer that ignores the mouse, so that clicks reach the widgets below.</summary>
public sealed class ShowLayer : Panel
{
    protected override void ProcessInput(InputContext inputContext)
    {
    }
}
