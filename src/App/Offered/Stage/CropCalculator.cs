namespace Moxaris.Stage;

/// <summary>The largest part of a screen that is 9 wide and 16 high, in its middle. In pixels.</summary>
public static class CropCalculator
{
    private const float Shape = 16f / 9;

    public static ((int Width, int Height) Size, (int X, int Y) Offset) Get16_9(int screenWidth, int screenHeight)
    {
        var size = screenHeight * 9 <= screenWidth * 16 ? ((int)(screenHeight / Shape), screenHeight) : (screenWidth, (int)(screenWidth * Shape));
        return (size, ((screenWidth - size.Item1) / 2, (screenHeight - size.Item2) / 2));
    }
}
