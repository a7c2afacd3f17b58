import { ImpactFeedbackStyle, impactAsync } from 'expo-haptics';

/** A device that can't vibrate stays silent. */
export function padKeyHaptic(): void {
  impactAsync(ImpactFeedbackStyle.Light).catch(() => {});
}
