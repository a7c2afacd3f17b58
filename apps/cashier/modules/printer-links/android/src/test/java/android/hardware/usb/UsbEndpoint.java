package android.hardware.usb;

public class UsbEndpoint {
  public int getType() {
    return UsbConstants.USB_ENDPOINT_XFER_BULK;
  }

  public int getDirection() {
    return UsbConstants.USB_DIR_OUT;
  }

  public int getMaxPacketSize() {
    return 64;
  }
}
