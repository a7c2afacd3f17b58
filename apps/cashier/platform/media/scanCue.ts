import { requireOptionalNativeModule } from 'expo';
import { ImpactFeedbackStyle, impactAsync, NotificationFeedbackType, notificationAsync } from 'expo-haptics';

/** "hit" for a code that was taken, "warn" for one that was refused. */
export type ScanCue = 'hit' | 'warn';

/** Builds without the alarm module only vibrate. */
const tones = requireOptionalNativeModule<{ scanTone?: (cue: ScanCue) => unknown }>('RentalAlarm');

/** Returns at once and never fails. */
export function playScanCue(cue: ScanCue) {
  const felt =
    cue === 'hit'
      ? impactAsync(ImpactFeedbackStyle.Medium)
      : notificationAsync(NotificationFeedbackType.Warning);
  felt.catch(() => undefined);
  Promise.resolve()
    .then(() => tones?.scanTone?.(cue))
    .catch(() => undefined);
}
