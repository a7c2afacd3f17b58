import { FORGOTTEN_MS, LATE_MS } from '@meradin/domain/kitchen/lateness';
import { cleanStation, stationKey } from '@meradin/domain/kitchen/station';
import type { GetText } from '../../api/http/translateApiError';
import { currentLang } from '../../i18n/translate';
import { roundAllergy } from '../card/roundAllergy';
import { type BoardRound, isOfStation, MAIN_KITCHEN, type PassChip } from './rounds';

export const WARN_MS = 480_000;
const AGE_CAP_MIN = 720;

export const UNDO_MS = 6000;

export type Urgency = 'fresh' | 'warn' | 'late' | 'forgotten';

export function urgency(ageMs: number): Urgency {
  if (!(ageMs >= WARN_MS)) return 'fresh';
  if (ageMs < LATE_MS) return 'warn';
  return ageMs < FORGOTTEN_MS ? 'late' : 'forgotten';
}
export const isLate = (round: BoardRound, now: number): boolean => now - round.sentAtMs >= LATE_MS;

export const ageMinute = (ageMs: number): number =>
  Number.isFinite(ageMs) && ageMs > 0 ? Math.floor(ageMs / 60_000) : 0;

export function fmtAge(minutes: number, t: GetText): string {
  const whole = Number.isFinite(minutes) && minutes > 0 ? Math.floor(minutes) : 0;
  if (whole >= AGE_CAP_MIN) return t('kitchenMode.age.over', { h: 12 });
  if (whole < 60) return t('kitchenMode.age.min', { m: whole });
  const mm = String(whole % 60).padStart(2, '0');
  return t('kitchenMode.age.hours', { h: Math.floor(whole / 60), mm });
}

/** More cards than a cook can look over only slow the tablet down. */
export const MOST_CARDS = 60;

/**
 * The rounds that have a card, oldest first, those for which there will be room later, and those that have stood there
 * for so long that they were most likely served without a tap. Only the last give up their place to others.
 */
export function dealCards(oldestFirst: readonly BoardRound[], now: number, most = MOST_CARDS) {
  const wasServed = (round: BoardRound) =>
    now - round.sentAtMs >= FORGOTTEN_MS && !roundAllergy(round.lines).flagged;
  const served = oldestFirst.filter(wasServed).slice(0, Math.max(0, oldestFirst.length - most));
  const cooking = oldestFirst.filter((round) => !served.includes(round));
  return { cards: cooking.slice(0, most), waiting: cooking.slice(most), served };
}

export interface BoardSummary {
  late: number;
  allergy: number;
  forgotten: number;
}

export function boardSummary(rounds: readonly BoardRound[], now: number): BoardSummary {
  const count = (is: (round: BoardRound) => boolean) => rounds.filter(is).length;
  return {
    late: count((round) => isLate(round, now)),
    allergy: count((round) => roundAllergy(round.lines).flagged),
    forgotten: count((round) => now - round.sentAtMs >= FORGOTTEN_MS),
  };
}

/** The round that a tap on "2 late" or "1 allergy" leads to. */
export function pillScrollTarget(
  rounds: readonly BoardRound[],
  now: number,
  pill: 'late' | 'allergy',
): string | null {
  const found =
    pill === 'allergy'
      ? rounds.find((round) => roundAllergy(round.lines).flagged)
      : rounds
          .filter((round) => isLate(round, now))
          .reduce<BoardRound | undefined>(
            (oldest, round) => (oldest && oldest.sentAtMs <= round.sentAtMs ? oldest : round),
            undefined,
          );
  return found?.key ?? null;
}

export interface StationTab {
  station: string;
  count: number;
}

/** Each named station with its rounds; the chosen one stays even when nobody knows it any more. */
export function stationTabs(
  rounds: readonly BoardRound[],
  known: readonly string[],
  current: string,
): StationTab[] {
  const tabs = new Map<string, StationTab>();
  const tabOf = (name: string) => {
    const key = stationKey(name);
    const tab = tabs.get(key) ?? { station: cleanStation(name), count: 0 };
    tabs.set(key, tab);
    return tab;
  };
  for (const name of [...known, current].filter(stationKey)) tabOf(name);
  for (const { allLines } of rounds) {
    const names = new Map(allLines.map((row) => [stationKey(row.kitchen_station), row.kitchen_station]));
    for (const [key, name] of names) if (key) tabOf(name!).count += 1;
  }
  return [...tabs.values()].sort((a, b) => (a.station < b.station ? -1 : a.station > b.station ? 1 : 0));
}

/** Everything, each station, and what is left for the main kitchen. Nobody chooses while all is made in one place. */
export function headerTabs(
  rounds: readonly BoardRound[],
  known: readonly string[],
  current: string,
): StationTab[] {
  const named = stationTabs(rounds, known, current);
  if (named.length === 0) return [];
  const ofMain = rounds.filter(({ allLines }) => allLines.some((row) => isOfStation(row, MAIN_KITCHEN)));
  // Several stations may well make everything among them.
  const hasMain = named.length === 1 || ofMain.length > 0 || current === MAIN_KITCHEN;
  return [
    { station: '', count: rounds.length },
    ...named,
    ...(hasMain ? [{ station: MAIN_KITCHEN, count: ofMain.length }] : []),
  ];
}

export type SyncTone = 'live' | 'lag' | 'down';

/** A board that stands still must say so: nobody can see that no order comes. */
export function syncTone(at: {
  now: number;
  lastOkAt: number | null;
  mountedAt: number;
  pollFailing: boolean;
}): SyncTone {
  const age = Math.max(0, at.now - (at.lastOkAt ?? at.mountedAt));
  if (age > 20_000 || (at.pollFailing && age > 10_000)) return 'down';
  return age > 10_000 || at.lastOkAt === null ? 'lag' : 'live';
}

export interface BoardBanner {
  tone: 'amber' | 'stale' | 'printer';
  key: string;
  at: number | null;
}

export function selectBanner(about: {
  usesKds: boolean | null;
  sync: SyncTone;
  lastOkAt: number | null;
  cachePaintedAt: number | null;
  /** The kitchen's tickets come out here. */
  prints?: boolean;
  /** Why they don't. */
  printProblem?: string | null;
  /** Nobody has touched the browser yet, which keeps it silent. */
  isMute?: boolean;
}): BoardBanner | null {
  const { usesKds, sync, lastOkAt, cachePaintedAt, printProblem } = about;
  if (usesKds === false) return { tone: 'amber', key: 'kitchenMode.banner.kdsDisabled', at: null };
  if (sync !== 'down') {
    const isOld = lastOkAt === null && cachePaintedAt !== null;
    if (isOld) return { tone: 'stale', key: 'kitchenMode.banner.stale', at: cachePaintedAt };
    if (printProblem) return { tone: 'printer', key: `kitchenMode.print.problem.${printProblem}`, at: null };
    return about.isMute ? { tone: 'stale', key: 'kitchenMode.banner.mute', at: null } : null;
  }
  const at = lastOkAt ?? cachePaintedAt;
  const missing = about.prints ? 'printer' : 'display';
  return { tone: 'amber', key: `kitchenMode.banner.offline.${missing}${at === null ? 'NoTime' : ''}`, at };
}

/** "2", or "0.5 kg", in Indonesian with a comma. */
export const lineQtyText = (quantity: string, unit?: string): string => {
  const number = Number(quantity);
  const plain = Number.isFinite(number)
    ? String(number).replace('.', (currentLang() ?? 'ID') === 'ID' ? ',' : '.')
    : quantity;
  return unit ? `${plain} ${unit}` : plain;
};

export interface PassFacts {
  partial: boolean;
  minutes: number;
  /** The first station that is still at work, and how many others are. */
  waiting: string | null;
  more: number;
}

export function passChipView(chip: PassChip, now: number): PassFacts {
  const partial = chip.readyCount < chip.totalCount;
  return {
    partial,
    minutes: ageMinute(now - chip.readySinceMs),
    waiting: partial ? (chip.waitingStations[0] ?? '') : null,
    more: partial ? Math.max(0, chip.waitingStations.length - 1) : 0,
  };
}
