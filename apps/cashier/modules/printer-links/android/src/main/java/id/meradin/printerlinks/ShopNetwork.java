package id.meradin.printerlinks;

import android.content.Context;
import android.net.ConnectivityManager;
import android.net.LinkProperties;
import android.net.Network;
import android.net.RouteInfo;
import java.io.IOException;
import java.net.InetAddress;
import javax.net.SocketFactory;

/** Android sends everything over the mobile network when the shop's Wi-Fi has no internet, and no printer is there. */
final class ShopNetwork {
  private final ConnectivityManager connections;

  ShopNetwork(Context context) {
    connections = (ConnectivityManager) context.getSystemService(Context.CONNECTIVITY_SERVICE);
  }

  /** Sockets of the network that the printer stands in; the usual ones when none leads there directly. */
  SocketFactory socketsFor(String address) throws IOException {
    InetAddress printer = InetAddress.getByName(address.substring(0, address.lastIndexOf(':')));
    for (Network network : connections.getAllNetworks()) {
      LinkProperties link = connections.getLinkProperties(network);
      if (link != null && leadsTo(link, printer)) return network.getSocketFactory();
    }
    return SocketFactory.getDefault();
  }

  private static boolean leadsTo(LinkProperties link, InetAddress printer) {
    for (RouteInfo route : link.getRoutes()) {
      if (!route.isDefaultRoute() && route.matches(printer)) return true;
    }
    return false;
  }
}
