namespace Dorvane.Engine.Theme;

/// <summary>The colours of the game. Screens don't use them directly, but choose the role of a widget.</summary>
public static class Palette
{
    public static readonly Color
        Ink = new(19, 12, 34), Night = new(27, 18, 56), Panel = new(43, 29, 82), PanelLight = new(62, 44, 112), Line = new(104, 82, 176),
        Paper = new(250, 246, 255), Muted = new(206, 194, 240), Faint = new(126, 108, 172),
        Gold = new(255, 204, 66), Orange = new(255, 132, 46), Red = new(242, 68, 74), Pink = new(255, 84, 158),
        Green = new(86, 214, 120), Cyan = new(70, 214, 246), Blue = new(84, 124, 250), Violet = new(150, 92, 246),
        Indigo = new(106, 82, 214), Dusk = new(84, 64, 140), DeepGreen = new(52, 176, 96), Teal = new(60, 130, 140);

    /// <summary>Losses, refusals, and what the player can't afford.</summary>
    public static readonly Color Bad = new(255, 106, 96);
}
