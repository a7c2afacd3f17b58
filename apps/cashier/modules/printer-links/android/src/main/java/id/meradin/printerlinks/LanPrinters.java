package id.meradin.printerlinks;

import java.io.IOException;
import java.net.InetSocketAddress;
import java.net.Socket;
import javax.net.SocketFactory;

/** Network printers take slips as they are at a port of their own. */
final class LanPrinters {
  private LanPrinters() {}

  /** The address is a host and a port, such as "192.168.1.50:9100". The sockets belong to the printer's network. */
  static PrinterLink open(
      SocketFactory sockets, String address, int timeoutMs, PrinterLink.EndListener listener)
      throws IOException {
    int colon = address.lastIndexOf(':');
    int port = Integer.parseInt(address.substring(colon + 1));
    Socket socket = sockets.createSocket();
    try {
      socket.setTcpNoDelay(true);
      socket.connect(new InetSocketAddress(address.substring(0, colon), port), timeoutMs);
      return new StreamLink(
          socket, socket::shutdownOutput, socket.getInputStream(), socket.getOutputStream(), listener);
    } catch (IOException error) {
      socket.close();
      throw error;
    }
  }
}
