namespace Vellaro.Match3.Datas;

// When a queued popup may be shown.

public class PopWindowConfig
{
    public int id { get; internal set; }
    public string? name { get; internal set; }
    public int serial { get; internal set; }  // the popup's order number
    public int login_popup { get; internal set; }
    public int back_popup { get; internal set; }
    public int global_limit { get; internal set; }
    public int time_interval { get; internal set; }  // milliseconds between two showings
    public int games_interval { get; internal set; }  // games between two showings
    public int daily_limit { get; internal set; }
    public string? user_limit { get; internal set; }  // checked by the scripts
}
