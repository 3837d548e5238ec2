using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>Head and shoulders of somebody who talks beside a fight, in a frame at the edge of the screen. Who is not speaking stands in the shade.</summary>
sealed class Portrait : Panel
{
    public const int Size = 204;

    const float Speed = 10;
    const int Slide = 260, Edge = 8;

    readonly Face _face;
    readonly bool _isRight;
    readonly int _margin;
    float _presence;
    bool _isThere;

    public Portrait(Ui ui, Color color, bool isRight, int margin)
    {
        (_isRight, _margin, _face) = (isRight, margin, new(ui.Pictures, isRight));
        (Width, Height, Background, Padding, Visible) = (Size, Size, ui.Frames.Bubble(color), new Thickness(Edge), false);
        HorizontalAlignment = isRight ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        Widgets.Add(_face.Sized(Size - 2 * Edge, Size - 2 * Edge));
    }

    /// <param name="name">Who it is; an empty name leaves.</param>
    /// <param name="speaks">Has the word.</param>
    /// <param name="mood">Is seen in the face of whoever speaks.</param>
    public void Show(string name, bool speaks, Dialog.Mood mood)
    {
        (_isThere, _face.Speaks) = (name.Length > 0, speaks);
        if (_isThere) _face.Name = speaks && mood != Dialog.Mood.CALM ? $"{name} {mood}" : name;
    }

    public void Update(float seconds)
    {
        _face.Update(seconds);
        _presence += ((_isThere && _face.IsDrawn ? 1 : 0) - _presence) * Ease.Share(Speed, seconds);
        Visible = _presence > .02f;
        Left = (int)((_isRight ? -1 : 1) * (_margin - (1 - _presence) * Slide));
    }

    sealed class Face(PictureLibrary pictures, bool isMirrored) : Widget
    {
        /// <summary>The part of a speaker's picture that is shown.</summary>
        static readonly Rectangle Head = new(104, 58, 440, 440);

        Texture2D? _picture;
        float _light;

        public string Name { get; set; } = "";
        public bool Speaks { get; set; }

        public bool IsDrawn => _picture is not null;

        public void Update(float seconds)
        {
            _light += ((Speaks ? 1 : 0) - _light) * Ease.Share(Speed, seconds);
            // A new face takes the place of the last one when it has been drawn.
            var name = Name;
            if (name.Length > 0) _picture = pictures.Request("speaker " + name, () => Speakers.Draw(name)) ?? _picture;
        }

        public override void InternalRender(RenderContext context)
        {
            if (_picture is null) return;
            var area = isMirrored ? new Rectangle(Head.Right, Head.Y, -Head.Width, Head.Height) : Head;
            context.DrawSmooth(_picture, ActualBounds, area, Color.Lerp(new(112, 100, 150), Color.White, _light));
        }
    }
}
