namespace Dorvane.Engine.Widgets;

/// <summary>Is only to be seen: the mouse reaches what lies under it.</summary>
public sealed class ShowLayer : Panel
{
    protected override void ProcessInput(InputContext inputContext)
    {
    }
}
