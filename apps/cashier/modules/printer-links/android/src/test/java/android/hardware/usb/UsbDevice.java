package android.hardware.usb;

public class UsbDevice {
  public String getProductName() {
    return null;
  }

  public int getVendorId() {
    return 0;
  }

  public int getProductId() {
    return 0;
  }

  public int getInterfaceCount() {
    return 0;
  }

  public UsbInterface getInterface(int at) {
    return null;
  }
}
