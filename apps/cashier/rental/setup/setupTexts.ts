/*
 * Words the draft for the setup screens: the name of a kind, the span of a list of unit names, and
 * a footer that counts what is rented.
 */
import type { RentalSetupDraft, RentalSetupKelas } from '@meradin/domain/rental/setup/setupDraft';
import { rentalKindName } from '@meradin/domain/rental/setup/wizardSteps';
import type { Translate } from '../../i18n/translate';

export const kindName = (draft: RentalSetupDraft, kind: string, t: Translate): string =>
  rentalKindName(draft, kind, t(`rental.setup.kind.${kind}`));

/** "Meja 1–8", or the first and the last name where they don't count through. */
export function rangeText(names: readonly string[]): string {
  const [first = ''] = names;
  const last = names.at(-1) ?? '';
  if (names.length < 2) return first;
  // "Meja 1", "Meja 2", "Meja 3" gives prefix "Meja" and start 1, each name matches its place, and
  // the result is "Meja 1–3". With "Meja 1", "Meja 3" the second name breaks the count, so both
  // names are written out. A first name without a number leaves prefix undefined and ends the same
  // way.
  const [, prefix, start] = /^(.+) (\d+)$/.exec(first) ?? [];
  const isThrough = names.every((name, index) => name === `${prefix} ${Number(start) + index}`);
  return prefix && isThrough ? `${first}–${Number(start) + names.length - 1}` : `${first} – ${last}`;
}

/**
 * Tables taken over from the outlet are counted apart from new units, so both must be added.
 */
const unitsOf = ({ count, existingTableIds }: RentalSetupKelas) => count + existingTableIds.length;

/** "8 biliar (6 Reguler, 2 VIP)" for each kind. */
export function whatFooter(draft: RentalSetupDraft, t: Translate): string {
  return draft.kinds
    .map(({ kind }) => {
      // A kelas with no units is left out, so a single remaining one gets the short text without a
      // breakdown.
      const kelas = draft.kelas.filter((each) => each.kind === kind && unitsOf(each) > 0);
      const n = kelas.reduce((sum, each) => sum + unitsOf(each), 0);
      const values = { n, kind: kindName(draft, kind, t).toLowerCase() };
      const parts = kelas.map((each) => `${unitsOf(each)} ${each.name}`).join(', ');
      return kelas.length > 1
        ? t('rental.setup.what.footer', { ...values, parts })
        : t('rental.setup.what.footerOne', values);
    })
    .join(' · ');
}
