import { requireOptionalNativeModule } from 'expo';

/** The device's own address for notifications. */
export const push = {
  isAvailable: () => requireOptionalNativeModule('ExpoPushTokenManager') !== null,

  /** Null when the person doesn't want notifications. */
  async token({ askFirst }: { askFirst: boolean }): Promise<string | null> {
    const notifications = await import('expo-notifications');
    // Fails in a build without a push service: then nobody is asked for what could never come.
    const address = String((await notifications.getDevicePushTokenAsync()).data);
    let { granted } = await notifications.getPermissionsAsync();
    if (!granted && askFirst) ({ granted } = await notifications.requestPermissionsAsync());
    return granted ? address : null;
  },
};
