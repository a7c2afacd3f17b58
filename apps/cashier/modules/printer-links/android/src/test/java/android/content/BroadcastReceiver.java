package android.content;

public abstract class BroadcastReceiver {
  public abstract void onReceive(Context from, Intent intent);
}
