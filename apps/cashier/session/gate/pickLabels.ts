/*
 * Gives each person the shortest label that stands alone: the short name, then the short name with
 * an initial, then the full name. Each round counts the texts of the whole list, so one more
 * person can change the labels of others.
 */
import { shortName } from '@meradin/domain/text/shortName';

interface Named {
  id: string;
  name: string;
}

const lower = (text: string) => text.toLocaleLowerCase('id');

/** What people are called, with as much of the rest as tells two of them apart. */
export function pickLabels(staff: readonly Named[]): Map<string, string> {
  const isCalledAlone = soleAmong(staff.map(({ name }) => shortName(name)));
  const labels = staff.map(({ id, name }) => {
    const called = shortName(name);
    return { id, name, label: isCalledAlone(called) ? called : withInitial(name, called) };
  });
  // "Kasir Siang" and "Kasir Sore" both become "Kasir S.", so both fall back to their full names.
  const isLabelAlone = soleAmong(labels.map(({ label }) => label));
  return new Map(labels.map(({ id, name, label }) => [id, isLabelAlone(label) ? label : name.trim()]));
}

/**
 * Counting ignores case, so "kasir" and "Kasir" clash.
 */
function soleAmong(texts: readonly string[]): (text: string) => boolean {
  const counts = new Map<string, number>();
  for (const text of texts) counts.set(lower(text), (counts.get(lower(text)) ?? 0) + 1);
  return (text) => counts.get(lower(text)) === 1;
}

/** "Kasir Satu" becomes "Kasir S." */
function withInitial(name: string, called: string): string {
  const words = name.trim().split(/\s+/);
  // Skips the words already in the short name: after "Bu Sari" comes the word at index 2,
  // "Lestari".
  const next = words[called.split(' ').length];
  return next ? `${called} ${[...next][0]?.toLocaleUpperCase('id')}.` : name.trim();
}
