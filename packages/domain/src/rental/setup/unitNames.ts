import { comparableTable } from '../../text/comparableTable.ts';
import type { RentalSetupDraft } from './setupDraft.ts';
import { rentalTemplate } from './templates.ts';

/** The number after the highest that units with this prefix have, such as 9 after "Meja 8" or the café's table "8". */
export function nextFreeNumber(prefix: string, codes: readonly string[]): number {
  // With a number behind it, so that the word alone isn't taken for a name.
  const start = comparableTable(`${prefix} 0`).slice(0, -1);
  const numbers = codes.map(comparableTable).flatMap((code) => {
    const rest = code.startsWith(start) ? code.slice(start.length) : '';
    return /^\d{1,5}$/.test(rest) ? [Number(rest)] : [];
  });
  return Math.max(0, ...numbers) + 1;
}

export function rentalUnitNames(prefix: string, count: number, taken: readonly string[] = []): string[] {
  const first = nextFreeNumber(prefix, taken);
  return Array.from({ length: count }, (_, index) => `${prefix} ${first + index}`);
}

/**
 * "Pojok, Teras": units with names of their own, and the first of them that is taken. Null for a single name, which units
 * share before their numbers.
 */
export function ownUnitNames(
  typed: string,
  taken: readonly string[],
): { names: string[]; clash?: string } | null {
  const parts = typed.split(/[,，]/);
  if (parts.length === 1) return null;
  const names = parts.map((part) => part.trim().replace(/\s+/g, ' ')).filter(Boolean);
  const known = new Set(taken.map(comparableTable));
  for (const name of names) {
    if (known.has(comparableTable(name))) return { names, clash: name };
    known.add(comparableTable(name));
  }
  return { names };
}

/** What the units of a class are called, before their number: "Meja", "Meja VIP", and "Lapangan" where a sport is played. */
export function unitPrefixOf(kind: string, templateKey: string, sport?: string): string {
  const { kelas, unitPrefix: usual } = rentalTemplate(kind);
  const unitPrefix = sport ? 'Lapangan' : usual;
  const template = kelas.find(({ key }) => key === templateKey);
  return !template || template === kelas[0] ? unitPrefix : `${unitPrefix} ${template.name}`;
}

/** `taken` are the names of the outlet's tables, so that no unit is called like one of them. */
export function setUnitCount(
  draft: RentalSetupDraft,
  kelasKey: string,
  count: number,
  taken: readonly string[] = [],
): void {
  const kelas = draft.kelas.find(({ key }) => key === kelasKey);
  if (!kelas) return;
  const kept = kelas.unitNames.slice(0, count);
  const names = draft.kelas.flatMap((each) => (each === kelas ? kept : each.unitNames));
  const sport = draft.kinds.find(({ kind }) => kind === kelas.kind)?.label?.sport;
  const prefix = unitPrefixOf(kelas.kind, kelasKey.slice(kelas.kind.length + 1), sport);
  kelas.unitNames = [...kept, ...rentalUnitNames(prefix, count - kept.length, [...taken, ...names])];
  kelas.count = count;
}

/** A name that somebody has emptied stays as it was: a unit needs one. */
export function renameUnit(draft: RentalSetupDraft, kelasKey: string, index: number, name: string): void {
  const kelas = draft.kelas.find(({ key }) => key === kelasKey);
  const clean = name.trim().replace(/\s+/g, ' ');
  if (kelas?.unitNames[index] !== undefined && clean !== '') kelas.unitNames[index] = clean;
}
