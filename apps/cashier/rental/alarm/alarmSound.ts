import { RENTAL_ALARM_SOUNDS } from '@meradin/domain/rental/clock/choices';
import type { RingSound } from '../../platform/media/ringTones';

export type AlarmSoundSetting = (typeof RENTAL_ALARM_SOUNDS)[number];

/** A stored setting, or null for anything that is none. */
export const alarmSoundFrom = (value: unknown): AlarmSoundSetting | null =>
  RENTAL_ALARM_SOUNDS.find((sound) => sound === value) ?? null;

/** What rings with a setting; null for silence. An outlet that has chosen nothing gets the alarm. */
export const ringSoundOf = (setting: unknown): RingSound | null => {
  const sound = alarmSoundFrom(setting) ?? 'alarm';
  return sound === 'off' ? null : sound;
};
