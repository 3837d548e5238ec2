namespace Dorvane.Art.Figures;

/// <summary>The poses that every figure has.</summary>
public enum FigurePose { Idle, Walk, AtkLight, AtkMid, AtkHard, Taunt, Damaged, OneFrameIdle }
