package id.meradin.printerlinks;

import android.annotation.SuppressLint;
import android.bluetooth.BluetoothAdapter;
import android.bluetooth.BluetoothDevice;
import android.bluetooth.BluetoothManager;
import android.bluetooth.BluetoothSocket;
import android.content.Context;
import java.io.IOException;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.Timer;
import java.util.TimerTask;
import java.util.UUID;

/** The printers that were paired in the system's settings. The application has asked for its permissions. */
@SuppressLint("MissingPermission")
final class BluetoothPrinters {
  private static final UUID SERIAL_PORT = UUID.fromString("00001101-0000-1000-8000-00805F9B34FB");

  private final BluetoothAdapter adapter;

  BluetoothPrinters(Context context) {
    BluetoothManager manager = (BluetoothManager) context.getSystemService(Context.BLUETOOTH_SERVICE);
    adapter = manager == null ? null : manager.getAdapter();
  }

  private void requireOn() throws IOException {
    if (adapter == null || !adapter.isEnabled()) throw new IOException("bluetooth_off");
  }

  List<Map<String, Object>> list() throws IOException {
    requireOn();
    List<Map<String, Object>> printers = new ArrayList<>();
    for (BluetoothDevice device : adapter.getBondedDevices()) {
      String name = device.getName();
      printers.add(Map.of("id", device.getAddress(), "name", name == null ? device.getAddress() : name));
    }
    return printers;
  }

  PrinterLink open(String address, int timeoutMs, PrinterLink.EndListener listener) throws IOException {
    requireOn();
    // A search under way makes connecting slow or fail.
    adapter.cancelDiscovery();
    BluetoothDevice device = adapter.getRemoteDevice(address);
    long giveUpAt = System.currentTimeMillis() + timeoutMs;
    BluetoothSocket socket;
    try {
      socket = connected(device.createRfcommSocketToServiceRecord(SERIAL_PORT), timeoutMs);
    } catch (IOException refused) {
      // Many cheap printers know no encryption, and refuse at once.
      long left = giveUpAt - System.currentTimeMillis();
      if (left <= 0) throw refused;
      socket = connected(device.createInsecureRfcommSocketToServiceRecord(SERIAL_PORT), left);
    }
    return new StreamLink(socket, socket, socket.getInputStream(), socket.getOutputStream(), listener);
  }

  /** Connecting knows no time limit of its own; closing the socket ends it. */
  private static BluetoothSocket connected(BluetoothSocket socket, long timeoutMs) throws IOException {
    Timer timer = new Timer("printer-connect", true);
    timer.schedule(
        new TimerTask() {
          @Override
          public void run() {
            StreamLink.closeQuietly(socket);
          }
        },
        timeoutMs);
    try {
      socket.connect();
      return socket;
    } catch (IOException error) {
      StreamLink.closeQuietly(socket);
      throw error;
    } finally {
      timer.cancel();
    }
  }
}
