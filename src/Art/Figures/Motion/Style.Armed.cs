namespace Dorvane.Art.Figures.Motion;

sealed partial record Style
{
    /// <summary>The same style with a weapon on the shoulder, which stays there during the moves.</summary>
    public Style Shouldered => this with { Guard = Guard with { NearHand = V(4, 52), NearWrist = -34, NearGrip = Grip.Fist } };

    /// <summary>The same style with a weapon that it swings.</summary>
    public Style Armed => Shouldered with { Mid = Moves.Swing, Hard = Moves.Slam, Cuts = false };

    /// <summary>The same style with gloves: straight punches in place of kicks and wide blows.</summary>
    public Style Gloved => this with { Mid = Moves.Lead, Hard = Moves.Cross };
}
