using Vellaro.Match3;

namespace Vellaro.Tests.Rules;

/// <summary>A 7 by 7 board that waits for a move. Tests write their own pieces over it.</summary>
public sealed class BoardFixture : IDisposable
{
    public const int Size = 7;

    public BoardFixture()
    {
        Battle = new HeadlessBattle(7, true, level: "Level_1");
        Assert.True(Battle.RunTo("CheckInputState"));
    }

    internal HeadlessBattle Battle { get; }

    /// <summary>Rows from the top, with "1" and "2" for the sides' colours, "b" for both at once and "-" for no piece. Everything else
    /// holds four other colours that match nowhere, not even after a swap.</summary>
    public void Write(string rows)
    {
        var colours = new int[Size, Size];
        for (var x = 0; x < Size; x++)
            for (var y = 0; y < Size; y++)
                colours[x, y] = (x + 2 * y) % 4 + (int)ColorType.Color3;
        var lines = rows.Split('/');
        for (var y = 0; y < lines.Length; y++)
            for (var x = 0; x < lines[y].Length; x++)
                colours[x, y] = lines[y][x] switch
                {
                    '1' => (int)ColorType.Color1,
                    '2' => (int)ColorType.Color2,
                    'b' => (int)ColorType.Color12,
                    '-' => 0,
                    _ => colours[x, y],
                };
        Battle.Lay(colours);
        foreach (var cell in Battle.Level.GridPresenter.ExistingCells)
            if (cell.MatchItem is { ColorType: ColorType.Color12 } bean)
                bean.ItemType = ItemType.Bean;
    }

    public CellView this[int x, int y] => Battle.Level.GridPresenter[x, y]!;

    public static string Places(IEnumerable<CellView> cells) => string.Concat(cells);

    public void Dispose() => Battle.Dispose();
}
