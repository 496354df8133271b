namespace Keel.Desktop;

/// <summary>Draws over the 3D picture, in window pixels with the origin at the top left.</summary>
public interface IWindowLayer
{
    void Draw(int width, int height);
}
