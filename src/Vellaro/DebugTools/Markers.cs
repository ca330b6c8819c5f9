namespace Vellaro.Test;

// Scripts find the buttons of the board's sheet by these types. `Game/Debug/Board` defines what each button does.
public class TestAllExplode : Component;
public class TestBackHall : Component;
public class TestChangeColor : Component;
public class TestChangeColorAndType : Component;
public class TestChangeScore : Component;
public class TestChangeSpecial : Component;
public class TestDetectSwaps : Component;
public class TestEnergy : Component;
public class TestEnergyCheck : Component;
public class TestExchange : Component;
public class TestFXTitle : Component;
public class TestGameOver : Component;
public class TestHammer : Component;
public class TestNextStep : Component;
public class TestOpenBtns : Component;
public class TestRecoverPerks : Component;
public class TestResult : Component;
public class TestShuffle : Component;
public class TestShuffle1000 : Component;
public class TestSubStep : Component;
public class TestSwitchback : Component;
public class TestTimeLeft : Component;
public class TestResult2 : MonoBase;
