import type { RentalOutlet } from '../config.ts';
import type { RentalSetupDraft } from './setupDraft.ts';

/** What is known of the outlet before the setup. */
export interface RentalSetupFacts {
  /** The outlet already rents units. */
  rents: boolean;
  settings: RentalOutlet['settings'];
}

/** Whether the outlet collects entertainment tax; null while the rates still need the tax office's word. */
export function rentalSetupTaxAnswer({
  tax,
}: Pick<RentalSetupDraft, 'tax'>): 'unknown' | 'yes' | 'no' | null {
  if (tax.unknown) return 'unknown';
  if (!tax.collect) return 'no';
  return tax.bapendaChecked ? 'yes' : null;
}

/** The draft with what the outlet has settled before: a further setup doesn't reopen it. */
export function rentalSetupOnOutlet<Draft extends Pick<RentalSetupDraft, 'tax'>>(
  draft: Draft,
  facts: RentalSetupFacts | null | undefined,
): Draft {
  if (!facts) return draft;
  const { rents, settings } = facts;
  const known = typeof settings['npwpd'] === 'string' ? settings['npwpd'] : '';
  const npwpd = draft.tax.npwpd.trim() || known;
  const collect = rents ? settings['pajak_hiburan_collect'] === true : draft.tax.collect;
  return { ...draft, tax: { ...draft.tax, npwpd, collect } };
}
