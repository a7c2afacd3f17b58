package id.meradin.printerlinks;

import android.app.PendingIntent;
import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.content.IntentFilter;
import android.hardware.usb.UsbConstants;
import android.hardware.usb.UsbDevice;
import android.hardware.usb.UsbDeviceConnection;
import android.hardware.usb.UsbEndpoint;
import android.hardware.usb.UsbInterface;
import android.hardware.usb.UsbManager;
import android.os.Build;
import java.io.IOException;
import java.util.ArrayList;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.concurrent.CountDownLatch;
import java.util.concurrent.TimeUnit;

/** What hangs on the cable and takes data. */
final class UsbPrinters {
  private static final String ANSWERED = "id.meradin.printerlinks.USB_ANSWERED";

  private final Context context;
  private final UsbManager manager;

  UsbPrinters(Context context) {
    this.context = context;
    manager = (UsbManager) context.getSystemService(Context.USB_SERVICE);
  }

  List<Map<String, Object>> list() {
    List<Map<String, Object>> printers = new ArrayList<>();
    for (UsbDevice device : manager.getDeviceList().values()) {
      UsbInterface way = wayInto(device);
      if (way == null) continue;
      String name = device.getProductName();
      boolean isPrinter = way.getInterfaceClass() == UsbConstants.USB_CLASS_PRINTER;
      printers.add(
          Map.of("id", idOf(device), "name", name == null ? "Printer USB" : name, "isPrinter", isPrinter));
    }
    return printers;
  }

  /** The serial number stays out: Android tells it only once the person has allowed the device. */
  private static String idOf(UsbDevice device) {
    return String.format(Locale.ROOT, "usb:%04x:%04x:", device.getVendorId(), device.getProductId());
  }

  /** The part of a device that takes data, the printer's own first. */
  private static UsbInterface wayInto(UsbDevice device) {
    UsbInterface found = null;
    for (int at = 0; at < device.getInterfaceCount(); at++) {
      UsbInterface way = device.getInterface(at);
      if (endpoint(way, UsbConstants.USB_DIR_OUT) == null) continue;
      if (way.getInterfaceClass() == UsbConstants.USB_CLASS_PRINTER) return way;
      if (found == null) found = way;
    }
    return found;
  }

  private static UsbEndpoint endpoint(UsbInterface way, int direction) {
    for (int at = 0; at < way.getEndpointCount(); at++) {
      UsbEndpoint endpoint = way.getEndpoint(at);
      boolean isBulk = endpoint.getType() == UsbConstants.USB_ENDPOINT_XFER_BULK;
      if (isBulk && endpoint.getDirection() == direction) return endpoint;
    }
    return null;
  }

  PrinterLink open(String id, int timeoutMs) throws IOException {
    UsbDevice device = null;
    for (UsbDevice each : manager.getDeviceList().values()) {
      if (idOf(each).equals(id)) device = each;
    }
    if (device == null) throw new IOException("usb_not_found");
    if (!manager.hasPermission(device) && !isAllowed(device, timeoutMs)) throw new IOException("usb_permission");
    UsbInterface way = wayInto(device);
    UsbDeviceConnection connection = way == null ? null : manager.openDevice(device);
    if (connection == null) throw new IOException("usb_open_failed");
    if (!connection.claimInterface(way, true)) {
      connection.close();
      throw new IOException("usb_open_failed");
    }
    return new UsbLink(
        connection, way, endpoint(way, UsbConstants.USB_DIR_OUT), endpoint(way, UsbConstants.USB_DIR_IN));
  }

  /** The system asks the person in a window of its own. */
  private boolean isAllowed(UsbDevice device, int timeoutMs) throws IOException {
    CountDownLatch answered = new CountDownLatch(1);
    BroadcastReceiver receiver =
        new BroadcastReceiver() {
          @Override
          public void onReceive(Context from, Intent intent) {
            answered.countDown();
          }
        };
    IntentFilter filter = new IntentFilter(ANSWERED);
    if (Build.VERSION.SDK_INT >= 33) context.registerReceiver(receiver, filter, Context.RECEIVER_NOT_EXPORTED);
    else context.registerReceiver(receiver, filter);
    try {
      Intent answer = new Intent(ANSWERED).setPackage(context.getPackageName());
      // The system writes its answer into the intent.
      int flags = Build.VERSION.SDK_INT >= 31 ? PendingIntent.FLAG_MUTABLE : 0;
      manager.requestPermission(device, PendingIntent.getBroadcast(context, 0, answer, flags));
      answered.await(timeoutMs, TimeUnit.MILLISECONDS);
      return manager.hasPermission(device);
    } catch (InterruptedException stopped) {
      Thread.currentThread().interrupt();
      return false;
    } finally {
      context.unregisterReceiver(receiver);
    }
  }
}
