using System.Runtime;
using Vellaro.Match3.Datas;
using Vellaro.Tools;

namespace Vellaro.Tests.Data;

public class JsonSamplesTests
{
    [Fact]
    public void The_first_answer_of_the_server_compiles_nothing()
    {
        Json.Read<TutorialParams>("{}");
        var complaints = new List<string>();
        void Hear(string text, string stack, LogKind kind) => complaints.Add(text);
        Log.Received += Hear;
        JsonSamples.Prepare();
        Log.Received -= Hear;
        Assert.Empty(complaints);
        var before = JitInfo.GetCompiledMethodCount(currentThread: true);
        var teams = Json.Read<TeamListData>("""{"team":[{"tid":"7"}]}""")!;
        Assert.Equal(before, JitInfo.GetCompiledMethodCount(currentThread: true));
        Assert.Equal("7", teams.team![0].tid);
    }
}
