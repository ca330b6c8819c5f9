namespace Vellaro.Match3.Utilities;

/// <summary>Reads a layout of colours by column and row.</summary>
public class ShuffleColor(int[,] itemDatas, int width, int height)
{
    private int[,] _itemDatas = itemDatas;

    public void SetDatas(int[,] itemDatas) => _itemDatas = itemDatas;

    public int GetColorData(int x, int y, out bool isSuccess)
    {
        isSuccess = x >= 0 && x < width && y >= 0 && y < height;
        return isSuccess ? _itemDatas[x, y] : -1;
    }
}

/// <summary>Recolouring `TarPoint` would make a match of four possible with the cells in `PrePoints`.</summary>
public class PreMatch4Point
{
    public IntV2 TarPoint = new();
    public int TarColor;
    public IntV2[] PrePoints = [];
}
