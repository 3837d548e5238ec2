using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>A character in a dialogue, darker while another one speaks.</summary>
sealed class SpeakerView : Widget
{
    const float Speed = 9;
    const int Slide = 90, High = 640, Aside = 96;

    readonly PictureLibrary _pictures;
    readonly bool _isRight;
    Texture2D? _picture;
    string _name = "";
    float _presence, _light;
    bool _isThere, _speaks;

    public SpeakerView(PictureLibrary pictures, bool isRight)
    {
        (_pictures, _isRight, Width, Height) = (pictures, isRight, High * Speakers.Width / Speakers.Height, High);
        (HorizontalAlignment, VerticalAlignment) = (isRight ? HorizontalAlignment.Right : HorizontalAlignment.Left, VerticalAlignment.Bottom);
    }

    /// <param name="name">The name of the character. If it is empty, the last one leaves.</param>
    /// <param name="mood">The expression while speaking.</param>
    public void Show(string name, bool speaks, Dialog.Mood mood)
    {
        (_isThere, _speaks) = (name.Length > 0, speaks);
        if (_isThere) _name = speaks && mood != Dialog.Mood.CALM ? $"{name} {mood}" : name;
    }

    public void Update(float seconds)
    {
        var share = Ease.Share(Speed, seconds);
        _presence += ((_isThere ? 1 : 0) - _presence) * share;
        _light += ((_speaks ? 1 : 0) - _light) * share;
    }

    public override bool InputFallsThrough(Point localPos) => true;

    public override void InternalRender(RenderContext context)
    {
        if (_presence < .02f) return;
        // A new face takes the place of the last one when it has been drawn.
        var name = _name;
        _picture = _pictures.Request("speaker " + name, () => Speakers.Draw(name)) ?? _picture;
        if (_picture is null) return;
        var place = ActualBounds;
        place.X += (int)(Aside + (1 - _presence) * Slide) * (_isRight ? 1 : -1);
        context.DrawSmooth(_picture, place, _picture.Area(_isRight), Color.Lerp(new(112, 100, 150), Color.White, _light) * _presence);
    }
}
