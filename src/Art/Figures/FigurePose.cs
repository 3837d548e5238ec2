namespace Dorvane.Art.Figures;

/// <summary>The poses of every figure. Ready is shown before an action, Tired with little HP left, Cheer after a victory, and Cast for a skill that is no blow. Beaten figures fall as <see cref="FigureFall"/> says.</summary>
public enum FigurePose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle, Ready, Tired, Cheer, Beaten, Cast }
