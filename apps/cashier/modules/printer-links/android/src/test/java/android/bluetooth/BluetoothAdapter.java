package android.bluetooth;

import java.util.Set;

public abstract class BluetoothAdapter {
  public abstract boolean isEnabled();

  public abstract Set<BluetoothDevice> getBondedDevices();

  public abstract boolean cancelDiscovery();

  public abstract BluetoothDevice getRemoteDevice(String address);
}
