namespace Vellaro.Match3.Services;

/// <summary>A place for what scripts want to keep about the player; native code needs nothing of it.</summary>
public class UserService : Singleton<UserService>;
