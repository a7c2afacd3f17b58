/*
 * Makes the system's scheduled notifications match a list of alarms and tells listeners which
 * alarm was opened. The calls of `keep` queue up on `turn`, so each compares its list with what
 * the one before has left standing. The notification library is loaded at the first use, which is
 * why `onOpened` can be ended before it has begun to listen.
 */
import { requireOptionalNativeModule } from 'expo';
import type { DeviceAlarm, DeviceAlarms } from './deviceAlarm';

/**
 * Marks the alarms set here, also those of an earlier run; notifications without it are left
 * alone. With another prefix, alarms already standing would no longer be found and cancelled.
 */
const PREFIX = 'rental-alarm ';
const isAvailable = () => requireOptionalNativeModule('ExpoNotificationScheduler') !== null;

let turn: Promise<unknown> = Promise.resolve();
/**
 * The person is asked at most once in a run; later calls go by the permission as it stands.
 */
let isAsked = false;

export const deviceAlarms: DeviceAlarms = {
  isAvailable,

  keep(alarms, channelName) {
    const kept = turn.then(() => keepNow(alarms, channelName));
    // The caller hears of a failure through `kept`, while the next call still gets its turn.
    turn = kept.catch(() => undefined);
    return kept;
  },

  async isAllowed() {
    if (!isAvailable()) return true;
    const { status } = await (await import('expo-notifications')).getPermissionsAsync();
    // Not yet asked counts as allowed, since `keep` can still ask.
    return status !== 'denied';
  },

  onOpened(listener) {
    if (!isAvailable()) return () => {};
    let end: (() => void) | undefined;
    let isOver = false;
    void import('expo-notifications').then((system) => {
      if (isOver) return;
      const tell = (data: Record<string, unknown> | undefined) => {
        const about = data?.['about'];
        if (typeof about === 'string') listener(about);
      };
      const started = system.getLastNotificationResponse();
      if (started) {
        // Cleared so that a later subscription isn't told of the same alarm again.
        system.clearLastNotificationResponse();
        tell(started.notification.request.content.data);
      }
      const opened = system.addNotificationResponseReceivedListener(({ notification }) =>
        tell(notification.request.content.data),
      );
      end = () => opened.remove();
    });
    return () => {
      isOver = true;
      end?.();
    };
  },
};

async function keepNow(alarms: readonly DeviceAlarm[], channelName: string): Promise<boolean> {
  const system = await import('expo-notifications');
  const wanted = new Map(alarms.map((alarm) => [PREFIX + alarm.id, alarm]));
  const standing = new Set(
    (await system.getAllScheduledNotificationsAsync()).flatMap(({ identifier }) =>
      identifier.startsWith(PREFIX) ? identifier : [],
    ),
  );
  for (const id of standing) if (!wanted.has(id)) await system.cancelScheduledNotificationAsync(id);
  const missing = [...wanted].filter(([id, { atMs }]) => !standing.has(id) && atMs > Date.now());
  // Comes before the question of permission, so true can also mean that there was nothing to set,
  // as with an empty list.
  if (missing.length === 0) return true;

  let { granted } = await system.getPermissionsAsync();
  if (!granted && !isAsked) {
    isAsked = true;
    ({ granted } = await system.requestPermissionsAsync());
  }
  if (!granted) return false;
  for (const [identifier, { atMs, title, body, sound, about }] of missing) {
    // Android fixes a channel's sound when the channel is created, so each sound needs a channel
    // of its own.
    const channelId = `rental-${sound}`;
    await system.setNotificationChannelAsync(channelId, {
      name: channelName,
      importance: system.AndroidImportance.MAX,
      sound: `ring_${sound}.wav`,
      // At the volume of alarms: a till is often muted for everything else.
      audioAttributes: { usage: system.AndroidAudioUsage.ALARM },
      vibrationPattern: [0, 400, 200, 400],
    });
    await system.scheduleNotificationAsync({
      identifier,
      content: { title, body, data: { about } },
      trigger: { type: system.SchedulableTriggerInputTypes.DATE, date: atMs, channelId },
    });
  }
  return true;
}
