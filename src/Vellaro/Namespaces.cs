// The game's namespaces, so that files can use them before and after their first type.
namespace Vellaro.Match3
{
}

namespace Vellaro.Tools
{
}

namespace ZEPHEngine.Lua
{
}
