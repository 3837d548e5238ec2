namespace Dorvane.Art.Figures;

/// <summary>The poses that every figure has. Three are ways to stand: about to act, with hardly any strength left, and after a victory. Whoever is beaten falls as <see cref="FigureFall"/> says.</summary>
public enum FigurePose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle, Ready, Tired, Cheer, Beaten }
