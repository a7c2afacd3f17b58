package android.hardware.usb;

public class UsbInterface {
  public int getInterfaceClass() {
    return UsbConstants.USB_CLASS_PRINTER;
  }

  public int getEndpointCount() {
    return 0;
  }

  public UsbEndpoint getEndpoint(int at) {
    return null;
  }
}
