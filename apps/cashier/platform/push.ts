import { requireOptionalNativeModule } from 'expo';

/** The device's own address for notifications. */
export const push = {
  isAvailable: () => requireOptionalNativeModule('ExpoPushTokenManager') !== null,

  /** Null when the person doesn't want notifications. */
  async token({ askFirst }: { askFirst: boolean }): Promise<string | null> {
    const notifications = await import('expo-notifications');
    let { granted } = await notifications.getPermissionsAsync();
    if (!granted && askFirst) ({ granted } = await notifications.requestPermissionsAsync());
    return granted ? String((await notifications.getDevicePushTokenAsync()).data) : null;
  },
};
