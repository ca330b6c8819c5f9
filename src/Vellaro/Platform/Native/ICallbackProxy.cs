namespace Vellaro.Tools.Native.Proxy;

/// <summary>Callbacks from the device. Scripts decide what happens.</summary>
public interface ICallbackProxy
{
    void OnCallToOrrin(string eventName);
    void OnBooleanValueToOrrin(string eventName, bool value);
    void OnIntValueToOrrin(string eventName, int value);
    void OnFloatValueToOrrin(string eventName, float value);
    void OnLongValueToOrrin(string eventName, long value);
    void OnStringValueToOrrin(string eventName, string value);
}

public class OtherCallbackProxy : ICallbackProxy
{
    public void OnCallToOrrin(string eventName) { }
    public void OnBooleanValueToOrrin(string eventName, bool value) { }
    public void OnIntValueToOrrin(string eventName, int value) { }
    public void OnFloatValueToOrrin(string eventName, float value) { }
    public void OnLongValueToOrrin(string eventName, long value) { }
    public void OnStringValueToOrrin(string eventName, string value) { }
}
