import { ImpactFeedbackStyle, impactAsync, NotificationFeedbackType, notificationAsync } from 'expo-haptics';

/** What a finger feels on the guests' page. A device that can't vibrate stays silent. */
export function mejaHaptic(kind: 'light' | 'success'): void {
  const felt =
    kind === 'success'
      ? notificationAsync(NotificationFeedbackType.Success)
      : impactAsync(ImpactFeedbackStyle.Light);
  felt.catch(() => undefined);
}
