package android.net;

import javax.net.SocketFactory;

public abstract class Network {
  public abstract SocketFactory getSocketFactory();
}
