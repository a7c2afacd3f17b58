import type { RingSound } from './media/ringTones';

/** The system rings at that moment, also while the application is closed or the device was started anew. */
export interface DeviceAlarm {
  /** Changes with all that the alarm says; one with the same id is left as it stands. */
  id: string;
  atMs: number;
  title: string;
  body: string;
  sound: RingSound;
  /** Comes back when the person opens the application by the alarm. */
  about: string;
}

export interface DeviceAlarms {
  isAvailable: () => boolean;
  /**
   * Sets these alarms and takes back all others, those of an earlier run too. One call follows the other; false when the
   * person doesn't allow notifications.
   */
  keep: (alarms: readonly DeviceAlarm[], channelName: string) => Promise<boolean>;
  /** False once the person has refused notifications: nothing rings then while the application is closed. */
  isAllowed: () => Promise<boolean>;
  /** Also tells of the alarm that started the application. */
  onOpened: (listener: (about: string) => void) => () => void;
}
