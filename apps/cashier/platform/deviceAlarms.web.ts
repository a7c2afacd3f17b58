import type { DeviceAlarms } from './deviceAlarm';

/** A browser rings only while its page is open. */
export const deviceAlarms: DeviceAlarms = {
  isAvailable: () => false,
  keep: async () => true,
  isAllowed: async () => true,
  onOpened: () => () => {},
};
