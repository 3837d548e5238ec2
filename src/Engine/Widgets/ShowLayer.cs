namespace Dorvane.Engine.Widgets;

/// <summary>Widgets that only show something. The mouse reaches what is behind them.</summary>
public class ShowLayer : Panel
{
    public override Widget? HitTest(Point p) => null;

    protected override void ProcessInput(InputContext inputContext)
    {
    }
}
