import type { CashierTheme } from '../../kit/theme/cashierTheme';
import type { PickerStatus } from '../states/pickerStatus';
import { bookingTint, tableStatusTone } from '../states/statusLook';

/** What a table or a rented unit can look like on a plan. */
export type PlanTone = 'free' | 'busy' | 'bon' | 'booked' | 'dirty' | 'play' | 'warn' | 'alert' | 'off';

/** What a plan says of something that is rented by the hour. */
export interface PlanLook {
  tone: PlanTone;
  /** Its state, or how long somebody plays there. */
  word: string;
  /** Its state in full, to be read aloud. */
  state: string;
  foot?: string;
}

export interface PlanColours {
  /** Of the seats, and of a dashed edge. */
  border: string;
  fill: string;
  ink: string;
  dashed: boolean;
}

export function toneColors(tone: PlanTone, theme: CashierTheme): PlanColours {
  const dot = (status: Parameters<typeof tableStatusTone>[0]) => tableStatusTone(status, theme.dark);
  const look = (border: string, fill: string, ink: string, dashed = false) => ({ border, fill, ink, dashed });
  switch (tone) {
    case 'free':
      return look(theme.chipBorder, theme.surface, dot('kosong').word);
    case 'busy':
      return look(dot('terisi').dot, theme.tonesGold.bg, theme.tonesGold.fg);
    case 'bon':
      return look(dot('bon').dot, theme.tonesRose.bg, theme.tonesRose.fg);
    case 'booked':
      return look(dot('booking').dot, bookingTint(theme.dark), dot('booking').word);
    case 'dirty':
      return look(dot('dirty').dot, theme.chip, theme.textSub, true);
    case 'play':
      return look(theme.tonesNavy.fg, theme.tonesNavy.bg, theme.tonesNavy.fg);
    case 'warn':
      return look(theme.tonesGold.border, theme.tonesGold.bg, theme.tonesGold.fg);
    case 'alert':
      return look(theme.tonesRose.fg, theme.tonesRose.bg, theme.tonesRose.fg);
    default:
      return look(theme.textMuted, theme.chip, theme.textSub);
  }
}

export const PLAN_TONES: Record<PickerStatus, PlanTone> = {
  kosong: 'free',
  terisi: 'busy',
  lama: 'busy',
  tunggu_bayar: 'busy',
  bon: 'bon',
  booking: 'booked',
  dirty: 'dirty',
  rusak: 'off',
};
