package android.hardware.usb;

import android.app.PendingIntent;
import java.util.HashMap;

public abstract class UsbManager {
  public abstract HashMap<String, UsbDevice> getDeviceList();

  public abstract boolean hasPermission(UsbDevice device);

  public abstract void requestPermission(UsbDevice device, PendingIntent answer);

  public abstract UsbDeviceConnection openDevice(UsbDevice device);
}
