using Vellaro.Test;

namespace Vellaro.Match3.Controllers;

public partial class MainLoadingController
{
    partial void ChangeEntry(ref string address)
    {
        if (TestServerEditView.GetDoorServer() is not "" and var other)
            address = other;
    }
}
