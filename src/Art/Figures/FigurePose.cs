namespace Dorvane.Art.Figures;

/// <summary>The poses that every figure has. The last three are ways to stand: about to act, with hardly any strength left, and after a victory.</summary>
public enum FigurePose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle, Ready, Tired, Cheer }
