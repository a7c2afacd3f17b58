import type { HiburanTax, HiburanTaxChange } from '@meradin/wire/outlet/hiburanTax';
import { useEffect, useState } from 'react';
import { fetchHiburanTax, patchHiburanTax } from '../../../api/outlet/hiburanTax';
import type { SetRates } from './hiburanRows';

/** What the page edits. */
export type EditedTax = Pick<
  HiburanTax,
  'include_goods' | 'ppn_on_hiburan_lines' | 'on_service_charge' | 'on_paket_sale' | 'receipt_label'
> & { npwpd: string; rates: SetRates };

const editedOf = ({ version: _version, npwpd, rates, ...tax }: HiburanTax): EditedTax => ({
  ...tax,
  npwpd: npwpd ?? '',
  rates: Object.fromEntries(
    rates.map(({ category_id, rate_bp: bp, bapenda_confirmed_at: confirmedAt }) => [
      category_id,
      { bp, confirmedAt },
    ]),
  ),
});

const changeOf = ({ rates, ...change }: Partial<EditedTax>): Omit<HiburanTaxChange, 'expected_version'> => ({
  ...change,
  ...(rates && {
    rates: Object.entries(rates).map(([category_id, { bp, confirmedAt }]) => ({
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
    edited: tax && tax !== 'failed' ? editedOf(tax) : tax,
    retry() {
      setTax(null);
      void read();
    },
    async save(changes: Partial<EditedTax>) {
      const expected_version = tax && tax !== 'failed' ? tax.version : 0;
      try {
        setTax(await patchHiburanTax(outletId, { ...changeOf(changes), expected_version }));
      } catch (error) {
        // What another device has saved meanwhile shows, and what is typed here can be saved on top of it.
        await read();
        throw error;
      }
    },
  };
}
