namespace Vellaro.Match3.Services;

/// A place for what scripts want to keep about the player; native code needs nothing of it.
public class UserService : Singleton<UserService>;
