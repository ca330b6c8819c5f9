using Vellaro.Extensions;

namespace TansyGames.ZoGameSDK.Rate;

public static class PraiseViewDefines
{
    public static class Path
    {
        public const string RES_PRAISE_VIEW = "Zo_PraiseView/";
    }

    public static class Name
    {
        public const string PRAISE_VIEW = "Praise";
    }
}

/// <summary>Asks how the player likes the game. Five stars lead to its page in the store, fewer to a second page with a field
/// for suggestions. Its script handles the closing.</summary>
public class PraiseView : PopupWindow
{
    private const int Most = 5;
    private const string ShownKey = "Zo_PraiseState";

    private readonly Button?[] btns = new Button?[2];
    private readonly Button?[] btnStars = new Button?[Most];
    private readonly Button?[] btns_2 = new Button?[2];
    private readonly Button?[] btnStars_2 = new Button?[Most];
    private int starNum;
    private InputField? field;

    public static PraiseView? ShowView()
    {
        if (Assets.Load<SceneObject>($"BuiltIn/{PraiseViewDefines.Path.RES_PRAISE_VIEW}{PraiseViewDefines.Name.PRAISE_VIEW}.prefab") is not { } template)
            return null;
        var view = Templates.Instantiate(template).AddComponent<PraiseView>();
        view.Init();
        Preferences.SetInt(ShownKey, 1);
        return view;
    }

    public override void Init()
    {
        CallLua("Init");
        Turn(isSecond: false);
        Bind("bg", btns, btnStars, OnClickStar, () =>
        {
            if (starNum < Most)
                Init2();
            else
                Rate();
        });
        OnClickStar(-1);
        Open(false);
    }

    public override void Close() => CallLua("Close");

    public override bool MobileBackDismiss()
    {
        Close();
        return true;
    }

    private void Init2()
    {
        Turn(isSecond: true);
        field = Object.Find("bg2/InputField")?.GetComponent<InputField>();
        Bind("bg2", btns_2, btnStars_2, OnClickStar2, () =>
        {
            if (starNum == Most)
                Rate();
            else
                Close();
        });
        OnClickStar2(starNum - 1);
    }

    /// <summary>Counted from 0; -1 for none.</summary>
    private void OnClickStar(int index)
    {
        Light(btnStars, index);
        btns[0].OrNone()?.Object.SetActive(starNum > 0);
    }

    private void OnClickStar2(int index) => Light(btnStars_2, index);

    private void Light(Button?[] stars, int index)
    {
        for (var i = 0; i < Most; i++)
            if (stars[i].OrNone() is { Transform.ChildCount: > 0 } star)
                star.Transform.GetChild(0).Object.SetActive(i <= index);
        starNum = index + 1;
    }

    private void Turn(bool isSecond)
    {
        Object.Find("bg")?.SetActive(!isSecond);
        Object.Find("bg2")?.SetActive(isSecond);
    }

    private void Bind(string page, Button?[] buttons, Button?[] stars, Action<int> choose, Action confirm)
    {
        for (var i = 0; i < buttons.Length; i++)
            buttons[i] = Find($"{page}/btn_{i + 1}", i == 0 ? confirm : Close);
        for (var i = 0; i < Most; i++)
        {
            var index = i;
            stars[i] = Find($"{page}/GameObject/{i + 1}", () => choose(index));
        }
    }

    private Button? Find(string path, Action press)
    {
        var button = Object.Find(path)?.GetComponent<Button>();
        if (button != null)
            button.Clicked += press;
        return button;
    }

    private void Rate()
    {
        JumpStore();
        Close();
    }

    private static void JumpStore() => App.OpenAddress(VLBuildSettings.StorePage);
}

/// <summary>Shows the question as soon as it starts.</summary>
public class PraiseViewDemo : Component
{
    protected override void OnStarted() => PraiseView.ShowView();
}
