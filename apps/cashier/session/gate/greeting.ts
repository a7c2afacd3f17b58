/*
 * Picks the greeting's text key and writes the date line for a given moment, both by the outlet's
 * wall clock.
 */
import { clockAt, onOutletWall } from '../../kit/format/clock';

export function greetingKey(now: Date): string {
  const hour = onOutletWall(now).getHours();
  if (hour >= 4 && hour < 11) return 'gate.greeting.morning';
  if (hour >= 11 && hour < 15) return 'gate.greeting.noon';
  // The hours after midnight count as evening too: 3 ends up here, 4 is morning.
  return hour >= 15 && hour < 18 ? 'gate.greeting.afternoon' : 'gate.greeting.evening';
}

/** "Sabtu, 14 Maret, 07.58" */
export function nowLine(now: Date, locale: string): string {
  const day = new Intl.DateTimeFormat(locale, { weekday: 'long', day: 'numeric', month: 'long' }).format(
    onOutletWall(now),
  );
  return `${day}, ${clockAt(now, locale)}`;
}
