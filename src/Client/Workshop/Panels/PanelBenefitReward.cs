namespace Dorvane.Client.Workshop.Panels;

/// <summary>A permanent benefit that the player has gained, with a picture and a line of text.</summary>
sealed class PanelBenefitReward : Panel
{
    public PanelBenefitReward(GameHost game, string icon, string description, int width, int height)
    {
        var ui = game.Ui;
        (Background, Padding) = (ui.Frames.Panel, new(18));
        this.Sized(width, height).With(
            ui.Text("PanelBenefitReward", TextStyles.SmallButton), ui.IconImage(icon, 80).At(0, 30).Centered(),
            ui.Text(description, TextStyles.Small, TextAlign.Center, width - 36).FromBottom(64),
            ui.Button("CLOSE", RemoveFromParent, ButtonRole.Quiet, width - 36, 60).FromBottom());
        game.Sound.PlaySFX("UI_QUESTREWARD");
    }
}
