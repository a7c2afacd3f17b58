import type { HiburanTax, HiburanTaxChange } from '@meradin/wire/outlet/hiburanTax';
import { useEffect, useState } from 'react';
import { fetchHiburanTax, patchHiburanTax } from '../../../api/outlet/hiburanTax';
import { type RateEdits, type SetRates, withEdits } from './hiburanRows';

/** What the page edits. */
export type EditedTax = Pick<
  HiburanTax,
  'include_goods' | 'ppn_on_hiburan_lines' | 'on_service_charge' | 'on_paket_sale' | 'receipt_label'
> & { npwpd: string; rates: RateEdits };

const ratesOf = ({ rates }: HiburanTax): SetRates =>
  Object.fromEntries(
    rates.map(({ category_id, rate_bp: bp, bapenda_confirmed_at: confirmedAt }) => [
      category_id,
      { bp, confirmedAt },
    ]),
  );

const editedOf = ({ version: _version, npwpd, rates: _rates, ...tax }: HiburanTax): EditedTax => ({
  ...tax,
  npwpd: npwpd ?? '',
  rates: {},
});

const changeOf = (
  { rates, ...change }: Partial<EditedTax>,
  saved: SetRates,
): Omit<HiburanTaxChange, 'expected_version'> => ({
  ...change,
  ...(rates && {
    rates: Object.entries(withEdits(saved, rates)).map(([category_id, { bp, confirmedAt }]) => ({
      category_id,
      rate_bp: bp,
      bapenda_confirmed_at: confirmedAt,
    })),
  }),
});

/** The outlet's entertainment tax as the server has it; null while it is read. */
export function useHiburanTax(outletId: string) {
  const [tax, setTax] = useState<HiburanTax | 'failed' | null>(null);
  const read = () => fetchHiburanTax(outletId).then(setTax, () => setTax('failed'));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `read` is made anew with each draw
  useEffect(() => void read(), [outletId]);

  return {
    found: tax && tax !== 'failed' ? { edited: editedOf(tax), rates: ratesOf(tax) } : tax,
    retry() {
      setTax(null);
      void read();
    },
    async save(changes: Partial<EditedTax>) {
      if (!tax || tax === 'failed') return;
      const change = { ...changeOf(changes, ratesOf(tax)), expected_version: tax.version };
      try {
        setTax(await patchHiburanTax(outletId, change));
      } catch (error) {
        // What another device has saved meanwhile shows, and what is typed here can be saved on top of it.
        await read();
        throw error;
      }
    },
  };
}
