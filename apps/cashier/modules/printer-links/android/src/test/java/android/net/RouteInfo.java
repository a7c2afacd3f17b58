package android.net;

import java.net.InetAddress;

public abstract class RouteInfo {
  public abstract boolean isDefaultRoute();

  public abstract boolean matches(InetAddress address);
}
